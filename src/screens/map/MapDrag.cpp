#include "screens/map/MapDrag.h"

#include "configs/Config.h"
#include "screens/map/MapScreenConfig.h"

void MapDrag::touch(int finger, TouchPhase phase, double y)
{
    const bool isDown = phase == TouchPhase::Began || phase == TouchPhase::Moved;
    if (mFinger == NONE && isDown) { // it may have been put down while nobody listened
        mFinger = finger;
        mLastY = y;
        mSpeed = 0;
    }
    if (finger != mFinger || mHasLeft)
        return;
    mY = y;
    mHasLeft = !isDown;
}

MapDrag::Step MapDrag::step(double seconds, bool allowScrolling)
{
    constexpr double MEMORY = 0.05; // seconds over which the speed is averaged: reports and frames don't keep step
    if (mFinger == NONE)
        return {};
    const double distance = allowScrolling ? mY - mLastY : 0;
    mLastY = mY;
    if (mHasLeft) { // somewhere within the frame: its speed is that of the frames before
        const double momentum = mSpeed * Config::ELAPSED_TIME_FRAME_SECS_IDEAL * MapScreenConfig::DRAG_ACCEL;
        letGo();
        return {true, distance, momentum};
    }
    if (seconds > 0)
        mSpeed += (distance / seconds - mSpeed) * (1 - std::exp(-seconds / MEMORY));
    return {true, distance};
}
