#include "game/core/Power.h"

#include "configs/Config.h"
#include "framework/utils/KSUtils.h"
#include "game/core/BoardGame.h"

using B = BoardConstants;

namespace {

// Cells ahead of a path's end, as columns to the right and rows down from it: for each direction of its last step,
// first from a raised column, then from any other. Nearer cells come first; the order decides scores and delays.
struct Step {
    int cols, rows;
};
template <std::size_t SIZE>
using Shapes = Step[6][2][SIZE];

// clang-format off
// The bomb takes 3, 5 or 8 of these.
constexpr std::array BOMB_SIZES = {3, 5, 8};
constexpr Shapes<8> BOMB_STEPS = {
    {{{-1,  0}, {-1, -1}, { 0, -1}, { 0,  1}, { 1, -1}, {-2,  0}, {-2, -1}, {-1, -2}}, // left top
     {{-1,  1}, {-1,  0}, { 0, -1}, { 0,  1}, { 1,  0}, {-2, -1}, {-2,  0}, {-1, -1}}},
    {{{-1, -1}, {-1,  0}, { 0,  1}, { 0, -1}, { 1,  0}, {-2,  0}, {-2,  1}, {-1,  1}}, // left bottom
     {{-1,  0}, {-1,  1}, { 0,  1}, { 0, -1}, { 1,  1}, {-2,  1}, {-1,  2}, {-2,  0}}},
    {{{ 0, -1}, { 1, -1}, { 1,  0}, {-1, -1}, { 0,  1}, { 1, -2}, { 2, -1}, { 2,  0}}, // right top
     {{ 0, -1}, { 1,  0}, { 1,  1}, {-1,  0}, { 0,  1}, { 1, -1}, { 2, -1}, { 2,  0}}},
    {{{ 1, -1}, { 1,  0}, { 0,  1}, { 0, -1}, {-1,  0}, { 2,  0}, { 2,  1}, { 1,  1}}, // right bottom
     {{ 1,  0}, { 1,  1}, { 0,  1}, { 0, -1}, {-1,  1}, { 2,  0}, { 2,  1}, { 1,  2}}},
    {{{-1, -1}, { 0, -1}, { 1, -1}, {-1,  0}, { 1,  0}, {-1, -2}, { 0, -2}, { 1, -2}}, // top
     {{-1,  0}, { 0, -1}, { 1,  0}, {-1,  1}, { 1,  1}, {-1, -1}, { 0, -2}, { 1, -1}}},
    {{{-1,  0}, { 0,  1}, { 1,  0}, {-1, -1}, { 1, -1}, {-1,  1}, { 0,  2}, { 1,  1}}, // bottom
     {{-1,  1}, { 0,  1}, { 1,  1}, {-1,  0}, { 1,  0}, {-1,  2}, { 0,  2}, { 1,  2}}},
};

// The painter a band of three: 6, 9 or 12.
constexpr std::array PAINTER_SIZES = {6, 9, 12};
constexpr Shapes<12> PAINTER_STEPS = {
    {{{-1,  0}, {-1, -1}, { 0, -1}, {-2,  0}, {-2, -1}, {-1, -2}, {-2, -2}, {-3, -2}, {-3, -1}, {-3, -3}, {-4, -2}, {-4, -1}}, // left top
     {{-1,  1}, {-1,  0}, { 0, -1}, {-2,  0}, {-2, -1}, {-1, -1}, {-3,  0}, {-3, -1}, {-2, -2}, {-4, -1}, {-4, -2}, {-3, -2}}},
    {{{-1, -1}, {-1,  0}, { 0,  1}, {-2,  0}, {-2,  1}, {-1,  1}, {-3,  0}, {-3,  1}, {-2,  2}, {-4,  1}, {-4,  2}, {-3,  2}}, // left bottom
     {{-1,  0}, {-1,  1}, { 0,  1}, {-2,  0}, {-2,  1}, {-1,  2}, {-3,  1}, {-3,  2}, {-2,  2}, {-4,  1}, {-4,  2}, {-3,  3}}},
    {{{ 0, -1}, { 1, -1}, { 1,  0}, { 1, -2}, { 2, -1}, { 2,  0}, { 2, -2}, { 3, -2}, { 3, -1}, { 3, -3}, { 4, -2}, { 4, -1}}, // right top
     {{ 0, -1}, { 1,  0}, { 1,  1}, { 1, -1}, { 2, -1}, { 2,  0}, { 2, -2}, { 3, -1}, { 3,  0}, { 3, -2}, { 4, -2}, { 4, -1}}},
    {{{ 1, -1}, { 1,  0}, { 0,  1}, { 2,  0}, { 2,  1}, { 1,  1}, { 3,  0}, { 3,  1}, { 2,  2}, { 4,  1}, { 4,  2}, { 3,  2}}, // right bottom
     {{ 1,  0}, { 1,  1}, { 0,  1}, { 2,  0}, { 2,  1}, { 1,  2}, { 3,  2}, { 2,  2}, { 3,  1}, { 4,  1}, { 4,  2}, { 3,  3}}},
    {{{-1, -1}, { 0, -1}, { 1, -1}, {-1, -2}, { 0, -2}, { 1, -2}, {-1, -3}, { 0, -3}, { 1, -3}, {-1, -4}, { 0, -4}, { 1, -4}}, // top
     {{-1,  0}, { 0, -1}, { 1,  0}, {-1, -1}, { 0, -2}, { 1, -1}, {-1, -2}, { 0, -3}, { 1, -2}, {-1, -3}, { 0, -4}, { 1, -3}}},
    {{{-1,  0}, { 0,  1}, { 1,  0}, {-1,  1}, { 0,  2}, { 1,  1}, {-1,  2}, { 0,  3}, { 1,  2}, {-1,  3}, { 0,  4}, { 1,  3}}, // bottom
     {{-1,  1}, { 0,  1}, { 1,  1}, {-1,  2}, { 0,  2}, { 1,  2}, {-1,  3}, { 0,  3}, { 1,  3}, {-1,  4}, { 0,  4}, { 1,  4}}},
};
// clang-format on

// What a power goes by: the end of the match, and the way its last step went (-1: it was no step).
struct Aim {
    const BoardLogic& logic;
    const CellList& matches;
    int count; // of the power's level
    int end;
    int direction;

    void take(int position, CellList& out) const
    {
        if (position >= 0 && logic.blockValidForMatchNoColor(position, out, matches))
            out.add(position);
    }
};

template <std::size_t SIZE, class Take>
void takeShape(const Shapes<SIZE>& shapes, int size, const Aim& aim, Take take)
{
    const int row = BoardLogic::getRow(aim.end), col = BoardLogic::getCol(aim.end);
    const auto& steps = shapes[aim.direction][HexGeometry::isRaised(col) ? 0 : 1];
    for (const Step step : std::span(steps).first(static_cast<std::size_t>(size)))
        take(HexGeometry::position(row + step.rows, col + step.cols));
}

void takeLine(const Aim& aim, int direction, CellList& out)
{
    int position = aim.end;
    for (int i = 0; i < aim.count; ++i) {
        position = HexGeometry::neighbour(position, direction);
        if (position < 0)
            return;
        aim.take(position, out);
    }
}

void bomb(const Aim& aim, CellList& out)
{
    takeShape(BOMB_STEPS, aim.count, aim, [&](int position) { aim.take(position, out); });
}

void line(const Aim& aim, CellList& out) { takeLine(aim, aim.direction, out); }

void cross(const Aim& aim, CellList& out)
{
    for (int direction = 0; direction < 6; ++direction)
        takeLine(aim, direction, out);
}

void vertical(const Aim& aim, CellList& out)
{
    const int row = BoardLogic::getRow(aim.end), col = BoardLogic::getCol(aim.end);
    for (int rows = 1; rows <= aim.count; ++rows) {
        aim.take(HexGeometry::position(row - rows, col), out);
        aim.take(HexGeometry::position(row + rows, col), out);
    }
}

void painter(const Aim& aim, CellList& out)
{
    takeShape(PAINTER_STEPS, aim.count, aim, [&](int position) {
        if (position >= 0 && aim.logic.blockValidForPainter(position, out, aim.matches)
            && !aim.logic.isMarked(position))
            out.add(position);
    });
}

void takeFirst(const Aim& aim, CellList candidates, CellList& out)
{
    candidates.cutTo(aim.count);
    out.add(candidates);
}

void colorRemove(const Aim& aim, CellList& out)
{
    takeFirst(aim, aim.logic.getClosestColoredNonMatchedBlocks(aim.end, aim.logic.getColor(aim.end), {}), out);
}

void badRemove(const Aim& aim, CellList& out) // claws next to the match go anyway
{
    const CellList nextToMatch = aim.logic.getBadBlocks(aim.matches);
    takeFirst(aim, aim.logic.getClosestColoredNonMatchedBlocks(aim.end, B::COLOR_POLLUTION, nextToMatch), out);
}

void mark(const Aim& aim, CellList& out)
{
    const CellList candidates = aim.logic.getValidHexBlocks(aim.matches);
    std::vector<int> shuffled(candidates.begin(), candidates.end());
    KSUtils::sortRand(shuffled, KSUtils::Chance::Rules);
    out.clear();
    for (std::size_t i = 0; i < shuffled.size() && out.size() < aim.count; ++i)
        out.add(shuffled[i]);
}

} // namespace

struct PowerKind {
    enum Effect { Remove, Paint, Mark };
    enum Goes { Anywhere, Ahead }; // ahead: by the direction of the match's last step
    void (*choose)(const Aim&, CellList&);
    std::array<int, Power::NUM_LEVELS> numBlocks;
    Effect effect;
    Goes goes;
};

namespace {

constexpr int UP_TO_SETTING = -1; // COLOR_REMOVE_2_NUM_BLOCKS of Config

const PowerKind KINDS[] = {
    {bomb, BOMB_SIZES, PowerKind::Remove, PowerKind::Ahead},
    {colorRemove, {3, 6, UP_TO_SETTING}, PowerKind::Remove, PowerKind::Anywhere},
    {line, {3, 6, 9}, PowerKind::Remove, PowerKind::Ahead},
    {painter, PAINTER_SIZES, PowerKind::Paint, PowerKind::Ahead},
    {mark, {4, 6, 8}, PowerKind::Mark, PowerKind::Anywhere}, // score multipliers
    {badRemove, {2, 3, 4}, PowerKind::Remove, PowerKind::Anywhere},
    {mark, {5, 7, 9}, PowerKind::Mark, PowerKind::Anywhere}, // hex bombs
    {cross, {1, 2, 3}, PowerKind::Remove, PowerKind::Ahead},
    {vertical, {2, 4, BoardLogic::NUM_ROWS}, PowerKind::Remove, PowerKind::Ahead},
};

} // namespace

Power::Power(int type, BoardGame& board)
    : mType(type), mLevel(type % NUM_LEVELS), mBoard(board), mKind(KINDS[type / NUM_LEVELS])
{
}

int Power::numBlocksPerUse() const
{
    const int count = mKind.numBlocks[static_cast<std::size_t>(mLevel)];
    return count == UP_TO_SETTING ? std::max(Config::COLOR_REMOVE_2_NUM_BLOCKS, 0) : count;
}

bool Power::isByChance() const { return mKind.effect == PowerKind::Mark; }

void Power::getBlocksForPower(CellList& out, const CellList& matches, bool isPreview) const
{
    if (matches.empty() || (isPreview && isByChance()))
        return;
    const int end = matches.back();
    const int direction = matches.size() > 1 ? BoardLogic::getBlockDir(matches[matches.size() - 2], end) : -1;
    if (direction >= 0 || mKind.goes == PowerKind::Anywhere)
        mKind.choose({mBoard.mBoardLogic, matches, numBlocksPerUse(), end, direction}, out);
}

void Power::autoActivate()
{
    BoardLogic& logic = mBoard.mBoardLogic;
    if (isByChance())
        return getBlocksForPower(logic.mMatchesSpecial, logic.mMatches);
    CellList cells;
    getBlocksForPower(cells, logic.mMatches);
    if (mKind.effect == PowerKind::Remove)
        logic.addToMatchArray(cells, BoardLogic::By::Power);
    else if (!cells.empty())
        mBoard.mPainted = {cells, logic.getColor(logic.mMatches.back())};
}
