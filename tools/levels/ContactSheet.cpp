/*
 * Draws the boards of the road as one SVG text, ten to a line. contactSheet opens a group per
 * level and titles it, board walks the cells of its plan, and hexagon, block and portal return the
 * elements of a single cell. All of it is joined as strings, and what is joined later is painted
 * over what came before. Levels and trials are matched by index, so both lists must have the same
 * order and length.
 */
#include "Output.h"

#include "metagame/catalogue/GoalKind.h"

namespace {

constexpr int COLUMNS = 10;
constexpr int BOARD_W = 700, BOARD_H = 860; // in the board's own units, with the title
constexpr int TITLE_H = 90;

// The place of a sign in here is the index into BERRY_COLORS, so the two must keep the same order
// and length.
constexpr std::string_view BERRIES = "BRGPY";
constexpr const char* BERRY_COLORS[] = {"#59d9e8", "#ff7fd0", "#9ac83a", "#9662f6", "#ffd93b"};
// Indexed with the layers of a cell as they are, so it covers 0 to 3 layers; a deeper oil needs
// another colour here.
constexpr const char* OIL_COLORS[] = {"#e9dcc0", "#9a8a6a", "#5f5038", "#2a2115"}; // by layers
constexpr const char* PORTAL_COLORS[] = {"#0a8f7a", "#c2307f", "#2f6fe0", "#d98a00",
                                         "#7a3fd0", "#4a9a10", "#b02020", "#107090"};

// Cuts the fraction off towards zero: 42.3 becomes 42.
std::string number(double value) { return std::to_string(static_cast<int>(value)); }

std::string hexagon(Point centre, double scale, const std::string& color)
{
    // Offsets from the centre, with flat edges above and below. At a scale of 0.94 the right
    // corner lies 42.3 units from the centre instead of 45, which leaves a thin gap between
    // neighbours.
    constexpr Point CORNERS[] = {{-45, 0}, {-22, -39}, {22, -39}, {45, 0}, {22, 39}, {-22, 39}};
    std::string points;
    for (const Point corner : CORNERS)
        points += number(centre.x + corner.x * scale) + "," + number(centre.y + corner.y * scale) + " ";
    return "<polygon points='" + points + "' fill='" + color + "'/>";
}

std::string circle(Point centre, int radius, const std::string& style)
{
    return "<circle cx='" + number(centre.x) + "' cy='" + number(centre.y) + "' r='" + std::to_string(radius) + "' "
        + style + "/>";
}

std::string label(Point centre, const std::string& text, int size, const std::string& color = "#222")
{
    // SVG places a text by its baseline, so it moves down by about a third of its size to look
    // centred: 14 units at size 40.
    return "<text x='" + number(centre.x) + "' y='" + number(centre.y + size * 0.35) + "' font-size='"
        + std::to_string(size) + "' fill='" + color + "' text-anchor='middle'>" + text + "</text>";
}

std::string portal(char sign, Point centre)
{
    // Signs at the same place in both strings make a pair and share a colour: K and k both give
    // index 0. The sign must be in one of the two, as the index is used unchecked.
    constexpr std::string_view ENTRIES = "KLMNSUVW", EXITS = "klmnsuvw";
    const bool isEntry = ENTRIES.find(sign) != std::string_view::npos;
    const auto pair = (isEntry ? ENTRIES : EXITS).find(sign);
    const std::string color = PORTAL_COLORS[pair];
    // The bar of an entry covers 22 to 36 units below the centre, that of an exit 36 to 22 above
    // it, so a cell's block stays visible between them.
    return "<rect x='" + number(centre.x - 30) + "' y='" + number(centre.y + (isEntry ? 22 : -36))
        + "' width='60' height='14' fill='" + color + "'/>" + label(centre, isEntry ? "in" : "out", 26, color);
}

std::string block(const BoardPlan::Cell& cell, Point centre)
{
    // Comes first, so a trapped cell shows what it asks for and neither its berry nor its mark.
    if (cell.trap > 0)
        return circle(centre, 25, "fill='none' stroke='#1d4fb8' stroke-width='9'")
            + label(centre, std::to_string(cell.trap), 30, "#1d4fb8");
    const std::string mark = cell.mark ? label(centre, std::string(1, cell.mark), 40) : "";
    if (const auto color = BERRIES.find(cell.block); color != std::string_view::npos)
        return circle(centre, 24, std::string("fill='") + BERRY_COLORS[color] + "'") + mark;
    switch (cell.block) {
    case 'x':
        return circle(centre, 27, "fill='#c01818'") + label(centre, "x", 50, "#fff");
    case '#':
        return "<rect x='" + number(centre.x - 24) + "' y='" + number(centre.y - 24)
            + "' width='48' height='48' rx='8' fill='#6b3f1d'/>";
    case 'e':
        return "<ellipse cx='" + number(centre.x) + "' cy='" + number(centre.y)
            + "' rx='21' ry='28' fill='#fff' stroke='#e08a00' stroke-width='6'/>";
    default:
        // A block without a picture of its own shows just its mark, or nothing when it has none.
        return mark;
    }
}

std::string board(const LevelPlan& level)
{
    std::string text;
    for (int position = 0; position < Drawings::NUM_CELLS; ++position) {
        const BoardPlan::Cell& cell = level.board.mCells[static_cast<std::size_t>(position)];
        if (!cell.isField())
            continue;
        const Point centre = HexGeometry::cellCentre(position, {20, TITLE_H});
        // The hexagon goes first, or it would cover the block.
        text += hexagon(centre, 0.94, cell.ground == BoardPlan::Cell::Rock ? "#55606e" : OIL_COLORS[cell.oil])
            + block(cell, centre);
        if (cell.portal)
            text += portal(cell.portal, centre);
    }
    return text;
}

} // namespace

std::string contactSheet(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials)
{
    // Rounded up, so that a last line that isn't full still gets its height: 41 levels make 5
    // lines, 40 make 4.
    const int rows = (static_cast<int>(road.size()) + COLUMNS - 1) / COLUMNS;
    const std::string width = std::to_string(COLUMNS * BOARD_W), height = std::to_string(rows * BOARD_H);
    std::string text = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 " + width + " " + height
        + "' font-family='sans-serif'><rect width='" + width + "' height='" + height + "' fill='#b8d8c8'/>\n";
    for (std::size_t i = 0; i < road.size(); ++i) {
        const int column = static_cast<int>(i) % COLUMNS, line = static_cast<int>(i) / COLUMNS;
        text += "<g transform='translate(" + std::to_string(column * BOARD_W) + "," + std::to_string(line * BOARD_H)
            + ")'>"
            + label({BOARD_W / 2.0, 40},
                    std::to_string(road[i].number) + " " + std::string(GoalKind::of(road[i].goal).name) + " "
                        + number(100 * trials[i].winRate()) + "%",
                    54)
            + board(road[i]) + "</g>\n";
    }
    return text + "</svg>\n";
}
