// Blocks that fall, slide and come out of portals, and the rain of them that begins a level.
#include "configs/AudioConstants.h"
#include "framework/utils/KSUtils.h"
#include "game/view/BoardAnim.h"

using B = BoardConstants;

namespace {

constexpr int ROW = HexGeometry::COLS; // from a cell to the one below
// Goes into the time of the fall only, not into the height where the block starts, so it makes the
// fall slower, not longer in distance.
constexpr int ROWS_INTO_VIEW = 3;      // more for a new block
constexpr double APPEAR_SECONDS = 0.15;
constexpr double LEVEL_START_TIME = 0.6;
constexpr int LEVEL_START_ROWS = 11; // more than needed to come from above the screen

// Where a new block begins its way into a column.
double heightAbove(int rows) { return -(rows + 0.5) * B::HEX_H; }

} // namespace

// Falls get faster with each turn of the bonus run.
double BoardAnim::fallTimeUnit() const
{
    // The cap keeps a long bonus run from shortening falls without end. Were the step 0.1 and the
    // cap 0.5, three turns would leave 0.7 of the time, and five or more would leave 0.5.
    const int spent = game().getTurnsBlitzed();
    const double faster = std::min(spent * B::BLITZ_REDUCE_FALL_TIME_MOD, B::BLITZ_REDUCE_FALL_TIME_MOD_MAX);
    return (1 - faster) * timeUnit();
}

// Before any change of pace: playLeg() multiplies by fallTimeUnit(), so callers must not.
double BoardAnim::fallSeconds(int rows, int cols)
{
    return cols * B::BLOCK_FALL_TIME_HORIZ + rows * B::BLOCK_FALL_TIME_VERT;
}

// One after the other in each column, the lowest first. New blocks stand in the list from the top.
void BoardAnim::playFalls(const std::vector<Fall>& falls)
{
    // All starting cells are emptied before any target is filled, because a cell can be both. If
    // one block goes from 20 to 30 and another from 10 to 20, a single loop could wipe the block
    // just shown at 20.
    for (const Fall& fall : falls)
        if (fall.from >= 0)
            block(fall.from).show(EMPTY);
    // Counts the old blocks of each target column, which must come before its new ones in the
    // list. After two old ones the count is 2, so the new block with above = 1 gets place 2 and
    // the one with above = 2 gets place 3. New ones don't raise the count, as the highest of them
    // is listed first.
    std::array<int, BoardLogic::NUM_COLS> places{};
    for (const Fall& fall : falls) {
        int& place = places[static_cast<std::size_t>(HexGeometry::col(fall.to))];
        startFall(fall, fall.from >= 0 ? place++ : place + fall.above - 1);
    }
}

void BoardAnim::startFall(const Fall& fall, int place)
{
    // The block object of the target cell makes the whole way: it takes on the falling block's
    // looks at once and is then put at the start. begin() here is matched by finish() in land().
    Block& block = this->block(fall.to);
    block.show(fall.block);
    block.setAnimState(Block::STATE_DROP);
    begin(fall.to);

    const bool isNew = fall.from < 0;
    const int entry = fall.exit < 0 ? -1 : game().mBoardLogic.portalEntry(fall.exit);
    // Through a portal the first leg ends one cell below the entry, so the block sinks fully into
    // it, cut off by setClip() below. leavePortal() then runs the second leg.
    const int to = entry < 0 ? fall.to : entry + ROW; // at first
    Leg leg{.to = cells().standingPlace(block, to)};
    if (isNew) {
        leg.from = {leg.to.x, heightAbove(fall.above)};
        leg.seconds = fallSeconds(HexGeometry::row(to) + fall.above + ROWS_INTO_VIEW, 0);
    } else {
        const int rows = HexGeometry::row(to) - HexGeometry::row(fall.from);
        const int cols = std::abs(HexGeometry::col(to) - HexGeometry::col(fall.from));
        leg.from = cells().standingPlace(block, fall.from);
        // A slide to another column is timed by its columns alone, even if it also goes down a
        // row.
        leg.seconds = fallSeconds(cols > 0 ? 0 : rows, cols);
    }
    const double delay = place * B::BLOCK_FALL_DELAY;
    if (entry < 0)
        return playLeg(fall, leg, delay, Callback<>(this, &BoardAnim::land, int(fall.to)));
    block.setClip(to, true);
    glowPortal(entry);
    playLeg(fall, leg, delay, Callback<>(this, &BoardAnim::leavePortal, fall));
}

// The block is put at the start at once and waits there while the delay runs. Delay and duration
// are scaled alike, so the blocks of a column keep their spacing at any pace.
void BoardAnim::playLeg(const Fall& fall, const Leg& leg, double delay, Callback<> onComplete)
{
    Block& block = this->block(fall.to);
    block.setPosition(leg.from.x, leg.from.y);
    const auto tween = mJuggler->tween(&block, leg.seconds * fallTimeUnit(), {{"x", leg.to.x}, {"y", leg.to.y}});
    tween->delay = delay * fallTimeUnit();
    tween->onComplete = std::move(onComplete);
}

// Takes the fall by value, since it runs only when the first leg is over and the list given to
// playFalls() may be gone by then.
void BoardAnim::leavePortal(Fall fall)
{
    Block& block = this->block(fall.to);
    block.setClip(fall.exit, false);
    glowPortal(fall.exit);
    const Point start = cells().standingPlace(block, fall.exit) - Point{0, double(B::HEX_H)};
    // One row more than between the cells, as the block starts one cell above the exit: from an
    // exit in row 3 to row 5 it falls 3 rows.
    const int rows = HexGeometry::row(fall.to) - HexGeometry::row(fall.exit) + 1;
    playLeg(fall, {start, cells().standingPlace(block, fall.to), fallSeconds(rows, 0)}, 0,
            Callback<>(this, &BoardAnim::land, int(fall.to)));
}

void BoardAnim::land(int position)
{
    // Many blocks can land almost together; the timer lets one sound stand for them.
    if (mBlockFallAudioTimer <= 0) {
        play(AudioConstants::CORE_BLOCKS_FALL_ID, 0.75);
        mBlockFallAudioTimer = B::BLOCK_FALL_SOUND_AUDIO_TIMER;
    }
    Block& block = this->block(position);
    block.resetClip();
    block.setAnimState(Block::STATE_RELEASE);
    if (const int layers = cells().oil(position).getTurns(); layers > 0) {
        block.showOil(layers);
        animateOilSplash(position);
    }
    // Ends what begin() started in startFall() or startLevel(). Only after that is isIdle() asked,
    // so that the last block to land fades the portals.
    finish(position);
    if (isIdle())
        fadePortals();
}

void BoardAnim::startLevel(Callback<> onFall)
{
    int numBad = 0;
    for (const Ref<Block>& each : cells().mBlocks) {
        Block& block = *each;
        // Moveable blocks wait out of sight for their fall, and the other destroyable ones, except
        // counters, for showBadBlock(). Everything else is visible from the start.
        if (block.mCell.isBlockMoveable() || (block.mCell.isDestroyableBlock() && !block.mCell.isCounterBlock()))
            block.hide();
        // Begun already here, not when the fall starts, so the moves are open during the whole
        // wait; land() finishes each.
        if (block.mCell.isBlockMoveable())
            begin(block.mPos);
        else if (block.mCell.isDestroyableBlock() && !block.mCell.isCounterBlock())
            later(numBad++ * B::BLOCK_POP_DELAY, [this, &block] { showBadBlock(block); });
    }
    // With three bad blocks, the last one appears after two delays, and the falls wait for three
    // delays and the time of its fading in. Without any, the wait is 0.
    later(numBad > 0 ? numBad * B::BLOCK_POP_DELAY + APPEAR_SECONDS : 0, [this, onFall] {
        onFall();
        animateLevelStartFallingBlocks();
    });
}

void BoardAnim::showBadBlock(Block& block)
{
    block.unhide();
    block.alpha = 0;
    mJuggler->tween(&block, APPEAR_SECONDS * timeUnit(), {{"alpha", 1}}, "easeIn");
    mBoardParticles->addPuffParticle(centreOf(block.mPos));
    play(AudioConstants::CORE_BAD_BLOCK_APPEAR);
}

void BoardAnim::animateLevelStartFallingBlocks()
{
    const double pace = B::BLOCK_FALL_TIME_LEVEL_START_MOD * LEVEL_START_TIME;
    for (int col = 0; col < BoardLogic::NUM_COLS; ++col) {
        int place = KSUtils::randInt(5);
        // From the bottom up, with a place that only grows, so in a column no block starts before
        // the one below it. The random steps make the rain uneven.
        for (int row = BoardLogic::NUM_ROWS - 1; row >= 0; --row) {
            Block& block = this->block(HexGeometry::position(row, col));
            if (!block.mCell.isBlockMoveable())
                continue;
            // The bottom row falls 12 rows and each row above it one more.
            const int rows = BoardLogic::NUM_ROWS - row + LEVEL_START_ROWS;
            const Point to = cells().standingPlace(block, block.mPos);
            place += 2 * KSUtils::randInt(row + 1);
            block.unhide();
            block.setAnimState(Block::STATE_DROP);
            // playLeg() reads only the target from the fall, so the other members keep their
            // defaults.
            playLeg({.to = static_cast<std::int8_t>(block.mPos)},
                    {{to.x, to.y + heightAbove(rows)}, to, fallSeconds(rows, 0) * pace}, place * B::BLOCK_FALL_DELAY,
                    Callback<>(this, &BoardAnim::land, block.mPos));
        }
    }
}
