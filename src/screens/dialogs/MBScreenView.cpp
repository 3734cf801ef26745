/*
 * Puts two optional parts around the base class's dialog, the strip of counters and the
 * leaderboard, and keeps them at the edges of the visible stage. That stage begins at
 * -sStageOffsetY and is sGameHeightScreen high, which the position methods build on. update()
 * places the strip anew in each frame, while the leaderboard moves only when the final positions
 * are set, as fitWindow() does. The make methods supply labels and buttons in the game's style.
 */
#include "screens/dialogs/MBScreenView.h"

#include "configs/CalloutConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/dialogs/BasicMenuBg.h"
#include "screens/dialogs/MBScreen.h"

namespace {

// The title stands in the middle of the honey band, everything else on the paper beneath it.
constexpr Insets PADDING = {.left = 30, .top = 24, .right = 30, .bottom = 42};
constexpr double GAP = 20;       // between the parts of a dialog
constexpr double BUTTON_GAP = 4; // their pictures end in a shadow

} // namespace

// Works only for views whose screen is an MBScreen; for others the cast throws std::bad_cast.
MBScreen& MBScreenView::screen() const { return dynamic_cast<MBScreen&>(mSceneScreen); }

void MBScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    mSceneScreen.mUseLoadingBar = false; // what lies beneath stays in sight
    LoadGroups::loadDialog(loader);
}

void MBScreenView::initBg() { mBg = create<BasicMenuBg>(); }

void MBScreenView::addGroup()
{
    mButtonsGroupVertGap = BUTTON_GAP;
    KSScreenView::addGroup();
    // Read, changed and set back, so that the other choices of the base class's layout stay.
    Layout layout = mMainSpriteScrollContainer->layout();
    layout.padding = PADDING;
    layout.gap = GAP;
    layout.skipEmpty = true;
    mMainSpriteScrollContainer->setLayout(layout);
}

Ref<LayoutGroup> MBScreenView::makePanel(const Layout& layout, std::uint32_t color) const
{
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID);
    background->color = color;
    const auto panel = create<LayoutGroup>(layout);
    panel->setBackground(background);
    panel->setWidth(contentWidth());
    return panel;
}

Ref<Label> MBScreenView::makeTitleLabel(const std::string& text) const
{
    return ControlLabelFactory::createHeaderLabel(text);
}

Ref<Label> MBScreenView::makeBodyLabel(const std::string& text, double wrapWidth) const
{
    return ControlLabelFactory::createPaperLabel(text, HAlign::Center, wrapWidth);
}

Ref<DisplayObject> MBScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    return ControlButtonFactory::createDefaultButton(buttonId, text);
}

Ref<DisplayObject> MBScreenView::makeNegativeButton(const std::string& buttonId, const std::string& text) const
{
    return ControlButtonFactory::createNegativeButton(buttonId, text);
}

void MBScreenView::createTopBar(bool touchable, const TopBar::Counters& always)
{
    // A second call replaces the strip. As TopBar picks its counters when it is made, this also
    // brings in those that have come into use since.
    if (mTopBar)
        mTopBar->removeFromParent();
    mTopBar = addChild(create<TopBar>(touchable, mSceneScreen.mScreenJuggler, always));
    // positionTopBar() centres the strip by its width, so the layout has to be worked out first.
    Control::validateAll(*mTopBar);
    positionTopBar();
}

void MBScreenView::highlightTopBar()
{
    // Adding it again moves it behind its siblings in the list of children, and so in front of
    // them on the screen.
    if (mTopBar)
        addChild(mTopBar);
}

// Needs a strip, which the callers here make sure of. With a stage offset of 50 the visible edge
// is at -50 and the strip begins at -150.
void MBScreenView::positionTopBar()
{
    mTopBar->setPosition((GameSettings::GAME_WIDTH - mTopBar->width()) / 2,
                         -GameSettings::sStageOffsetY - TopBar::OFFSCREEN_HEIGHT);
}

double MBScreenView::getOffsetBelowTopBar() const
{
    const double top = mTopBar ? mTopBar->height() - TopBar::OFFSCREEN_HEIGHT : 0;
    // The distance from the middle of the game's area to the middle of the free space. With 80 of
    // the strip in sight, a screen height of 1000, a game height of 900 and an offset of 50, the
    // space from 30 to 950 has its middle at 490, which is 40 below 450.
    return (top + GameSettings::sGameHeightScreen - GameSettings::GAME_HEIGHT) / 2 - GameSettings::sStageOffsetY;
}

void MBScreenView::createLeaderboard()
{
    // Stored before it is placed, because getLeaderboardY() asks it for its height.
    mLeaderboardView = addChild(create<LeaderboardView>());
    mLeaderboardView->setPosition((GameSettings::GAME_WIDTH - LeaderboardView::WIDTH) / 2, getLeaderboardY());
}

int MBScreenView::getLeaderboardY() const
{
    // The lower edge of the visible stage less the part that shows: 1000 - 50 - 200 = 750.
    return static_cast<int>(GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY
                            - mLeaderboardView->getOnscreenHeight());
}

void MBScreenView::update()
{
    KSScreenView::update();
    if (mTopBar) {
        mTopBar->update();
        // New texts can change the strip's width, so it is centred again.
        positionTopBar();
    }
}

void MBScreenView::fitWindow()
{
    if (!mMainSpriteScrollContainer)
        return;
    // A motion is brought to its end first, so that the question whether the dialog is away gets a
    // clear answer.
    if (isMoving())
        settle();
    // Asked before the next call, which puts the dialog in its place on the screen.
    const bool isAway = isOffScreen();
    positionObjectsToFinalPosition();
    if (isAway) { // the edge that it waits behind has moved
        // Sends the dialog off again without a callback and ends that at once, which leaves it
        // behind the new edge.
        startTransitionOff({});
        settle();
    }
}

void MBScreenView::positionObjectsToFinalPosition()
{
    KSScreenView::positionObjectsToFinalPosition();
    if (mLeaderboardView)
        mLeaderboardView->y = getLeaderboardY();
    if (mTopBar)
        positionTopBar();
}

KSView::CalloutTarget MBScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    Ref<DisplayObject> counter;
    if (mTopBar && targetId == CalloutConstants::TARGET_LIVES)
        counter = mTopBar->getLivesBar();
    else if (mTopBar && targetId == CalloutConstants::TARGET_FOOD_BAR)
        counter = mTopBar->getBar(Currency::FOOD);
    else if (mTopBar && targetId == CalloutConstants::TARGET_GOLD_BAR)
        counter = mTopBar->getBar(Currency::GOLD);
    // A strip without the wanted counter gives null, and the base class then looks for the target,
    // as it does for all other ids.
    return counter ? CalloutTarget(counter) : KSScreenView::getCalloutTarget(targetId, cell);
}
