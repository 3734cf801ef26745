/*
 * Chooses a path on the board and draws it one touch a frame. At the start of a stroke it gathers
 * the groups of matching cells, walks a path from every cell in them, values it and keeps the best
 * in mBestPath. The frames after that read from the board's mMatches how far the stroke has come,
 * while mPhase carries it from Began through Moved to Ended.
 */
#include "game/core/AutoTest.h"

void AutoTest::update(TouchedBoard& board)
{
    if (!board.canAcceptMatches())
        return;
    // Ended is also the idle phase: without a path it stays, and the search runs again on the next
    // frame that the board accepts. A path of three cells whose touches all register takes four
    // frames: Began, Moved, Moved, Ended.
    const bool begins = mPhase == TouchPhase::Ended;
    if (begins && findBestMatch().empty())
        return;
    const int next = begins ? mBestPath[0] : nextCell();
    if (next >= 0)
        mTouch = mBoard.mCells->getBlockInitCenterPosition(next);
    mPhase = begins ? TouchPhase::Began : next >= 0 ? TouchPhase::Moved : TouchPhase::Ended;
    board.touchBoard(mPhase, mTouch);
}

int AutoTest::nextCell() const
{
    const CellList& drawn = mBoard.mBoardLogic.mMatches;
    for (const int position : mBestPath)
        if (!drawn.contains(position) && mBoard.mBoardLogic.blockValidForHexMatch(position, drawn))
            return position;
    return -1;
}

const CellList& AutoTest::findBestMatch()
{
    findGroups();
    double best = 0;
    mBestPath.clear();
    for (const CellList& group : mGroups)
        for (const int first : group) {
            const CellList path = walk(first, group);
            if (path.size() < MIN_PATH)
                continue;
            // As best starts at 0 and the comparison is strict, a path worth 0 or less is not
            // taken.
            if (const double value = chooseHighestValuePath(path); value > best) {
                best = value;
                mBestPath = path;
            }
        }
    return mBestPath;
}

// A group is found again from its other cells. Its paths are the same then, and worth the same, unless the power takes
// other cells every time.
void AutoTest::findGroups()
{
    const Power* power = armedPower();
    mGroups.clear();
    CellList grouped, starts;
    for (int start = 0; start < BoardLogic::NUM_BLOCKS; ++start) {
        const CellList* group = mBoard.mBoardLogic.findMatch(start, MIN_PATH);
        if (!group || !starts.add((*group)[0]) || (grouped.contains((*group)[0]) && !(power && power->isByChance())))
            continue;
        grouped.add(*group);
        mGroups.push_back(*group);
    }
}

const Power* AutoTest::armedPower() const
{
    return mBoard.mPowerController.isActive() ? mBoard.mPowerController.currentPower() : nullptr;
}

CellList AutoTest::walk(int start, const CellList& group) const
{
    CellList path{start}, next;
    do {
        mBoard.mBoardLogic.getAutoMatchValidDirections(path.back(), next, group, path);
        if (!next.empty())
            path.add(next[0]);
    } while (!next.empty());
    return path;
}

double AutoTest::chooseHighestValuePath(const CellList& path) const
{
    const BoardLogic& logic = mBoard.mBoardLogic;
    CellList cells = path, powerCells;
    if (const Power* power = armedPower()) {
        power->getBlocksForPower(powerCells, path);
        cells.add(powerCells);
    }
    cells.add(logic.getBadBlocks(cells));

    // Every cell first counts as a plain one. A block that is special in two ways at 20 each then
    // comes to 1 + 40 - 2 = 39.
    double value = WEIGHT_SIZE * cells.size();
    for (const int position : cells) {
        if (powerCells.contains(position))
            value += WEIGHT_POWER - WEIGHT_SIZE;
        if (mWeightBelowEgg > 0)
            value += mWeightBelowEgg * numEggsAbove(position);
        const Special special = specialAt(position, cells.size());
        value += special.worth - WEIGHT_SIZE * special.numBlocks;
        if (special.worth > 0)
            continue;
        // Only a cell without worth of its own looks around. A valid neighbour whose sole worth is
        // oil with 2 turns adds 2 * 20 * 0.5 = 20, and adds it again for each other such cell that
        // it touches.
        for (const int neighbour : BoardLogic::getNeighbours(position))
            if (logic.blockValidForMatchNoColor(neighbour, {}))
                value += specialAt(neighbour, cells.size()).worth * WEIGHT_ADJACENT_MOD;
    }
    return value;
}

// A claw counts as a claw and as a blocker.
AutoTest::Special AutoTest::specialAt(int position, int numCells) const
{
    const Block& block = mBoard.mCells->block(position);
    const Oil& oil = mBoard.mCells->oil(position);
    Special special;
    const auto add = [&](bool is, double worth) {
        special.worth += is ? worth : 0;
        special.numBlocks += is ? 1 : 0;
    };
    add(BoardLogic::isPollutionBlock(block), WEIGHT_CLAW);
    add(BoardLogic::isDestroyableBlock(block), WEIGHT_DESTRUCTABLE);
    add(BoardLogic::isCounterBlock(block), WEIGHT_TRAPPED * numCells);
    if (oil.isActive())
        special.worth += WEIGHT_OIL * oil.mTurns;
    return special;
}

int AutoTest::numEggsAbove(int position) const
{
    int eggs = 0;
    // Steps of NUM_COLS stay in the column: from 2 * NUM_COLS + 3 it visits NUM_COLS + 3 and 3,
    // then falls below 0 and ends.
    for (int above = position - BoardLogic::NUM_COLS; above >= 0; above -= BoardLogic::NUM_COLS)
        eggs += mBoard.mCells->block(above).mColor == BoardConstants::COLOR_EGG ? 1 : 0;
    return eggs;
}
