#include "scene/motion/KSJuggler.h"

KSJuggler::KSJuggler(const Clock& clock, const Ref<EventDispatcher>& application, bool makeCurrent)
    : mClock(clock), mApplication(application), mMakeCurrent(makeCurrent), mLastFrameTimeStamp(clock.milliseconds())
{
}

void KSJuggler::init()
{
    mOnSuspend = Listener(this, &KSJuggler::onSuspend);
    mOnResume = Listener(this, &KSJuggler::onResume);
    if (const auto application = mApplication.lock()) {
        application->addEventListener(APP_SUSPEND, mOnSuspend);
        application->addEventListener(APP_RESUME, mOnResume);
    }
    if (mMakeCurrent)
        makeCurrent();
}

void KSJuggler::makeCurrent() { sCurrent = std::static_pointer_cast<KSJuggler>(shared_from_this()); }

void KSJuggler::update()
{
    if (mPaused || mSuspended)
        return;
    const std::int64_t now = mClock.milliseconds();
    const double seconds = static_cast<double>(now - mLastFrameTimeStamp) / 1000 * timeMult;
    mLastFrameTimeStamp = now;
    advanceTime(seconds);
}

void KSJuggler::unpause()
{
    mPaused = false;
    mLastFrameTimeStamp = mClock.milliseconds();
}

void KSJuggler::onResume()
{
    if (mSuspended)
        mLastFrameTimeStamp = mClock.milliseconds();
    mSuspended = false;
}

void KSJuggler::stopListening()
{
    if (const auto application = mApplication.lock()) {
        application->removeEventListener(APP_SUSPEND, mOnSuspend);
        application->removeEventListener(APP_RESUME, mOnResume);
    }
}

void KSJuggler::onDispose()
{
    stopListening();
    Juggler::onDispose();
}
