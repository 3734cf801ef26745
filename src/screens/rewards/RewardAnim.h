// What waits behind a gate or was won: a pet, or a chest of food or gold. The pet is a dark shape and the chest closed
// until it is awarded. Nothing for any other type of reward.
#pragma once

#include "game/pets/PetAnim.h"
#include "scene/controls/Control.h"

class RewardAnim : public Control {
public:
    static constexpr int STATE_NONE = 0;
    static constexpr int STATE_LOCKED = 1;
    static constexpr int STATE_AWARDED = 2;

    // The figure stands on the lower edge and is no higher than the box. The callback hears when a chest has opened.
    RewardAnim(std::string rewardType, int state, Point size, Ref<SkeletonClock> clock, Callback<> onOpened = {});
    void init() override;

    void setState(int state);

private:
    void createPet();
    void createChest();
    void openChest();

    const std::string mRewardType; // one of ObjectivesConfig, or a family of pets
    const int mFirstState;
    const Point mBox;
    const Ref<SkeletonClock> mSkeletonClock;
    const Callback<> mOnOpened;
    int mState = STATE_NONE;
    Ref<PetAnim> mPet;
    Ref<SkeletonAnim> mChest;
};
