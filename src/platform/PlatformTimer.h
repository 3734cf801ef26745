// Calls a function once, later. It measures the time of the wall, not of the game: it goes on while the game is
// paused or suspended.
#pragma once

#include "base/Callback.h"
#include "platform/Clock.h"

#include <vector>

class PlatformTimer {
public:
    explicit PlatformTimer(const Clock& clock) : mClock(clock) {}

    // Never calls at once, even after 0 ms. Equal delays run in the order in which they were asked for.
    void after(std::int64_t milliseconds, Callback<> function);
    // Drops every call of this function that is still to come.
    void cancel(const Callback<>& function);

    // Runs what is due; once a frame, whatever the game does.
    void update();

private:
    struct Call {
        std::int64_t due;
        std::uint64_t order;
        Callback<> function;
    };

    const Clock& mClock;
    std::vector<Call> mCalls; // the next one first
    std::uint64_t mAsked = 0;
};
