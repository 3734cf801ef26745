/*
 * Builds and moves the dialog with the pet, its power panel and the carousel, and loads the
 * pictures of whichever pet is shown. The first pet comes with the screen's own loading; each
 * later change starts a second round, which update drives to its end before the new pet appears.
 * The carousel reports a settled head to showSettledPet, which has the menu change the family
 * first and then redraws everything from the menu's getters. mIsHidden decides where layout puts
 * the dialog, so it is set before any slide begins.
 */
#include "screens/pets/PetsMenuView.h"

#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/settings/GameSettings.h"
#include "metagame/catalogue/PetConfig.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/pets/PetsMenu.h"

#include <numbers>

namespace {

constexpr double MIN_WIDTH = 608;
constexpr double AMOUNT_REMAINING_ONSCREEN = 55; // of a hidden dialog

// Heights, from the content's upper edge.
constexpr double TITLE_HEIGHT = 62;
constexpr double CONTENT_HEIGHT = 644;
constexpr double LEVEL_Y = 13; // the middle of its text
constexpr double FEET_Y = 242, PET_HEIGHT = 210, PET_WIDTH = 400;
// The parts below the pet follow closely on each other: the panel is 150 high and ends at 410, and
// the carousel, 130 high around 476, takes 411 to 541, just above the main button at 542.
constexpr double PANEL_Y = 260;
constexpr double CAROUSEL_Y = 476; // its middle
constexpr double ARROW_X = 236;    // from the middle
constexpr double MAIN_BUTTON_Y = 542, MAIN_BUTTON_WIDTH = 300, MAIN_BUTTON_HEIGHT = 104;

} // namespace

PetsMenuView::PetsMenuView(KSScreen& screen) : MBScreenView(screen)
{
    mBoxWidth = MIN_WIDTH;
    screen.mUseLoadingBar = !Config::LOAD_EVERYTHING;
}

PetsMenu& PetsMenuView::menu() const { return static_cast<PetsMenu&>(mSceneScreen); }

// A level keeps its background only when it is queued before the map.
void PetsMenuView::initPreLoading(AssetLoaderBulk& loader)
{
    // Being in a level means coming from neither the map nor the options. mFromMap is true by
    // default, so whoever opens this from a level has to clear it; setting mFromInGame alone
    // changes nothing here.
    const PetsMenuDefinition& definition = menu().definition();
    const bool isInGame = !definition.mFromMap && !definition.mFromOptions;
    loader.mClearAllImagesExceptThoseInQueue = true;
    // In a level this queues the board, elsewhere the map. With LOAD_EVERYTHING both are queued:
    // board then map in a level, map then board elsewhere.
    if (isInGame)
        LoadGroups::loadMossBoard(loader);
    if (!isInGame || Config::LOAD_EVERYTHING)
        LoadGroups::loadMap(loader);
    if (!isInGame && Config::LOAD_EVERYTHING)
        LoadGroups::loadMossBoard(loader);
    // Because the shown pet is part of the first round, createMainImg can create its animation at
    // once and mLoadingSecondRoundComplete can start as true.
    LoadGroups::loadPet(loader, menu().getPetFamilyId());
}

void PetsMenuView::initPostLoading()
{
    MBScreenView::initPostLoading();
    // The box itself stays put under the finger; the carousel inside it does the scrolling.
    mMainSpriteScrollContainer->setScrolling(false, false);
    if (menu().definition().mFromOptions) { // the player sees what he can pay
        createTopBar(true);
        // The box is centred in the room below the top bar, which exists only now, so the places
        // have to be worked out again.
        positionObjectsToFinalPosition();
    }
}

// All names in one place, however long they are.
void PetsMenuView::createTitle()
{
    constexpr double CORNERS = 100;
    mTitleLabel = mMainSpriteScrollContainer->addChild(makeTitleLabel(menu().getTitleText()));
    mTitleLabel->setWidth(contentWidth() - CORNERS);
    mTitleLabel->setHeight(TITLE_HEIGHT);
    mTitleLabel->setFit(1);
}

void PetsMenuView::createMainImg()
{
    const double middle = contentWidth() / 2;
    mContent = mMainSpriteScrollContainer->addChild(create<LayoutGroup>());
    mContent->setWidth(contentWidth());
    mContent->setHeight(CONTENT_HEIGHT);

    mLevelLabel = mContent->addChild(
        ControlLabelFactory::createDefaultLabel("", HAlign::Center, contentWidth(), ControlLabelFactory::INK));
    mPetHolder = mContent->addChild(create<PetAnimScreenComponant>(mSceneScreen.mScreenJuggler));
    // The holder is moved up by its own FEET_Y, so that the line the pet stands on falls on this
    // content's FEET_Y.
    mPetHolder->setPosition(middle - PetAnimScreenComponant::WIDTH / 2, FEET_Y - PetAnimScreenComponant::FEET_Y);
    createPetAnim();
    mPowerPanel = mContent->addChild(create<PetsPowerupDesc>(contentWidth(), mSceneScreen.mSkeletonClock));
    mPowerPanel->y = PANEL_Y;

    const auto& families = PetConfig::SEQ_PET_FAMILIES;
    // The wheel counts families in the order of SEQ_PET_FAMILIES, and showSettledPet turns its
    // index back into an id through the same list.
    const auto index = std::ranges::find(families, menu().getPetFamilyId()) - families.begin();
    mScrollWheel = mContent->addChild(create<PetScrollWheel>(
        static_cast<int>(index), Callback<>(this, &PetsMenuView::showSettledPet), mSceneScreen.mScreenJuggler));
    mScrollWheel->setPosition(middle - PetScrollWheel::WIDTH / 2, CAROUSEL_Y - PetScrollWheel::HEIGHT / 2);

    // Here x is the button's middle but y its upper edge. The arrows are therefore raised by half
    // their height: 476 - 38 = 438.
    const auto add = [&](std::string_view id, double x, double y) {
        createButton(std::string(id), *mContent);
        const Ref<DisplayObject>& button = mButtons.at(std::string(id));
        button->setPosition(x - button->width() / 2, y);
    };
    constexpr double ARROW_HEIGHT = 76;
    if (Config::PETS_SCROLL_BUTTONS_ON) {
        add(PetsMenu::BTN_ID_PETS_PREV, middle - ARROW_X, CAROUSEL_Y - ARROW_HEIGHT / 2);
        add(PetsMenu::BTN_ID_PETS_NEXT, middle + ARROW_X, CAROUSEL_Y - ARROW_HEIGHT / 2);
    }
    add(menu().getMainButtonId(), middle, MAIN_BUTTON_Y);
    // Has to come last: it fills the title, level label, panel, wheel and buttons, all of which
    // must exist by now.
    updateText();
}

Ref<DisplayObject> PetsMenuView::makeButton(const std::string& buttonId, const std::string& text) const
{
    using Buttons = ControlButtonFactory;
    // Each id that needs a look of its own returns early. All others get the large button in the
    // size of the main one.
    if (buttonId == PetsMenu::BTN_ID_PETS_PREV)
        return Buttons::createImgButton(buttonId, Ids::IMG_ALWAYS_LOADED_PREV_BTN_UP_ID,
                                        Ids::IMG_ALWAYS_LOADED_PREV_BTN_DOWN_ID);
    if (buttonId == PetsMenu::BTN_ID_PETS_NEXT)
        return Buttons::createImgButton(buttonId, Ids::IMG_ALWAYS_LOADED_NEXT_BTN_UP_ID,
                                        Ids::IMG_ALWAYS_LOADED_NEXT_BTN_DOWN_ID);
    if (buttonId == PetsMenu::BTN_ID_PETS_UNLOCK_PREMIUM)
        return Buttons::createIconButton(buttonId, Ids::IMG_ALWAYS_LOADED_GOLD_BTN_ICON_ID, text);
    if (buttonId == PetsMenu::BTN_ID_PETS_UNLOCK_INVITES)
        return Buttons::createDefaultButton(buttonId, text);
    const Ref<KSControlButton> button = Buttons::createLargeButton(buttonId, text);
    button->setWidth(MAIN_BUTTON_WIDTH);
    button->setHeight(MAIN_BUTTON_HEIGHT);
    return button;
}

void PetsMenuView::createCloseButton()
{
    MBScreenView::createCloseButton();
    // The base may have made no button. When there is one for hiding, only its two textures are
    // exchanged.
    if (!mCloseBtn || !menu().hasHideBtn())
        return;
    mCloseBtn->setTexture(KSButton::UP_STATE, AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_MENU_HIDE_BTN_UP_ID));
    mCloseBtn->setTexture(KSButton::DOWN_STATE,
                          AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_MENU_HIDE_BTN_DOWN_ID));
}

KSView::CalloutTarget PetsMenuView::getCalloutTarget(std::string_view targetId, int cell)
{
    if (targetId == CalloutConstants::TARGET_PETS_POWER_DESC)
        return mPowerPanel;
    if (targetId == CalloutConstants::TARGET_PETS_LEVEL_DESC)
        return mPetHolder;
    if (targetId == CalloutConstants::TARGET_PETS_SELECT_CURRENT_PET)
        return mButtons.at(std::string(menu().getMainButtonId()));
    return MBScreenView::getCalloutTarget(targetId, cell);
}

void PetsMenuView::onTransitionOnComplete()
{
    MBScreenView::onTransitionOnComplete();
    menu().onTransitionOnComplete();
}

// The shown pet.

void PetsMenuView::showSettledPet()
{
    // Skips a head that has come back to the family already shown, which would only load it again.
    // During a slide nothing is changed either; the menu calls this once more when the slide has
    // ended.
    const std::string_view settled = PetConfig::SEQ_PET_FAMILIES.at(static_cast<std::size_t>(mScrollWheel->index()));
    if (settled != menu().getPetFamilyId() && !menu().isTransitioning())
        petSelected(std::string(settled));
}

void PetsMenuView::petSelected(const std::string& petFamilyId)
{
    // The menu has to change the family first, since both calls below ask it which one to show.
    menu().petSelected(petFamilyId);
    updateText();
    initPreLoadingSecondRound();
}

void PetsMenuView::updateText()
{
    const PetsMenu& menu = this->menu();
    mTitleLabel->setText(menu.getTitleText());
    mLevelLabel->setText(menu.getPetLevelText());
    mLevelLabel->visible = !menu.isPetLocked();
    // The label's height is right only after validate has laid out the new text. A height of 20
    // then gives y = 13 - 10 = 3.
    mLevelLabel->validate();
    mLevelLabel->y = LEVEL_Y - mLevelLabel->height() / 2;
    // May add unlock buttons to mButtons, so it runs before the loop below, which then refreshes
    // the new ones too.
    updatePetPowerDesc();
    mScrollWheel->refreshLocks();
    for (const auto& [id, button] : mButtons)
        refreshButton(id);
}

void PetsMenuView::updatePetPowerDesc()
{
    const PetsMenu& menu = this->menu();
    if (!menu.isPetLocked())
        return mPowerPanel->showPower(menu.getPowerDescAnimTrackId(), menu.getPowerDesc());
    std::vector<Ref<DisplayObject>> buttons;
    // An unlock button is made when a locked family first needs it and stays in mButtons after the
    // panel has dropped it, so later families reuse it. showButtons puts old and new ones into the
    // order of this list.
    for (const std::string& id : menu.getUnlockButtonIds()) {
        if (!mButtons.contains(id))
            createButton(id, *mPowerPanel);
        buttons.push_back(mButtons.at(id));
    }
    if (buttons.empty())
        mPowerPanel->showUnlockText(menu.getPetUnlockText());
    else
        mPowerPanel->showButtons(buttons);
}

void PetsMenuView::initPreLoadingSecondRound()
{
    mLoadingSecondRoundComplete = false;
    mPetHolder->removePetAnim();
    mPetHolder->addLoadingAnim();
    // Every change gets its own loader. If the player moves on from one pet to another before the
    // first has loaded, the first loader is disposed and update only follows the second.
    if (mScreenLoader)
        mScreenLoader->dispose();
    mScreenLoader = create<AssetLoaderBulk>();
    LoadGroups::loadPet(*mScreenLoader, menu().getPetFamilyId());
    mScreenLoader->doFirstStep();
}

void PetsMenuView::update()
{
    MBScreenView::update();
    // The first test also covers the time before any change, when mScreenLoader is still null: the
    // flag is true then. Without focus the loading stands still and goes on when the focus
    // returns.
    if (mLoadingSecondRoundComplete || !menu().mHasFocus) // the pet would be taken from the screen above
        return;
    if (!mScreenLoader->isComplete())
        mScreenLoader->update();
    // Asked again rather than in an else, so that a loader finishing in this very update shows its
    // pet without waiting for the next one.
    if (mScreenLoader->isComplete())
        initPostLoadingSecondRound();
}

void PetsMenuView::initPostLoadingSecondRound()
{
    mLoadingSecondRoundComplete = true;
    mPetHolder->removeLoadingAnim();
    if (!mScreenLoader->hasFailed()) // else the player can go on without seeing it
        createPetAnim();
}

// Another screen may have had one, or have unlocked it.
void PetsMenuView::restorePetAnim()
{
    // Without an animation the pet is still loading or its loading has failed, and nothing may be
    // created from pictures that aren't there.
    if (mPetHolder->getPetAnim())
        createPetAnim();
}

void PetsMenuView::createPetAnim()
{
    // The lock is handed over at creation, which is why a pet unlocked meanwhile has to be created
    // anew.
    mPetHolder->createPetAnim(menu().getPetFamilyId(), mSceneScreen.mSkeletonClock, menu().isPetLocked());
    mPetHolder->getPetAnim()->fit(PET_WIDTH, PET_HEIGHT);
}

// Places.

void PetsMenuView::positionMainContainter(double offsetX, double offsetY)
{
    MBScreenView::positionMainContainter(offsetX, offsetY);
    // Centres the box between the top bar's lower edge and the bottom, on a whole number. With a
    // bar ending at 80, a game height of 1000 and a box of 720 it is (80 + 1000 - 720) / 2 = 180.
    // A hidden box stays down when the layout is done again.
    const double top = mTopBar ? mTopBar->y + mTopBar->height() : 0;
    ScrollContainer& box = *mMainSpriteScrollContainer;
    box.y = mIsHidden ? hiddenY() : std::floor((top + GameSettings::GAME_HEIGHT - box.height()) / 2);
    setCloseBtnPos();
}

void PetsMenuView::positionObjectsToFinalPosition()
{
    MBScreenView::positionObjectsToFinalPosition();
    // A new layout must not bring back the dark layer while the player looks at the board.
    if (mIsHidden)
        mAlphaLayer->alpha = 0;
}

double PetsMenuView::hiddenY() const
{
    // If the screen were 1100 high with a stage offset of 50, this would be 1100 - 50 - 55 = 995.
    return GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY - AMOUNT_REMAINING_ONSCREEN;
}

void PetsMenuView::slide(double y, double seconds, std::string_view curve, double buttonAngle,
                         const Callback<>& onComplete)
{
    Juggler& juggler = *mSceneScreen.mScreenJuggler;
    // The close button isn't moved by this tween, so it is placed again at each step. onComplete
    // hangs on the dialog's tween alone; the button's turn takes equally long.
    const Ref<Tween> dialog = juggler.tween(mMainSpriteScrollContainer, seconds, {{"y", y}}, curve);
    dialog->onUpdate = Callback<>(this, &PetsMenuView::setCloseBtnPos);
    dialog->onComplete = onComplete;
    juggler.tween(mCloseBtn, seconds, {{"rotation", buttonAngle}});
}

void PetsMenuView::doHideMenuTransition(const Callback<>& onComplete)
{
    mIsHidden = true;
    if (mTopBar)
        mTopBar->visible = false;
    // The layer has faded after 0.3 seconds, before the slide ends at 0.4. The button makes half a
    // turn meanwhile.
    mSceneScreen.mScreenJuggler->tween(mAlphaLayer, 0.3, {{"alpha", 0}}, "easeIn");
    slide(hiddenY(), 0.4, "easeInBack", std::numbers::pi, onComplete);
}

void PetsMenuView::doShowMenuTransition(const Callback<>& onComplete)
{
    mIsHidden = false;
    // With mIsHidden already false this puts the box at its open place. The exchange then reads
    // that place as the goal and sets the box back down as the start: with 180 open and 995
    // hidden, it slides from 995 to 180.
    positionObjectsToFinalPosition();
    const double y = std::exchange(mMainSpriteScrollContainer->y, hiddenY());
    if (mTopBar)
        mTopBar->visible = true;
    // The fade has to start from nothing, whatever the layout above has set.
    mAlphaLayer->alpha = 0;
    mSceneScreen.mScreenJuggler->tween(mAlphaLayer, 0.3, {{"alpha", mSceneScreen.mDefinition->mAlphaBg}}, "easeIn");
    slide(y, 0.5, "easeOutBack", 0, onComplete);
}

void PetsMenuView::onDispose()
{
    // There is no loader if the player never changed the pet; one that is still at work is stopped
    // here.
    if (mScreenLoader)
        mScreenLoader->dispose();
    MBScreenView::onDispose();
}
