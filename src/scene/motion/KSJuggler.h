// A juggler with a clock of its own: it moves by the time since its last update, except while it is paused or the
// application is suspended.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/Clock.h"
#include "scene/motion/Juggler.h"

class KSJuggler : public Juggler {
public:
    static constexpr auto APP_SUSPEND = "APP_SUSPEND";
    static constexpr auto APP_RESUME = "APP_RESUME";

    // The application is whoever sends the two events above; none: it is never suspended.
    explicit KSJuggler(const Clock& clock, EventDispatcher* application = nullptr, bool makeCurrent = true);
    ~KSJuggler() override { stopListening(); }
    void init() override;

    // The application's juggler, or none.
    static Ref<KSJuggler> getCurrent() { return sCurrent.lock(); }
    void makeCurrent();

    // Time spent paused or suspended is never caught up; time without an update is, all at once.
    void update();
    void restart(); // leaves out the time since the last update
    void pause() { mPaused = true; }
    void unpause();
    bool isPaused() const { return mPaused; }

    double timeMult = 1; // applied to every step

protected:
    void onDispose() override;

private:
    void onSuspend() { mSuspended = true; }
    void onResume();
    void stopListening();
    Ref<EventDispatcher> application() const { return std::static_pointer_cast<EventDispatcher>(mApplication.lock()); }

    static inline WeakRef<KSJuggler> sCurrent;

    const Clock& mClock;
    WeakRef<Object> mApplication;
    Listener mOnSuspend, mOnResume;
    bool mMakeCurrent;
    bool mPaused = false;
    bool mSuspended = false;
    std::int64_t mLastFrameTimeStamp;
};
