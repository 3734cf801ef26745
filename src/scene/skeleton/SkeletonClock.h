// Moves armatures. Each owner steps its own clock, so its figures stand still with it.
#pragma once

#include "platform/Clock.h"
#include "scene/motion/Juggler.h"

class SkeletonClock : public Juggler {
public:
    explicit SkeletonClock(const Clock& clock) : mClock(clock), mLast(clock.milliseconds()) {}

    void advance() // by the time since the last advance
    {
        const std::int64_t now = mClock.milliseconds();
        advanceTime(static_cast<double>(now - std::exchange(mLast, now)) / 1000);
    }
    void restart() { mLast = mClock.milliseconds(); } // leaves out the time since

private:
    const Clock& mClock;
    std::int64_t mLast;
};
