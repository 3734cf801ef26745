// Timers that go by the device's clock, whether or not the game runs: a new life, the end of an offer.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/Clock.h"

#include <map>

class KSRealTimeObj {
public:
    KSRealTimeObj(const Clock& clock, std::string id, double startTime, double duration, Callback<> callback);

    double getTimeRemaining() const; // in milliseconds; never less than 0
    bool hasExpired() const;

    const std::string mId;
    const double mStartTime; // milliseconds since 1970
    const double mDuration;
    const Callback<> mCallback;

private:
    const Clock& mClock;
};

class KSRealTimeObjMgr : public Object {
public:
    // Between the application's events SUSPEND and RESUME nothing is called; what expired meanwhile is, afterwards.
    explicit KSRealTimeObjMgr(const Clock& clock, EventDispatcher* application = nullptr);
    void init() override;

    // Takes the place of the timer of the same id.
    Ref<KSRealTimeObj> addRealTimeObj(const std::string& id, double startTime, double duration, Callback<> callback);
    void clearRealTimeObj(const std::string& id);
    void clearAll() { mTimers.clear(); }

    void pause() { mPaused = true; }
    void unpause() { mPaused = false; }
    void suspend() { mSuspended = true; }
    void resume() { mSuspended = false; }

    // Hears before the timers do when the device's clock has leapt: the player has set it, or the device has slept.
    Callback<> onClockLeap;

    // Removes the timers that have expired and calls their functions. Once a frame.
    void update();

private:
    bool hasClockLeapt();

    const Clock& mClock;
    std::int64_t mStart; // of the program by the device's clock
    WeakRef<Object> mApplication;
    std::map<std::string, Ref<KSRealTimeObj>> mTimers;
    bool mPaused = false;
    bool mSuspended = false;
};
