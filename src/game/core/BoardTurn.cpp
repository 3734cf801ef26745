// The turn: from the player's finger to the board at rest. And the pet that lends its power to one.
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "game/core/BoardAnim.h"
#include "game/core/BoardAnimConstants.h"

using B = BoardConstants;
using Next = BoardGame::Next;

namespace {

// The least length that counts when the finger is lifted. The highlights for the power go by
// B::MIN_MATCH_SIZE instead.
constexpr int MIN_PATH = 3;
constexpr double MOST_UNCERTAIN = 90;        // pixels from where the finger was; a cell's width
constexpr int CONSECUTIVE_MATCHES_LOST = 10; // by an invalid path
constexpr int FIRST_WARNING = 3;             // turns left

void play(int sound, double volume = 1) { AudioManager::getInstance().playSound(sound, 0, 0, volume); }

} // namespace

// -- Touches --

void Board::handleTouch(TouchEvent& event)
{
    const Touch& touch = event.touches().front(); // the one that has changed
    // The pet is asked first. A touch with the id in mFinger is followed even when its target is
    // no longer the background.
    if (mHud && mHud->isPet(touch.target.get())) {
        if (touch.phase == TouchPhase::Ended && isIdle())
            touchPet();
    } else if (touch.target == mImgBg || mFinger == touch.id) {
        // While the blitz score counts up, lifting a finger skips it and no touch reaches the path
        // or mFinger.
        if (mBlitzLogic->isCountingUp()) {
            if (touch.phase == TouchPhase::Ended)
                mBlitzLogic->doScoreSkip();
            return;
        }
        // One finger draws; whatever else touches the board meanwhile is a hand that holds the phone. That it has gone
        // isn't heard while something lies over the board.
        const bool isStillDown = std::ranges::any_of(
            event.touches(), [&](const Touch& each) { return each.id == mFinger && each.phase != TouchPhase::Hover; });
        if (touch.phase == TouchPhase::Began && !isStillDown)
            mFinger = touch.id;
        if (mFinger != touch.id)
            return;
        // The finger is forgotten before the checks below, so lifting it while berries fall still
        // frees the board for the next one.
        if (touch.phase == TouchPhase::Ended)
            mFinger.reset();
        if (!canAcceptMatches() || mPetComing)
            return;
        // A cancelled touch drops the path without the loss that doInvalidMatch brings.
        if (touch.cancelled)
            dropPath();
        else
            handleTouchMatching(touch.phase, touch.location(mGame->mCells.get()),
                                touch.previousLocation(mGame->mCells.get()));
    }
}

// Switches the power on or off where the flag permits it, but not on a first attempt that forbids
// it, nor once the power is about to be used. The events go out in every case, whether or not the
// touch had an effect.
void Board::touchPet()
{
    const bool isTutorial = !mLevel->mCanDeactivatePetPowerOnFirstAttempt && mOwner.isFirstAttempt();
    const bool isAboutToJump = mState == STATE_POWER_ACTIVATE;
    if (Config::CHEAT_DEACTIVATE_PET_POWER && !isTutorial && !isAboutToJump) {
        if (mGame->mPowerController.isActive())
            deActivatePower();
        else if (canActivatePet())
            activatePower();
    }
    if (mOwner.isFirstAttempt())
        mOwner.calloutEvent("EVENT_CORE_BOARD_TOUCHED_PET_FIRST_ATTEMPT");
    mOwner.calloutEvent("EVENT_CORE_BOARD_TOUCHED_PET");
}

// A way in without a touch event. The same point serves as the previous one, so a move made here
// has no length and checks just that spot. It also goes past the checks of mFinger and mPetComing.
void Board::touchBoard(TouchPhase phase, Point where)
{
    if (canAcceptMatches())
        handleTouchMatching(phase, where, where);
}

void Board::handleTouchMatching(TouchPhase phase, Point where, Point previous)
{
    switch (phase) {
    case TouchPhase::Began:
        mHint->resetHintBlocks();
        // Whatever an earlier touch left behind has to go first, or the new cell would have to fit
        // on to the old path.
        dropPath();
        checkTouch(where);
        mOwner.calloutEvent("EVENT_CORE_BEGIN_MATCH");
        break;
    case TouchPhase::Moved:
        mHint->resetHintBlocks();
        checkSwipe(previous, where);
        break;
    case TouchPhase::Ended:
        releasePath();
        mHint->resetHintCountdown();
        break;
    default:
        break;
    }
}

// A fast finger jumps over cells between two events, so the path first takes what lies on its way. The further a point
// is from where the finger is known to have been, the wider it reaches. A finger that came down while berries were
// still falling begins its path where it was.
void Board::checkSwipe(Point from, Point to)
{
    if (mGame->mBoardLogic.mMatches.empty())
        checkTouch(from);
    const Point way = to - from;
    // The step is at least 1, or a distance of 0 would keep the loop from ever getting on.
    const double length = way.length(), step = std::max(B::TOUCH_LERP_DISTANCE, 1);
    for (double gone = step; gone < length; gone += step) {
        // With a step of 20 and a way of 100, the points at 20, 40, 60 and 80 get 1, 2, 2 and 1
        // extra steps of reach: least near the two known ends, most in the middle. MOST_UNCERTAIN
        // caps this on long ways.
        const double steps = std::min({gone, length - gone, MOST_UNCERTAIN}) / step;
        takeNearestOnTheWay(from + way * (gone / length), B::BLOCK_TOUCH_RADIUS_SQ + steps * B::FUZZY_TOUCH_RADIUS_SQ);
    }
    // Where the finger really is, the plain radius applies, and the path may also be cut back,
    // which points on the way never do.
    checkTouch(to);
}

// Stays squared, so it has to be compared with squared radii.
double Board::distanceSquared(int position, Point where) const
{
    const Point way = mGame->mCells->getBlockInitCenterPosition(position) - where;
    return way.x * way.x + way.y * way.y;
}

// Takes one cell at most, and only a neighbour of the path's last cell. Without a path there is no
// last cell to go on from.
void Board::takeNearestOnTheWay(Point where, double reachSquared)
{
    const CellList& path = mGame->mBoardLogic.mMatches;
    if (path.empty())
        return;
    int nearest = -1;
    for (const int position : BoardLogic::getNeighbours(path.back()))
        if (const double distance = distanceSquared(position, where); distance < reachSquared && canTake(position)) {
            nearest = position;
            reachSquared = distance;
        }
    if (nearest >= 0)
        take(nearest);
}

void Board::checkTouch(Point where)
{
    // A reference: once a cell is taken or cut off, the cells tried after it meet the changed
    // path.
    const CellList& path = mGame->mBoardLogic.mMatches;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        if (distanceSquared(position, where) >= B::BLOCK_TOUCH_RADIUS_SQ)
            continue;
        if (canTake(position))
            take(position);
        else if (const int place = path.indexOf(position);
                 place > path.size() - 4 && place >= 0 && place < path.size() - 1)
            cutPathBack(place + 1); // to one of the two cells before the last
    }
}

bool Board::canTake(int position) const
{
    const BoardLogic& logic = mGame->mBoardLogic;
    const CellList& path = logic.mMatches;
    const Block& block = mGame->mCells->block(position);
    // The first cell may have any colour. The test for an empty path comes before path.back(),
    // which needs a cell.
    return BoardLogic::isBlockMatchable(block) && !path.contains(position)
        && (path.empty() || block.mColor == logic.getColor(path.back())) && logic.blockValidForHexMatch(position, path);
}

void Board::take(int position)
{
    const CellList& path = mGame->mBoardLogic.mMatches;
    // The others fade when the first cell is taken, so this has to be asked before the cell is
    // added.
    if (path.empty())
        mBoardAnim->fadeNonValidBlocks(mGame->mCells->block(position));
    addBlockToMatch(position);
    // The path is a reference and counts the new cell by now.
    if (mGame->mPowerController.isActive() && path.size() >= B::MIN_MATCH_SIZE)
        mBoardAnim->highlightBlocksForPower();
}

// Keeps the first length cells and releases the rest. Of 6 cells cut to 4, those at places 4 and 5
// go, with the connections that led to them.
void Board::cutPathBack(int length)
{
    // A copy, since removeBlockFromMatch shortens the real path while this loop still needs its
    // old cells.
    const CellList path = mGame->mBoardLogic.mMatches;
    for (int i = length; i < path.size(); ++i) {
        mBoardAnim->removeConnections(path[i - 1], path[i]);
        removeBlockFromMatch(path[i]);
    }
    if (length < B::MIN_MATCH_SIZE)
        mBoardAnim->removeHighlightBlocksForPower();
    else if (mGame->mPowerController.isActive())
        mBoardAnim->highlightBlocksForPower();
}

void Board::addBlockToMatch(int position)
{
    BoardLogic& logic = mGame->mBoardLogic;
    Block& block = mGame->mCells->block(position);
    // The logic takes the cell first: the sound and the connection below go by the new length.
    logic.addBlockToMatchArray(position);
    mBoardAnim->animateSelected(block);
    playBlockSelectSound();
    const int length = logic.mMatches.size();
    if (length > 1)
        mBoardAnim->addConnection(logic.mMatches[length - 2], position);

    // The counters show what this path would do to them, so the cells that a newly taken bomb
    // reaches are included, through other bombs as well.
    CellList all = logic.mMatches, byBombs;
    if (block.mHexBomb) {
        CellList bombs{position};
        logic.getHexBombSurroundingBlocks(bombs, byBombs, logic.mMatches);
        all.add(byBombs);
    }
    mBoardAnim->animateCounterMatchedBlocks(all, logic.mMatchesPowerRemove, byBombs, true);
}

void Board::removeBlockFromMatch(int position)
{
    BoardLogic& logic = mGame->mBoardLogic;
    Block& block = mGame->mCells->block(position);
    // The cell leaves the path before the bombs are looked up, so only what the remaining path
    // sets off is still shown as hit.
    logic.removeBlockFromMatchArray(position);
    CellList bombs, byBombs, all = logic.mMatches;
    logic.getHexBombBlocks(logic.mMatches, bombs);
    logic.getHexBombSurroundingBlocks(bombs, byBombs, logic.mMatches);
    all.add(byBombs);
    mBoardAnim->recheckAllHexBombHighlights(byBombs);
    mBoardAnim->animateCounterMatchedBlocks(all, logic.mMatchesPowerRemove, byBombs, false);
    // A trapped block shows its real counter again, unless a bomb still on the path reaches it.
    if (BoardLogic::isCounterBlock(block) && !all.contains(position))
        mBoardAnim->animateCounterVal(block, block.mCounterVal, false);
    mBoardAnim->releaseBlock(block);
    playBlockSelectSound();
}

void Board::playBlockSelectSound() const
{
    const auto& sounds = AudioConstants::CORE_SELECTED;
    // The first cell plays the first sound. Paths longer than the list repeat its last one: with 8
    // sounds, the tenth cell plays index 7.
    if (const int length = mGame->mBoardLogic.mMatches.size(); length > 0)
        play(sounds[std::min(static_cast<std::size_t>(length), sounds.size()) - 1]);
}

bool Board::checkForValidMatch() const
{
    const CellList& path = mGame->mBoardLogic.mMatches;
    return canAcceptMatches() && path.size() >= MIN_PATH && mHint->checkMatchedCursorBlocks(path);
}

// Ends the path in one of three ways: it is invalid, it is matched at once, or, with the power on,
// it waits for the pet. In the last case the path stays in mMatches until finishPowerActivation
// moves on or drops it.
void Board::releasePath()
{
    if (!checkForValidMatch())
        return doInvalidMatch();
    mHint->finishCursor();
    mBoardAnim->unfadeNonValidBlocks();
    if (mGame->mPowerController.isActive() && !autoTesting())
        setState(STATE_POWER_ACTIVATE);
    else
        doMatch(mGame->mBoardLogic.mMatches, true);
}

// Forgets the path and takes back what drawing it has shown on the board, without sound or loss.
// It is also called when there may be no path at all.
void Board::dropPath()
{
    mBoardAnim->resetFadedBlocks();
    mGame->mBoardLogic.resetMatches();
    mBoardAnim->removeAllConnections();
    mBoardAnim->removeHighlightBlocksForPower();
    mBoardAnim->resetCountersOnBlocks();
    mBoardAnim->recheckAllHexBombHighlights({});
}

// A tap that takes a single cell ends here too. The run of matches falls from 14 to 4, but from 6
// only to 0.
void Board::doInvalidMatch()
{
    dropPath();
    play(AudioConstants::CORE_INVALID_MATCH_ID);
    mGame->mConsecutiveMatches = std::max(0, mGame->mConsecutiveMatches - CONSECUTIVE_MATCHES_LOST);
    ++mNumInvalidMatches;
}

// -- The match --

bool Board::chargeFlies() const
{
    // Tells whether the charge travels to the pet as particles. If not, doMatch credits it at
    // once.
    return mHud && mGame->mBlocksToActivatePet > 0 && !autoTesting() && !Config::NO_PARTICLES;
}

void Board::doMatch(CellList& matches, bool decrementTurns)
{
    // Remembered beforehand, because the match may use the power up and only the change from on to
    // off ends its animations.
    const bool wasPowerOn = mGame->mPowerController.isActive();
    mGame->doMatch(matches, decrementTurns);
    if (wasPowerOn && !mGame->mPowerController.isActive()) {
        play(AudioConstants::CORE_POWER_ACTIVATE);
        mBoardAnim->doPowerGridAnimations(false);
    }
    mBoardAnim->removeRemainingCounterBlocksFromMatchAnims(mGame->mCounterBlocksRemaining);
    const bool charges = mGame->canDoMatchParticle();
    if (charges && !chargeFlies())
        mGame->incPetProgress(matches.size());

    // Raised before the first animation is registered and lowered after the last one has been
    // started; another animation of the match belongs between the two lines.
    mBoardAnim->mHoldsReports = true;
    mBoardAnim->addRemoveAnimatingBlocks(matches);
    mBoardAnim->addRemoveAnimatingBlocks(mGame->mPainted.cells);
    if (isBlitzMode() && !matches.empty())
        mBoardAnim->doPopLightningBlitz(-1, matches[0]);
    else
        mBoardAnim->doPopAnimations(matches, mGame->mCounterBlocksToRemove, charges);
    // The painted cells wait one pop delay for each cell in mMatchesStandard: with 5 of them, 5
    // times BLOCK_POP_DELAY.
    mBoardAnim->doSwapColorAnimations(mGame->mPainted.cells, mGame->mPainted.color,
                                      mGame->mBoardLogic.mMatchesStandard.size() * B::BLOCK_POP_DELAY);
    if (const CellList& marked = mGame->mBoardLogic.mMatchesSpecial; !marked.empty()) {
        if (mGame->mPowerController.isTypeHexBomb(mGame->mPowerController.currentPower()->mType))
            mBoardAnim->doHexBombAnimations(marked);
        else
            mBoardAnim->doScoreMultAnimations(marked);
    }
    mBoardAnim->mHoldsReports = false;

    mOwner.calloutEvent("EVENT_CORE_MATCH_COMPLETE");
    checkForCrapPlayerCallout();
    mHint->finishCursor();
    // With nothing to animate, no end of an animation would carry the turn on, so the next step is
    // called directly.
    if (mBoardAnim->mRemoveAnimatingBlocks.empty()) // only trapped berries, and all of them stay
        doBlocksFinishedRemoveAnimations();
}

void Board::checkForCrapPlayerCallout() const
{
    const BoardOwner::Struggle struggle = mOwner.struggleBegins();
    // Both shares must be met. With a turnsLeft of 0.25, a level of 20 turns qualifies from 5
    // turns left, provided that enough of the goal remains. Levels without a limit never do.
    if (mLevel->mNumTurns != BoardGame::NO_LIMIT && mGame->mTurnsRemaining <= mLevel->mNumTurns * struggle.turnsLeft
        && std::trunc(getTargetRemaining()) >= mObjectiveInitialTargetRemaining * struggle.goalLeft)
        mOwner.calloutEvent("EVENT_CORE_POST_MATCH_CRAP_PLAYER");
}

void Board::doBlocksFinishedRemoveAnimations()
{
    mBoardAnim->applyPendingStates();
    animateFallsOrSettle(mGame->doBlocksFinishedRemoveAnimations());
}

// The hinge of the falling: each round of falls ends in doBlockFinishedFalling, which comes back
// here until the rules report no more falls.
void Board::animateFallsOrSettle(bool falls)
{
    if (falls)
        mBoardAnim->animateFallingBlocks();
    else
        doPostFallingActions();
}

void Board::doBlockFinishedFalling(int position)
{
    Block& block = mGame->mCells->block(position);
    // False means that the block has further to go, so its next stretch is animated and it hasn't
    // landed yet.
    if (!mGame->doBlockFinishedFalling(position))
        return mBoardAnim->animateFallingBlock(block);
    // Blocks that land while the timer runs stay silent, so a whole row doesn't play the sound
    // once per block.
    if (mBlockFallAudioTimer <= 0) {
        play(AudioConstants::CORE_BLOCKS_FALL_ID, 0.75);
        mBlockFallAudioTimer = B::BLOCK_FALL_SOUND_AUDIO_TIMER;
    }
    block.resetClip();
    mBoardAnim->setBlockState(block, Block::STATE_RELEASE, block.mColor);
    if (mGame->mCells->oil(position).isActive())
        mBoardAnim->animateOilSplash(position);
    // Only the last block to land carries the turn on.
    if (mGame->mBoardLogic.mFallingBlocks.empty())
        animateFallsOrSettle(mGame->doBlocksFinishedFallingEvent());
}

// The board is at rest.
void Board::doPostFallingActions()
{
    // The flag is changed only once the first match has been made, as the left side is tested
    // first. It then keeps the life from being taken again if the board comes to rest more than
    // once during that match.
    if (mGame->mMatches == 1 && !std::exchange(mLifeTaken, true))
        mOwner.startLevelRemoveLife(); // before the level can end and give it back
    // Read before the switch, where the flag may be cleared; the event for it goes out at the end.
    const bool usedPower = mGame->mPowerMatch;
    mBoardAnim->fadePortals();

    switch (mState) {
    // The level is already decided, so the rules aren't asked for a next step.
    case STATE_RESOLVE_LAST_MATCH:
        mGame->mPowerMatch = false;
        mGame->mBoardLogic.setState(B::STATE_IDLE);
        endLevel();
        break;
    case STATE_BLITZ:
    case STATE_BLITZ_RESOLVE_LAST_MATCH:
        mGame->doPostFallingActions();
        mBlitzLogic->doBlitzMatch();
        if (mBlitzLogic->isCountingUp())
            setState(STATE_BLITZ_COUNT_UP);
        break;
    default:
        // The falls at the start of a level belong to no match.
        if (mState != STATE_LEVEL_START_BLOCKS_FALL)
            mOwner.calloutEvent("EVENT_MP_MATCH");
        goOn(mGame->doPostFallingActions());
        break;
    }
    if (mGame->mMatches >= 2)
        mOwner.calloutEvent("EVENT_CORE_MATCH_2");
    if (usedPower)
        mOwner.calloutEvent("ID_CORE_PET_POWER_USED");
}

void Board::goOn(Next next)
{
    // Noted before setState replaces the state that it is read from.
    const bool isStart = mState == STATE_LEVEL_START_BLOCKS_FALL;
    const int turns = mGame->mTurnsRemaining;
    // The warning comes with 3, 2 or 1 turns left, and only when the player is about to move or
    // the colours change first.
    if ((next == Next::Play || next == Next::Recolour) && mState != STATE_SPREAD_POLLUTION && turns > 0
        && turns <= FIRST_WARNING) {
        mBoardAnim->doMovesRemainingText(turns);
        if (mLevel->mHighlightOils)
            mBoardAnim->highlightOils();
    }
    switch (next) {
    case Next::CollectEggs:
        mBoardAnim->addRemoveAnimatingBlocks(mGame->mEggs);
        // Walks a copy, so the loop doesn't depend on mEggs staying as it is while the states are
        // set.
        for (const int position : CellList(mGame->mEggs))
            mBoardAnim->setBlockState(mGame->mCells->block(position), Block::STATE_POP, B::COLOR_EGG, 0, true);
        break;
    case Next::SpreadPollution:
        setState(STATE_SPREAD_POLLUTION);
        play(AudioConstants::CORE_POLLUTE_SPREAD);
        mBoardAnim->showSpider(mGame->mSpread.claw, mGame->mSpread.target);
        break;
    case Next::Recolour:
        // At the start of a level the colours change without words or animation, and the case
        // below goes on as if a move had been there. Later the change is shown in a state of its
        // own.
        if (!isStart)
            return setState(STATE_NO_MOVES);
        mGame->recolour();
        [[fallthrough]];
    case Next::Play:
        setState(isStart ? STATE_LEVEL_START_BLOCKS_FALL_FINISHED : STATE_PLAYING);
        break;
    case Next::NoMovePossible:
        mOwner.onNoMovePossible();
        break;
    case Next::Blitz:
        break;
    }
}

void Board::onFinishedPollution()
{
    // The rules finish the spread even if the level has been decided, so the board doesn't stay
    // halfway.
    const Next next = mGame->finishPollution();
    if (mState == STATE_SPREAD_POLLUTION)
        goOn(next);
    else
        endLevel(); // it was decided meanwhile
}

void Board::doNoMoves()
{
    const double unit = autoTesting() ? B::AUTO_TEST_TIME_MOD : 1;
    mBoardAnim->showNoMoves(unit);
    mNoMovesBlocks.clear();
    const auto colors = mGame->mBoardLogic.mNoMovesColors;
    double delay = 2; // until the words are gone
    // The list is filled before any animation starts, because doBlockFinishedNoMoves takes an
    // empty list for the end.
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (colors[static_cast<std::size_t>(position)] >= 0)
            mNoMovesBlocks.add(position);
    // A copy again, since blocks that finish are taken off the list. The first one starts after 2
    // seconds and each further one a BLOCK_POP_POWER_DELAY later.
    for (const int position : CellList(mNoMovesBlocks)) {
        mBoardAnim->setBlockState(mGame->mCells->block(position), Block::STATE_NO_MOVES,
                                  colors[static_cast<std::size_t>(position)], delay);
        delay += B::BLOCK_POP_POWER_DELAY;
    }
}

void Board::doBlockFinishedNoMoves(int position)
{
    Block& block = mGame->mCells->block(position);
    mNoMovesBlocks.remove(position);
    // Marked blocks go back to the look of their mark, now in the new colour.
    if (BoardLogic::isMarked(block))
        block.setAnimState(block.mHexBomb ? Block::STATE_HEX_BOMB : Block::STATE_SCORE_MULT, BoardAnimConstants::FPS, 0,
                           block.mColor);
    if (!mNoMovesBlocks.empty())
        return;
    if (mState == STATE_NO_MOVES)
        setState(STATE_PLAYING);
    else
        endLevel(); // it was decided meanwhile
}

void Board::checkAllBadBlocksFinishedStartAnimation()
{
    // A block that has the state still ahead of it counts as unfinished too. The check of the
    // board's own state keeps the falls from being started twice.
    const bool isOver = std::ranges::none_of(mGame->mCells->mBlocks, [](const Ref<Block>& block) {
        return block->mState == Block::STATE_LEVEL_START_BAD_BLOCK
            || block->mNextState == Block::STATE_LEVEL_START_BAD_BLOCK;
    });
    if (isOver && mState == STATE_LEVEL_START_BAD_BLOCKS)
        setState(STATE_LEVEL_START_BLOCKS_FALL);
}

// -- The pet's power --

bool Board::canActivatePet() const { return mGame->mIsPowerReady && mGame->mBoardLogic.mMatches.empty(); }

// Stays silent while either power sound is playing, so a power that is activated the moment it is
// ready is heard once.
void Board::playPowerSound(int sound) const
{
    const AudioManager& audio = AudioManager::getInstance();
    if (!audio.isPlaying(AudioConstants::CORE_POWER_READY) && !audio.isPlaying(AudioConstants::CORE_POWER_DEACTIVATE))
        play(sound);
}

void Board::doPowerReady()
{
    if (mGame->mIsPowerReady)
        return;
    mBoardAnim->doSkyFlash(1, 1);
    // Set before the automatic activation, which clears it again; the other way round the power
    // would be both active and ready.
    mGame->mIsPowerReady = true;
    mHint->resetHintBlocks();
    playPowerSound(AudioConstants::CORE_POWER_READY);
    mOwner.petPowerAvailable();
    if (Config::AUTO_ACTIVATE_POWERS)
        activatePower();
}

void Board::doPowerReadyAllowTouches()
{
    doPowerReady();
    // Set even when the power was ready before and doPowerReady returned at once.
    touchable = true;
}

void Board::activatePower()
{
    mBoardAnim->doSkyFlash(3, 1);
    mGame->mIsPowerReady = false;
    mGame->mPowerController.activatePower();
    playPowerSound(AudioConstants::CORE_POWER_READY);
    mOwner.petPowerActivate();
    mBoardAnim->doPowerGridAnimations(true);
}

// The reverse of activatePower: the power becomes ready again, so the charge isn't lost.
void Board::deActivatePower()
{
    mBoardAnim->doBoardUnDarken();
    mBoardAnim->doSkyFlash(3, 1);
    mGame->mIsPowerReady = true;
    mGame->mPowerController.deActivatePower();
    playPowerSound(AudioConstants::CORE_POWER_DEACTIVATE);
}

void Board::doPetPowerActivationAnim()
{
    const Callback<> undarken(mBoardAnim.get(), &BoardAnim::doBoardUnDarken);
    const Callback<> finish(this, &Board::finishPowerActivation);
    if (mHud)
        return mHud->doPowerActivate(undarken, finish);
    // Without a HUD nothing would call back, so both steps run at once and the turn isn't left
    // waiting.
    undarken();
    finish();
}

void Board::finishPowerActivation()
{
    if (mState == STATE_POWER_ACTIVATE)
        return setState(STATE_POWER_ACTIVATE_FINISHED);
    dropPath(); // the level was decided meanwhile
    endLevel();
}

void Board::forceChargePower()
{
    // The progress is filled before the power is declared ready, so the number and the display
    // agree with it.
    mGame->setPetProgress(mGame->mBlocksToActivatePet);
    if (mHud)
        mHud->showFullPetProgress();
    doPowerReadyAllowTouches();
}

void Board::takePet()
{
    mGame->mBlocksToActivatePet = mOwner.getCurrentPetBlocksToActivate();
    mGame->mPowerController.setCurrentPower(mOwner.getCurrentPetPower());
    mBoardAnim->setBoltTextures(mOwner.getCurrentPetBoltColor());
}

void Board::resetPet()
{
    takePet();
    // Blocks the board's touches until doEventPetReadyInHud. Only a HUD can report that, so
    // without one the board must not wait.
    mPetComing = mHud && mLevel->mForceChargePetPower;
    if (mHud)
        mHud->setPet();
}

void Board::doEventPetReadyInHud()
{
    mPetComing = false;
    mOwner.calloutEvent("EVENT_CORE_PET_READY_IN_HUD");
    if (mLevel->mForceChargePetPower)
        forceChargePower();
    mBoardAnim->highlightOils();
}
