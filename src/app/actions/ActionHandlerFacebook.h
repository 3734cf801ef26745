// Shares what the player has reached, once he allows the game to post for him.
#pragma once

#include "framework/shell/IActionHandler.h"

class ActionHandlerFacebook : public Object, public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;
};
