/*
 * Shows the reward of a gate: a pet or chest in front of turning rays, a text and a wide button.
 * Showing the reward sets its figure to the awarded state. A chest then opens and calls back to
 * startRewardParticles, which sends pieces of the paid currency to their counter. A pet makes no
 * such call, so its fireworks start when the screen's transition is complete, and update launches
 * further bursts from then on.
 */
#include "screens/rewards/GateRewardScreenView.h"

#include "configs/BoardConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/PetConfig.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/rewards/GateRewardScreen.h"

#include <numbers>

namespace {

constexpr double REWARD_BOX_WIDTH = 512;
constexpr double REWARD_HEIGHT = 280;
constexpr double RAYS_SIZE = 400, RAYS_ALPHA = 0.7, RAYS_TURN_SECONDS = 31;
constexpr double MIN_BUTTON_WIDTH = 330;

constexpr double FIREWORK_DELAY = 0.1; // between the rockets of a burst

} // namespace

using B = BoardConstants;

GateRewardScreenView::GateRewardScreenView(KSScreen& screen) : RewardView(screen) { mBoxWidth = REWARD_BOX_WIDTH; }

// The cast is to a reference, so this view on a screen that is no GateRewardScreen throws
// std::bad_cast. UpdateRewardScreen passes, since it derives from it.
GateRewardScreen& GateRewardScreenView::reward() const { return dynamic_cast<GateRewardScreen&>(mSceneScreen); }

void GateRewardScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    RewardView::initPreLoading(loader);
    if (PetConfig::isPetFamily(reward().getRewardType()))
        LoadGroups::loadPet(loader, reward().getRewardType());
}

void GateRewardScreenView::createMainImg()
{
    mRewardAnim = mMainSpriteScrollContainer->addChild(
        create<RewardAnim>(reward().getRewardType(), RewardAnim::STATE_NONE, Point{contentWidth(), REWARD_HEIGHT},
                           mSceneScreen.mSkeletonClock, Callback<>(this, &GateRewardScreenView::startRewardParticles)));
    // The height tested next is 0 for a reward that is neither a pet nor a currency, and such a
    // reward gets no rays.
    mRewardAnim->validate();
    if (mRewardAnim->height() > 0)
        createRays();
}

void GateRewardScreenView::createBody()
{
    mBodyLabel = mMainSpriteScrollContainer->addChild(makeBodyLabel(reward().getBodyText(), contentWidth()));
}

void GateRewardScreenView::createRays()
{
    const Ref<Image> rays = mBg->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_BIGSUN_ID));
    rays->pivotX = rays->width() / 2;
    rays->pivotY = rays->height() / 2;
    // The scale brings the picture to 400 across: one 200 wide is doubled. The lower bound of 1
    // avoids a division by zero for a picture without width.
    rays->setScale(RAYS_SIZE / std::max(rays->width(), 1.0));
    rays->alpha = RAYS_ALPHA;
    constexpr double TITLE_HEIGHT = 100;
    rays->setPosition(REWARD_BOX_WIDTH / 2, TITLE_HEIGHT + REWARD_HEIGHT / 2);
    mSceneScreen.mScreenJuggler->tween(rays, RAYS_TURN_SECONDS, {{"rotation", 2 * std::numbers::pi}})->repeatCount = 0;
}

Ref<DisplayObject> GateRewardScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    const Ref<KSControlButton> button = ControlButtonFactory::createLargeButton(buttonId, text);
    button->setLimits({.minWidth = MIN_BUTTON_WIDTH});
    return button;
}

KSView::CalloutTarget GateRewardScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    if (targetId == CalloutConstants::TARGET_GATE_CONTINUE_BTN)
        return mButtons.at(std::string(GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE));
    return RewardView::getCalloutTarget(targetId, cell);
}

// The show.

void GateRewardScreenView::showReward() { mRewardAnim->setState(RewardAnim::STATE_AWARDED); }

void GateRewardScreenView::onTransitionOnComplete()
{
    RewardView::onTransitionOnComplete();
    // The test for mFireworks keeps a show that already runs from being replaced by a new
    // controller.
    if (reward().petRewarded() && !mFireworks)
        startRewardParticles();
}

void GateRewardScreenView::startRewardParticles()
{
    playRewardSound();
    if (reward().petRewarded()) {
        mFireworks = create<FireworkController>(mSceneScreen.mScreenJuggler);
        mFireworkCountdown = B::FIREWORK_BLITZ_COUNTDOWN_MAX;
        return launchFireworks(static_cast<int>(B::FIREWORK_BLITZ_MIN));
    }
    const PaidReward& paid = reward().getPaidReward();
    burst(middleOf(*mRewardAnim), Ids::IMG_CORE_PARTICLE_MATCH_ID);
    // A flight needs some currency even if nothing was paid, because RewardView reads it to find
    // the counter. An amount too small for a piece sends none, whichever currency stands in.
    const Currency* currency = Currency::find(paid.type); // none: it was paid before
    startFlight(*mRewardAnim, currency ? *currency : Currency::FOOD, paid.amount);
}

void GateRewardScreenView::launchFireworks(int count)
{
    for (int i = 0; i < count; ++i)
        mFireworks->addFirework(i * FIREWORK_DELAY, *mLayerGame); // behind the dialog
}

void GateRewardScreenView::update()
{
    RewardView::update();
    if (!mFireworks)
        return;
    mFireworkCountdown -= mSceneScreen.mElapsedTime;
    if (mFireworkCountdown <= 0) {
        mFireworkCountdown = KSUtils::randRangeNumber(B::FIREWORK_BLITZ_COUNTDOWN_MIN, B::FIREWORK_BLITZ_COUNTDOWN_MAX);
        // The cast cuts off the fraction, so a draw of 4.9 launches four rockets.
        launchFireworks(static_cast<int>(KSUtils::randRangeNumber(B::FIREWORK_BLITZ_MIN, B::FIREWORK_BLITZ_MAX)));
    }
    mFireworks->update(mSceneScreen.mElapsedTime);
}
