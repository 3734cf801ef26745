/*
 * Runs the rules of a game by calling the board logic, score, power and cells in a fixed order. A
 * match goes through doMatch(), the removals, the falls and doPostFallingActions(), whose answer
 * says what has to happen next. The falls swap between vertical and horizontal moves, with the
 * state in BoardLogic telling which comes next. Match list, falling list and mIsPopping are shared
 * by these steps, so a step taken early or twice changes what the later ones and the goal counts
 * see.
 */
#include "game/core/BoardGame.h"

#include "game/core/BoardAnimConstants.h"

using B = BoardConstants;

BoardGame::BoardGame(const Value& layout, const Level& level, BoardScreen screen)
    : mLevel(level), mCells(create<BoardCells>(std::move(screen))),
      mBoardLogic(*mCells, Editor::parseSpawnRates(layout["spawnRates"])), mTurnsRemaining(level.mNumTurns)
{
    generateBoard(layout);
    // Eggs from the layout count as generated, so they are taken off the level's total. With 5 in
    // total, 1 laid out and at most 2 on the board, mEggsToGenerate below becomes min(4, 1) = 1.
    mBoardLogic.mEggsGenerated = getEggCount(true);
    if (ensureMatch() == Next::Recolour)
        recolour();
    mBoardLogic.mEggsToGenerate = getEggsLeftToGenerateOnBoard();
}

// The order of the steps is that of the colours drawn, and so decides which board a seed gives.
void BoardGame::generateBoard(const Value& layout)
{
    // A missing list sets nothing, a short one leaves the remaining cells as they are, and entries
    // beyond NUM_BLOCKS are ignored.
    const auto forEachCell = [&](std::string_view key, auto set) {
        const Value::List* codes = layout[key].list();
        for (int position = 0; codes && position < BoardLogic::NUM_BLOCKS && position < std::ssize(*codes); ++position)
            set((*codes)[static_cast<std::size_t>(position)].text(), position);
    };
    // The tiles have to be known before initGridSprite(), which builds the grid from them, and
    // before the blocks, whose obstacles are read from them.
    forEachCell("tiles", [&](const std::string& code, int position) {
        mCells->mGrid->mTiles[static_cast<std::size_t>(position)] = Editor::parseTile(code);
    });
    mCells->initGridSprite();
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        mCells->addOil(position);
    // A colour is drawn for each cell that is no obstacle, even if the blocks list has a code for
    // it. Skipping such a draw would shift the colours of the cells after it.
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const int tile = mCells->mGrid->getTile(position);
        mCells->addBlock(position,
                         tile == B::TILE_OBSTACLE             ? B::COLOR_OBSTACLE
                             : tile == B::TILE_INVIS_OBSTACLE ? B::COLOR_INVIS_OBSTACLE
                                                              : mBoardLogic.getNewColor());
    }
    forEachCell("oils", [&](const std::string& code, int position) { mEditor.parseOil(code, position); });
    forEachCell("blocks", [&](const std::string& code, int position) { mEditor.parseBlock(code, position); });
    if (const Value::List* codes = layout["portals"].list())
        for (const Value& code : *codes)
            mEditor.parsePortal(code.text());
    colorPortals();
    mEditor.parseEggsExcludedCols(layout["eggsclude_cols"]);
}

void BoardGame::colorPortals()
{
    // Starting the turn of colours afresh lets the colours depend only on the order of the
    // portals. Those that are no entry get 0.
    mCells->resetPortalColor();
    for (const Ref<Portal>& portal : mCells->mPortals)
        portal->setColor(portal->isEntry() ? mCells->getPortalColor() : 0);
}

void BoardGame::startBlitz()
{
    mScoreLogic.setTurnsRemainLevelFinished(mTurnsRemaining);
    mScoreLogic.setPreBlitzScore();
    // From here on doMatch() leaves bad blocks alone, the pet is not charged, and
    // doPostFallingActions() answers Blitz before it looks at eggs or pollution.
    mIsBlitzMode = true;
}

void BoardGame::setPetProgress(double numBlocks)
{
    mPetProgressValue = 0;
    incPetProgress(numBlocks);
}

void BoardGame::incPetProgress(double numBlocks)
{
    // The value is a share: with 20 blocks needed, 5 add 0.25, and 0.9 would end at 1. Without a
    // pet this does nothing, which also avoids a division by zero.
    if (mBlocksToActivatePet > 0)
        mPetProgressValue = std::clamp(mPetProgressValue + numBlocks / mBlocksToActivatePet, 0.0, 1.0);
}

bool BoardGame::canDoMatchParticle() const
{
    return !mIsBlitzMode && mBlocksToActivatePet > 0 && !mPowerController.isActive() && !mIsPowerReady && !mPowerMatch;
}

void BoardGame::doMatch(CellList& matches, bool decrementTurns)
{
    if (decrementTurns)
        updateTurnsRemaining();
    mIsPopping = true;
    // Cleared before the power runs below, so that no cells painted in an earlier match are left
    // over.
    mPainted = {};
    mWentRound = false;
    // This works on the match list itself, so the power, the counters, the oil and the score after
    // it all deal with the list it leaves.
    mBoardLogic.resolveHexBombBlocks(matches);
    if (mPowerController.isActive())
        mPowerController.autoActivatePower();

    mBoardLogic.setState(B::STATE_RESOLVE_VERTICALS);
    int numBadBlocks = 0;
    if (!mIsBlitzMode) {
        // The order of the test matters: currentPower() is followed only if mPowerMatch is set.
        const bool isClawPower =
            mPowerMatch && mPowerController.isTypeBadRemove(mPowerController.currentPower()->mType);
        numBadBlocks = mBoardLogic.checkToRemoveBadBlocks(matches, isClawPower).size();
    }
    mCounterBlocksRemaining.clear();
    mBoardLogic.resolveCounterBlocks(matches, numBadBlocks, mCounterBlocksRemaining, mCounterBlocksToRemove);
    mBoardLogic.removeOils(matches);

    // Flying particles charge the pet one by one, but what fills it up counts at once.
    if (canDoMatchParticle() && mPetProgressValue + double(matches.size()) / mBlocksToActivatePet >= 1)
        mPetProgressValue = 1;
    // The score comes last, when the list is final; cells that joined or left above are already
    // accounted for.
    mScoreLogic.doScoreMatch(matches, mBoardLogic.getScoreMultiplier(matches));
}

void BoardGame::updateTurnsRemaining()
{
    if (mTurnsRemaining != NO_LIMIT)
        --mTurnsRemaining;
}

bool BoardGame::reduceOil(int position)
{
    const Oil& oil = mCells->oil(position);
    if (oil.mState != Oil::STATE_FLAGGED_REDUCE_OIL)
        return false;
    // A flagged oil with 2 turns stays active with 1; with 1 turn it is removed. Without the flag
    // nothing is lost, and the caller learns it from the false.
    const int left = std::max(oil.mTurns - 1, 0);
    mBoardLogic.setOilState(position, left > 0 ? Oil::STATE_ACTIVE : Oil::STATE_REMOVED, left);
    return true;
}

double BoardGame::getEggScore() const { return B::SCORE_PER_EGG * mBoardLogic.getScoreMultiplier(mEggs); }

bool BoardGame::doBlocksFinishedRemoveAnimations()
{
    // Must be reset before the falls: other blocks soon stand in the matched cells, and
    // countBlocks() would otherwise leave them out.
    mIsPopping = false;
    mBoardLogic.resolveVerticals();
    // Sideways moves are tried only if nothing can drop.
    if (mBoardLogic.mFallingBlocks.empty()) {
        mBoardLogic.resetMatches();
        mBoardLogic.resolveHorizontals();
    }
    mBoardLogic.setBlockFallDelays();
    return !mBoardLogic.mFallingBlocks.empty();
}

// Falls and slides take turns until one of each moves nothing.
bool BoardGame::doBlocksFinishedFallingEvent()
{
    if (mBoardLogic.isGoingRound()) {
        // False ends the loop of falls although blocks may still be on their way; mWentRound keeps
        // the reason until the next doMatch().
        mWentRound = true;
        return false;
    }
    // The state names the kind of move that has just landed, and the other kind is tried next. If
    // that moves nothing, the first kind gets another try within the same call, so false means
    // that neither found a move.
    if (mBoardLogic.getState() == B::STATE_RESOLVE_VERTICALS) {
        mBoardLogic.setState(B::STATE_RESOLVE_HORIZONTALS);
        mBoardLogic.resetMatches();
        mBoardLogic.resolveHorizontals();
        if (mBoardLogic.mFallingBlocks.empty()) {
            mBoardLogic.setAllRemovedBlocksToMatched();
            mBoardLogic.resolveVerticals();
        }
    } else if (mBoardLogic.getState() == B::STATE_RESOLVE_HORIZONTALS) {
        mBoardLogic.setState(B::STATE_RESOLVE_VERTICALS);
        mBoardLogic.setAllRemovedBlocksToMatched();
        mBoardLogic.resolveVerticals();
        if (mBoardLogic.mFallingBlocks.empty())
            mBoardLogic.resolveHorizontals();
    }
    mBoardLogic.setBlockFallDelays();
    return !mBoardLogic.mFallingBlocks.empty();
}

bool BoardGame::doBlockFinishedFalling(int position)
{
    Block& block = mCells->block(position);
    // One leg of the path is over. The block stays in the falling list until its last leg is
    // dropped, so a path of three legs takes three calls.
    block.dropResolvePos();
    if (!block.mResolveTo.empty())
        return false;
    mBoardLogic.removeBlockFromFalling(position);
    return true;
}

BoardGame::Next BoardGame::doPostFallingActions()
{
    mBoardLogic.setState(B::STATE_IDLE);
    // Cleared before the eggs are dealt with, so eggs collected after a power match can charge the
    // pet again.
    mPowerMatch = false;
    if (mIsBlitzMode)
        return Next::Blitz;
    // Eggs go before pollution: while there are some to collect this returns early, and pollution
    // gets its chance only on a later call, after the new falls.
    mEggs = mBoardLogic.checkRemoveEgg();
    if (!mEggs.empty()) {
        removeEggs();
        return Next::CollectEggs;
    }
    if (const auto spread = mBoardLogic.spreadPollution()) {
        mSpread = *spread;
        return Next::SpreadPollution;
    }
    // Reached only when nothing spread this time.
    mBoardLogic.mPollutionSpreadAllowed = true;
    return ensureMatch();
}

void BoardGame::removeEggs()
{
    for (const int position : mEggs)
        mBoardLogic.addBlockToMatchArray(position);
    // The eggs are among the matches now, and with this flag countBlocks() no longer counts them.
    // The number to generate below relies on both: with 2 allowed and 2 on the board, collecting
    // one makes room for 1, if the level has any to come.
    mIsPopping = true;
    mBoardLogic.setState(B::STATE_RESOLVE_HORIZONTALS);
    mBoardLogic.mEggsToGenerate = getEggsLeftToGenerateOnBoard();
}

BoardGame::Next BoardGame::finishPollution()
{
    // The board changes first and is then searched for moves, since the new pollution may have
    // taken the last one.
    mCells->block(mSpread.target).reset(mSpread.target, B::COLOR_POLLUTION);
    return ensureMatch();
}

BoardGame::Next BoardGame::ensureMatch()
{
    switch (mBoardLogic.ensureMatch(B::MIN_MATCH_SIZE)) {
    case BoardLogic::Moves::Found:
        return Next::Play;
    case BoardLogic::Moves::Recolour:
        return Next::Recolour;
    default:
        return Next::NoMovePossible;
    }
}

void BoardGame::recolour()
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        Block& block = mCells->block(position);
        const int color = mBoardLogic.mNoMovesColors[static_cast<std::size_t>(position)];
        // A negative entry leaves the cell as it is. Hex bombs keep their state and change only
        // their colour.
        if (color >= 0)
            block.setAnimState(block.mHexBomb ? Block::STATE_HEX_BOMB : Block::STATE_STATIC, BoardAnimConstants::FPS, 0,
                               color);
    }
}

void BoardGame::playMatch(CellList& matches, bool decrementTurns)
{
    // The removals must use the list as doMatch() leaves it, and must be done before fall(), which
    // may reset it.
    doMatch(matches, decrementTurns);
    finishRemovals(matches);
    fall();
}

BoardGame::Next BoardGame::playTurn(const CellList& path)
{
    mBoardLogic.resetMatches();
    mBoardLogic.addToMatchArray(path);
    // The list passed is the logic's own, not a copy, so countBlocks() and the falls see the same
    // cells that doMatch() adds or takes away.
    playMatch(mBoardLogic.mMatches, true);
    Next next = doPostFallingActions();
    // Eggs can come round several times, as each fall may bring more to collect. Recolour ends as
    // Play without another search, and so does Blitz through the default.
    while (next != Next::Play && next != Next::NoMovePossible)
        switch (next) {
        case Next::CollectEggs:
            finishRemovals(mEggs);
            fall();
            next = doPostFallingActions();
            break;
        case Next::SpreadPollution:
            next = finishPollution();
            break;
        case Next::Recolour:
            recolour();
            [[fallthrough]];
        default:
            next = Next::Play;
        }
    // Only once the board has come to rest, so the power does not start in the middle of the
    // falls.
    if (mPetProgressValue >= 1 && !mPowerController.isActive())
        mPowerController.activatePower();
    return next;
}

// What the animations of a match leave behind.
void BoardGame::finishRemovals(const CellList& cells)
{
    const auto show = [&](int position, int state, int color) {
        mCells->block(position).setAnimState(state, BoardAnimConstants::FPS, 0, color);
    };
    for (const int position : cells) {
        const Block& block = mCells->block(position);
        const bool isEgg = block.mColor == B::COLOR_EGG;
        if (isEgg)
            mScoreLogic.incScore(getEggScore());
        if (canDoMatchParticle())
            incPetProgress(isEgg ? B::NUM_EGG_PARTICLES : 1);
        // The flag for the oil was set during the match; here the layer is really taken off, cell
        // by cell.
        reduceOil(position);
        show(position, Block::STATE_POP, block.mColor);
    }
    for (const int position : mPainted.cells)
        show(position, Block::STATE_STATIC, mPainted.color);
    mPainted = {};
    const Power* power = mPowerController.currentPower();
    const bool areBombs = power && mPowerController.isTypeHexBomb(power->mType);
    // These cells stay on the board and keep their colour. They become hex bombs if the current
    // power is of that type, otherwise, also with no power at all, score multipliers.
    for (const int position : mBoardLogic.mMatchesSpecial) {
        Block& block = mCells->block(position);
        (areBombs ? block.mHexBomb : block.mScoreMult) = true;
        show(position, areBombs ? Block::STATE_HEX_BOMB : Block::STATE_SCORE_MULT, block.mColor);
    }
}

void BoardGame::fall()
{
    // Blocks are landed from the back of the list. The inner loop ends because each call drops a
    // leg and the last leg takes the block off the list; only then is the next round of moves
    // asked for.
    for (bool falls = doBlocksFinishedRemoveAnimations(); falls; falls = doBlocksFinishedFallingEvent())
        while (!mBoardLogic.mFallingBlocks.empty())
            doBlockFinishedFalling(mBoardLogic.mFallingBlocks.back());
}

int BoardGame::getObjectiveCount() const
{
    switch (mLevel.mGoal) {
    case Goal::Oil:
        return getOilCount();
    case Goal::Crabs:
        return getSpiderCount();
    case Goal::Destructable:
        return getDestructableCount();
    case Goal::TrappedBerrys:
        return getTrappedBerryCount();
    case Goal::Eggs:
        return getEggCount(false);
    default:
        return mLevel.mScoreGoal;
    }
}

double BoardGame::getTargetRemaining() const
{
    // Once the goal is passed this goes below zero: 1000 wanted and 1200 scored give -200.
    if (mLevel.mGoal == Goal::Score)
        return mLevel.mScoreGoal - mScoreLogic.getScore();
    return mLevel.mGoal == Goal::TrappedBerrys ? getTrappedBerryCount(true) : getObjectiveCount();
}

int BoardGame::getOilCount() const
{
    int layers = 0;
    // A flagged layer counts as gone before its block has popped: 3 turns with the flag count as
    // 2.
    for (const Ref<Oil>& oil : mCells->mOils)
        layers += std::max(oil->mTurns - (oil->mState == Oil::STATE_FLAGGED_REDUCE_OIL ? 1 : 0), 0);
    return layers;
}

int BoardGame::countBlocks(int color) const
{
    return static_cast<int>(std::ranges::count_if(mCells->mBlocks, [&](const Ref<Block>& block) {
        // The match list is consulted only while the pop lasts, because it names cells, not
        // blocks.
        return block->mColor == color && !block->mRemove && !(mIsPopping && mBoardLogic.mMatches.contains(block->mPos));
    }));
}

int BoardGame::getSpiderCount() const { return countBlocks(B::COLOR_POLLUTION); }
int BoardGame::getDestructableCount() const { return countBlocks(B::COLOR_DESTROYABLE); }

int BoardGame::getTrappedBerryCount(bool turnsRemaining) const
{
    int count = 0;
    for (const Ref<Block>& block : mCells->mBlocks)
        if (!block->mRemove && BoardLogic::isCounterBlock(*block))
            count += turnsRemaining ? block->mCounterVal : 1;
    return count;
}

// Eggs that are being collected stand among the matches until they are gone.
int BoardGame::getEggCount(bool onlyActiveOnBoard) const
{
    // With 5 in total, 3 generated and 1 on the board, 2 are to come and the full count is 3.
    const int toCome = std::max(mLevel.mEggsTotal - mBoardLogic.mEggsGenerated, 0);
    return countBlocks(B::COLOR_EGG) + (onlyActiveOnBoard ? 0 : toCome);
}

int BoardGame::getEggsLeftToGenerateOnBoard() const
{
    return std::min(mLevel.mEggsTotal - mBoardLogic.mEggsGenerated, mLevel.mEggsMaxOnBoard - getEggCount(true));
}
