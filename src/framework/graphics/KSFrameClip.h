// A picture that moves frame by frame. Add it to a juggler; it stays there when it has come to its end.
#pragma once

#include "scene/Image.h"
#include "scene/motion/IAnimatable.h"

class KSFrameClip : public Image, public IAnimatable {
public:
    enum AnimState : std::uint8_t {
        ANIM_STATE_LOOP,              // from the other end again
        ANIM_STATE_BOUNCE_LOOP,       // there and back
        ANIM_STATE_PLAY_ONCE,         // stops at the end, tells so and hides if it shall
        ANIM_STATE_PLAY_ONCE_AND_HOLD // stops at the end: tells nobody, never hides
    };
    // Sent at the end of every run. Looping clips tell of each cycle, bouncing ones when they are back.
    static constexpr auto COMPLETE = "complete";

    using Frames = std::vector<Ref<Texture>>;
    explicit KSFrameClip(const Frames& textures, double fps = 12);

    // Listeners and the callback may stop, turn, switch or hide the clip: the rest of the step goes on from there.
    void advanceTime(double seconds) override;

    void play() { mPlaying = true; }
    void pause() { mPlaying = false; }
    void stop();             // on the first frame, forward
    bool isPlaying() const;  // false at the end of a clip that plays once
    bool isComplete() const; // never in a loop

    int currentFrame() const { return mCurrentFrame; }
    void setCurrentFrame(int index);
    bool reverse() const { return mPlaybackDir < 0; }
    void setReverse(bool reverse); // a clip at its end starts over the other way
    double fps() const { return 1 / mDefaultFrameDuration; }
    void setFps(double fps); // frames keep their proportions
    AnimState animState() const { return mAnimState; }
    void setAnimState(AnimState state) { mAnimState = state; }
    double totalTime() const { return mTotalTime; }
    double currentTime() const { return mCurrentTime; }

    // A new run of new frames, or of the old ones when there are no new ones. Earlier listeners stay.
    void switchAnimation(const Frames& frames, double fps = 12, const Listener& onComplete = {},
                         std::optional<AnimState> state = {});
    // Calls the function once, when this share of the run has been played; replaces an earlier one.
    void addCallback(double percentComplete, Callback<> callback);

    int numFrames() const { return static_cast<int>(mFrames.size()); }
    // The sound is a function that starts it; without a duration the frame gets that of the clip's fps.
    void addFrame(Ref<Texture> texture, Callback<> sound = {}, double duration = -1);
    void addFrameAt(int index, Ref<Texture> texture, Callback<> sound = {}, double duration = -1);
    void removeFrameAt(int index);
    const Ref<Texture>& getFrameTexture(int index) const { return frame(index).texture; }
    void setFrameTexture(int index, Ref<Texture> texture) { frame(index).texture = std::move(texture); }
    const Callback<>& getFrameSound(int index) const { return frame(index).sound; }
    void setFrameSound(int index, Callback<> sound) { frame(index).sound = std::move(sound); }
    double getFrameDuration(int index) const { return frame(index).duration; }
    void setFrameDuration(int index, double duration);

protected:
    struct Frame {
        Ref<Texture> texture;
        Callback<> sound;
        double duration;
        double start = 0; // on the clip's time line
    };

    const Frame& current() const { return mFrames[static_cast<std::size_t>(mCurrentFrame)]; }
    void showFrame() { setTexture(current().texture); }

    double mTotalTime = 0;
    double mCurrentTime = 0;
    int mCurrentFrame = 0;
    bool mHideOnComplete = false;

private:
    const Frame& frame(int index) const;
    Frame& frame(int index) { return const_cast<Frame&>(std::as_const(*this).frame(index)); }
    void layOut(); // start times and total from the durations
    double getPercentComplete() const;

    bool loops() const { return mAnimState == ANIM_STATE_LOOP || mAnimState == ANIM_STATE_BOUNCE_LOOP; }
    // These give what is left of the seconds when a run that tells its end has ended on the way, else 0.
    double step(double seconds);
    double playForward(double seconds);
    double playBackward(double seconds);
    bool tellsItsEnd() const { return mHideOnComplete || hasEventListener(COMPLETE); }
    void complete();

    std::vector<Frame> mFrames;
    double mDefaultFrameDuration;
    int mPlaybackDir = 1;
    bool mPlaying = true;
    AnimState mAnimState = ANIM_STATE_PLAY_ONCE;

    double mCallbackPercentComplete = 0;
    Callback<> mCallback;
};
