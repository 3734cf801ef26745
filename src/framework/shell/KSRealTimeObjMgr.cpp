/*
 * Holds timers by id whose end is a moment of the device's clock, so time spent outside the game
 * counts. update() first looks for a leap of that clock, then collects what has expired, and takes
 * each timer out of the map before its callback runs, so that the callback may use the same id
 * again. Pausing and suspending are separate flags; either one stops update() without moving the
 * timers' ends.
 */
#include "framework/shell/KSRealTimeObjMgr.h"

#include "base/Log.h"
#include "base/UncaughtErrors.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Events.h"

KSRealTimeObj::KSRealTimeObj(const Clock& clock, std::string id, double startTime, double duration, Callback<> callback)
    : mId(std::move(id)), mStartTime(startTime), mDuration(duration), mCallback(std::move(callback)), mClock(clock)
{
}

double KSRealTimeObj::getTimeRemaining() const
{
    return std::max(0.0, mStartTime + mDuration - static_cast<double>(mClock.deviceTime()));
}

// Strictly later: with start 1000 and duration 500 nothing is left at 1500, but the timer expires
// at 1501.
bool KSRealTimeObj::hasExpired() const { return mStartTime + mDuration < static_cast<double>(mClock.deviceTime()); }

KSRealTimeObjMgr::KSRealTimeObjMgr(const Clock& clock, EventDispatcher* application)
    : mClock(clock), mStart(clock.deviceTime() - clock.milliseconds())
{
    // Held weakly, because the application itself holds this manager.
    if (application)
        mApplication = application->weak_from_this();
}

void KSRealTimeObjMgr::init()
{
    if (const auto application = std::static_pointer_cast<EventDispatcher>(mApplication.lock())) {
        application->addEventListener(Events::SUSPEND, Listener(this, &KSRealTimeObjMgr::suspend));
        application->addEventListener(Events::RESUME, Listener(this, &KSRealTimeObjMgr::resume));
    }
}

Ref<KSRealTimeObj> KSRealTimeObjMgr::addRealTimeObj(const std::string& id, double startTime, double duration,
                                                    Callback<> callback)
{
    if (mTimers.contains(id))
        trace("WARNING: Overwriting real time object", id);
    else if (ConfigFramework::DEBUG_REAL_TIME_OBJS)
        trace("REAL TIME: add", id);
    return mTimers[id] = std::make_shared<KSRealTimeObj>(mClock, id, startTime, duration, std::move(callback));
}

void KSRealTimeObjMgr::clearRealTimeObj(const std::string& id)
{
    if (mTimers.erase(id) > 0 && ConfigFramework::DEBUG_REAL_TIME_OBJS)
        trace("REAL TIME: remove", id);
}

bool KSRealTimeObjMgr::hasClockLeapt()
{
    constexpr std::int64_t LONGEST_CORRECTION = 1000; // milliseconds between two frames
    // The moment the program began, which stays the same while both clocks advance alike. If the
    // device's clock goes on by 60000 while the program's goes on by 16, it moves by 59984, over
    // the limit. The new value is kept, so one leap is told once.
    const std::int64_t start = mClock.deviceTime() - mClock.milliseconds();
    return std::abs(start - std::exchange(mStart, start)) > LONGEST_CORRECTION;
}

void KSRealTimeObjMgr::update()
{
    if (mPaused || mSuspended)
        return;
    if (hasClockLeapt())
        UncaughtErrors::guard(onClockLeap);
    // Collected first, as callbacks may add or remove timers. The order is that of the ids, not of
    // the ends.
    std::vector<Ref<KSRealTimeObj>> expired;
    for (const auto& [id, timer] : mTimers)
        if (timer->hasExpired())
            expired.push_back(timer);

    const Ref<Object> self = weak_from_this().lock(); // a callback may let go of the last reference to this
    for (const Ref<KSRealTimeObj>& timer : expired) {
        // An earlier callback may have removed it, or put another one in its place.
        const auto held = mTimers.find(timer->mId);
        if (held == mTimers.end() || held->second != timer)
            continue;
        mTimers.erase(held);
        if (ConfigFramework::DEBUG_REAL_TIME_OBJS)
            trace("REAL TIME: expired", timer->mId);
        UncaughtErrors::guard(timer->mCallback);
    }
}
