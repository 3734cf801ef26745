#include "game/rules/BlitzMatch.h"

namespace {

constexpr int MIN_BLITZ_BLOCKS = 5; // a pattern has more
constexpr int NUM_COLOR_BLOCKS = 7; // and one of a colour so many at most
constexpr int MAX_ROUNDS = 100;

CellList getHexBlocks(const BoardLogic& board, Chance& chance)
{
    const int centre = chance.free(BoardLogic::NUM_BLOCKS);
    CellList cells;
    if (board.blockValidForMatchNoColor(centre)) {
        cells.add(centre);
        for (const int neighbour : BoardLogic::getNeighbours(centre))
            if (board.blockValidForMatchNoColor(neighbour))
                cells.add(neighbour);
    }
    return cells;
}

CellList getLine(const BoardLogic& board, int start, int step)
{
    CellList cells;
    for (int i = 0; i < HexGeometry::ROWS; ++i)
        if (const int position = start + i * step; board.blockValidForMatchNoColor(position))
            cells.add(position);
    return cells;
}

CellList getColorBlocks(const BoardLogic& board, Chance& chance)
{
    const int color = board.getNewColor(chance);
    std::vector<int> colored;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (board.cell(position).mColor == color)
            colored.push_back(position);
    shuffle(colored, chance);
    CellList cells;
    for (const int position : colored)
        cells.add(position);
    cells.cutTo(NUM_COLOR_BLOCKS);
    return cells;
}

} // namespace

// A board may hold too little for a whole pattern: then the largest that turned up does, or whatever there is.
CellList getBlitzMatchBlocks(const BoardLogic& board, Chance& chance)
{
    CellList largest;
    for (int round = 0; round < MAX_ROUNDS && largest.size() <= MIN_BLITZ_BLOCKS; ++round) {
        const int kind = chance.free(4);
        const CellList cells = kind == 0 ? getHexBlocks(board, chance)
            : kind == 1                  ? getLine(board, chance.free(HexGeometry::COLS), HexGeometry::COLS)
            : kind == 2                  ? getLine(board, chance.free(HexGeometry::ROWS) * HexGeometry::COLS, 1)
                                         : getColorBlocks(board, chance);
        if (cells.size() > largest.size())
            largest = cells;
    }
    for (int position = 0; position < BoardLogic::NUM_BLOCKS && largest.empty(); ++position)
        if (board.blockValidForMatchNoColor(position))
            largest.add(position);
    return largest;
}
