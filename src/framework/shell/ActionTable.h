// What is done for which action, a row each. A function may leave out the action's data; a method stands with its
// object:
//
//     const ActionTable SHOP = {
//         {Actions::GOTO_SHOP,       gotoShop},
//         {Actions::IN_APP_PURCHASE, {this, &Shop::purchase}},
//     };
#pragma once

#include "base/Value.h"

#include <initializer_list>

class ActionTable {
public:
    struct Row {
        Row(std::string_view action, Value::Function task) : mAction(action), mTask(std::move(task)) {}
        template <std::invocable<const Value&> Function>
        Row(std::string_view action, Function task) : mAction(action), mTask(std::move(task))
        {
        }
        template <std::invocable Function>
        Row(std::string_view action, Function task) : mAction(action), mTask([task](const Value&) { task(); })
        {
        }

        std::string_view mAction;
        Value::Function mTask;
    };

    ActionTable() = default;
    ActionTable(std::initializer_list<Row> rows) : mRows(rows) {}

    // Whether the action has a row here.
    bool handleAction(std::string_view action, const Value& data) const;

private:
    std::vector<Row> mRows;
};
