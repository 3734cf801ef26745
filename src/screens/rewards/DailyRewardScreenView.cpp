/*
 * Shows the days as rows and plays the collecting of a reward in front of them. The screen starts
 * it with doRewardAnimTransition: the overlay darkens while the chest slides in, then the chest
 * opens and a timer brings the sun behind it. The chest's own callback sends the pieces flying;
 * the first to arrive makes the screen book the reward, the last brings the Continue button. The
 * overlay, chest, sun and button stay null until their step has come, so shared code tests them
 * first.
 */
#include "screens/rewards/DailyRewardScreenView.h"

#include "configs/BoardConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/settings/GameSettings.h"
#include "framework/stack/KSTransitionHelper.h"
#include "framework/utils/KSUtils.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/rewards/DailyRewardButton.h"
#include "screens/rewards/DailyRewardScreen.h"

using namespace KSTransitionHelper;

namespace {

constexpr double WIDTH = 592;
constexpr double BTN_GAP = 11;
// The chest is fitted into this box, and placeReward centres the box rather than the picture.
constexpr Point CHEST_BOX = {400, 250};
constexpr double SUN_OFFSET_Y = 30;
constexpr double CONTINUE_BTN_OFFSET_Y = 740, CONTINUE_BTN_WIDTH = 330;

} // namespace

DailyRewardScreenView::DailyRewardScreenView(KSScreen& screen) : RewardView(screen)
{
    mBoxWidth = WIDTH;
    mResizeButtons = false;
}

DailyRewardScreen& DailyRewardScreenView::reward() const { return dynamic_cast<DailyRewardScreen&>(mSceneScreen); }

void DailyRewardScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    RewardView::initPreLoading(loader);
    LoadGroups::loadShop(loader);
}

// The rows.

void DailyRewardScreenView::addGroup()
{
    RewardView::addGroup();
    mButtonsGroupVertGap = BTN_GAP;
}

void DailyRewardScreenView::createButtons(bool resize)
{
    RewardView::createButtons(resize);
    // The header leaves createFooter empty, so the base class's own call adds nothing. Called by
    // its full name here, after the rows, it puts the footer below them; a label that exists
    // already is kept.
    if (!mFooterLabel)
        RewardView::createFooter();
}

Ref<DisplayObject> DailyRewardScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // Ids of rewards become day rows. Others, such as that of Continue, find no reward and get the
    // base class's button.
    if (const Ref<RewardItemData> day = DailyRewardsConfigManager::getInstance().getItemById(buttonId))
        return create<DailyRewardButton>(day, reward().getButtonState(buttonId));
    return RewardView::makeButton(buttonId, text);
}

// Collecting.

// Another pop-up may have opened over it meanwhile, and sent everything away.
void DailyRewardScreenView::positionObjectsToFinalPosition()
{
    RewardView::positionObjectsToFinalPosition();
    // Goes straight to the final darkness, without waiting for the tween.
    if (mAlphaOverlay)
        mAlphaOverlay->alpha = OVERLAY_ALPHA;
    placeReward();
}

void DailyRewardScreenView::placeReward()
{
    // Safe to call at each stage, as it places only what exists. The chest and the button are
    // placed by their left edge, so half of their width is taken off; the sun is placed by its
    // pivot, which is its middle.
    if (mAnim)
        mAnim->setPosition((GameSettings::GAME_WIDTH - CHEST_BOX.x) / 2, (GameSettings::GAME_HEIGHT - CHEST_BOX.y) / 2);
    if (mSunRay)
        mSunRay->setPosition(GameSettings::GAME_WIDTH / 2, GameSettings::GAME_HEIGHT / 2 + SUN_OFFSET_Y);
    if (mContinueBtn)
        mContinueBtn->setPosition((GameSettings::GAME_WIDTH - mContinueBtn->width()) / 2, CONTINUE_BTN_OFFSET_Y);
}

void DailyRewardScreenView::doRewardAnimTransition()
{
    constexpr double WIDER = 3; // than any window
    const double width = WIDER * GameSettings::GAME_WIDTH, height = WIDER * GameSettings::GAME_HEIGHT;
    mAlphaOverlay = addChild(create<Quad>(width, height, 0));
    // Centres the large quad on the game area. For a game width of 800 it is 2400 wide and starts
    // at -800, so it reaches one full width beyond either side.
    mAlphaOverlay->setPosition((GameSettings::GAME_WIDTH - width) / 2, (GameSettings::GAME_HEIGHT - height) / 2);
    mAlphaOverlay->alpha = 0;
    Juggler& juggler = *mSceneScreen.mScreenJuggler;
    juggler.tween(mAlphaOverlay, TWEEN_ON_SPEED_ALPHA, {{"alpha", OVERLAY_ALPHA}});
    highlightTopBar();

    // The screen starts this only with reward data at hand, so getRewardData is not null here. The
    // callback is handed over now, but the chest is opened only by startRewardAnim, after the
    // slide.
    mAnim = addChild(create<RewardAnim>(reward().getRewardData()->mType, RewardAnim::STATE_LOCKED, CHEST_BOX,
                                        mSceneScreen.mSkeletonClock,
                                        Callback<>(this, &DailyRewardScreenView::startRewardParticles)));
    mAnim->validate();
    placeReward();
    slideOnComponantFromLeft(*mAnim, juggler, Callback<>(this, &DailyRewardScreenView::startRewardAnim));
}

void DailyRewardScreenView::startRewardAnim()
{
    // The sun comes after a delay of its own, counted from the moment at which the chest is told
    // to open.
    mSceneScreen.setTimer(Callback<>(this, &DailyRewardScreenView::startRewardSunRay),
                          BoardConstants::DAILY_REWARD_PARTICLES_DELAY);
    mAnim->setState(RewardAnim::STATE_AWARDED);
}

void DailyRewardScreenView::startRewardSunRay()
{
    mSunRay = AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_BIGSUN_ID);
    // Taking the chest's index puts the sun directly behind it, yet still in front of the overlay,
    // which was added earlier.
    addChildAt(mSunRay, childIndex(mAnim.get()));
    mSunRay->touchable = false;
    // The pivot is taken from the full size, before setScale shrinks the picture. Without it the
    // sun would grow and turn about its corner.
    mSunRay->pivotX = mSunRay->width() / 2;
    mSunRay->pivotY = mSunRay->height() / 2;
    placeReward();
    mSunRay->setScale(0.25);
    mSunRay->alpha = 0;
    // Ends at an alpha of 0.6, which turnSunRay takes for bright, so its first round dims the sun.
    mSceneScreen.mScreenJuggler
        ->tween(mSunRay, 0.25, {{"scaleX", 5}, {"scaleY", 5}, {"alpha", 0.6}, {"rotation", 0.35}}, "easeIn")
        ->onComplete = Callback<>(this, &DailyRewardScreenView::turnSunRay);
    burst({mSunRay->x, mSunRay->y}, Ids::IMG_ALWAYS_LOADED_PARTICLE_DAILY_REWARD_ID);
    playRewardSound();
}

// On and on, now dim and small, now bright and large.
void DailyRewardScreenView::turnSunRay()
{
    constexpr double SECONDS = 2.5, TURN = 0.5, BRIGHT = 0.3;
    // Each round picks the opposite of the present state. From 0.6 the alpha falls to between 0.2
    // and 0.3 and the scale to between 3.7 and 3.9; the next round raises them to at most 0.6 and
    // 5.1. Every round adds 0.5 to the rotation and starts the next one when it completes, so the
    // turning has no end of its own.
    const bool isBright = mSunRay->alpha >= BRIGHT;
    const double alpha = isBright ? KSUtils::randRangeNumber(0.2, BRIGHT) : KSUtils::randRangeNumber(BRIGHT, 0.6);
    const double scale = isBright ? KSUtils::randRangeNumber(3.7, 3.9) : KSUtils::randRangeNumber(3.9, 5.1);
    mSceneScreen.mScreenJuggler
        ->tween(mSunRay, SECONDS,
                {{"scaleX", scale}, {"scaleY", scale}, {"alpha", alpha}, {"rotation", mSunRay->rotation + TURN}})
        ->onComplete = Callback<>(this, &DailyRewardScreenView::turnSunRay);
}

void DailyRewardScreenView::startRewardParticles()
{
    // Neither pointer is tested: setActiveDayIndex keeps only rewards whose currency can be found,
    // and collect does not start without one.
    const RewardItemData& data = *reward().getRewardData();
    startFlight(*mAnim, *Currency::find(data.mType), data.mAmount);
}

void DailyRewardScreenView::onFirstArrived() { reward().updateTopBarValues(); }

void DailyRewardScreenView::onAllArrived()
{
    const std::string id(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE);
    mContinueBtn = ControlButtonFactory::createLargeButton(id, mSceneScreen.getButtonText(id));
    // The width must be settled before placeReward, which centres the button by it. The slide
    // comes last, when the button already has its final place.
    mContinueBtn->setLimits({.minWidth = CONTINUE_BTN_WIDTH});
    place(mContinueBtn, *this);
    placeReward();
    slideOnComponantFromBottom(*mContinueBtn, *mSceneScreen.mScreenJuggler);
}

// Leaving.

void DailyRewardScreenTransition::animateOffScreen(const Callback<>& onComplete)
{
    MBScreenTransition::animateOffScreen(onComplete);
    const auto& view = static_cast<DailyRewardScreenView&>(this->view());
    if (view.mAlphaOverlay)
        doAlphaTweenOff(view.mAlphaOverlay, *mJuggler);
    // The three have different types, so each is converted to a common one for the list. A player
    // who leaves without collecting has none of them, hence the test.
    for (const Ref<DisplayObject>& each :
         {Ref<DisplayObject>(view.mAnim), Ref<DisplayObject>(view.mSunRay), Ref<DisplayObject>(view.mContinueBtn)})
        if (each)
            slideOffComponantToRight(*each, *mJuggler);
}
