#include "game/rules/PowerController.h"

#include "configs/Config.h"

using B = BoardConstants;

namespace {

// Cells ahead of a path's end, as columns to the right and rows down from it: for each direction of its last step,
// first from a raised column, then from any other. Nearer cells come first; the order decides scores and delays.
struct Offset {
    int cols, rows;
};
template <std::size_t SIZE>
using Shapes = Offset[6][2][SIZE];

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

// What a power goes by: the end of the match, and the way its last step went (-1: it was no step). Where bombs go off
// that is the last cell that they take, not the path's.
struct Aim {
    const BoardLogic& board;
    const CellList& matches;
    int count; // of the power's level
    int end;
    int direction;
    Chance* chance;

    void take(int position, CellList& out) const
    {
        if (position >= 0 && board.blockValidForMatchNoColor(position) && !matches.contains(position))
            out.add(position);
    }
};

template <std::size_t SIZE, class Take>
void takeShape(const Shapes<SIZE>& shapes, const Aim& aim, Take take)
{
    const int row = HexGeometry::row(aim.end), col = HexGeometry::col(aim.end);
    const auto& steps = shapes[aim.direction][HexGeometry::isRaised(col) ? 0 : 1];
    for (const Offset step : std::span(steps).first(static_cast<std::size_t>(aim.count)))
        take(HexGeometry::position(row + step.rows, col + step.cols));
}

void takeLine(const Aim& aim, int direction, CellList& out)
{
    int position = aim.end;
    for (int i = 0; i < aim.count && position >= 0; ++i) {
        position = HexGeometry::neighbour(position, direction);
        aim.take(position, out);
    }
}

void bomb(const Aim& aim, CellList& out)
{
    takeShape(BOMB_STEPS, aim, [&](int position) { aim.take(position, out); });
}

void line(const Aim& aim, CellList& out) { takeLine(aim, aim.direction, out); }

void cross(const Aim& aim, CellList& out)
{
    for (int direction = 0; direction < 6; ++direction)
        takeLine(aim, direction, out);
}

void vertical(const Aim& aim, CellList& out)
{
    const int row = HexGeometry::row(aim.end), col = HexGeometry::col(aim.end);
    for (int rows = 1; rows <= aim.count; ++rows) {
        aim.take(HexGeometry::position(row - rows, col), out);
        aim.take(HexGeometry::position(row + rows, col), out);
    }
}

// A plain berry may be painted and marked.
bool isPlain(const Aim& aim, int position)
{
    return aim.board.isRecolourable(position) && aim.board.cell(position).mMark == Mark::None
        && !aim.matches.contains(position);
}

void painter(const Aim& aim, CellList& out)
{
    if (!aim.board.cell(aim.end).isStandardBlock()) // the bonus run may end at a claw
        return;
    takeShape(PAINTER_STEPS, aim, [&](int position) {
        if (position >= 0 && isPlain(aim, position))
            out.add(position);
    });
}

void takeNearest(const Aim& aim, int color, const CellList& excluded, CellList& out)
{
    const auto distance = [&](int position) {
        return std::abs(HexGeometry::row(position) - HexGeometry::row(aim.end))
            + std::abs(HexGeometry::col(position) - HexGeometry::col(aim.end));
    };
    std::vector<int> cells;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (aim.board.cell(position).mColor == color && !aim.matches.contains(position) && !excluded.contains(position))
            cells.push_back(position);
    std::ranges::stable_sort(cells, {}, distance);
    for (const int position : cells)
        out.add(position);
    out.cutTo(aim.count);
}

void colorRemove(const Aim& aim, CellList& out) { takeNearest(aim, aim.board.cell(aim.end).mColor, {}, out); }

void badRemove(const Aim& aim, CellList& out) // claws next to the match go anyway
{
    takeNearest(aim, B::COLOR_POLLUTION, aim.board.getBadBlocks(aim.matches), out);
}

void mark(const Aim& aim, CellList& out)
{
    if (!aim.chance)
        return;
    std::vector<int> cells;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (isPlain(aim, position))
            cells.push_back(position);
    shuffle(cells, *aim.chance);
    for (const int position : cells)
        out.add(position);
    out.cutTo(aim.count);
}

struct PowerKind {
    enum Goes { Anywhere, Ahead }; // ahead: by the direction of the match's last step
    void (*choose)(const Aim&, CellList&);
    std::array<int, PowerController::NUM_LEVELS> numBlocks;
    PowerController::Effect effect;
    Goes goes;
};

constexpr int UP_TO_SETTING = -1; // COLOR_REMOVE_2_NUM_BLOCKS of Config

// In the order of their numbers.
constexpr PowerKind KINDS[] = {
    {bomb, BOMB_SIZES, PowerController::Remove, PowerKind::Ahead},
    {colorRemove, {3, 6, UP_TO_SETTING}, PowerController::Remove, PowerKind::Anywhere},
    {line, {3, 6, 9}, PowerController::Remove, PowerKind::Ahead},
    {painter, PAINTER_SIZES, PowerController::Paint, PowerKind::Ahead},
    {mark, {4, 6, 8}, PowerController::Mark, PowerKind::Anywhere}, // score multipliers
    {badRemove, {2, 3, 4}, PowerController::Remove, PowerKind::Anywhere},
    {mark, {5, 7, 9}, PowerController::Mark, PowerKind::Anywhere}, // hex bombs
    {cross, {1, 2, 3}, PowerController::Remove, PowerKind::Ahead},
    {vertical, {2, 4, BoardLogic::NUM_ROWS}, PowerController::Remove, PowerKind::Ahead},
};
static_assert(std::ssize(KINDS) * PowerController::NUM_LEVELS == PowerController::NUM_TYPES);

const PowerKind& kindOf(int type) { return KINDS[type / PowerController::NUM_LEVELS]; }

} // namespace

PowerController::Effect PowerController::effect() const { return kindOf(mCurrentPower).effect; }

CellList PowerController::getBlocksForPower(const BoardLogic& board, const CellList& matches, Chance* chance) const
{
    CellList cells;
    if (mCurrentPower == TYPE_NONE || matches.empty())
        return cells;
    const PowerKind& kind = kindOf(mCurrentPower);
    const int numBlocks = kind.numBlocks[static_cast<std::size_t>(mCurrentPower % NUM_LEVELS)];
    const int count = numBlocks == UP_TO_SETTING ? std::max(Config::COLOR_REMOVE_2_NUM_BLOCKS, 0) : numBlocks;
    const int end = matches.back();
    const int direction = matches.size() > 1 ? BoardLogic::getBlockDir(matches[matches.size() - 2], end) : -1;
    if (direction >= 0 || kind.goes == PowerKind::Anywhere)
        kind.choose({board, matches, count, end, direction, chance}, cells);
    return cells;
}
