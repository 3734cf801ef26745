// The seconds that are left; only with Config::TIMER_HUD.
#pragma once

#include "game/hud/HudCompController.h"

class TimerHudController : public HudCompController {
public:
    using HudCompController::HudCompController;
    void init() override; // a minute, paused until the game starts

    void setValue(double seconds) override;
    void setCountdownCompleteCallback(Callback<> onComplete)
    {
        mOnComplete = std::move(onComplete);
    } // once a countdown
    void update(double seconds) override;

private:
    Callback<> mOnComplete;
    bool mIsOver = false;
};
