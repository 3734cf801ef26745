/*
 * Plays a board by itself: update sends one touch a frame, and when no path is under way it asks
 * findBestMatch for a new one. That takes the groups of connected cells, walks one path from each
 * cell of a group and keeps the one that chooseHighestValuePath rates highest. mBestPath and
 * mNumDrawn carry the drawing from frame to frame.
 */
#include "game/autotest/AutoTest.h"

#include "game/rules/DrawnPath.h"
#include "game/view/Board.h"

void AutoTest::update(Board& board)
{
    if (board.getState() == Board::STATE_BLITZ_COUNT_UP)
        return board.touchCell(TouchPhase::Ended, 0); // which skips it
    if (!board.canAcceptMatches()) {
        mNumDrawn = 0;
        return;
    }
    // The search runs only between paths, as it replaces the very list that is being drawn.
    // Leaving when it is empty also keeps back() below from an empty path.
    if (mNumDrawn == 0 && findBestMatch().empty())
        return;
    // The finger lifts in a frame of its own: a path of 3 cells takes four frames, Began, Moved,
    // Moved and Ended.
    if (mNumDrawn == mBestPath.size()) {
        mNumDrawn = 0;
        return board.touchCell(TouchPhase::Ended, mBestPath.back());
    }
    const int next = mBestPath[mNumDrawn++];
    board.touchCell(next == mBestPath[0] ? TouchPhase::Began : TouchPhase::Moved, next);
}

const CellList& AutoTest::findBestMatch()
{
    double best = 0;
    mBestPath.clear();
    for (const CellList& group : findGroups())
        for (const int first : group) {
            const CellList path = walk(first, group);
            // A walk can get stuck early, even in a group that is large enough.
            if (path.size() < DrawnPath::MIN_PATH)
                continue;
            if (const double value = chooseHighestValuePath(path); value > best) {
                best = value;
                mBestPath = path;
            }
        }
    return mBestPath;
}

std::vector<CellList> AutoTest::findGroups() const
{
    std::vector<CellList> groups;
    CellList grouped;
    for (int start = 0; start < BoardLogic::NUM_BLOCKS; ++start)
        if (mGame.mBoardLogic.cell(start).isBlockMatchable() && !grouped.contains(start)) {
            const CellList group = mGame.mBoardLogic.floodFillHexCheck(start);
            // Groups that are too small are remembered too, so none of their cells starts another
            // fill.
            grouped.add(group);
            if (group.size() >= DrawnPath::MIN_PATH)
                groups.push_back(group);
        }
    return groups;
}

CellList AutoTest::walk(int start, const CellList& group)
{
    CellList path{start};
    const auto goesOn = [&](int next) { return group.contains(next) && path.add(next); };
    // The test itself extends the path: any_of stops at the first neighbour that could be added,
    // and the next round starts from that cell. There is no way back out of a dead end.
    while (std::ranges::any_of(BoardLogic::getNeighbours(path.back()), goesOn))
        ;
    return path;
}

double AutoTest::chooseHighestValuePath(const CellList& path) const
{
    const BoardLogic& logic = mGame.mBoardLogic;
    CellList cells = path, powerCells;
    if (mGame.mPowerController.isActive())
        powerCells = mGame.mPowerController.getBlocksForPower(logic, path);
    cells.add(powerCells);
    // Comes after the power's cells, so that the blocks beside those count as well.
    cells.add(logic.getBadBlocks(cells));

    double value = WEIGHT_SIZE * cells.size();
    for (const int position : cells) {
        if (powerCells.contains(position))
            value += WEIGHT_POWER - WEIGHT_SIZE;
        if (mWeightBelowEgg > 0)
            value += mWeightBelowEgg * numEggsAbove(position);
        const Special special = specialAt(position, cells.size());
        // The special worth replaces the 1 already counted: 4 cells, one of them worth 20 as a
        // single special block, make 4 + 20 - 1 = 23.
        value += special.worth - WEIGHT_SIZE * special.numBlocks;
        if (special.worth > 0)
            continue;
        // Only cells without a worth of their own look around. A neighbour worth 20 adds 10 for
        // each such cell that it touches, so it can count several times.
        for (const int neighbour : BoardLogic::getNeighbours(position))
            if (logic.blockValidForMatchNoColor(neighbour))
                value += specialAt(neighbour, cells.size()).worth * WEIGHT_ADJACENT_MOD;
    }
    return value;
}

// A claw counts as a claw and as a blocker.
AutoTest::Special AutoTest::specialAt(int position, int numCells) const
{
    const Cell& block = mGame.mBoardLogic.cell(position);
    Special special;
    const auto add = [&](bool is, double worth) {
        special.worth += is ? worth : 0;
        special.numBlocks += is ? 1 : 0;
    };
    add(block.mColor == BoardConstants::COLOR_POLLUTION, WEIGHT_CLAW);
    add(block.isDestroyableBlock(), WEIGHT_DESTRUCTABLE);
    // Grows with the number of cells cleared: 30 for 6 cells.
    add(block.isCounterBlock(), WEIGHT_TRAPPED * numCells);
    // Oil leaves numBlocks alone, so its worth comes on top of the plain cell's.
    special.worth += WEIGHT_OIL * mGame.mBoardLogic.mOils[static_cast<std::size_t>(position)];
    return special;
}

int AutoTest::numEggsAbove(int position) const
{
    int eggs = 0;
    // Cells are numbered row by row from the top, so one row less is the cell above in the same
    // column.
    for (int above = position - BoardLogic::NUM_COLS; above >= 0; above -= BoardLogic::NUM_COLS)
        eggs += mGame.mBoardLogic.cell(above).mColor == BoardConstants::COLOR_EGG ? 1 : 0;
    return eggs;
}
