// One of a level's three stars, on a can of food or gold: the can is closed, empty since an earlier game, or it opens
// now. What it still pays stands beneath it.
#pragma once

#include "framework/graphics/SkeletonAnim.h"
#include "scene/Image.h"
#include "scene/controls/Control.h"

class PostGameMenuStar : public Control {
public:
    enum State {
        STATE_AWARDED_PREVIOUSLY = 1,
        STATE_UNAWARDED,
        STATE_AWARDED_THIS_GAME,
        STATE_PAID_PREVIOUSLY // but missed this time
    };

    PostGameMenuStar(std::string rewardType, int rewardAmount, SkeletonClock& clock, Ref<Juggler> juggler);
    void init() override;

    // A can that opens now does so after this many seconds, and tells when it has.
    void setState(State state, double delay = 0, Callback<> onOpened = {});
    void startAwardAnim(const Callback<>& onOpened);
    void animateGlows(); // from then on it shines until it is disposed

    bool isGold() const;
    Point starMiddle() const; // in own units

    const std::string mStarRewardType;
    const int mStarRewardAmount;
    // Stands behind all cans: whoever shows them places it, with its origin on the star.
    const Ref<Container> mLight = create<Container>();

protected:
    Point measure() override;
    void onDispose() override;

private:
    struct Light; // how it shines
    static const Light RAY, GLOW;

    Ref<Image> addLight(int image);
    void showReward();
    void burst();
    void pulse(const Ref<Image>& light, const Light& look);

    SkeletonClock& mClock;
    const Ref<Juggler> mJuggler;
    Ref<SkeletonAnim> mAnim;
    Ref<Container> mReward;
    Ref<Image> mSunRay1, mGlow;
    Ref<IAnimatable> mDelayCall; // until it opens
};
