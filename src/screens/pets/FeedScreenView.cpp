/*
 * Builds the pet, its level bar, two buttons and the power text, and moves them with tweens on the
 * screen's juggler. The view asks the screen for progress, goal and texts, and tells it when the
 * level-up and evolution animations are over. An evolution sends the controls away and sets
 * mComponentsMovedOff, which stays set until focusReceived brings them back; placing them in
 * between only parks them at the window's edge. The pet is made early in initPostLoading, and
 * other methods take its presence as the sign that the view is built.
 */
#include "screens/pets/FeedScreenView.h"

#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/stack/KSTransitionHelper.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/pets/FeedScreen.h"

using namespace KSTransitionHelper;

namespace {

constexpr double PET_SCALE = 2;
constexpr double PET_Y = 576; // its feet
constexpr double BUTTON_WIDTH = 300, CONTINUE_HEIGHT = 100;
constexpr double BAR_GAP = 5;      // between bar and feed button
constexpr double TEXT_MARGIN = 22; // below the text, from the window's edge
constexpr double OFF_DELAY = 0.15; // the bar and its button leave last
constexpr int LEVEL_UP_EXPLOSIONS = 5, EVOLVE_EXPLOSIONS = 10;
constexpr double EXPLOSION_GAP = 0.1;

// In the stage's coordinates, hence less the offset: a height of 1200 and an offset of 40 give
// 1160.
double windowBottom() { return GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY; }

void play(int sound) { AudioManager::getInstance().playSound(sound); }

Ref<Image> burst(int imageId)
{
    const Ref<Image> image = AssetManager::getImageByID(imageId);
    // With the pivot in the middle the picture grows evenly to all sides, and showBurst can place
    // it by its centre.
    image->pivotX = image->width() / 2;
    image->pivotY = image->height() / 2;
    // Stays hidden until showBurst needs it, and never takes a touch meant for the pet.
    image->visible = image->touchable = false;
    return image;
}

} // namespace

FeedScreen& FeedScreenView::feedScreen() const { return static_cast<FeedScreen&>(mSceneScreen); }

Juggler& FeedScreenView::juggler() const { return *mSceneScreen.mScreenJuggler; }

// Most of it is there: the screen opens over a level.
void FeedScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    loader.addAtlasToUrlLoader(Ids::ATLAS_CORE_ID);
    LoadGroups::loadPet(loader, feedScreen().getPetFamilyId());
}

void FeedScreenView::initPostLoading()
{
    const FeedScreen& screen = feedScreen();
    mFireworkController = create<FireworkController>(screen.mScreenJuggler);
    // Both bursts must be children before addPet, which looks up the landing picture's index to
    // find the pet's depth.
    mImgPetJump = addChild(burst(Ids::IMG_CORE_JUMP_ID));
    mImgPetLand = addChild(burst(Ids::IMG_CORE_LANDING_ID));
    addPet();

    mLevelBar = addChild(create<PetLevelBar>(screen.mScreenJuggler));
    updateFill(false);
    mFeedBtn = ControlButtonFactory::createFoodButton(std::string(FeedScreen::BTN_ID_FEED_SCREEN_FEED));
    mContinueBtn = ControlButtonFactory::createLargeButton(std::string(FeedScreen::BTN_ID_FEED_SCREEN_CONTINUE));
    mContinueBtn->setHeight(CONTINUE_HEIGHT);
    for (const Ref<KSControlButton>& button : {mFeedBtn, mContinueBtn}) {
        button->setWidth(BUTTON_WIDTH);
        place(button, *this);
        refreshButton(button->getId());
    }
    mFeedBtn->setSkin(PushButton::Selected, AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_MENU_BTN_DOWN_ID));
    // Without food the two are only hidden: placeControls still counts their heights, so the other
    // controls keep their places.
    mFeedBtn->visible = mLevelBar->visible = screen.isFoodActive();
    mPowerActivationText = addChild(
        ControlLabelFactory::createOutlinedLabel(screen.getActivateText(), HAlign::Center, GameSettings::GAME_WIDTH));

    // The top bar must exist before doBuyFoodHightlight, which reads mTopBar without a check.
    createTopBar(screen.mDefinition->mTopBarTouchable);
    positionObjectsToFinalPosition();
    doBuyFoodHightlight();
}

void FeedScreenView::addPet()
{
    // On a second call the old pet goes first, so there are never two of them.
    if (mPetAnim)
        mPetAnim->removeFromParent(true);
    mPetAnim = PetAnimController::getPetAnim(feedScreen().getPetFamilyId(), mSceneScreen.mSkeletonClock);
    // Directly above the landing burst and below the controls, which were added later; a
    // replacement gets the same depth.
    addChildAt(mPetAnim, childIndex(mImgPetLand.get()) + 1);
    mPetAnim->scaleAnim(PET_SCALE);
    mPetAnim->addAnimEvent(Listener(this, &FeedScreenView::onPetEvent));
}

// Places.

std::array<DisplayObject*, 4> FeedScreenView::controls() const
{
    return {mLevelBar.get(), mFeedBtn.get(), mContinueBtn.get(), mPowerActivationText.get()};
}

void FeedScreenView::positionObjectsToFinalPosition()
{
    MBScreenView::positionObjectsToFinalPosition();
    // The base class's placing can run without a pet, but placeControls dereferences the pet and
    // all four controls.
    if (mPetAnim)
        placeControls();
}

void FeedScreenView::placeControls()
{
    mPetAnim->visible = true;
    mPetAnim->setPosition(GameSettings::GAME_WIDTH / 2, PET_Y);
    for (DisplayObject* each : controls()) {
        // A slide still running would go on moving the control away from the place it is given
        // here.
        juggler().removeTweens(each);
        // Sizes must be up to date before they are read, as every position below is derived from
        // them.
        Control::validateAll(*each);
        each->x = (GameSettings::GAME_WIDTH - each->width()) / 2;
    }
    mPowerActivationText->y = windowBottom() - TEXT_MARGIN - mPowerActivationText->height();
    const double needed = mLevelBar->height() + BAR_GAP + mFeedBtn->height() + mContinueBtn->height();
    // Three equal gaps: pet to bar, feed button to continue button, continue button to text. With
    // the text at 1000 and 304 needed, (1000 - 576 - 304) / 3 is 40: the bar starts at 616 and the
    // continue button ends at 960.
    const double gap = std::floor((mPowerActivationText->y - PET_Y - needed) / 3);
    mLevelBar->y = PET_Y + gap;
    mFeedBtn->y = mLevelBar->y + mLevelBar->height() + BAR_GAP;
    mContinueBtn->y = mFeedBtn->y + mFeedBtn->height() + gap;
    // Comes last, since the places above are worked out from each other's y. During an evolution a
    // resized window must not bring the controls back.
    if (mComponentsMovedOff)
        for (DisplayObject* each : controls())
            each->y = windowBottom();
}

void FeedScreenView::fitWindow()
{
    if (!mPetAnim)
        return;
    // A transition under way is settled first, so that the placing below has the last word.
    if (isMoving())
        settle();
    positionObjectsToFinalPosition();
}

double FeedScreenView::slideOn(const Delays& delays)
{
    const auto slide = [this](DisplayObject& object, double delay) {
        slideOnComponantFromBottom(object, juggler())->delay = delay;
    };
    slide(*mLevelBar, delays.feed);
    slide(*mFeedBtn, delays.feed);
    slide(*mContinueBtn, delays.goOn);
    slide(*mPowerActivationText, delays.text);
    // The text's delay is left out on purpose of the result: callers wait for what can be pressed.
    return std::max(delays.feed, delays.goOn) + DEFAULT_TRANSITION_ON_DURATION;
}

void FeedScreenView::slideOff()
{
    for (DisplayObject* each : controls()) {
        // Otherwise a slide-on that is not finished would pull against the slide-off.
        juggler().removeTweens(each);
        // Bar and feed button form one block and share the delay of 0.15; the others start at
        // once.
        const bool isLast = each == mLevelBar.get() || each == mFeedBtn.get();
        slideOffComponantToBottom(*each, juggler())->delay = isLast ? OFF_DELAY : 0;
    }
}

void FeedScreenView::onTransitionOffComplete()
{
    feedScreen().onTransitionOffComplete();
    MBScreenView::onTransitionOffComplete();
}

KSView::CalloutTarget FeedScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    // The three bounds are taken in this view's coordinates, without which they could not be
    // united.
    if (targetId == CalloutConstants::TARGET_PETS_FOOD_BUTTON) // what grows by it is seen as well
        return mPetAnim->bounds(this).united(mLevelBar->bounds(this)).united(mFeedBtn->bounds(this));
    if (targetId == CalloutConstants::TARGET_PETS_SELECT_CURRENT_PET)
        return mPetAnim;
    if (targetId == CalloutConstants::TARGET_FEED_CONTINUE_BTN)
        return mContinueBtn;
    return MBScreenView::getCalloutTarget(targetId, cell);
}

// Feeding.

void FeedScreenView::update()
{
    MBScreenView::update();
    // The checks here allow for frames that come before initPostLoading has made these members.
    if (mFireworkController)
        mFireworkController->update(mSceneScreen.mElapsedTime);
    if (mFeedBtn)
        flashFeedButton();
}

// As long as there is enough food for the next level.
void FeedScreenView::flashFeedButton()
{
    constexpr double SECONDS = 0.7;
    // One cycle lasts 1.4 seconds, up in the first half and down in the second: at 2.0 the
    // remainder is 0.6 and the button is up, at 2.5 it is 1.1 and the button is down.
    const bool isDown = std::fmod(mSceneScreen.mElapsedTimeTotal, 2 * SECONDS) >= SECONDS;
    // Set on every frame, so the button comes up at once when it is disabled or the food no longer
    // suffices.
    mFeedBtn->setSelected(isDown && mFeedBtn->isEnabled() && feedScreen().hasEnoughFoodForLevel());
}

void FeedScreenView::updateFill(bool levelUp)
{
    const FeedScreen& screen = feedScreen();
    mLevelBar->setFillTarget(screen.getPetProgress(), screen.getPetGoal(), levelUp, screen.isPetMaxedOut());
    mLevelBar->updateLevel(screen.getPetLvlText());
}

void FeedScreenView::updateAfterFeeding()
{
    refreshButton(mFeedBtn->getId());
    doBuyFoodHightlight();
}

void FeedScreenView::doBuyFoodHightlight()
{
    const FeedScreen& screen = feedScreen();
    // A pet at its last level needs nothing more, so an empty store is then no reason to point at
    // the food bar.
    const bool needsFood = !screen.hasEnoughFoodToFeedPet() && !screen.isPetMaxedOut();
    if (Config::ENABLE_FEED_HIGHTLIGHT && needsFood && mTopBar->getFoodBar())
        mTopBar->getFoodBar()->doBuyFoodHightlight();
}

void FeedScreenView::touchPet(const Touch& touch)
{
    // Touch and bounds are both measured in this view, which keeps the test right whatever the
    // pet's own scale.
    if (mPetAnim->bounds(this).contains(touch.location(this)))
        mPetAnim->doTouchAnim();
}

// Levels.

void FeedScreenView::doPetLevelUp()
{
    play(AudioConstants::PET_LEVEL_UP);
    mPetAnim->doLevelUpAnim(Callback<>(&feedScreen(), &FeedScreen::onLevelupComplete));
    explode(LEVEL_UP_EXPLOSIONS);
    slideOffComponantToBottom(*mPowerActivationText, juggler());
    // The wording changes only once the old text has had time to slide out of sight.
    juggler().delayCall(Callback<>(this, &FeedScreenView::showNewPowerText), DEFAULT_TRANSITION_OFF_DURATION);
}

void FeedScreenView::showNewPowerText()
{
    constexpr double DELAY = 0.75;
    mPowerActivationText->setText(feedScreen().getActivateText());
    // An evolution may have begun during the wait. The text is then already new, but it stays away
    // until focusReceived slides it on with the rest.
    if (mComponentsMovedOff)
        return;
    // The slide-off has moved the text down, and new wording may have another height, so all
    // places are worked out again before it slides on.
    placeControls();
    slideOnComponantFromBottom(*mPowerActivationText, juggler())->delay = DELAY;
}

// Behind everything else.
void FeedScreenView::explode(int count)
{
    for (int i = 0; i < count; ++i)
        mFireworkController->addExplosion(i * EXPLOSION_GAP, mLayerGame);
}

void FeedScreenView::doPetEvolve(const std::string& nextPetId)
{
    // Both flags are set before anything moves: the first keeps placeControls from bringing the
    // controls back, the second makes focusReceived leave them away while the evolution runs.
    mComponentsMovedOff = mIsEvolving = true;
    mTopBar->animateOffScreen(juggler());
    slideOff();
    // Waits for the bar and feed button, which start 0.15 later than the rest, so the pet changes
    // on a cleared screen.
    juggler().delayCall(Callback<>(this, &FeedScreenView::startEvolving, nextPetId),
                        OFF_DELAY + DEFAULT_TRANSITION_OFF_DURATION);
}

void FeedScreenView::startEvolving(std::string nextPetId)
{
    play(AudioConstants::PET_EVOLVE);
    mPetAnim->doEvolvePetAnim(std::move(nextPetId), {this, &FeedScreenView::onPetChanged},
                              {this, &FeedScreenView::onPetEvolved});
}

// The old stage ends in the light, and the new one begins there.
void FeedScreenView::onPetChanged()
{
    constexpr double FLASH_SECONDS = 3;
    // The new stage needs the large scale as well.
    mPetAnim->scaleAnim(PET_SCALE);
    explode(EVOLVE_EXPLOSIONS);
    MBScreen::send(Actions::DO_FLASH_OVERLAY, FLASH_SECONDS);
    play(AudioConstants::PET_LEVEL_UP);
}

void FeedScreenView::onPetEvolved()
{
    constexpr double TIME_TO_LOOK = 1;
    juggler().delayCall(Callback<>(this,
                                   [this] {
                                       // Must be cleared before the screen is told: when focus
                                       // returns after that, focusReceived has to find it false,
                                       // or the controls would never come back.
                                       mIsEvolving = false;
                                       feedScreen().onEvolveComplete();
                                   }),
                        TIME_TO_LOOK);
}

void FeedScreenView::focusReceived()
{
    // Undoes focusLost, which disabled both buttons; refreshButton sets them by the screen's
    // present state.
    refreshButton(mFeedBtn->getId());
    refreshButton(mContinueBtn->getId());
    if (mPetAnim->isDisposed()) { // another screen had one
        addPet();
        placeControls();
    }
    // An ordinary return of focus ends here, with the controls still in place; so does one in the
    // middle of an evolution.
    if (!mComponentsMovedOff || mIsEvolving)
        return;
    // Has to precede placeControls, which would otherwise park the controls at the window's edge
    // instead of giving them their places.
    mComponentsMovedOff = false;
    mPowerActivationText->setText(feedScreen().getActivateText());
    // doPetEvolve sent the former bar off the screen.
    createTopBar(mSceneScreen.mDefinition->mTopBarTouchable);
    placeControls();
    slideOn({.feed = 0.1, .goOn = 0.4, .text = 0.6});
}

void FeedScreenView::focusLost()
{
    if (!mPetAnim) // it is still to be built
        return;
    mFeedBtn->setEnabled(false);
    mContinueBtn->setEnabled(false);
    if (mTopBar->getFoodBar())
        mTopBar->getFoodBar()->removeBuyFoodHighlight();
}

// The pet jumps and lands.

void FeedScreenView::onPetEvent(Event& event)
{
    if (event.data().text() == PetConfig::EVENT_JUMP) {
        // A negative share lifts the centre above the feet: at -0.25 a picture 200 high is centred
        // 50 above them.
        showBurst(mImgPetJump, -0.25, 2.5);
        play(AudioConstants::PET_OFF);
    } else if (event.data().text() == PetConfig::EVENT_LAND) {
        showBurst(mImgPetLand, -0.2, 2);
        play(AudioConstants::PET_ON);
    }
}

// Its centre lies that share of its height below the pet's feet.
void FeedScreenView::showBurst(const Ref<Image>& picture, double centerY, double scale)
{
    constexpr double SECONDS = 0.25;
    // The pet may jump again before the last burst has faded; its old tweens would then spoil the
    // values set below.
    juggler().removeTweens(picture.get());
    picture->visible = true;
    // The burst before left the picture transparent and enlarged.
    picture->alpha = 1;
    picture->setScale(1);
    picture->setPosition(mPetAnim->x, mPetAnim->y + centerY * picture->height());
    juggler().tween(picture, SECONDS, {{"scaleX", scale}, {"scaleY", scale}}, "easeOut");
    // Opaque for the first 0.125 seconds, then fading over the other 0.125 while it still grows.
    juggler().tween(picture, SECONDS / 2, {{"alpha", 0}}, "easeOut")->delay = SECONDS / 2;
}

void FeedScreenView::onDispose()
{
    // A view can be disposed before initPostLoading has made the controller.
    if (mFireworkController)
        mFireworkController->dispose();
    MBScreenView::onDispose();
}
