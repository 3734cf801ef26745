// Calls functions after a delay in game time: milliseconds that pass while the game runs and is not paused.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/Clock.h"

// One call to come. Whoever armed it may keep it, to cancel it alone.
struct KSTimerObject {
    static constexpr int REPEAT_INFINITE = -1;

    Callback<> mFunction;
    double mStartTime = 0; // of the present period, in game time
    double mDelay = 0;
    int mCurrentCount = 0; // calls so far
    int mRepeatCount = 1;  // calls left; without end when it starts at 0 or less
    bool mCleared = false;
};

class KSTimer : public Object {
public:
    // The timer stands still between the application's events SUSPEND and RESUME.
    explicit KSTimer(const Clock& clock, EventDispatcher* application = nullptr);
    void init() override;

    // The delay counts from the latest update. 0 calls at the next one, a repeat count of 0 repeats without end.
    Ref<KSTimerObject> setTimeout(Callback<> function, double delay, int repeatCount = 1);
    void clearTimeout(const CallbackId& function); // every call of this function
    void clearTimeout(const Callback<>& function) { clearTimeout(function.id()); }
    void clearTimerObject(const Ref<KSTimerObject>& call);
    void clearAll();

    void pause() { mPaused = true; }
    void unpause();
    void suspend() { mSuspended = true; }
    void resume();

    // Makes the calls that are due, the newest first, each once at most. Once a frame.
    void update();

    double elapsedTime() const { return mElapsedTime; }

private:
    void clearIf(const std::function<bool(const KSTimerObject&)>& isMeant);

    const Clock& mClock;
    WeakRef<Object> mApplication;
    std::vector<Ref<KSTimerObject>> mCalls; // in the order of arming
    double mElapsedTime = 0;
    std::optional<std::int64_t> mLastFrameTime;
    bool mPaused = false;
    bool mSuspended = false;
};
