/*
 * Sorts the blocks into kinds, finds the cells that belong together and keeps the lists of what a
 * match takes. The static predicates judge a single block, and the searches combine them with a
 * neighbour table that is built at compile time. Cells picked for removal go through
 * addToMatchArray, which enters them in mMatches, in one list for the cause and in the list of
 * columns. The falls read mMatches and the columns to know where to plan, so those lists have to
 * agree until resetMatches empties them together.
 */
#include "game/core/BoardLogic.h"

#include <numeric>

using B = BoardConstants;

namespace {

// Cells at the rim have fewer than six neighbours. The unused places hold 0, which is a real
// position, so read only the first count entries.
struct Neighbours {
    std::array<std::int8_t, 6> cells{};
    std::size_t count = 0;
};

// Side neighbours come upper first in a raised column and lower first in the others. Flood fills
// and searches walk this order, so another order finds the same cells in a different sequence and
// changes which ones a minimum cuts off.
constexpr auto NEIGHBOURS = [] {
    constexpr int RAISED[] = {B::INDEX_LEFT_TOP,  B::INDEX_LEFT_BTM, B::INDEX_RIGHT_TOP,
                              B::INDEX_RIGHT_BTM, B::INDEX_TOP,      B::INDEX_BTM};
    constexpr int LOWER[] = {B::INDEX_LEFT_BTM,  B::INDEX_LEFT_TOP, B::INDEX_RIGHT_BTM,
                             B::INDEX_RIGHT_TOP, B::INDEX_TOP,      B::INDEX_BTM};
    std::array<Neighbours, BoardLogic::NUM_BLOCKS> all;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        for (const int direction : HexGeometry::isRaised(HexGeometry::col(position)) ? RAISED : LOWER)
            if (const int neighbour = HexGeometry::neighbour(position, direction); neighbour >= 0) {
                Neighbours& own = all[static_cast<std::size_t>(position)];
                // Neighbours off the board are left out without a gap. Positions have to stay
                // below 128 to fit into the int8_t.
                own.cells[own.count++] = static_cast<std::int8_t>(neighbour);
            }
    return all;
}();

// Adds the row and column differences, which is not the number of steps over hexes: from row 2,
// column 1 to row 4, column 4 it is 2 + 3 = 5.
int distance(int a, int b)
{
    return std::abs(BoardLogic::getRow(a) - BoardLogic::getRow(b))
        + std::abs(BoardLogic::getCol(a) - BoardLogic::getCol(b));
}

} // namespace

BoardLogic::BoardLogic(BoardCells& board, const SpawnWeights& weights) : mBoard(board)
{
    // Weights that begin with 10, 20, 30 become 10, 30, 60. The last sum is the total below which
    // getNewColor draws.
    std::partial_sum(weights.begin(), weights.end(), mColorRanges.begin());
    mNoMovesColors.fill(-1);
}

// Relies on the berry colours being one unbroken range from blue to yellow.
bool BoardLogic::isStandardBlock(const Block& block)
{
    return block.mColor >= B::COLOR_BLUE && block.mColor <= B::COLOR_YELLOW;
}

bool BoardLogic::isBlockMatchable(const Block& block) { return !block.mRemove && isStandardBlock(block); }

bool BoardLogic::isBlockMoveable(const Block& block)
{
    return !block.mRemove && !isCounterBlock(block) && (isStandardBlock(block) || block.mColor == B::COLOR_EGG);
}

bool BoardLogic::isBadBlock(const Block& block) { return !isStandardBlock(block) && !isHole(block); }

bool BoardLogic::isDestroyableBlock(const Block& block)
{
    return block.mColor == B::COLOR_POLLUTION || block.mColor == B::COLOR_DESTROYABLE;
}

bool BoardLogic::isPollutionBlock(const Block& block) { return block.mColor == B::COLOR_POLLUTION && !block.mRemove; }

// A removed cell passes here too, so callers that need a block in it have to check mRemove
// themselves, as getValidHexBlocks does.
bool BoardLogic::isPolluteableBlock(const Block& block)
{
    return (isStandardBlock(block) || block.mRemove) && !isCounterBlock(block) && !isMarked(block);
}

bool BoardLogic::isMarked(const Block& block)
{
    return block.mState == Block::STATE_SCORE_MULT || block.mState == Block::STATE_HEX_BOMB;
}

bool BoardLogic::isValidForBlitzMatch(const Block& block)
{
    return !block.mRemove && (isStandardBlock(block) || isDestroyableBlock(block));
}

// The span looks into the static table and stays valid for good. The position is not checked and
// must lie on the board.
std::span<const std::int8_t> BoardLogic::getNeighbours(int position)
{
    const Neighbours& own = NEIGHBOURS[static_cast<std::size_t>(position)];
    return {own.cells.data(), own.count};
}

bool BoardLogic::doBlocksTouch(int position1, int position2)
{
    // Both calls give a view of the same table entry, which is why the iterator from one may be
    // compared with the end of the other.
    return std::ranges::find(getNeighbours(position1), position2) != getNeighbours(position1).end();
}

// Asks the geometry and not the table, because the table drops missing neighbours and no longer
// tells which direction an entry belongs to.
int BoardLogic::getBlockDir(int from, int to)
{
    for (const int direction :
         {B::INDEX_LEFT_TOP, B::INDEX_LEFT_BTM, B::INDEX_RIGHT_TOP, B::INDEX_RIGHT_BTM, B::INDEX_TOP, B::INDEX_BTM})
        if (HexGeometry::neighbour(from, direction) == to)
            return direction;
    return -1;
}

void BoardLogic::getValidSurroundingBlocksDiffColor(int position, CellList& out, const CellList& excluded,
                                                    const CellList& excluded2) const
{
    // The output is emptied first, so it must not be the same list as one of the exclusions.
    // Colours are not compared here.
    out.clear();
    for (const int neighbour : getNeighbours(position))
        if (blockValidForMatchNoColor(neighbour, excluded, excluded2))
            out.add(neighbour);
}

void BoardLogic::getAutoMatchValidDirections(int position, CellList& out, const CellList& group,
                                             const CellList& visited) const
{
    // Here too the output has to be a list of its own, apart from the group and the visited cells.
    out.clear();
    for (const int neighbour : getNeighbours(position))
        if (group.contains(neighbour) && !visited.contains(neighbour))
            out.add(neighbour);
}

bool BoardLogic::blockValidForMatchNoColor(int position, const CellList& excluded, const CellList& excluded2) const
{
    const Block& at = block(position);
    return !at.mRemove && (isStandardBlock(at) || isDestroyableBlock(at)) && !excluded.contains(position)
        && !excluded2.contains(position);
}

bool BoardLogic::blockValidForPainter(int position, const CellList& excluded, const CellList& excluded2) const
{
    const Block& at = block(position);
    return isBlockMatchable(at) && !isCounterBlock(at) && !excluded.contains(position) && !excluded2.contains(position);
}

bool BoardLogic::blockValidForHexMatch(int position, const CellList& path) const
{
    return path.empty() || doBlocksTouch(path.back(), position);
}

// Goes depth first: the neighbour added last is looked at next. Cells that are in the output
// already are not queued again, so a caller can pass in cells to keep the search away from them.
void BoardLogic::floodFillHexCheck(int start, CellList& out, int color, int minimum, bool wholeGroup) const
{
    CellList toCheck{start};
    while (!toCheck.empty()) {
        const int position = toCheck.takeLast();
        // Neighbours are queued only with the right colour, so this turns away a start cell of
        // another colour and leaves the output as it was.
        if (block(position).mColor != color)
            continue;
        for (const int neighbour : getNeighbours(position)) {
            const Block& next = block(neighbour);
            if (next.mColor == color && !next.mRemove && !out.contains(neighbour))
                toCheck.add(neighbour);
        }
        out.add(position);
        // The size includes what the caller had in the list before: with one cell in it and a
        // minimum of 3, two new ones end the search.
        if (minimum != -1 && !wholeGroup && out.size() >= minimum)
            return;
    }
}

CellList BoardLogic::getColoredBlocks(int color) const
{
    CellList cells;
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (block(position).mColor == color && isBlockMatchable(block(position)))
            cells.add(position);
    return cells;
}

CellList BoardLogic::getClosestColoredNonMatchedBlocks(int position, int color, const CellList& excluded) const
{
    std::vector<int> cells;
    for (int each = 0; each < NUM_BLOCKS; ++each)
        if (block(each).mColor == color && !block(each).mRemove && !mMatches.contains(each) && !excluded.contains(each))
            cells.push_back(each);
    // Cells at the same distance stay in board order, which keeps the result the same for a level
    // with a seed.
    std::ranges::stable_sort(cells, {}, [&](int each) { return distance(each, position); });
    CellList nearest;
    for (const int each : cells)
        nearest.add(each);
    return nearest;
}

CellList BoardLogic::getValidHexBlocks(const CellList& excluded) const
{
    CellList cells;
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (isPolluteableBlock(block(position)) && !block(position).mRemove && !excluded.contains(position))
            cells.add(position);
    return cells;
}

void BoardLogic::addToMatchArray(const CellList& cells, By by)
{
    CellList& removedBy = by == By::Power ? mMatchesPowerRemove
        : by == By::Bomb                  ? mMatchesBombRemove
                                          : mMatchesStandard;
    for (const int position : cells) {
        mMatches.add(position);
        removedBy.add(position);
        mColumnsWithRemovedBlocks.add(getCol(position));
    }
}

void BoardLogic::addBlockToMatchArray(int position, By by)
{
    // The first cause stays: a cell that the path has taken does not move to the power's or the
    // bomb's list.
    if (!mMatches.contains(position))
        addToMatchArray({position}, by);
}

void BoardLogic::removeBlockFromMatchArray(int position)
{
    mMatches.remove(position);
    mMatchesPowerRemove.remove(position);
    mMatchesStandard.remove(position);
}

// The columns go as well, so no column is planned or refilled until new cells are entered.
// mFallingBlocks is not touched, as those blocks may still be on their way.
void BoardLogic::resetMatches()
{
    for (CellList* list : {&mMatches, &mMatchesStandard, &mMatchesPowerRemove, &mMatchesBombRemove, &mMatchesSpecial,
                           &mColumnsWithRemovedBlocks})
        list->clear();
}
