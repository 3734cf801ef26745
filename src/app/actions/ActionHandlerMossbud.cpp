/*
 * Offers an action to the themes' tables in turn: the first that knows it ends the search and
 * keeps it from the handlers behind, so an earlier table wins over a later one.
 */
#include "app/actions/ActionHandlerMossbud.h"

#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"

bool ActionHandlerMossbud::handleAction(std::string_view action, const Value& data)
{
    for (const ActionTable* theme : {&START, &LOGIN, &LEVEL, &SHOP, &FRIENDS})
        if (theme->handleAction(action, data))
            return true;
    return false;
}

void ActionHandlerMossbud::open(std::string_view screenId, const Value::Record& changes)
{
    AppStateManager::getInstance().gotoNewScreen(ScreenData::getChangedDef(screenId, changes));
}
