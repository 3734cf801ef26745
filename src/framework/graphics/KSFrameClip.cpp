/*
 * Plays textures along a time line on which each frame has a start and a duration. advanceTime
 * repeats step while time is left over from a run that told its end. step moves the time in the
 * current direction, the two play methods cross the frame borders and start sounds, and the
 * texture follows when the frame has changed. Current time, current frame and direction are shared
 * by all of this. A change to the durations or to the list of frames must be followed by layOut,
 * and the list must keep at least one frame because current relies on it.
 */
#include "framework/graphics/KSFrameClip.h"

#include "base/Text.h"

#include <stdexcept>

namespace {

double frameDuration(double fps)
{
    // Written this way round, the test also refuses NaN.
    if (!(fps > 0))
        throw std::invalid_argument("Invalid fps: " + numberText(fps));
    return 1 / fps;
}

const Ref<Texture>& firstOf(const KSFrameClip::Frames& textures)
{
    if (textures.empty())
        throw std::invalid_argument("Empty texture array");
    return textures.front();
}

} // namespace

KSFrameClip::KSFrameClip(const Frames& textures, double fps)
    : Image(firstOf(textures)), mDefaultFrameDuration(frameDuration(fps))
{
    for (const Ref<Texture>& texture : textures)
        mFrames.push_back({texture, {}, mDefaultFrameDuration});
    layOut();
}

const KSFrameClip::Frame& KSFrameClip::frame(int index) const
{
    if (index < 0 || index >= numFrames())
        throw std::out_of_range("Invalid frame id");
    return mFrames[static_cast<std::size_t>(index)];
}

void KSFrameClip::layOut()
{
    mTotalTime = 0;
    for (Frame& each : mFrames) {
        // Durations of 1, 2 and 1 give starts of 0, 1 and 3 and a total of 4.
        each.start = mTotalTime;
        mTotalTime += each.duration;
    }
}

void KSFrameClip::stop()
{
    mPlaying = false;
    setCurrentFrame(0);
    mPlaybackDir = 1;
}

bool KSFrameClip::isPlaying() const
{
    return mPlaying && (loops() || (mPlaybackDir > 0 ? mCurrentTime < mTotalTime : mCurrentTime > 0));
}

bool KSFrameClip::isComplete() const
{
    return !loops() && (mPlaybackDir > 0 ? mCurrentTime >= mTotalTime : mCurrentTime <= 0);
}

void KSFrameClip::setCurrentFrame(int index)
{
    mCurrentTime = frame(index).start;
    mCurrentFrame = index;
    showFrame();
    current().sound();
}

void KSFrameClip::setReverse(bool reverse)
{
    if (reverse == this->reverse())
        return;
    mPlaybackDir = reverse ? -1 : 1;
    int from = mCurrentFrame;
    // At time 0 there is nothing to play backwards, so the run begins at the last frame; at the
    // end the same holds the other way round.
    if (reverse && mCurrentTime <= 0)
        from = numFrames() - 1;
    else if (!reverse && mCurrentTime >= mTotalTime)
        from = 0;
    setCurrentFrame(from);
}

void KSFrameClip::setFps(double fps)
{
    const double factor = frameDuration(fps) / mDefaultFrameDuration;
    mDefaultFrameDuration *= factor;
    // From 12 to 24 fps the factor is 0.5: a frame of 0.5 seconds becomes 0.25, and as the current
    // time shrinks too, the same frame stays current.
    mCurrentTime *= factor;
    for (Frame& each : mFrames)
        each.duration *= factor;
    layOut();
}

void KSFrameClip::switchAnimation(const Frames& frames, double fps, const Listener& onComplete,
                                  std::optional<AnimState> state)
{
    // The fps is checked before anything changes; with an empty list the old timing stays.
    const double duration = frameDuration(fps);
    if (!frames.empty()) {
        mDefaultFrameDuration = duration;
        mAnimState = state.value_or(mAnimState);
        mFrames.clear();
        for (const Ref<Texture>& texture : frames)
            mFrames.push_back({texture, {}, duration});
        layOut();
        // The old frame index may lie beyond the new list until stop sets it to 0, so the first
        // texture is set directly and not through showFrame.
        setTexture(frames.front());
        readjustSize();
    }
    stop();
    play();
    if (onComplete)
        addEventListener(COMPLETE, onComplete);
}

void KSFrameClip::addCallback(double percentComplete, Callback<> callback)
{
    mCallbackPercentComplete = percentComplete;
    mCallback = std::move(callback);
}

void KSFrameClip::addFrame(Ref<Texture> texture, Callback<> sound, double duration)
{
    addFrameAt(numFrames(), std::move(texture), std::move(sound), duration);
}

void KSFrameClip::addFrameAt(int index, Ref<Texture> texture, Callback<> sound, double duration)
{
    if (index < 0 || index > numFrames())
        throw std::out_of_range("Invalid frame id");
    mFrames.insert(mFrames.begin() + index, {std::move(texture), std::move(sound), mDefaultFrameDuration});
    if (duration >= 0)
        setFrameDuration(index, duration);
    layOut();
}

void KSFrameClip::removeFrameAt(int index)
{
    // Called for its range check.
    frame(index);
    if (numFrames() == 1)
        throw std::logic_error("a clip keeps at least one frame");
    mFrames.erase(mFrames.begin() + index);
    mCurrentFrame = std::min(mCurrentFrame, numFrames() - 1);
    layOut();
}

void KSFrameClip::setFrameDuration(int index, double duration)
{
    if (!(duration > 0)) // a loop of such frames would never end
        throw std::invalid_argument("Invalid duration: " + numberText(duration));
    frame(index).duration = duration;
    layOut();
}

double KSFrameClip::getPercentComplete() const
{
    const double played = mPlaybackDir > 0 ? mCurrentTime : mTotalTime - mCurrentTime;
    // The way out fills the first half and the way back the second: with a total of 2, coming back
    // at time 0.5 gives (2 + 1.5) / 4 = 0.875.
    if (mAnimState == ANIM_STATE_BOUNCE_LOOP)
        return (mPlaybackDir > 0 ? played : mTotalTime + played) / (2 * mTotalTime);
    return played / mTotalTime;
}

void KSFrameClip::advanceTime(double seconds)
{
    do
        seconds = step(seconds);
    while (seconds > 0 && !isDisposed());
}

double KSFrameClip::step(double seconds)
{
    const int shown = mCurrentFrame;
    const double playedBefore = mCallback ? getPercentComplete() : 0;

    // A loop that told its end going forward was left standing there while its listeners heard; it
    // wraps now.
    if (mAnimState == ANIM_STATE_LOOP && mPlaybackDir > 0 && mCurrentTime >= mTotalTime) {
        mCurrentTime = 0;
        mCurrentFrame = 0;
    } else if (mAnimState == ANIM_STATE_LOOP && mPlaybackDir < 0 && mCurrentTime <= 0) {
        mCurrentTime = mTotalTime;
        mCurrentFrame = numFrames() - 1;
    }

    double left = 0;
    if (mPlaying && seconds > 0 && mPlaybackDir > 0 && mCurrentTime < mTotalTime)
        left = playForward(seconds);
    else if (mPlaying && seconds > 0 && mPlaybackDir < 0 && mCurrentTime > 0)
        left = playBackward(seconds);

    // The share has to be crossed from below within one step. The member is emptied before the
    // call, so the function may set a successor.
    if (mCallback && playedBefore < mCallbackPercentComplete && getPercentComplete() >= mCallbackPercentComplete)
        std::exchange(mCallback, nullptr)();
    if (mCurrentFrame != shown)
        showFrame();
    return left;
}

double KSFrameClip::playForward(double seconds)
{
    mCurrentTime += seconds;
    while (mCurrentTime >= current().start + current().duration) {
        if (mCurrentFrame < numFrames() - 1) {
            ++mCurrentFrame;
            current().sound();
        } else if (mAnimState == ANIM_STATE_BOUNCE_LOOP) {
            mPlaybackDir = -1;
            // The next step back leaves this frame at once, so the turning frame does not get its
            // time twice.
            mCurrentTime = current().start;
            current().sound();
            return 0;
        } else if (tellsItsEnd()) {
            // A run of 1 second that stands at 0.75 and is given 0.5 has 0.25 left, which
            // advanceTime plays after the listeners.
            const double left = mCurrentTime - mTotalTime;
            mCurrentTime = mTotalTime;
            // step would set the texture too late, as listeners are called just below.
            showFrame();
            complete();
            return left;
        } else if (mAnimState == ANIM_STATE_LOOP) {
            // The overshoot carries over: 1.25 in a run of 1 goes on at 0.25, and the search for
            // its frame starts again from 0.
            mCurrentTime -= mTotalTime;
            mCurrentFrame = 0;
            current().sound();
        } else {
            mCurrentTime = mTotalTime;
            current().sound();
            return 0;
        }
    }
    return 0;
}

double KSFrameClip::playBackward(double seconds)
{
    mCurrentTime -= seconds;
    while (mCurrentTime <= current().start) {
        if (mCurrentFrame > 0) {
            --mCurrentFrame;
            current().sound();
            continue;
        }
        const double left = -mCurrentTime;
        const bool tells = tellsItsEnd();
        if (tells)
            showFrame();
        mCurrentTime = 0;
        if (mAnimState == ANIM_STATE_LOOP) {
            mCurrentTime = mTotalTime;
            mCurrentFrame = numFrames() - 1;
        } else if (mAnimState == ANIM_STATE_BOUNCE_LOOP) {
            mPlaybackDir = 1;
            // Frame 0 has just been shown, so the way out goes on at the second frame; a single
            // frame starts at 0.
            mCurrentTime = numFrames() > 1 ? mFrames[1].start : 0;
        }
        if (tells) {
            complete();
            return left;
        }
        current().sound();
        if (mAnimState != ANIM_STATE_LOOP)
            return 0;
    }
    return 0;
}

void KSFrameClip::complete()
{
    if (mAnimState != ANIM_STATE_PLAY_ONCE_AND_HOLD) {
        dispatchEventWith(COMPLETE);
        if (mHideOnComplete)
            visible = false;
    }
    current().sound();
}
