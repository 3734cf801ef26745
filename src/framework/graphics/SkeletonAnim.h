// An animated figure on the screen, which plays one animation after another.
#pragma once

#include "framework/assets/AnimAtlasConfig.h"
#include "scene/Container.h"
#include "scene/skeleton/Armature.h"
#include "scene/skeleton/SkeletonClock.h"

#include <deque>

class SkeletonAnim : public Container {
public:
    // By an id of AnimAtlasConfig, from what is loaded. When something is missing, the figure is invisible and all its
    // animations are over at once.
    explicit SkeletonAnim(int animId) : mAnimId(animId) {}
    void init() override;
    Ref<SkeletonAnim> clone() const { return create<SkeletonAnim>(mAnimId); } // without clock and animation

    // It moves with this clock alone; none: it stands still.
    void setSkeletonClock(SkeletonClock* clock);

    // An animation is over after its first loop, even if it goes on until the next one begins. One that the figure
    // doesn't have is over at once.
    void playAnim(std::string_view animName, Callback<> onComplete = {}); // now; forgets what was queued
    void queueAnim(std::string_view animName, Callback<> onComplete = {}, bool forceStart = false,
                   double loops = Armature::OWN_LOOPS);                                 // when those before it are over
    void gotoFrameAtPercent(std::string_view animName, double percent, bool pauseFlag); // 0 to 1 of its length

    void pause() { mArmature->stop(); }
    void resume() { mArmature->play(); }
    std::string getCurrentAnimTrackId() const { return std::string(mArmature->currentAnimation()); }
    bool hasAnim(std::string_view animName, std::string_view suffix = {}) const; // one whose name holds both
    void setTimeScale(double timeScale) { mArmature->timeScale = timeScale; }
    double getTimeScale() const { return mArmature->timeScale; }

    // Tells the events of the animations, Armature::FRAME_EVENT.
    const Ref<Armature>& armature() const { return mArmature; }

protected:
    void onDispose() override;

private:
    struct Queued {
        std::string name;
        Callback<> onComplete;
        double loops;
        bool isStarted = false;
    };

    void startFirst();
    void onComplete();

    const int mAnimId;
    Ref<Armature> mArmature;
    Ref<SkeletonClock> mSkeletonClock;
    std::deque<Queued> mQueue; // the first one plays, unless something else still does
};
