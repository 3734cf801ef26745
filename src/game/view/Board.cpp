/*
 * Runs one level frame by frame: update() refreshes HUD, hint, blitz and animations, then goOn()
 * asks the rules for steps and plays them as long as no cell is busy. When the rules have no
 * further step, comeToRest() looks at mState and picks what follows: pet choice, the player's
 * turn, the count-up or the end. A win or loss is first only noted in mEnd, and endLevel() acts on
 * it once the board rests. init() must run before the rest, as it builds the game, cells and
 * helpers that the other methods use unchecked; the HUD is optional.
 */
#include "game/view/Board.h"

#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "game/rules/BoardLayout.h"
#include "game/view/BlitzShow.h"
#include "game/view/BoardAnim.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/progression/EndGameData.h"

FIELDS(Board, Container)

using B = BoardConstants;

namespace {

constexpr int FIRST_WARNING = 3; // turns left

} // namespace

Board::Board(BoardOwner& owner, Ref<ObjectivesDef> level, Ref<Juggler> screenJuggler)
    : mOwner(owner), mLevel(std::move(level)), mJuggler(std::move(screenJuggler))
{
}

// Defined here because BlitzShow and BoardAnim are complete types only in this file; the header
// just declares them.
Board::~Board() = default;

void Board::init()
{
    for (Ref<Container>* layer : {&mLayerGame, &mLayerHUD, &mLayerOverlay})
        *layer = addChild(create<Container>());
    // The overlay lies over the whole board, so it must let touches through to the layers below.
    mLayerOverlay->touchable = false;
    // The texts get a juggler of their own inside the board's, so that letTextsFade() can hang
    // them on another clock while the board stands still.
    mTextMoves = create<Juggler>();
    mJuggler->add(mTextMoves);
    mLayerEffects = mLayerOverlay->addChild(create<Container>());
    mGameTextHandler = mLayerOverlay->addChild(create<GameTextHandler>(mTextMoves));
    initBackground();

    // The order matters from here: the cells and the path refer to the game's mBoardLogic, and the
    // path also needs the grid of the cells.
    mGame = std::make_unique<BoardGame>(parseLevel(*mLevel), levelOf(*mLevel), mChance);
    mCells = mLayerGame->addChild(create<BoardCells>(mGame->mBoardLogic, BoardScreen{mJuggler}));
    mPath.emplace(mGame->mBoardLogic, mCells->gridPlace());

    // BoardAnim::init() uses mLayerEffects and the cells, and BlitzLogic is handed BlitzShow, so
    // neither can move further up.
    mBoardAnim = create<BoardAnim>(*this);
    mHint = create<Hint>(*mGame, *mCells);
    mBlitzShow = create<BlitzShow>(*this);
    mBlitzLogic = create<BlitzLogic>(*mGame, *mBlitzShow);
    takePet();
    showGoalOf(*mLevel);
    // A level without a banner counts as having shown it; otherwise comeToRest() would wait in
    // STATE_LEVEL_START for ever.
    mObjectiveBannerComplete = !mLevel->mShowObjectivesBanner;
}

Value Board::parseLevel(const ObjectivesDef& level)
{
    const Value& usual = AssetManager::getDataFromID(level.mLevelDataId);
    return level.mLevelConfigOverwrite.empty() ? usual : BoardLayout::parseLevel(level.mLevelConfigOverwrite, usual);
}

// Play goes on after the goal if the level wants so, or if it asks for more than the board can tell.
BoardGame::Level Board::levelOf(const ObjectivesDef& record)
{
    const Goal goal = record.getBoardGoal();
    // Counts the requirements that the rules can check: the board goal, plus a score if one is
    // asked for. With an egg goal and a score that is 2; if the record lists 3 requirements, 3
    // differs from 2 and the game doesn't end when the goal is reached. A pure score goal gives 0
    // + 1.
    const auto numKnown = (goal == Goal::Score ? 0u : 1u) + record.hasRequirement(ObjectivesConfig::REQ_SCORE);
    return {.mGoal = goal,
            .mScoreGoal = static_cast<int>(std::ceil(record.getGoal(ObjectivesConfig::REQ_SCORE))),
            .mNumTurns = record.mNumTurns,
            .mEggsTotal = record.mEggsTotal,
            .mEggsMaxOnBoard = record.mEggsMaxOnBoard,
            .mEndsWhenReached = record.endsOnSuccess() && record.mRequirementsGoal.size() == numKnown};
}

// The game must get the objective first, since showGoalOf() reads the remaining target back from
// it.
void Board::startObjective(const ObjectivesDef& objective)
{
    mGame->startObjective(levelOf(objective));
    showGoalOf(objective);
}

void Board::showGoalOf(const ObjectivesDef& objective)
{
    mShownGoal = GoalKind::of(objective.getObjectiveType()).goal;
    mMatchesGoal = static_cast<int>(objective.getGoal(ObjectivesConfig::REQ_MATCHES));
    mObjectiveInitialTargetRemaining = mGame->getTargetRemaining();
}

int Board::getGoalLeft() const
{
    // Without a goal kind of its own the objective counts matches: 10 wanted and 12 made gives 0,
    // not -2.
    return mShownGoal ? mGame->getObjectiveCount(*mShownGoal) : std::max(mMatchesGoal - mGame->mMatches, 0);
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
    // Only borrowed: the HUD must live until onDispose() drops the pointer. It is set before
    // updateHud(), which uses it unchecked.
    mHud = &hud;
    updateHud(0);
    if (isHurried())
        hud.showPet();
    mOwner.calloutEvent(CalloutConstants::EVENT_HUD_TRANSITION_COMPLETE);
    mBoardAnim->fitWindow();
}

void Board::fitWindow()
{
    fitBackground();
    mBoardAnim->fitWindow();
}

void Board::updateHud(double seconds)
{
    mHud->setGoal(getGoalLeft());
    mHud->setScore(mBlitzLogic->getScoreShown());
    mHud->setMoves(mGame->mTurnsRemaining, mGame->isBlitzMode());
    // While sparks fly this lags behind the rules' value, so the display fills as they arrive.
    mHud->setPetProgress(mBoardAnim->getPetProgress());
    mHud->update(seconds);
}

void Board::startGame()
{
    AudioManager& audio = AudioManager::getInstance();
    audio.stopAll();
    audio.playSound(AudioConstants::CORE_MUSIC_ID, 0, AudioManager::ENDLESS, 1, 0.5);
    // Leaving STATE_LOADING lets goOn() run, but until the banner is done comeToRest() returns
    // without doing anything.
    mState = STATE_LEVEL_START;
    mBoardAnim->startLevel(Callback<>(this, [this] {
        if (!mObjectiveBannerComplete)
            mOwner.showObjectiveBanner(Callback<>(this, &Board::onObjectiveBannerComplete));
    }));
}

void Board::update(double seconds)
{
    mGameTextHandler->update(seconds);
    if (mHud)
        updateHud(seconds);
    // The power is shown once the last spark has arrived, or at once if the player already draws a
    // path. After the level is decided it isn't shown at all.
    if (mIsPowerToShow && mEnd == End::None && (!mBoardAnim->isChargeFlying() || !path().empty()))
        doPowerReady();
    const bool canHint = mLevel->mHintEnabled && canAcceptMatches() && !mIsEdited && path().empty()
        && !mGame->mPowerController.isActive();
    mHint->update(seconds, canHint, mOwner.isCalloutOnScreen());
    mBlitzLogic->update(seconds);
    mBoardAnim->update(seconds);
    // Comes last, so that the next step can start in the very frame in which the clock ended the
    // animations of the one before.
    goOn();
}

// -- The course of the game --

bool Board::isIdle() const { return mBoardAnim->isIdle() && mGame->isAtRest(); }

// STATE_PLAYING alone isn't enough, as it also covers a match that still resolves. The standstill
// test refuses touches when no turn or no move is left, even before the owner has decided the
// level.
bool Board::canAcceptMatches() const
{
    return mState == STATE_PLAYING && mEnd == End::None && isIdle() && mGame->standstill() == BoardGame::Outcome::Open;
}

// The last comparison relies on the order of State: STATE_BLITZ_COUNT_UP and what follows it never
// ask for steps. A new state must be placed with that in mind.
bool Board::isWaiting() const
{
    return mState == STATE_LOADING || mState == STATE_CHOOSE_PET || mState == STATE_POWER_ACTIVATE
        || (mState == STATE_BLITZ && !mBlitzLogic->isFiring()) || mState >= STATE_BLITZ_COUNT_UP;
}

void Board::goOn()
{
    // Steps that leave no cell busy follow each other within one frame. The loop ends when an
    // animation occupies a cell, when a state has to wait, or when the rules have nothing more to
    // tell.
    while (!isWaiting() && mBoardAnim->isIdle()) {
        if (!mGame->advance(mStep, mChance))
            return comeToRest();
        play(mStep);
    }
}

void Board::play(const Step& step)
{
    if (!step.pops.empty() && step.pops.front().cause == Cause::Bonus)
        mBlitzShow->showTurnsLeft(mGame->mTurnsRemaining);
    if (step.usesPower) {
        // Kept until letPlay() tells the owner, after the whole match has resolved.
        mUsesPower = true;
        AudioManager::getInstance().playSound(AudioConstants::CORE_POWER_ACTIVATE);
        mBoardAnim->doPowerGridAnimations(false);
    }
    mBoardAnim->play(step);
    // The rules are ahead of the picture here: update() shows the power later, when its charge has
    // landed. Without AUTO_ACTIVATE_POWERS, ready doesn't mean active.
    if (step.isPowerReady) {
        mIsPowerToShow = true;
        if (!Config::AUTO_ACTIVATE_POWERS)
            mGame->mPowerController.deActivatePower();
    }
}

// Each frame while nothing happens.
void Board::comeToRest()
{
    switch (mState) {
    case STATE_LEVEL_START:
        if (!mObjectiveBannerComplete)
            return;
        // With a banner the level itself says whether a pet may be chosen; without one the owner
        // does. A hurried board skips the question.
        if (isHurried() || !(mLevel->mShowObjectivesBanner ? mLevel->mShowInGamePetSelect : mOwner.arePetsActive()))
            return startPlaying();
        // Set before the call, because the owner may call startPlaying() from within choosePet(),
        // and its STATE_PLAYING must not be overwritten.
        mState = STATE_CHOOSE_PET;
        if (!mOwner.choosePet()) {
            resetPet();
            startPlaying();
        }
        break;
    case STATE_PLAYING:
        // The exchange makes letPlay() run once per rest, although this case is reached on every
        // idle frame. It comes before endLevel(), so the last turn is still accounted for.
        if (!std::exchange(mIsReady, true))
            letPlay();
        if (mEnd != End::None)
            endLevel();
        else if (!mIsEdited)
            tellStandstill();
        break;
    case STATE_BLITZ:
        // Only a blitz that is firing gets here, since isWaiting() holds back the others. The new
        // state is one that waits, so the count-up starts once.
        mState = STATE_BLITZ_COUNT_UP;
        mBlitzLogic->startCountUp();
        break;
    default:
        break;
    }
}

void Board::startPlaying()
{
    mState = STATE_PLAYING;
    // Makes the next rest announce the board as ready again.
    mIsReady = false;
}

void Board::letPlay()
{
    // False when play begins without a match, as at the start of the level or after extra turns.
    // Then no life is taken and no warning appears.
    const bool isTurnOver = std::exchange(mIsResolving, false);
    if (isTurnOver && !std::exchange(mLifeTaken, true))
        mOwner.startLevelRemoveLife(); // before the level can end and give it back
    if (mEnd == End::None) {
        if (isTurnOver)
            mOwner.calloutEvent(CalloutConstants::EVENT_CORE_MATCH);
        const int turns = mGame->mTurnsRemaining;
        // After a turn that leaves 4 nothing is shown; 3, 2 and 1 show the number, and 0 is left
        // to tellStandstill().
        if (isTurnOver && turns > 0 && turns <= FIRST_WARNING) {
            mBoardAnim->doMovesRemainingText(turns);
            if (mLevel->mHighlightOils)
                mBoardAnim->highlightOils();
        }
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_BOARD_READY);
    }
    // Outside the check of mEnd, so it is also told when this match has decided the level.
    if (isTurnOver && mGame->mMatches >= 2)
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_MATCH_2);
    if (std::exchange(mUsesPower, false))
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_PET_POWER_USED);
}

// However it came: by a turn, another objective, or a maker's key.
void Board::tellStandstill()
{
    // Changes nothing here: the owner answers with doLevelLose() or doMoreTurns(), and until then
    // the next idle frame tells it again.
    if (const auto standstill = mGame->standstill(); standstill != BoardGame::Outcome::Open)
        mOwner.onGameEnded(standstill == BoardGame::Outcome::OutOfTurns ? EndGameData::END_TYPE_OUT_OF_TURNS
                                                                        : EndGameData::END_TYPE_FAIL);
}

void Board::endLevel()
{
    // The level can be decided while the player is still drawing, and that path must not be played
    // any more.
    dropPath();
    if (mEnd == End::Won) {
        mOwner.onLevelWon();
        mState = STATE_BLITZ;
        mBlitzLogic->startBlitz();
    } else {
        // Set before the words appear, otherwise the next idle frame would show them again.
        // finishGame() sets it too because it can be called directly.
        mState = STATE_FINISHED;
        mBoardAnim->showLevelLose(mLossWords, Callback<>(this, &Board::finishGame));
    }
}

void Board::doLevelLose(int endType)
{
    // Only notes the loss and its words; endLevel() shows them when the board has come to rest. An
    // end type that is neither time nor fail gets the out-of-moves text.
    mEnd = End::Lost;
    mLossWords = endType == EndGameData::END_TYPE_OUT_OF_TIME ? TextIds::MB_POSTGAME_TITLE_FAIL_TIME
        : endType == EndGameData::END_TYPE_FAIL               ? TextIds::MB_NO_MORE_MATCHES
                                                              : TextIds::MB_OUT_OF_MOVES;
    if (mHud)
        mHud->setGameOver(false); // ends what the pet is about to do
}

void Board::finishGame()
{
    mState = STATE_FINISHED;
    if (mHud)
        mHud->showFinalScore();
    mOwner.onLevelComplete();
}

void Board::doMoreTurns(int numExtraTurns)
{
    mGame->doMoreTurns(numExtraTurns);
    if (mHud)
        mHud->doMoreTurns();
    // Must be cleared before goOn(), which may come to rest at once and would otherwise end the
    // level.
    mEnd = End::None;
    startPlaying();
    goOn();
}

void Board::loseFinger()
{
    if (canAcceptMatches()) // else the path waits for the pet
        dropPath();
}

void Board::pauseButtonPress()
{
    if (!canAcceptMatches())
        return;
    dropPath();
    mHint->resetHintBlocks();
    mOwner.openPauseMenu();
}

// The board that was drawn may be won, or hold no move.
void Board::setEdited(bool isEdited)
{
    mIsEdited = isEdited;
    mHint->resetHintBlocks();
    // If steps are still running, they lead to a rest by themselves and nothing needs restarting.
    if (isEdited || mState != STATE_PLAYING || !isIdle())
        return;
    mGame->doMoreTurns(0);
    // The next rest announces the board anew and tells a standstill, which was held back during
    // editing.
    startPlaying();
}

void Board::clearFirstOil()
{
    auto& oils = mGame->mBoardLogic.mOils;
    // Each entry is the number of turns of the oil on that cell, 0 meaning none. In 0, 0, 3 the
    // first oil is at index 2, which is also its cell position.
    const auto first = std::ranges::find_if(oils, [](int turns) { return turns > 0; });
    if (first == oils.end())
        return;
    *first = 0;
    const auto position = static_cast<int>(first - oils.begin());
    mCells->showOil(position, 0);
    mBoardAnim->animateOilRemove(position);
}

// isHurried() only tests for a unit below 1, so AUTO_TEST_TIME_MOD has to stay below 1.
void Board::setHurried(bool isHurried) { mCells->mScreen.timeUnit = isHurried ? B::AUTO_TEST_TIME_MOD : 1; }

// A known target whose extra condition fails, such as a match while berries fall or a cell outside
// the board, drops through to the HUD. If that has no such part either, the result is empty.
Board::CalloutTarget Board::getCalloutTarget(std::string_view target, int cell)
{
    const auto area = [](const std::optional<Rectangle>& rectangle) {
        return rectangle ? CalloutTarget(*rectangle) : CalloutTarget();
    };
    if (target == CalloutConstants::TARGET_CORE_MATCH && isIdle()) // else it would be gone before the player sees it
        return area(mHint->getCalloutHintRect());
    if (target == CalloutConstants::TARGET_CORE_CURSOR && isIdle())
        return area(mHint->showCursorMatch(cell));
    if (target == CalloutConstants::TARGET_CORE_SINGLE_BERRY && cell >= 0 && cell < BoardLogic::NUM_BLOCKS)
        return area(mHint->getSinlgeBlockRect(cell));
    if (target == CalloutConstants::TARGET_CORE_OIL)
        return area(mHint->getOilRect());
    if (target == CalloutConstants::TARGET_CORE_CLAW)
        return area(mHint->getClawRect());
    if (target == CalloutConstants::TARGET_CORE_BLOCKER)
        return area(mHint->getDestroyableRect());
    if (target == CalloutConstants::TARGET_CORE_EGG)
        return area(mHint->getEggRect());
    const Ref<DisplayObject> part = mHud ? mHud->getCalloutTarget(target) : nullptr;
    return part ? CalloutTarget(part) : CalloutTarget();
}

// The words at a level's end bring what comes next, and wait for the board.
void Board::letTextsFade(Juggler& clock)
{
    if (mEnd != End::None)
        return;
    // Taken out of the old clock first; in both at once the texts would be advanced twice a frame.
    mJuggler->remove(mTextMoves);
    clock.add(mTextMoves);
}

void Board::holdTexts(Juggler& clock)
{
    // Needs the same clock that letTextsFade() was given, or the texts stay attached to it as
    // well.
    clock.remove(mTextMoves);
    mJuggler->add(mTextMoves);
}

void Board::onDispose()
{
    // Users go before what they use: the blitz logic before its show, the text juggler last. The
    // null check covers a board whose init() never ran.
    for (Object* part : std::initializer_list<Object*>{mBlitzLogic.get(), mBlitzShow.get(), mHint.get(),
                                                       mBoardAnim.get(), mTextMoves.get()})
        if (part)
            part->dispose();
    mHud = nullptr;
    Container::onDispose();
}
