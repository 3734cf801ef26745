#include "game/rules/BoardLogic.h"

using B = BoardConstants;

namespace {

constexpr int MAX_RECOLOURINGS = 1000;

struct Neighbours {
    std::array<std::int8_t, 6> cells{};
    std::size_t count = 0;
};

constexpr auto NEIGHBOURS = [] {
    constexpr int RAISED[] = {B::INDEX_LEFT_TOP,  B::INDEX_LEFT_BTM, B::INDEX_RIGHT_TOP,
                              B::INDEX_RIGHT_BTM, B::INDEX_TOP,      B::INDEX_BTM};
    constexpr int LOWER[] = {B::INDEX_LEFT_BTM,  B::INDEX_LEFT_TOP, B::INDEX_RIGHT_BTM,
                             B::INDEX_RIGHT_TOP, B::INDEX_TOP,      B::INDEX_BTM};
    BoardLogic::PerCell<Neighbours> all;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        for (const int direction : HexGeometry::isRaised(HexGeometry::col(position)) ? RAISED : LOWER)
            if (const int neighbour = HexGeometry::neighbour(position, direction); neighbour >= 0) {
                Neighbours& own = all[static_cast<std::size_t>(position)];
                own.cells[own.count++] = static_cast<std::int8_t>(neighbour);
            }
    return all;
}();

} // namespace

bool Cell::isStandardBlock() const { return mColor >= B::COLOR_BLUE && mColor <= B::COLOR_YELLOW; }
bool Cell::isBlockMoveable() const { return !isCounterBlock() && (isStandardBlock() || mColor == B::COLOR_EGG); }
bool Cell::isDestroyableBlock() const { return mColor == B::COLOR_POLLUTION || mColor == B::COLOR_DESTROYABLE; }
bool Cell::isPolluteableBlock() const
{
    return (isStandardBlock() || mRemove) && !isCounterBlock() && mMark == Mark::None;
}

BoardLogic::BoardLogic()
{
    mTiles.fill(B::TILE_EXISTS);
    mPortalExits.fill(NO_PORTAL);
    mPortalEntries.fill(NO_PORTAL);
}

void BoardLogic::setPortal(int entry, int exit)
{
    removePortal(entry);
    if (exit >= 0)
        removePortal(exit);
    const bool leadsOn = exit >= 0 && exit != entry;
    mPortalExits[static_cast<std::size_t>(entry)] = static_cast<std::int8_t>(leadsOn ? exit : NOWHERE);
    if (leadsOn)
        mPortalEntries[static_cast<std::size_t>(exit)] = static_cast<std::int8_t>(entry);
}

void BoardLogic::removePortal(int position)
{
    const int exit = std::exchange(mPortalExits[static_cast<std::size_t>(position)], std::int8_t(NO_PORTAL));
    const int entry = std::exchange(mPortalEntries[static_cast<std::size_t>(position)], std::int8_t(NO_PORTAL));
    if (exit >= 0)
        mPortalEntries[static_cast<std::size_t>(exit)] = NO_PORTAL;
    if (entry >= 0)
        mPortalExits[static_cast<std::size_t>(entry)] = NOWHERE;
}

int BoardLogic::countPortals() const
{
    return static_cast<int>(std::ranges::count_if(mPortalExits, [](int exit) { return exit >= 0; }));
}

int BoardLogic::getNewColor(Chance& chance) const
{
    const int drawn = chance.seeded(mColorRanges.back());
    for (int color = 0; color < B::NUM_STANDARD_COLORS; ++color)
        if (mColorRanges[static_cast<std::size_t>(color)] > drawn)
            return color;
    return B::COLOR_BLUE;
}

std::span<const std::int8_t> BoardLogic::getNeighbours(int position)
{
    const Neighbours& own = NEIGHBOURS[static_cast<std::size_t>(position)];
    return {own.cells.data(), own.count};
}

bool BoardLogic::doBlocksTouch(int position1, int position2)
{
    return std::ranges::find(getNeighbours(position1), position2) != getNeighbours(position1).end();
}

int BoardLogic::getBlockDir(int from, int to)
{
    for (int direction = B::INDEX_LEFT_TOP; direction <= B::INDEX_BTM; ++direction)
        if (HexGeometry::neighbour(from, direction) == to)
            return direction;
    return -1;
}

CellList BoardLogic::floodFillHexCheck(int start, int minimum) const
{
    CellList group, toCheck{start};
    while (!toCheck.empty() && group.size() < minimum) {
        const int position = toCheck.takeLast();
        for (const int neighbour : getNeighbours(position))
            if (cell(neighbour).mColor == cell(start).mColor && !group.contains(neighbour))
                toCheck.add(neighbour);
        group.add(position);
    }
    return group;
}

CellList BoardLogic::findMatch(int start, int minimum) const
{
    for (int position = std::max(start, 0); position < NUM_BLOCKS; position += 2)
        if (cell(position).isBlockMatchable())
            if (const CellList group = floodFillHexCheck(position); group.size() >= minimum)
                return group;
    return {};
}

bool BoardLogic::isRecolourable(int position) const
{
    return cell(position).isBlockMatchable() && !cell(position).isCounterBlock();
}

BoardLogic::Moves BoardLogic::ensureMatch(int minimum, Chance& chance)
{
    const auto hasMove = [&] {
        for (int position = 0; position < NUM_BLOCKS; ++position)
            if (cell(position).isBlockMatchable() && floodFillHexCheck(position, minimum).size() >= minimum)
                return true;
        return false;
    };
    if (hasMove())
        return Moves::Found;
    CellList possible;
    int possibleColor = B::COLOR_BLUE;
    if (!findPossibleGroup(minimum, possible, possibleColor))
        return Moves::Impossible;

    const auto paint = [&](int position, int color) {
        if (isRecolourable(position))
            cell(position).mColor = static_cast<std::int8_t>(color);
    };
    for (int attempt = 0; attempt < MAX_RECOLOURINGS && !hasMove(); ++attempt)
        for (int position = 0; position < NUM_BLOCKS; ++position)
            if (isRecolourable(position))
                paint(position, getNewColor(chance));
    if (!hasMove())
        for (const int position : possible)
            paint(position, possibleColor);
    return Moves::Recoloured;
}

// Cells that hang together and can all have one colour that the level draws. Trapped blocks keep theirs.
bool BoardLogic::findPossibleGroup(int minimum, CellList& group, int& color) const
{
    for (color = B::COLOR_BLUE; color < B::NUM_STANDARD_COLORS; ++color) {
        const auto index = static_cast<std::size_t>(color);
        const bool isDrawn = mColorRanges[index] > (color > 0 ? mColorRanges[index - 1] : 0);
        if (!isDrawn && !(mColorRanges.back() == 0 && color == B::COLOR_BLUE))
            continue;
        for (int start = 0; start < NUM_BLOCKS; ++start) {
            group.clear();
            if (isRecolourable(start))
                group.add(start);
            for (int i = 0; i < group.size(); ++i)
                for (const int neighbour : getNeighbours(group[i]))
                    if (isRecolourable(neighbour) || cell(neighbour).mColor == color)
                        group.add(neighbour);
            if (group.size() >= minimum)
                return true;
        }
    }
    return false;
}

bool BoardLogic::blockValidForMatchNoColor(int position) const
{
    return cell(position).isStandardBlock() || cell(position).isDestroyableBlock();
}

CellList BoardLogic::getMarkBlocks(int position) const
{
    CellList blocks;
    if (cell(position).mMark == Mark::HexBomb)
        for (const int neighbour : getNeighbours(position))
            if (blockValidForMatchNoColor(neighbour))
                blocks.add(neighbour);
    return blocks;
}

CellList BoardLogic::getBadBlocks(const CellList& matches) const
{
    CellList badBlocks;
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (cell(position).isDestroyableBlock() && !matches.contains(position)
            && std::ranges::any_of(getNeighbours(position), [&](int next) { return matches.contains(next); }))
            badBlocks.add(position);
    return badBlocks;
}

double BoardLogic::getScoreMultiplier(const CellList& cells) const
{
    const auto marked =
        std::ranges::count_if(cells, [&](int position) { return cell(position).mMark == Mark::ScoreMult; });
    return marked == 0 ? 1 : static_cast<double>(marked + 1) * B::SCORE_MULTIPLIER;
}

CellList BoardLogic::checkRemoveEgg() const
{
    CellList eggs;
    for (int col = 0; col < NUM_COLS; ++col) {
        int row = NUM_ROWS - 1;
        while (row > 0 && cell(HexGeometry::position(row, col)).mColor == B::COLOR_INVIS_OBSTACLE)
            --row;
        if (const int lowest = HexGeometry::position(row, col);
            cell(lowest).mColor == B::COLOR_EGG && !isPortalEntry(lowest))
            eggs.add(lowest);
    }
    return eggs;
}

std::optional<BoardLogic::Spread> BoardLogic::spreadPollution(Chance& chance) const
{
    const auto targets = [&](int claw) {
        CellList cells;
        for (const int neighbour : getNeighbours(claw))
            if (cell(neighbour).isPolluteableBlock())
                cells.add(neighbour);
        return cells;
    };
    CellList claws;
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (cell(position).mColor == B::COLOR_POLLUTION && !targets(position).empty())
            claws.add(position);
    if (claws.empty())
        return std::nullopt;
    const int claw = claws[chance.free(claws.size())];
    const CellList cells = targets(claw);
    return Spread{claw, cells[chance.free(cells.size())]};
}

int BoardLogic::countBlocks(int color) const
{
    return static_cast<int>(std::ranges::count(mCells, color, &Cell::mColor));
}
