// One living copy of a skeleton: plays its animations, tells what happens in them, and has a display object that shows
// it. A SkeletonClock moves it.
#pragma once

#include "scene/DisplayObject.h"
#include "scene/TextureAtlas.h"
#include "scene/motion/IAnimatable.h"
#include "scene/skeleton/SkeletonData.h"

#include <limits>

class Armature : public EventDispatcher, public IAnimatable {
public:
    static constexpr auto COMPLETE = "complete";          // the last loop is over; the figure holds its last pose
    static constexpr auto LOOP_COMPLETE = "loopComplete"; // and another begins
    static constexpr auto FRAME_EVENT = "frameEvent";     // data: its name

    static constexpr double OWN_LOOPS = std::numeric_limits<double>::quiet_NaN(); // as the track says; 0: without end
    static constexpr double DEFAULT_FADE = 0.12;

    Armature(Ref<SkeletonData> data, const Ref<TextureAtlas>& atlas);
    void init() override;

    const Ref<DisplayObject>& display() const { return mDisplay; }

    // Starts it from its beginning, blended from the present pose over the fade. False when there is no such
    // animation: the present one goes on.
    bool gotoAndPlay(std::string_view animation, double fadeIn = DEFAULT_FADE, double loops = OWN_LOOPS);
    void play() { mPlaying = mAnimation != nullptr; } // on from where it stands
    void stop() { mPlaying = false; }
    bool isPlaying() const { return mPlaying; } // false once it is complete

    std::vector<std::string> animationNames() const;
    std::string_view currentAnimation() const; // empty before the first
    double currentTime() const { return mTime; }
    void setCurrentTime(double seconds); // shown with the next advance; nothing between is told
    double totalTime() const;            // of one loop

    // Where a part's joint or a point without a picture is now, in the display's units. None before the first pose.
    std::optional<Point> placeOf(std::string_view part) const;

    double timeScale = 1;

    void advanceTime(double seconds) override; // 0 shows the pose of this moment

protected:
    void onDispose() override;

private:
    class Display;
    friend class Display;
    struct Placed {
        Matrix matrix;
        double rotation = 0;
    };

    // False when a listener has stopped it or started something else.
    bool tell(const char* type, const std::string& data = {});
    bool tellEvents(double from, double to);
    void advance(double seconds);
    void showPose();
    void blend();
    const Texture* textureOf(std::size_t part) const; // of the present rig

    Ref<SkeletonData> mData;
    std::vector<std::vector<Ref<Texture>>> mTextures; // of each rig's parts; none where the atlas has none
    Ref<DisplayObject> mDisplay;

    const SkeletonData::Animation* mAnimation = nullptr;
    double mTime = 0;
    double mLoopsLeft = 0; // infinite without end
    bool mPlaying = false;
    unsigned mStarts = 0;

    SkeletonData::Pose mPose, mOldPose;
    double mFade = 0, mFadeLeft = 0;
    std::vector<Placed> mPlaced;
    std::vector<Matrix> mMatrices; // of the parts as they are drawn
};
