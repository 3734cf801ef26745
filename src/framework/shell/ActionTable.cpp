/*
 * Runs the task of the first matching row; later rows for that action never run.
 */
#include "framework/shell/ActionTable.h"

#include <algorithm>

bool ActionTable::handleAction(std::string_view action, const Value& data) const
{
    const auto row = std::ranges::find(mRows, action, &Row::mAction);
    if (row == mRows.end())
        return false;
    row->mTask(data);
    return true;
}
