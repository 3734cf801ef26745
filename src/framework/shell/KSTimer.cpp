/*
 * Counts game time from one update to the next and calls what has come due by it. setTimeout()
 * stamps a call with the time counted so far; update() adds the time since the last frame, makes
 * the due calls and drops those that are used up. After a pause the last frame's time is moved up
 * to now, so that the pause adds nothing.
 */
#include "framework/shell/KSTimer.h"

#include "base/Log.h"
#include "base/UncaughtErrors.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Events.h"

#include <algorithm>

KSTimer::KSTimer(const Clock& clock, EventDispatcher* application) : mClock(clock)
{
    if (application)
        mApplication = application->weak_from_this();
}

void KSTimer::init()
{
    if (const auto application = std::static_pointer_cast<EventDispatcher>(mApplication.lock())) {
        application->addEventListener(Events::SUSPEND, Listener(this, &KSTimer::suspend));
        application->addEventListener(Events::RESUME, Listener(this, &KSTimer::resume));
    }
}

Ref<KSTimerObject> KSTimer::setTimeout(Callback<> function, double delay, int repeatCount)
{
    const auto call = std::make_shared<KSTimerObject>();
    call->mFunction = std::move(function);
    call->mStartTime = mElapsedTime;
    call->mDelay = delay;
    call->mRepeatCount = repeatCount;
    mCalls.push_back(call);
    return call;
}

void KSTimer::clearTimeout(const CallbackId& function)
{
    clearIf([&](const KSTimerObject& call) { return call.mFunction.id() == function; });
}

void KSTimer::clearTimerObject(const Ref<KSTimerObject>& object)
{
    clearIf([&](const KSTimerObject& call) { return &call == object.get(); });
}

void KSTimer::clearAll()
{
    clearIf([](const KSTimerObject&) { return true; });
}

// An update under way may still hold a cleared call: the mark keeps it from making it.
void KSTimer::clearIf(const std::function<bool(const KSTimerObject&)>& isMeant)
{
    // The assignment marks the call and picks it for removal in one step.
    std::erase_if(mCalls, [&](const Ref<KSTimerObject>& call) { return call->mCleared = isMeant(*call); });
}

void KSTimer::unpause()
{
    mPaused = false;
    if (mLastFrameTime)
        mLastFrameTime = mClock.milliseconds();
}

void KSTimer::resume()
{
    // A RESUME without a SUSPEND must not move the frame's time, or the time since the last update
    // would be lost.
    if (!std::exchange(mSuspended, false))
        return;
    if (mLastFrameTime)
        mLastFrameTime = mClock.milliseconds();
}

void KSTimer::update()
{
    if (mPaused || mSuspended)
        return;
    const std::int64_t now = mClock.milliseconds();
    // The first update has no earlier frame and adds 0.
    mElapsedTime += static_cast<double>(now - mLastFrameTime.value_or(now));
    mLastFrameTime = now;
    if (GameSettings::DEBUG_TIMERS)
        trace("CHECK CALLBACKS", mCalls.size());

    // A copy, since calls may arm or clear others; one armed now waits for the next update, even
    // with delay 0.
    std::vector<Ref<KSTimerObject>> due;
    std::copy_if(mCalls.rbegin(), mCalls.rend(), std::back_inserter(due),
                 [&](const auto& call) { return mElapsedTime - call->mDelay >= call->mStartTime; });
    const Ref<Object> self = weak_from_this().lock(); // a call may let go of the last reference to this
    for (const Ref<KSTimerObject>& call : due) {
        if (call->mCleared)
            continue;
        ++call->mCurrentCount;
        // From 1 this reaches 0, which ends the call below; from 0 or less it moves away from 0.
        --call->mRepeatCount;
        // The next period counts from this update: armed at 0 with a delay of 100 and called at
        // 130, it is due again at 230, not 200.
        call->mStartTime = mElapsedTime;
        const bool isBroken = !UncaughtErrors::guard(call->mFunction);
        if (isBroken || call->mRepeatCount == 0 || call->mFunction.isOver())
            clearTimerObject(call);
    }
}
