// Does the game's own actions. Each theme has a table in a file of its own: a new action is a function and a row there.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"

#include <string>

class ActionHandlerMossbud : public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;

    // As MBScreen::open(), for these actions: what is forced behind an error's pop-up opens its screen, too.
    static void open(std::string_view screenId, const Value::Record& changes = {});

private:
    static const ActionTable START;   // StartActions.cpp
    static const ActionTable LOGIN;   // LoginActions.cpp
    static const ActionTable LEVEL;   // LevelActions.cpp
    static const ActionTable SHOP;    // ShopActions.cpp
    static const ActionTable FRIENDS; // FriendsActions.cpp
};
