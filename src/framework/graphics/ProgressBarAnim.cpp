/*
 * Trims the frames before the base class gets them, and moves the clip by a signed time. update
 * works on the time and frame kept by GameSprite, so it goes on from where the clip stands.
 */
#include "framework/graphics/ProgressBarAnim.h"

namespace {

KSFrameClip::Frames cutIn(const KSFrameClip::Frames& textures)
{
    KSFrameClip::Frames cut;
    for (const Ref<Texture>& texture : textures)
        cut.push_back(texture->cutIn(1));
    return cut;
}

} // namespace

ProgressBarAnim::ProgressBarAnim(const Frames& textures, double fps, Listener onComplete, AnimState state, bool reverse)
    : GameSprite(cutIn(textures), fps, std::move(onComplete), state, reverse)
{
}

void ProgressBarAnim::update(double seconds)
{
    while (seconds != 0 && !isDisposed()) {
        const bool forward = seconds > 0;
        const double end = forward ? mTotalTime : 0;
        // A clip that rests at its end doesn't tell COMPLETE again on each call.
        if (mCurrentTime == end)
            return;
        const int shown = mCurrentFrame;
        mCurrentTime += seconds;
        while (forward && mCurrentFrame < numFrames() - 1 && mCurrentTime >= current().start + current().duration)
            ++mCurrentFrame;
        while (!forward && mCurrentFrame > 0 && mCurrentTime <= current().start)
            --mCurrentFrame;

        // With the end at 2, going from 1.9 by 0.3 leaves 0.2 beyond; the time is set to 2 before
        // the listeners hear of it.
        const double beyond = mCurrentTime - end;
        const bool arrived = forward ? beyond >= 0 : beyond <= 0;
        if (arrived)
            mCurrentTime = end;
        if (mCurrentFrame != shown)
            showFrame();
        if (!arrived)
            return;
        dispatchEventWith(COMPLETE);
        seconds = beyond; // moves on only if a listener has moved the clip away from its end
    }
}
