// Takes makers forward in the game. Every action goes on to the handlers behind.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"

class ActionHandlerCheats : public Object, public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;
};
