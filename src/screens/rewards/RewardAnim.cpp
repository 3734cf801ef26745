/*
 * Builds a pet or a chest for the type of reward, fits it into a box and animates it as its state
 * changes. A pet family is looked for first, then a currency; with neither, the control stays
 * empty and has no height.
 */
#include "screens/rewards/RewardAnim.h"

#include "framework/graphics/SkeletonHelper.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/profile/Currency.h"

#include <algorithm>

namespace {

constexpr std::string_view ANIM_IDLE_ID = "idle";
constexpr double CHEST_HEIGHT = 250;
constexpr double LARGEST_SCALE = 2.1; // of a small pet
constexpr double BLACK = -1;

} // namespace

RewardAnim::RewardAnim(std::string rewardType, int state, Point size, Ref<SkeletonClock> clock, Callback<> onOpened)
    : mRewardType(std::move(rewardType)), mFirstState(state), mBox(size), mSkeletonClock(std::move(clock)),
      mOnOpened(std::move(onOpened))
{
}

void RewardAnim::init()
{
    if (PetConfig::isPetFamily(mRewardType))
        createPet();
    else if (Currency::find(mRewardType))
        createChest();
    setWidth(mBox.x);
    setHeight(mPet || mChest ? mBox.y : 0);
    setState(mFirstState);
}

void RewardAnim::createPet()
{
    mPet = addChild(PetAnimController::getPetAnim(mRewardType, mSkeletonClock));
    mPet->setPosition(mBox.x / 2, mBox.y);
    // A pet 200 high in a box of 280 grows by 1.4; one 100 high would need 2.8 and stops at 2.1. A
    // height of zero is left unscaled, as it can't be divided by.
    if (const double height = mPet->height(); height > 0)
        mPet->setScale(mPet->scaleX * std::min(mBox.y / height, LARGEST_SCALE));
}

void RewardAnim::createChest()
{
    mChest = addChild(
        SkeletonHelper::getAnim(AnimAtlasConfig::DAILY_REWARD_ID, ANIM_IDLE_ID, *mSkeletonClock, mBox.x / 2, mBox.y));
    mChest->setScale(std::min(mBox.y / CHEST_HEIGHT, 1.0));
}

void RewardAnim::setState(int state)
{
    // Repeating a state does nothing, so a chest opens once even if it is awarded twice.
    if (std::exchange(mState, state) == state)
        return;
    if (mPet)
        mPet->getAnim()->armature()->display()->brightness = state == STATE_LOCKED ? BLACK : 0;
    if (mPet && state == STATE_AWARDED)
        mPet->doWinAnim();
    if (mChest && state == STATE_AWARDED)
        openChest();
}

void RewardAnim::openChest()
{
    // The lookup can't fail here, since a chest is created only for a type that Currency finds.
    const std::string inside(Currency::find(mRewardType)->chest);
    mChest->playAnim("open_" + inside, mOnOpened);
    mChest->queueAnim("glow_" + inside);
    mChest->queueAnim("glow_" + inside + "_loop");
}
