/*
 * Turns the milliseconds between two updates into a step for the juggler, scaled by timeMult.
 * Pause and suspension are separate flags, and while either is set, update leaves the time stamp
 * alone. Leaving one of them sets the stamp anew, so the gap is dropped instead of played.
 */
#include "scene/motion/KSJuggler.h"

KSJuggler::KSJuggler(const Clock& clock, EventDispatcher* application, bool makeCurrent)
    : mClock(clock), mMakeCurrent(makeCurrent), mLastFrameTimeStamp(clock.milliseconds())
{
    if (application)
        mApplication = application->weak_from_this();
}

void KSJuggler::init()
{
    mOnSuspend = Listener(this, &KSJuggler::onSuspend);
    mOnResume = Listener(this, &KSJuggler::onResume);
    if (const auto application = this->application()) {
        application->addEventListener(APP_SUSPEND, mOnSuspend);
        application->addEventListener(APP_RESUME, mOnResume);
    }
    // makeCurrent needs shared_from_this, which throws in a constructor, so it waits until here.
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

void KSJuggler::restart() { mLastFrameTimeStamp = mClock.milliseconds(); }

void KSJuggler::unpause()
{
    mPaused = false;
    restart();
}

void KSJuggler::onResume()
{
    // A resume without a suspension must not drop the time that the next update still has to hand
    // out.
    if (mSuspended)
        restart();
    mSuspended = false;
}

void KSJuggler::stopListening()
{
    if (const auto application = this->application()) {
        application->removeEventListener(APP_SUSPEND, mOnSuspend);
        application->removeEventListener(APP_RESUME, mOnResume);
    }
}

void KSJuggler::onDispose()
{
    stopListening();
    Juggler::onDispose();
}
