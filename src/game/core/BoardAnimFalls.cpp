// Blocks that fall, slide and come out of portals, and the rain of them that begins a level.
#include "configs/Config.h"
#include "framework/utils/KSUtils.h"
#include "game/core/BoardAnim.h"
#include "game/core/BoardAnimConstants.h"

using B = BoardConstants;

namespace {

// Moves blocks to their cells by tweening their position. animateLevelStartFallingBlocks fills the
// list of falling blocks for a new level, and animateFallingBlocks starts the first leg for what
// the list holds. startFall puts the block at its starting point, reckons time and delay, and has
// the board called when the tween ends; animateFallingBlock then starts a further leg. The route
// comes from the resolve fields of the block, which are read here but not advanced.
constexpr int ROW = HexGeometry::COLS; // from a cell to the one below
constexpr int ROWS_INTO_VIEW = 3;
constexpr double LEVEL_START_TIME = 0.6;
constexpr int LEVEL_START_ROWS = 11; // more than needed to come from above the screen

} // namespace

// The time follows from the distance in columns and rows, so the target may be a cell number below
// the board that merely stands for a number of rows.
double BoardAnim::getFallTime(int from, int to, bool fromAbove) const
{
    const int cols = std::abs(BoardLogic::getCol(from) - BoardLogic::getCol(to));
    int rows = std::abs(BoardLogic::getRow(from) - BoardLogic::getRow(to));
    // A touching cell in the next column may carry another row number because the columns are
    // staggered. Such a step counts as one sideways move, not as a move and a row. The range test
    // comes first, since a reckoned target can lie beyond the last cell.
    if (cols == 1 && rows == 1 && to < BoardLogic::NUM_BLOCKS && BoardLogic::doBlocksTouch(from, to))
        rows = 0;
    double seconds = cols * B::BLOCK_FALL_TIME_HORIZ + rows * B::BLOCK_FALL_TIME_VERT;
    if (fromAbove)
        seconds += ROWS_INTO_VIEW * B::BLOCK_FALL_TIME_VERT;
    // Each blitzed turn shortens the fall up to a limit. Were the step 0.1 and the limit 0.5,
    // three turns would leave 0.7 of the time and eight turns 0.5.
    if (const int turns = mBoard.mBlitzLogic->mTurnsBlitzed; turns > 0)
        seconds *= 1 - std::min(turns * B::BLITZ_REDUCE_FALL_TIME_MOD, B::BLITZ_REDUCE_FALL_TIME_MOD_MAX);
    else if (mBoard.getState() == Board::STATE_LEVEL_START_BLOCKS_FALL)
        seconds *= B::BLOCK_FALL_TIME_LEVEL_START_MOD * LEVEL_START_TIME;
    return seconds * timeUnit();
}

double BoardAnim::getFallDelay(const Block& block) const
{
    const int turns = mBoard.isBlitzMode() ? mBoard.mBlitzLogic->mTurnsBlitzed : 0;
    const double faster = std::min(turns * B::BLITZ_REDUCE_FALL_TIME_MOD, B::BLITZ_REDUCE_FALL_TIME_MOD_MAX);
    // mFallDelay counts steps, which BLOCK_FALL_DELAY turns into time. Outside the blitz the
    // reduction is zero.
    return block.mFallDelay * B::BLOCK_FALL_DELAY * (1 - faster) * timeUnit();
}

Point BoardAnim::standingPlace(const Block& block, int position) const
{
    const Point foot = cells().getBlockInitPosition(position, true);
    const Rectangle still = block.getStaticBounds();
    // Centred over the foot point and standing on it: with the foot at 100, 200 and a block of 40
    // by 50 the corner is at 80, 150.
    return {foot.x - still.width / 2, foot.y - still.height};
}

void BoardAnim::animateFallingBlocks()
{
    // The old glow has to fade before the falls begin, as startFall lights the portals that are
    // used now.
    fadePortals();
    // Goes through a copy, so a change to the list while falls are started does no harm to the
    // loop.
    for (const int position : CellList(game().mBoardLogic.mFallingBlocks))
        startFall(block(position), true);
}

void BoardAnim::animateFallingBlock(Block& block) { startFall(block, false); }

void BoardAnim::startFall(Block& block, bool isFirstLeg)
{
    const int position = block.mPos;
    const bool hasLeg = !block.mResolveFrom.empty();
    const int from = hasLeg ? block.mResolveFrom.front() : position;
    int to = block.mResolveViaPortal && !block.mResolveTo.empty() ? block.mResolveTo.front() : position;
    const int rowsAbove = isFirstLeg ? block.mResolveAboveBoard : 0;
    int timedTo = to; // the cell that the time is reckoned to
    const auto startAbove = [&](int rows) {
        // With rows given, the start is measured from the top of the board, otherwise from where
        // the block is now. At a hex height of 50, two rows give -100; a block at 300 with two
        // cells to fall starts at 200.
        block.y = (rows > 0 ? 0 : block.y) - (rows > 0 ? rows : block.mBlocksToFall) * B::HEX_H;
        if (BoardLogic::getRow(to) < block.mBlocksToFall)
            block.y -= B::HEX_H / 2;
    };

    if (block.mResolveViaPortal && hasLeg) {
        // Taken as the cell above the target, unless the block comes out of an exit below.
        int portal = to - ROW;
        if (rowsAbove > 0) { // from above the board into an entry
            cells().setPositionTo(block, to);
            startAbove(rowsAbove);
            timedTo = to + ROW * rowsAbove;
            block.setClip(to, true);
        } else if (game().mBoardLogic.isPortalExit(from)) {
            cells().setPositionTo(block, from);
            // Starts one cell higher, so that it slides out of the exit; timedTo gets a row more
            // to pay for that extra way.
            block.y -= B::HEX_H;
            timedTo = to + ROW;
            block.setClip(from, false);
            portal = from;
        } else {
            cells().setPositionTo(block, from);
            block.setClip(to, true);
        }
        glowPortal(portal);
    } else if (hasLeg) {
        cells().setPositionTo(block, from);
    } else {
        startAbove(rowsAbove);
        // The distance is dressed up as a cell: with four to fall, the target lies four rows below
        // position, and getFallTime finds four rows and no columns.
        timedTo = position + ROW * block.mBlocksToFall;
    }

    const Point target = standingPlace(block, to);
    const auto fall =
        mJuggler->tween(&block, getFallTime(from, timedTo, rowsAbove > 0), {{"x", target.x}, {"y", target.y}});
    fall->delay = getFallDelay(block);
    // The board is given the cell where the block belongs, even if this leg ends at another one.
    fall->onComplete = Callback<>(&mBoard, &Board::doBlockFinishedFalling, position);
    // Cleared after the start and the delay have been reckoned from them. Left standing, they
    // would lift and delay the next leg again.
    block.mBlocksToFall = block.mFallDelay = 0;
    setBlockState(block, Block::STATE_DROP, block.mColor);
    block.hideOilOverlayImg();
}

int BoardAnim::animateLevelStartBadBlocks()
{
    int count = 0;
    for (const Ref<Block>& block : cells().mBlocks) {
        if (BoardLogic::isCounterBlock(*block) || block->mColor == B::COLOR_OBSTACLE)
            continue;
        // Must precede setBlockState: the first block has delay 0 and is shown again at once. The
        // third waits twice BLOCK_POP_DELAY.
        block->hide();
        if (BoardLogic::isDestroyableBlock(*block))
            setBlockState(*block, Block::STATE_LEVEL_START_BAD_BLOCK, block->mColor, count++ * B::BLOCK_POP_DELAY);
    }
    return count;
}

void BoardAnim::animateLevelStartFallingBlocks()
{
    CellList& falling = game().mBoardLogic.mFallingBlocks;
    falling.clear();
    for (int col = 0; col < BoardLogic::NUM_COLS; ++col) {
        int delay = KSUtils::randInt(5);
        for (int row = BoardLogic::NUM_ROWS - 1; row >= 0; --row) {
            Block& block = this->block(HexGeometry::position(row, col));
            if (!BoardLogic::isBlockMoveable(block))
                continue;
            block.unhide();
            // Higher rows fall farther, so neighbours in a column start two cells apart and close
            // up as they land. The lowest row falls 12 cells, the one above it 13.
            block.mBlocksToFall = BoardLogic::NUM_ROWS - row + LEVEL_START_ROWS;
            // The delay adds up from the bottom row to the top, so no block sets off before the
            // one below it. Row 3 adds 0, 2, 4 or 6 steps, row 0 nothing.
            delay += 2 * KSUtils::randInt(row + 1);
            block.mFallDelay = delay;
            falling.add(block.mPos);
        }
    }
    animateFallingBlocks();
}
