/*
 * Keeps the calls sorted by due time, so update() can stop at the first one that lies in the
 * future.
 */
#include "platform/PlatformTimer.h"

#include "base/UncaughtErrors.h"

#include <algorithm>

void PlatformTimer::after(std::int64_t milliseconds, Callback<> function)
{
    const std::int64_t due = mClock.milliseconds() + std::max<std::int64_t>(milliseconds, 0);
    // Behind those due at the same time, which keeps equal delays in the order of asking.
    const auto place = std::ranges::upper_bound(mCalls, due, {}, &Call::due);
    mCalls.insert(place, {due, mAsked++, std::move(function)});
}

void PlatformTimer::cancel(const Callback<>& function)
{
    std::erase_if(mCalls, [&](const Call& call) { return call.function == function; });
}

void PlatformTimer::update()
{
    const std::int64_t now = mClock.milliseconds();
    const std::uint64_t asked = mAsked; // what the functions ask for meanwhile waits for the next update
    for (;;) {
        const auto next = std::ranges::find_if(mCalls, [&](const Call& call) { return call.order < asked; });
        if (next == mCalls.end() || next->due > now)
            return;
        // Moved out and erased before it runs, because the function may call after() or cancel()
        // and so shift the list; the search then starts afresh.
        const Callback<> function = std::move(next->function);
        mCalls.erase(next);
        UncaughtErrors::guard(function);
    }
}
