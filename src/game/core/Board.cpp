/*
 * Builds a level, drives it frame by frame and leads it through its states to the end. init() has
 * to come first, as it makes the game, animations, hint and bonus run that the other methods use
 * unchecked; a HUD is optional and tested for. setState() carries the flow: a state starts an
 * animation or asks the owner, and where there is nothing to wait for it enters the next state at
 * once, so one call may pass through several. Won and lost levels meet in decideLevel(), which
 * begins the end only on a resting board.
 */
#include "game/core/Board.h"

#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "game/core/BlitzShow.h"
#include "game/core/BoardAnim.h"

FIELDS(Board, Container)

using B = BoardConstants;
using Next = BoardGame::Next;

// The owner is held as a reference and has to outlive the board. Nothing is built before init().
Board::Board(BoardOwner& owner, Ref<ObjectivesDef> level, Ref<Juggler> screenJuggler)
    : mOwner(owner), mLevel(std::move(level)), mJuggler(std::move(screenJuggler))
{
}

// Defined here because the header only declares BoardAnim and BlitzShow, while their full types
// are known in this place.
Board::~Board() = default;

void Board::init()
{
    for (Ref<Container>* layer : {&mLayerGame, &mLayerHUD, &mLayerOverlay})
        *layer = addChild(create<Container>());
    // Otherwise the texts and effects on top would catch touches meant for the board and the HUD.
    mLayerOverlay->touchable = false;
    mLayerEffects = mLayerOverlay->addChild(create<Container>());
    mGameTextHandler = mLayerOverlay->addChild(create<GameTextHandler>(mJuggler));
    initBackground();

    // The order matters: the game needs the screen of BoardAnim, so BoardAnim is created while
    // mGame is still null. Its initCells() has to wait until the cells exist.
    mBoardAnim = create<BoardAnim>(*this);
    mGame = std::make_unique<BoardGame>(parseLevel(*mLevel), levelOf(*mLevel), mBoardAnim->screen());
    mLayerGame->addChild(mGame->mCells);
    mGame->mCells->scaleX = B::BOARD_SCALE_X;
    mGame->mCells->scaleY = B::BOARD_SCALE_Y;
    mBoardAnim->initCells();

    mHint = create<Hint>(*mGame);
    mBlitzShow = create<BlitzShow>(*this);
    mBlitzLogic = create<BlitzLogic>(*mGame, *mBlitzShow);
    takePet();
    mObjectiveInitialTargetRemaining = getTargetRemaining();
    // A level without a banner counts as having shown it, so the start doesn't wait for one.
    mObjectiveBannerComplete = !mLevel->mShowObjectivesBanner;
}

Value Board::parseLevel(const ObjectivesDef& level)
{
    const Value& usual = AssetManager::getDataFromID(level.mLevelDataId);
    // A text in mLevelConfigOverwrite replaces the level's usual data as a whole; the two are not
    // merged.
    return level.mLevelConfigOverwrite.empty() ? usual : Editor::parseLevel(level.mLevelConfigOverwrite, "{}");
}

BoardGame::Level Board::levelOf(const ObjectivesDef& def)
{
    using Goal = BoardGame::Goal;
    constexpr std::pair<std::string_view, Goal> GOALS[] = {
        {ObjectivesConfig::REQ_OIL, Goal::Oil},
        {ObjectivesConfig::REQ_CRABS, Goal::Crabs},
        {ObjectivesConfig::REQ_DESTRUCTABLE, Goal::Destructable},
        {ObjectivesConfig::REQ_TRAPPED_BERRYS, Goal::TrappedBerrys},
        {ObjectivesConfig::REQ_EGGS, Goal::Eggs},
    };
    // The first entry that the level requires wins, so the order of GOALS is a ranking: a level
    // with both oil and eggs is played for oil. With none of them the goal is the score.
    const auto* goal = std::ranges::find_if(GOALS, [&](const auto& each) { return def.hasRequirement(each.first); });
    return {.mGoal = goal == std::end(GOALS) ? Goal::Score : goal->second,
            .mScoreGoal = static_cast<int>(def.getGoal(ObjectivesConfig::REQ_SCORE)),
            .mNumTurns = def.mNumTurns,
            .mEggsTotal = def.mEggsTotal,
            .mEggsMaxOnBoard = def.mEggsMaxOnBoard};
}

void Board::initBackground()
{
    mImgBg = mLayerGame->addChild(create<Image>(AssetManager::getTextureByID(mLevel->mImgBg)));
    fitBackground();
}

void Board::fitBackground()
{
    mImgBg->setPosition(-Config::BG_OFFSET_X, -Config::BG_OFFSET_Y); // the canvas is its middle
    mImgBg->setWidth(Config::BG_WIDTH);
    mImgBg->setHeight(Config::BG_HEIGHT);
}

void Board::initHud(const Ref<DisplayObject>& view, BoardHud& hud)
{
    mLayerHUD->addChild(view);
    // The HUD is not owned, only pointed to; onDispose() lets go of it.
    mHud = &hud;
    mHudLogic = std::make_unique<HudLogic>(*mGame, hud);
    mHudLogic->update();
    hud.update(0);
    // The automatic player skips STATE_CHOOSE_PET, so the pet is put into the HUD here.
    if (autoTesting())
        hud.setPet();
    mOwner.calloutEvent("EVENT_HUD_TRANISION_COMPLETE");
    mBoardAnim->cachePetPos();
}

void Board::fitWindow()
{
    fitBackground();
    mBoardAnim->cachePetPos();
}

void Board::startGame()
{
    AudioManager& audio = AudioManager::getInstance();
    audio.stopAll();
    audio.playSound(AudioConstants::CORE_MUSIC_ID, 0, AudioManager::ENDLESS, 1, 0.5);
    mGameOver = false;
    setState(STATE_LEVEL_START_BAD_BLOCKS);
}

void Board::update(double seconds)
{
    if (mAutoTest)
        mAutoTest->update(*this);
    mGameTextHandler->update(seconds);
    if (mHudLogic) {
        mHudLogic->update();
        mHud->update(seconds);
    } else if (mGame->getPetProgress() >= 1 && !mGame->mPowerController.isActive()) {
        doPowerReady();
    }
    mBlockFallAudioTimer = std::max(0.0, mBlockFallAudioTimer - seconds);
    mHint->update(seconds, mLevel->mHintEnabled && canAcceptMatches(), mOwner.isCalloutOnScreen());
    mBlitzLogic->update(seconds);
    mBoardAnim->update(seconds);
}

// -- The course of the game --

bool Board::isIdle() const
{
    return mGame->mBoardLogic.mFallingBlocks.empty() && mBoardAnim->mRemoveAnimatingBlocks.empty();
}

// STATE_PLAYING also lasts while a match resolves, so the state alone is not enough; the board has
// to be idle too.
bool Board::canAcceptMatches() const { return mState == STATE_PLAYING && !mGameOver && isIdle(); }
bool Board::canPause() const { return canAcceptMatches() && !mOwner.isLevelCompleted(); }

void Board::setState(int state)
{
    BoardLogic& logic = mGame->mBoardLogic;
    // Set before the switch, because a case may call setState() again. The innermost call then
    // decides the state that remains.
    mState = state;
    switch (state) {
    case STATE_LEVEL_START_BAD_BLOCKS:
        logic.mPollutionSpreadAllowed = false;
        // The number of blocks that are animated. With 0 no animation will end and lead on, so the
        // next state starts right here.
        if (mBoardAnim->animateLevelStartBadBlocks() == 0)
            setState(STATE_LEVEL_START_BLOCKS_FALL);
        break;
    case STATE_LEVEL_START_BLOCKS_FALL:
        logic.mPollutionSpreadAllowed = false;
        mBoardAnim->animateLevelStartFallingBlocks();
        // Banner and fall run side by side, and the later one leads on. If the blocks land first,
        // STATE_WAIT_FOR_BANNER_TO_FINISH holds the game; if the banner ends first, it only sets
        // its flag.
        if (!mObjectiveBannerComplete)
            mOwner.showObjectiveBanner(Callback<>(this, &Board::onObjectiveBannerComplete));
        // With nothing falling no landing will report, so what follows a fall is done directly.
        if (logic.mFallingBlocks.empty())
            doPostFallingActions();
        break;
    case STATE_LEVEL_START_BLOCKS_FALL_FINISHED:
        setState(!mObjectiveBannerComplete                      ? STATE_WAIT_FOR_BANNER_TO_FINISH
                     : mOwner.arePetsActive() && !autoTesting() ? STATE_CHOOSE_PET
                                                                : STATE_PLAYING);
        break;
    case STATE_CHOOSE_PET:
        // If there is a choice, the game rests here until the owner sets STATE_PET_SELECTED.
        if (!mOwner.choosePet()) {
            resetPet();
            setState(STATE_PLAYING);
        }
        break;
    case STATE_PET_SELECTED:
        setState(STATE_PLAYING);
        break;
    case STATE_PLAYING:
        if (mGame->mTurnsRemaining == 0)
            mOwner.onGameEnded(false, true);
        mOwner.calloutEvent("EVENT_CORE_BOARD_READY");
        break;
    case STATE_BLITZ:
        mOwner.calloutEvent("EVENT_CORE_BLITZ");
        break;
    case STATE_NO_MOVES:
        doNoMoves();
        break;
    case STATE_POWER_ACTIVATE:
        // Without a power the match is resolved directly, just as STATE_POWER_ACTIVATE_FINISHED
        // does after the show. Until then the match waits in mMatches.
        if (!mGame->mPowerController.currentPower())
            return doMatch(logic.mMatches, true);
        if (mHud)
            mHud->doPowerActivatePreAnim();
        mBoardAnim->doBoardDarken(0.5, 0, 0.75, Callback<>(this, &Board::doPetPowerActivationAnim));
        break;
    case STATE_POWER_ACTIVATE_FINISHED:
        doMatch(logic.mMatches, true);
        break;
    default:
        break;
    }
}

void Board::onObjectiveBannerComplete()
{
    mObjectiveBannerComplete = true;
    if (mState == STATE_WAIT_FOR_BANNER_TO_FINISH)
        setState(mLevel->mShowInGamePetSelect && !autoTesting() ? STATE_CHOOSE_PET : STATE_PLAYING);
}

// What is under way ends first; then the board settles, and the level's end begins.
void Board::decideLevel()
{
    // Has to come before mGameOver is set, since canAcceptMatches() is false from then on and the
    // path would stay.
    if (canAcceptMatches())
        dropPath();
    mGameOver = true;
    // In these states something is still under way though nothing falls or pops, so isIdle() alone
    // would end the level too early. They are read before mState is overwritten.
    const bool waits = mState == STATE_SPREAD_POLLUTION || mState == STATE_NO_MOVES || mState == STATE_POWER_ACTIVATE;
    const bool isAtRest = isIdle() && !waits;
    mState = STATE_RESOLVE_LAST_MATCH;
    if (isAtRest)
        endLevel();
}

void Board::endLevel()
{
    if (mOwner.isLevelCompleted())
        mBlitzLogic->startBlitz();
    else
        mBoardAnim->showLevelLose(Callback<>(this, &Board::finishGame));
}

void Board::doLevelObjectivesCompleted()
{
    // In the editor, reaching the goal doesn't end the level.
    if (!mGame->mEditor.isEditorMode())
        decideLevel();
}

void Board::doLevelLose()
{
    if (mHud)
        mHud->setGameOver(false);
    decideLevel();
}

void Board::finishGame()
{
    if (mHud)
        mHud->showFinalScore();
    mOwner.onLevelComplete();
}

void Board::doMoreTurns(int numExtraTurns)
{
    mGame->mTurnsRemaining += numExtraTurns;
    if (mHud)
        mHud->doMoreTurns();
    // Cleared before the game goes on, as no match is accepted while it is set.
    mGameOver = false;
    goOn(mGame->ensureMatch());
}

int Board::getResourceRemaining() const
{
    return mGame->mTurnsRemaining == BoardGame::NO_LIMIT ? -1 : mGame->mTurnsRemaining;
}

void Board::pauseButtonPress()
{
    if (!canPause())
        return;
    dropPath();
    mHint->resetHintBlocks();
    mOwner.openPauseMenu();
}

void Board::initAutoTest(bool enable)
{
    // Both are switched together: the board asks mAutoTest, while blocks read the flag on their
    // screen to choose their speed.
    mAutoTest = enable ? std::make_unique<AutoTest>(*mGame) : nullptr;
    mGame->mCells->mScreen.autoTesting = enable;
}

void Board::toggleEditorMode()
{
    mHint->resetHintBlocks();
    mGame->mEditor.toggleEditorMode();
}

Board::CalloutTarget Board::getCalloutTarget(std::string_view target, int cell)
{
    const auto area = [](const std::optional<Rectangle>& rectangle) {
        return rectangle ? CalloutTarget(*rectangle) : CalloutTarget();
    };
    if (target == "TARGET_CORE_MATCH" && isIdle()) // else it would be gone before the player sees it
        return area(mHint->getCalloutHintRect());
    if (target == "TARGET_CORE_CURSOR" && isIdle())
        return area(mHint->showCursorMatch(cell));
    if (target == "TARGET_CORE_SINGLE_BERRY" && cell >= 0 && cell < BoardLogic::NUM_BLOCKS)
        return area(mHint->getSinlgeBlockRect(cell));
    if (target == "TARGET_CORE_OIL")
        return area(mHint->getOilRect());
    if (target == "TARGET_CORE_CLAW")
        return area(mHint->getClawRect());
    if (target == "TARGET_CORE_BLOCKER")
        return area(mHint->getDestroyableRect());
    if (target == "TARGET_CORE_EGG")
        return area(mHint->getEggRect());
    // Names that the board doesn't know are left to the HUD, and so are the match and the cursor
    // while the board is not idle. If the HUD has nothing either, the result is empty.
    const Ref<DisplayObject> part = mHud ? mHud->getCalloutTarget(target) : nullptr;
    return part ? CalloutTarget(part) : CalloutTarget();
}

void Board::onDispose()
{
    // A part may be null if init() has not run.
    for (Object* part :
         std::initializer_list<Object*>{mBlitzLogic.get(), mBlitzShow.get(), mHint.get(), mBoardAnim.get()})
        if (part)
            part->dispose();
    // Both refer to the game, and the HUD logic to the HUD as well, so they go while those still
    // exist. mGame itself lives until the destructor.
    mAutoTest = nullptr;
    mHudLogic = nullptr;
    mHud = nullptr;
    Container::onDispose();
}
