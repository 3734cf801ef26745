// The turns that are left; a level without a limit has this component disabled.
#pragma once

#include "game/hud/HudCompController.h"

class MovesHudController : public HudCompController {
public:
    using HudCompController::HudCompController;

    std::string getMovesText() const; // "MOVES", and the number below

    // The bonus run spends the turns: nobody needs a warning any more.
    void setInBlitz(bool inBlitz);
    bool inBlitz() const { return mInBlitz; }

private:
    bool mInBlitz = false;
};
