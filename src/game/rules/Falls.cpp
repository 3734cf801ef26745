#include "game/rules/Falls.h"

using B = BoardConstants;

// One pass: first each block that has to move gets its target, then all move, then new ones come in.
class Pass {
public:
    Pass(Falls& falls, BoardLogic& board, std::vector<Fall>& out, Chance& chance)
        : mFalls(falls), mBoard(board), mOut(out), mChance(chance)
    {
    }
    void resolveVerticals();
    void resolveHorizontals();

private:
    static constexpr int ROW = BoardLogic::NUM_COLS; // from a cell to the one below

    struct Target {
        int to = -1;
        int exit = -1; // of the portal on the way
    };
    struct Room { // below a block, since the last cell that stops falls
        int gaps = 0, holes = 0;
        CellList occupied; // targets that are given away
        bool isFree() const { return gaps > 0 || holes > 0; }
        void close() { gaps = holes = 0; }
    };
    struct Exit {
        int position;
        Room room;
    };

    Cell& cell(int position) { return mBoard.cell(position); }
    Target& target(int position) { return mTargets[static_cast<std::size_t>(position)]; }
    int getResolveNewPos(int position, const Room& room) const;
    void planFalls(int col);
    bool planCell(int position, Room& room);
    void planFall(int position, Room& room);
    void resolvePortal(const Exit& exit);
    int checkSlideInFromAbove(int position);
    void moveAllBlocksAboveDown(int sliding);
    void moveBlocksIntoPosition();
    int move(int position); // where to; -1: it stays
    void fill(int position, Cell block);
    void passPortal(int from, const Target& way);
    void generateNewBlocks(bool slides);
    void generateNewBlocksThroughPortalExit(int exit);
    void generateNewBlock(int position, int above, int exit = -1);

    Falls& mFalls;
    BoardLogic& mBoard;
    std::vector<Fall>& mOut;
    Chance& mChance;
    BoardLogic::PerCell<Target> mTargets{};
    std::vector<Exit> mExits; // that have room
};

void Pass::resolveVerticals()
{
    for (const int col : mFalls.mColumns)
        planFalls(col);
    for (const Exit& exit : mExits)
        resolvePortal(exit);
    moveBlocksIntoPosition();
    generateNewBlocks(false);
}

void Pass::resolveHorizontals()
{
    CellList reached; // columns: each takes one block in a pass
    for (int row = BoardLogic::NUM_ROWS - 1; row >= 0; --row)
        for (int col = 0; col < BoardLogic::NUM_COLS; ++col) {
            const int position = HexGeometry::position(row, col);
            if (reached.contains(col) || !cell(position).mRemove)
                continue;
            const int sliding = checkSlideInFromAbove(position);
            if (sliding < 0)
                continue;
            target(sliding) = {position};
            mFalls.mColumns.add(HexGeometry::col(sliding));
            mFalls.mColumns.add(col);
            reached.add(col);
            moveAllBlocksAboveDown(sliding);
        }
    moveBlocksIntoPosition();
    generateNewBlocks(true);
}

int Pass::getResolveNewPos(int position, const Room& room) const
{
    int to = position + (room.holes + room.gaps) * ROW;
    while (to >= BoardLogic::NUM_BLOCKS
           || (HexGeometry::row(to) > 0 && (mBoard.cell(to).isHole() || room.occupied.contains(to))))
        to -= ROW;
    return to;
}

// From the bottom up.
void Pass::planFalls(int col)
{
    Room room;
    for (int row = BoardLogic::NUM_ROWS - 1; row >= 0; --row) {
        const int position = HexGeometry::position(row, col);
        const bool isNewGap = mFalls.mGaps.contains(position);
        if (mBoard.isPortalEntry(position)) { // what stands above it leaves through it
            room.gaps = isNewGap ? 1 : 0;
            room.holes = 0;
        } else if (mBoard.isPortalExit(position)) { // nothing falls past it; the portal fills what is free below
            if ((isNewGap || !cell(position).mRemove) && planCell(position, room))
                mExits.push_back({position, room});
            room.close();
        } else if (!planCell(position, room)) {
            room.close();
        }
    }
}

// Counts a cell or lets its block fall; false when it stands still and stops what is above it.
bool Pass::planCell(int position, Room& room)
{
    const Cell& at = cell(position);
    if (at.mRemove)
        ++room.gaps;
    else if (at.isHole())
        ++room.holes;
    else if (at.isBlockMoveable() && room.isFree())
        planFall(position, room);
    else
        return false;
    return true;
}

void Pass::planFall(int position, Room& room)
{
    const int to = getResolveNewPos(position, room);
    room.occupied.add(to);
    if (to == position)
        room.close();
    else
        target(position) = {to};
}

// Sends the lowest blocks above the entry into the free cells at and below the exit; those behind close up.
void Pass::resolvePortal(const Exit& exit)
{
    const int entry = mBoard.portalEntry(exit.position);
    Room above{.gaps = exit.room.gaps, .occupied = exit.room.occupied};
    int left = exit.room.gaps - 1;
    for (int position = entry; position >= 0; position -= ROW) {
        const Cell& at = cell(position);
        if (mFalls.mGaps.contains(position)) {
            ++above.gaps;
        } else if (at.isHole()) {
            ++above.holes;
        } else if (position != entry && (mBoard.isPortalExit(position) || mBoard.isPortalEntry(position))) {
            return;
        } else if (at.isBlockMoveable()) {
            if (!above.isFree())
                continue;
            target(position) = {};
            if (left < 0) {
                planFall(position, above);
                continue;
            }
            const int to = getResolveNewPos(exit.position, {left--, exit.room.holes, above.occupied});
            target(position) = {to, exit.position};
            above.occupied.add(to);
            mFalls.mColumns.add(HexGeometry::col(entry));
        } else if (at.mRemove) {
            ++above.gaps;
        } else {
            return;
        }
    }
}

// The block that slides into an empty cell; -1 when none can. Eggs go first.
int Pass::checkSlideInFromAbove(int position)
{
    const auto candidate = [&](int direction) {
        const int from = HexGeometry::neighbour(position, direction);
        return from >= 0 && cell(from).isBlockMoveable() ? from : -1;
    };
    const int left = candidate(B::INDEX_LEFT_TOP), right = candidate(B::INDEX_RIGHT_TOP);
    if (left < 0 || right < 0)
        return std::max(left, right);
    if (cell(left).mColor == B::COLOR_EGG)
        return left;
    if (cell(right).mColor == B::COLOR_EGG)
        return right;
    return mChance.seeded(2) == 1 ? left : right;
}

// Plans how a column closes up above a block that slides away.
void Pass::moveAllBlocksAboveDown(int sliding)
{
    Room room{.gaps = 1};
    for (int position = sliding - ROW; position >= 0; position -= ROW)
        if (mBoard.isPortalEntry(position) || !planCell(position, room) || mBoard.isPortalExit(position))
            room.close();
}

void Pass::moveBlocksIntoPosition()
{
    CellList portalStarts; // the lowest block of each column that goes through a portal
    for (const int col : mFalls.mColumns)
        for (int row = BoardLogic::NUM_ROWS - 1; row >= 0; --row) {
            const int position = HexGeometry::position(row, col);
            if (target(position).exit >= 0) {
                portalStarts.add(position);
                break;
            }
            move(position);
        }
    for (const int start : portalStarts)
        for (int position = start; position >= 0; position -= ROW)
            if (const int to = move(position); to >= 0)
                target(to) = {}; // there it stays
}

int Pass::move(int position)
{
    const Target way = std::exchange(target(position), {});
    if (way.to < 0 || !cell(position).isBlockMoveable())
        return -1;
    if (!cell(way.to).mRemove) { // another one has come there first, or both wait for one another round a portal
        mFalls.mIsBlocked = true;
        return -1;
    }
    fill(way.to, std::exchange(cell(position), EMPTY));
    passPortal(position, way);
    mOut.push_back({.from = static_cast<std::int8_t>(position),
                    .to = static_cast<std::int8_t>(way.to),
                    .exit = static_cast<std::int8_t>(way.exit),
                    .block = cell(way.to)});
    return way.to;
}

// An empty trap closes over what comes into it.
void Pass::fill(int position, Cell block)
{
    block.mCounterVal = cell(position).mCounterVal;
    cell(position) = block;
}

// Who comes out of more portals than there are has been there before.
void Pass::passPortal(int from, const Target& way)
{
    auto& taken = mFalls.mPortalsTaken;
    const int number = std::exchange(taken[static_cast<std::size_t>(from)], std::int8_t(0)) + (way.exit >= 0 ? 1 : 0);
    taken[static_cast<std::size_t>(way.to)] = static_cast<std::int8_t>(number);
    mFalls.mHasGoneRound |= number > 0 && number > mBoard.countPortals();
}

void Pass::generateNewBlocks(bool slides)
{
    std::array<int, BoardLogic::NUM_COLS> numNew{}; // gaps that are open to the top
    for (const int col : mFalls.mColumns)
        for (int position = col; position < BoardLogic::NUM_BLOCKS; position += ROW) {
            if (!cell(position).mRemove && !cell(position).isHole())
                break;
            numNew[static_cast<std::size_t>(col)] += cell(position).mRemove ? 1 : 0;
        }
    for (const int col : mFalls.mColumns) {
        int above = numNew[static_cast<std::size_t>(col)];
        for (int position = col; position < BoardLogic::NUM_BLOCKS; position += ROW) {
            if (mBoard.isPortalExit(position)) {
                if (!slides)
                    generateNewBlocksThroughPortalExit(position);
                break;
            }
            if (above == 0 || cell(position).isHole())
                continue;
            generateNewBlock(position, above--);
            if (mBoard.isPortalEntry(position))
                break;
        }
    }
}

// Feeds an exit from above the board once nothing is left above its entry.
void Pass::generateNewBlocksThroughPortalExit(int exit)
{
    const auto isFree = [&](int position) { return cell(position).mRemove || cell(position).isHole(); };
    for (int position = mBoard.portalEntry(exit) - ROW; position >= 0; position -= ROW)
        if (!isFree(position))
            return;
    int end = exit;
    while (end < BoardLogic::NUM_BLOCKS && isFree(end))
        end += ROW;
    for (int position = exit; position < end; position += ROW)
        if (cell(position).mRemove)
            generateNewBlock(position, (end - position) / ROW, exit);
}

// In the top row it becomes an egg while the level has some to give.
void Pass::generateNewBlock(int position, int above, int exit)
{
    int color = mBoard.getNewColor(mChance);
    if (mFalls.mEggsToGenerate > 0 && HexGeometry::row(position) == 0 && exit < 0
        && !mFalls.mEggExcludedCols.contains(HexGeometry::col(position))) {
        color = B::COLOR_EGG;
        --mFalls.mEggsToGenerate;
        ++mFalls.mEggsGenerated;
    }
    fill(position, {.mColor = static_cast<std::int8_t>(color)});
    mOut.push_back({.from = -1,
                    .to = static_cast<std::int8_t>(position),
                    .above = static_cast<std::int8_t>(above),
                    .exit = static_cast<std::int8_t>(exit),
                    .block = cell(position)});
    mFalls.mPortalsTaken.fill(0);
}

void Falls::resetMatches()
{
    mGaps.clear();
    mColumns.clear();
}

void Falls::open(const CellList& cells, bool areEggs)
{
    mGaps.add(cells);
    for (const int position : cells)
        mColumns.add(HexGeometry::col(position));
    mIsFirst = true;
    mSlidesNext = !areEggs;
    mPortalsTaken.fill(0);
    mHasGoneRound = false;
}

void Falls::setAllRemovedBlocksToMatched(const BoardLogic& board)
{
    resetMatches();
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (board.cell(position).mRemove) {
            mGaps.add(position);
            mColumns.add(HexGeometry::col(position));
        }
}

bool Falls::next(BoardLogic& board, std::vector<Fall>& falls, Chance& chance)
{
    const auto fall = [&] { Pass(*this, board, falls, chance).resolveVerticals(); };
    const auto slide = [&] { Pass(*this, board, falls, chance).resolveHorizontals(); };
    if (mHasGoneRound)
        return false;
    mIsBlocked = false;
    if (std::exchange(mIsFirst, false)) {
        fall();
        if (falls.empty()) {
            resetMatches();
            slide();
        }
    } else if (std::exchange(mSlidesNext, !mSlidesNext)) {
        resetMatches();
        slide();
        if (falls.empty()) {
            setAllRemovedBlocksToMatched(board);
            fall();
        }
    } else {
        setAllRemovedBlocksToMatched(board);
        fall();
        if (falls.empty())
            slide();
    }
    mHasGoneRound |= falls.empty() && mIsBlocked;
    return !falls.empty();
}
