// Does the game's own actions. So far: what happens when the player leaves and comes back, and the
// overlay over a busy game.
#pragma once

#include "framework/shell/IActionHandler.h"

class ActionHandlerMossbud : public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;
};
