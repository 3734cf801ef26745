#include "game/hud/TimerHudController.h"

void TimerHudController::init()
{
    HudCompController::init();
    setValue(60);
    setPaused(true);
}

void TimerHudController::setValue(double seconds)
{
    HudCompController::setValue(seconds);
    mIsOver = false;
}

void TimerHudController::update(double seconds)
{
    if (!isPaused() && !mIsOver) {
        HudCompController::setValue(std::max(getValue() - seconds, 0.0));
        mIsOver = getValue() == 0;
        if (mIsOver)
            mOnComplete();
    }
    HudCompController::update(seconds);
}
