/*
 * Shows a level's dialog both before it is played and after it has ended, and tells the two apart
 * by whether the screen has an EndGameData. createMainImg fills the box with cans and a goal or a
 * score; initPostLoading adds counters, friends' scores and a layer for texts, then places
 * everything. For each can that opens, doStarBurst lights its star and sends off pieces of the
 * reward, kept in mFlights by currency. update moves them to their counter frame by frame, and
 * isPaying tells PostgameMenu whether any can or piece is still on its way.
 */
#include "screens/level/PostgameMenuView.h"

#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/FontConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/graphics/GoalIcon.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/GameSettings.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/friends/LeaderboardController.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PrePostScoreComponent.h"
#include "screens/level/PregameMenu.h"
#include "screens/level/ShareScreenshot.h"

namespace {

constexpr double BOX_WIDTH = 636;
constexpr double FRAME = 22; // of wood around the box; light falls on the paper only
constexpr int NUM_STARS = 3;
constexpr double STAR_GAP = 36;
constexpr double STAR_ROOM = 24;          // over cans that may open
// The second delay counts from the same moment as a can's opening, so bursts follow each other at
// the same 0.75 seconds as the cans.
constexpr double STAR_DELAY_INC = 0.75;   // seconds between two that open
constexpr double START_BURST_DELAY = 1.3; // from the beginning of its opening

constexpr int GOAL_ICON_SIZE = 100;
constexpr Layout GOAL_BOX = {.kind = Layout::Row,
                             .gap = 14,
                             .padding = Insets::sides(20, 25),
                             .horizontal = HAlign::Center,
                             .vertical = VAlign::Center};
constexpr double GOAL_TEXT_SIZE = 47;

// Smallest sizes of the buttons, which stand in a row or in a column.
constexpr double IN_ROW = 160, IN_ROW_LARGE = 232, IN_COLUMN = 360;

Ref<KSControlButton> createGoldButton(const std::string& id, const std::string& text)
{
    const auto button = ControlButtonFactory::createIconButton(id, Ids::IMG_ALWAYS_LOADED_GOLD_BTN_ICON_ID, text);
    PushButton::Arrangement arrangement = button->arrangement();
    arrangement.gap = 14;
    button->setArrangement(arrangement);
    return button;
}

} // namespace

PostgameMenuView::PostgameMenuView(KSScreen& screen) : MBScreenView(screen)
{
    mBoxWidth = BOX_WIDTH;
    mResizeButtons = false;
}

// A cast to a reference throws std::bad_cast if the screen is of another kind, so this view can
// serve only an IPrePostGameScreen.
IPrePostGameScreen& PostgameMenuView::menu() const { return dynamic_cast<IPrePostGameScreen&>(mSceneScreen); }

PostgameMenuView::ViewType PostgameMenuView::viewType() const
{
    const EndGameData* end = menu().getEndGameData();
    // Without a record the level hasn't been played yet. Of all ends only running out of turns has
    // a type of its own; a win, a lack of time and the rest share PostDefault.
    if (!end)
        return ViewType::Pre;
    return end->mLevelEndType == EndGameData::END_TYPE_OUT_OF_TURNS ? ViewType::PostOutOfTurns : ViewType::PostDefault;
}

void PostgameMenuView::initPreLoading(AssetLoaderBulk& loader) { LoadGroups::loadAlwaysLoaded(loader); }

void PostgameMenuView::initPostLoading()
{
    MBScreenView::initPostLoading();
    createShareButton();
    // The gold counter is asked for when more turns are on offer, so that the player sees what he
    // can spend.
    const bool costsGold = mButtons.contains(std::string(PostgameMenu::BTN_ID_POSTGAME_MORE_TURNS));
    createTopBar(mSceneScreen.mDefinition->mTopBarTouchable,
                 costsGold ? TopBar::Counters{.currencies = {&Currency::GOLD}} : TopBar::Counters{});
    if (viewType() != ViewType::PostOutOfTurns) {
        LeaderboardController::getInstance().setupLeaderboard(menu().levelId(), true); // friends may have been better
        createLeaderboard();
    }
    // Added after the counters and scores, so reward texts rise in front of them; it takes no
    // touches, or it could block the buttons beneath.
    mGameTextHandler = addChild(create<GameTextHandler>(mSceneScreen.mScreenJuggler));
    mGameTextHandler->touchable = false;
    // Has to come after the top bar and the leaderboard are made, because the box is centred
    // between them.
    positionObjectsToFinalPosition();
}

void PostgameMenuView::addGroup()
{
    MBScreenView::addGroup();
    mMainSpriteScrollContainer->setScrolling(false, false);
}

// -- Content --

void PostgameMenuView::createMainImg()
{
    MBScreenView::createMainImg();
    // Before the level there are stars, if the menu wants them, and the goal. Out of turns shows
    // the goal box alone. Each other end shows the score, under the stars if these are wanted.
    const ViewType type = viewType();
    if (type != ViewType::PostOutOfTurns && menu().showStars())
        createStars();
    if (type == ViewType::PostDefault)
        createScoreBox();
    else
        createGoalBox();
}

void PostgameMenuView::createStars()
{
    // With 3 stars won, 2 of them new, wonBefore is 1: can 0 is shown empty, can 1 opens at once
    // and can 2 after 0.75 seconds. Their bursts come at 1.3 and 2.05 seconds.
    const int won = menu().getNumStars(), wonBefore = won - menu().getNumNewlyAwardedStars();
    const bool isHigh = canShareScreenshot(); // one more button, and the friends' scores beneath want their place
    // Room for opening cans is kept only after a game, and given up when the share button needs
    // the height.
    const double room = menu().getEndGameData() && !isHigh ? STAR_ROOM : 0;
    mStarsGroup = mMainSpriteScrollContainer->addChild(
        create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = STAR_GAP, .padding = {.top = room}}));
    for (int i = 0; i < NUM_STARS; ++i) {
        const auto star =
            mStarsGroup->addChild(create<PostGameMenuStar>(menu().getStarRewardType(i), menu().getStarRewardAmount(i),
                                                           *mSceneScreen.mSkeletonClock, mSceneScreen.mScreenJuggler));
        mStars.push_back(star);
        if (i < wonBefore)
            star->setState(PostGameMenuStar::STATE_AWARDED_PREVIOUSLY);
        else if (i < won) {
            // Counted now and not when the can opens, so isPaying holds through the waits between
            // cans.
            ++mNumClosedCans;
            const double delay = STAR_DELAY_INC * (i - wonBefore);
            star->setState(PostGameMenuStar::STATE_AWARDED_THIS_GAME, delay,
                           Callback<>(&menu(), &IPrePostGameScreen::doFoodAwarded));
            // The burst has a timer of its own, beside the callback for the end of the opening: it
            // runs while the can is still in its animation or after it, whatever that animation's
            // length.
            mSceneScreen.mScreenJuggler->delayCall(Callback<>(this, &PostgameMenuView::doStarBurst, star),
                                                   delay + START_BURST_DELAY);
        } else if (i < menu().getNumPaidStars())
            star->setState(PostGameMenuStar::STATE_PAID_PREVIOUSLY);
    }
}

void PostgameMenuView::createGoalBox()
{
    const Ref<LayoutGroup> box = mMainSpriteScrollContainer->addChild(makePanel(GOAL_BOX));
    double room = contentWidth() - GOAL_BOX.padding.across();
    // Any icon id from 0 up is valid and a negative one means no icon. An icon takes 100 + 14 =
    // 114 from the width left for the text.
    if (const int icon = menu().getLevelIconId(); icon >= 0) {
        GoalIcon::createIcon(*box, icon, GOAL_ICON_SIZE);
        room -= GOAL_ICON_SIZE + GOAL_BOX.gap;
    }
    const Ref<Label> text = box->addChild(ControlLabelFactory::createDefaultLabel(
        menu().getDescriptionText(), HAlign::Center, room, ControlLabelFactory::WHITE));
    TextFormat format = text->format();
    format.size = GOAL_TEXT_SIZE;
    text->setFormat(format);
    text->setFit(2);
}

void PostgameMenuView::createScoreBox()
{
    const Ref<LayoutGroup> box = mMainSpriteScrollContainer->addChild(makePanel(PrePostScoreComponent::LAYOUT));
    PrePostScoreComponent(*box, contentWidth(), menu().getScoreText(), menu().getHighscoreText());
}

// -- Buttons --

Ref<DisplayObject> PostgameMenuView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // Buttons that leave the way forward look negative and may be narrower in a row. This is asked
    // first, so it wins over the other looks.
    constexpr std::string_view LEADS_AWAY[] = {PostgameMenu::BTN_ID_POSTGAME_END_GAME,
                                               PostgameMenu::BTN_ID_POSTGAME_REPLAY, PostgameMenu::BTN_ID_POSTGAME_MAP,
                                               PregameMenu::BTN_ID_PREGAME_MAP_INGAME};
    const bool isInRow = mSceneScreen.mDefinition->mButtonsLayout == KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL;
    const bool leadsAway = std::ranges::find(LEADS_AWAY, buttonId) != std::end(LEADS_AWAY);
    Ref<KSControlButton> button;
    if (leadsAway)
        button = ControlButtonFactory::createNegativeButton(buttonId, text);
    else if (buttonId == PostgameMenu::BTN_ID_POSTGAME_MORE_TURNS)
        button = createGoldButton(buttonId, text);
    else if (isInRow)
        button = ControlButtonFactory::createLargeButton(buttonId, text);
    else
        button = ControlButtonFactory::createDefaultButton(buttonId, text);
    // In a column all buttons are at least 360 wide. In a row after a win, Map may shrink to 160
    // while Next keeps at least 232.
    button->setLimits({.minWidth = !isInRow ? IN_COLUMN : leadsAway ? IN_ROW : IN_ROW_LARGE});
    return button;
}

void PostgameMenuView::createShareButton()
{
    const EndGameData* end = menu().getEndGameData();
    // Sharing is offered after a win only. The button isn't among those that getButtons shows, so
    // it is placed here by hand.
    if (!end || !end->success() || !canShareScreenshot())
        return;
    const std::string id(PostgameMenu::BTN_ID_POSTGAME_SHARE_SCREENSHOT);
    place(ControlButtonFactory::createDefaultButton(id, mSceneScreen.getButtonText(id)), *mMainSpriteScrollContainer);
}

// -- Places --

void PostgameMenuView::positionObjectsToFinalPosition()
{
    // The base places the box first; the shift for the counters and scores has to come after, or
    // it would be overwritten.
    MBScreenView::positionObjectsToFinalPosition();
    positionMainContainterSpecial();
}

// In the middle between the counters and the friends' scores.
void PostgameMenuView::positionMainContainterSpecial()
{
    // A missing bar counts as the top edge and missing scores as the bottom edge, so with neither
    // the shift is 0. With a screen 1000 high, a bar down to 100 and scores from 700, it is (100 +
    // 700 - 1000) / 2 = -100: the box moves up from 500 to 400. Rounding keeps it on whole pixels.
    const double top = mTopBar ? mTopBar->y + mTopBar->height() : 0;
    const double bottom = mLeaderboardView ? getLeaderboardY() : GameSettings::GAME_HEIGHT;
    positionMainContainter(0, std::round((top + bottom - GameSettings::GAME_HEIGHT) / 2));
}

KSView::CalloutTarget PostgameMenuView::getCalloutTarget(std::string_view targetId, int cell)
{
    // Only a finished game can point at the stars, and only if createStars has made them; else the
    // base looks for the target.
    if (targetId == CalloutConstants::TARGET_POSTGAME_STARS && mStarsGroup && menu().getEndGameData())
        return mStarsGroup;
    return MBScreenView::getCalloutTarget(targetId, cell);
}

// -- Rewards --

bool PostgameMenuView::isPaying() const
{
    // Covers both stages of a reward: cans that have yet to burst, and pieces that haven't reached
    // their counter.
    return mNumClosedCans > 0
        || std::ranges::any_of(mFlights, [](const auto& each) { return !each.second.particles.empty(); });
}

void PostgameMenuView::doStarBurst(const Ref<PostGameMenuStar>& star)
{
    // The pieces join mFlights further down in this same call, so isPaying sees no gap between the
    // two stages.
    --mNumClosedCans;
    const Point inBox = star->matrixTo(mMainSpriteScrollContainer.get()).apply(star->starMiddle());
    mBg->addChild(star->mLight)->setPosition(inBox.x, inBox.y);
    // The clip is in the light's own units, whose origin is the star, hence the subtraction. In a
    // box 636 wide with the star at x 318 it begins at 22 - 318 = -296 and is 636 - 44 = 592 wide,
    // so it ends at 296, inside the right frame.
    star->mLight->clip =
        Rectangle{FRAME - inBox.x, FRAME - inBox.y, mBg->width() - 2 * FRAME, mBg->height() - 2 * FRAME};
    star->animateGlows();

    // Measured a second time, now against the whole view, because the pieces fly outside the box.
    const Point start = star->matrixTo(this).apply(star->starMiddle());
    const Currency& currency = star->mCurrency;
    for (int i = 0; i < star->mStarRewardAmount / currency.unitsInPiece; ++i) {
        const auto particle = create<RewardParticle>(i, currency.piece);
        // The position is that of the corner, so half the size is taken off to centre the piece on
        // the star.
        particle->setPosition(start.x - particle->width() / 2, start.y - particle->height() / 2);
        // Inserted at the text layer's index, the pieces lie beneath the reward texts. Cans of the
        // same currency share one flight, and so one counter.
        mFlights[&currency].particles.push_back(addChildAt(particle, childIndex(mGameTextHandler.get())));
    }
    showReward(*star, start);
    AudioManager& audio = AudioManager::getInstance();
    // Cans that burst shortly after one another share one sound instead of piling it up.
    if (!audio.isPlaying(AudioConstants::HEART_MOVE))
        audio.playSound(AudioConstants::HEART_MOVE);
}

void PostgameMenuView::showReward(const PostGameMenuStar& star, Point start)
{
    constexpr int SIZE = 36; // two of them fit side by side
    constexpr double RISE = 75, SECONDS = 1;
    const Ref<GameText> reward = mGameTextHandler->addText(
        KSString::format(AssetManager::getTextFromId(star.mCurrency.plus), star.mStarRewardAmount),
        static_cast<int>(start.x), static_cast<int>(start.y),
        AssetManager::getFontName(FontConstants::FONT_SCORE_STROKE_ID), SIZE, 0xFFFFFF, HAlign::Center, VAlign::Center,
        false);
    reward->animateBasic(Animator::ANIMATE_MOVE_CENTER, SECONDS, start.x, start.y - RISE, 0, 0, "easeOut");
    reward->animateBasic(Animator::ANIMATE_FADE, SECONDS, 0, 0, 0, SECONDS, "easeOut");
}

// Moves all pieces of one currency and returns true once none is left in flight. They are removed
// together when the last has arrived, not one by one.
bool PostgameMenuView::Flight::update(double seconds, const CurrencyBar* counter)
{
    if (particles.empty())
        return true;
    bool isOver = true;
    for (const Ref<RewardParticle>& each : particles) {
        // Without a counter the pieces have nowhere to go: the loop ends with isOver still true,
        // and they are all removed at once.
        if (!counter)
            break;
        // Worked out each frame in the units of the piece's parent, so the target follows the icon
        // if the bar moves.
        const Rectangle icon = counter->icon()->bounds(each->parent());
        each->update(seconds, {icon.x + icon.width / 2, icon.y + icon.height / 2});
        const bool hasArrived = each->mState == RewardParticle::STATE_RECYCLE;
        // isCounted lets only the first piece to arrive trigger the catching up.
        if (hasArrived && !std::exchange(isCounted, true))
            CurrencyController::of(counter->mCurrency).catchUp(); // also what the later ones bring
        isOver = isOver && hasArrived;
    }
    if (isOver)
        for (const Ref<RewardParticle>& each : std::exchange(particles, {}))
            each->removeFromParent(true);
    return isOver;
}

void PostgameMenuView::update()
{
    MBScreenView::update();
    const double seconds = mSceneScreen.mElapsedTime;
    mGameTextHandler->update(seconds);
    bool isAllThere = true;
    for (auto& [currency, flight] : mFlights)
        isAllThere &= flight.update(seconds, mTopBar->getBar(*currency).get());
    if (isAllThere)
        std::exchange(mCallbackTouchable, {})();
}

void PostgameMenuView::onTransitionOnComplete()
{
    MBScreenView::onTransitionOnComplete();
    // The base finishes its own part first; then the menu may start its sounds and callouts over a
    // box that is in place.
    menu().onTransitionOnComplete();
}
