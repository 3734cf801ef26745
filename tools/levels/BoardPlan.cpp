/*
 * Turns boards drawn as text into the record that describes a level's layout. Drawings reads named
 * drawings from a file and hands out copies, mirrored or with more oil if the name asks for it.
 * BoardPlan lays such drawings over each other, where the order matters because some cells can't
 * be changed any more. Its layout then writes the finished cells as codes, position by position,
 * row after row.
 */
#include "BoardPlan.h"

#include "game/rules/BoardLogic.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <sstream>

namespace {

// Both strings have the same order, as an oily color finds its plain one by index. The order also
// decides which colors a level with few of them gets.
constexpr std::string_view COLORS = "BRGPY", OILY_COLORS = "brgpy";
// Paired by index: what enters at K comes out at k.
constexpr std::string_view PORTAL_ENTRIES = "KLMNSUVW", PORTAL_EXITS = "klmnsuvw";
constexpr std::string_view SIGNS = ".-=:O123x#etT"; // the others
constexpr int MAX_OIL = 3;

bool holds(std::string_view signs, char sign) { return signs.find(sign) != std::string_view::npos; }

bool isSign(char sign)
{
    return holds(SIGNS, sign) || holds(COLORS, sign) || holds(OILY_COLORS, sign) || holds(PORTAL_ENTRIES, sign)
        || holds(PORTAL_EXITS, sign) || holds(MARK_CODES, sign);
}

std::vector<std::string> words(const std::string& line)
{
    std::istringstream stream(line);
    return {std::istream_iterator<std::string>(stream), {}};
}

void mirror(Drawings::Drawing& drawing)
{
    for (int row = 0; row < HexGeometry::ROWS; ++row)
        std::reverse(drawing.begin() + row * HexGeometry::COLS, drawing.begin() + (row + 1) * HexGeometry::COLS);
}

} // namespace

// A block is a line of names followed by ROWS lines, each with one piece per name, so several
// drawings stand side by side. A name that comes again overwrites the earlier drawing.
Drawings::Drawings(const std::string& file)
{
    std::ifstream stream(file);
    std::vector<std::string> names;
    int row = 0;
    for (std::string line; std::getline(stream, line);) {
        // Skipped only between blocks. Within one, # is a sign of the drawing, and an empty line
        // is an error.
        if (names.empty() && (line.empty() || line[0] == '#'))
            continue;
        const std::vector<std::string> parts = words(line);
        if (names.empty()) {
            names = parts;
            row = 0;
            continue;
        }
        for (std::size_t i = 0; i < names.size(); ++i) {
            // The number of pieces is compared first, so that parts[i] is there when it is looked
            // at.
            if (parts.size() != names.size() || parts[i].size() != HexGeometry::COLS
                || !std::ranges::all_of(parts[i], isSign))
                throw std::runtime_error(names[i] + " can't be read: " + line);
            std::ranges::copy(parts[i], mDrawings[names[i]].begin() + row * HexGeometry::COLS);
        }
        if (++row == HexGeometry::ROWS)
            names.clear();
    }
    // Names that are left over mean that the last block lacks rows. A file that can't be opened
    // ends up here too, without any drawings.
    if (mDrawings.empty() || !names.empty())
        throw std::runtime_error(file + " ends too soon");
}

// The name may carry wishes: ~ mirrors the drawing and *2 doubles its oil. The stored drawing
// stays as it is, since only the copy is changed.
Drawings::Drawing Drawings::get(std::string_view name) const
{
    const auto end = name.find_first_of("~*");
    const auto found = mDrawings.find(name.substr(0, end));
    if (found == mDrawings.end())
        throw std::runtime_error("there is no drawing " + std::string(name));
    Drawing drawing = found->second;
    if (holds(name, '~'))
        mirror(drawing);
    // With *2 a 1 becomes 2, and a 2 would become 4 but stops at 3. A star with no digit after it
    // makes at() throw.
    if (const auto star = name.find('*'); star != std::string_view::npos)
        for (char& sign : drawing)
            if (sign >= '1' && sign <= '3')
                sign = static_cast<char>('0' + std::min((sign - '0') * (name.at(star + 1) - '0'), MAX_OIL));
    return drawing;
}

void BoardPlan::draw(const Drawings::Drawing& drawing)
{
    for (std::size_t i = 0; i < drawing.size(); ++i) {
        Cell& cell = mCells[i];
        const char sign = drawing[i];
        // A dot lets the earlier drawings show through, and a cell that is no longer Berry is
        // settled for good.
        if (sign == '.' || cell.ground != Cell::Berry)
            continue;
        // Comes before the check for portals, so a portal's cell can still be oiled.
        if (holds("123", sign)) {
            cell.oil = sign - '0';
        } else if (cell.portal) {
            continue; // nothing may stop up a portal
        } else if (holds("-=:O", sign)) {
            // Assigns a new cell, which also drops any block, oil, trap or mark drawn before.
            cell = {sign == '-' ? Cell::Open : sign == '=' ? Cell::Closed : sign == ':' ? Cell::Gap : Cell::Rock};
        } else if (holds(PORTAL_ENTRIES, sign) || holds(PORTAL_EXITS, sign)) {
            cell.portal = sign;
        } else if (holds("tT", sign) || holds(MARK_CODES, sign)) {
            cell.mark = holds(MARK_CODES, sign) ? sign : 0;
            // A cell has either a mark or a trap, so setting one clears the other.
            cell.trap = cell.mark ? 0 : sign == 't' ? 6 : 12;
            // Traps and marks go with a color; over anything else the block becomes a question
            // mark.
            if (!holds(COLORS, cell.block))
                cell.block = '?';
        } else {
            // A small b gives block B with oil 1. A capital leaves oil from earlier drawings in
            // place.
            const auto oily = OILY_COLORS.find(sign);
            cell.trap = cell.mark = 0;
            cell.block = oily == std::string_view::npos ? sign : COLORS[oily];
            if (oily != std::string_view::npos)
                cell.oil = 1;
        }
    }
}

Value BoardPlan::layout(const std::string& name, int numColors) const
{
    Value::List tiles, blocks, oils, spawnRates, columnsWithoutEggs;
    int numOils = 0;
    for (int position = 0; position < Drawings::NUM_CELLS; ++position) {
        const Cell& cell = mCells[static_cast<std::size_t>(position)];
        tiles.push_back(tileCode(position));
        // Looks at the tile just added, so the tile has to be pushed first.
        blocks.push_back(cell.ground == Cell::Berry       ? blockCode(cell)
                             : cell.ground == Cell::Rock  ? "O"
                             : tiles.back().text() == "H" ? "H"
                                                          : "I");
        oils.push_back(cell.oil > 0 ? "*" + std::to_string(cell.oil) : " ");
        numOils += cell.oil > 0 ? 1 : 0;
    }
    // With numColors 2 only B and R get _100; the colors after them get _0.
    for (int color = 0; color < BoardConstants::NUM_STANDARD_COLORS; ++color)
        spawnRates.push_back(COLORS[static_cast<std::size_t>(color)] + std::string(color < numColors ? "_100" : "_0"));
    for (int col = 0; col < HexGeometry::COLS; ++col)
        if (!HexGeometry::isRaised(col))
            columnsWithoutEggs.push_back(col);
    return Value::Record{{"_name", name},
                         {"tiles", tiles},
                         {"blocks", blocks},
                         {"oils", oils},
                         {"numOils", numOils},
                         {"spawnRates", spawnRates},
                         {"portals", portalCodes()},
                         {"eggsclude_cols", columnsWithoutEggs},
                         {"numRows", HexGeometry::ROWS},
                         {"numColumns", HexGeometry::COLS}};
}

// Berries fall past what is open above the topmost field of a column; below it nothing falls.
bool BoardPlan::isOpenToSky(int position) const
{
    // Starts with the cell itself, so anything but Open fails at once. In a column of Open, Open,
    // Berry, Open the first two pass, and the last is stopped by the berry above it.
    for (int above = position; above >= 0; above -= HexGeometry::COLS)
        if (mCells[static_cast<std::size_t>(above)].ground != Cell::Open)
            return false;
    for (int below = position; below < Drawings::NUM_CELLS; below += HexGeometry::COLS)
        if (mCells[static_cast<std::size_t>(below)].isField())
            return true;
    return false;
}

std::string BoardPlan::tileCode(int position) const
{
    switch (mCells[static_cast<std::size_t>(position)].ground) {
    case Cell::Berry:
        return "*";
    case Cell::Rock:
        return " ";
    case Cell::Gap:
        return "H";
    // Open and Closed both come here; a Closed cell is never open to the sky and so gives R.
    default:
        return isOpenToSky(position) ? "H" : "R";
    }
}

std::string BoardPlan::blockCode(const Cell& cell)
{
    switch (cell.block) {
    case 'x':
        return "X";
    case 'e':
        return "E";
    default:
        // A B with a trap of 6 becomes B_C6; with a mark, the mark follows the letter directly.
        // The parentheses make a string first, so the char is joined to it and not added as a
        // number.
        return cell.block
            + (cell.trap > 0   ? "_C" + std::to_string(cell.trap)
                   : cell.mark ? std::string(1, cell.mark)
                               : std::string());
    }
}

Value::List BoardPlan::portalCodes() const
{
    // Gives the position of the first cell with this sign, with at least two digits, so 7 becomes
    // 07, or an empty string when there is none.
    const auto find = [&](char sign) {
        const auto cell = std::ranges::find(mCells, sign, &Cell::portal);
        const auto position = cell - mCells.begin();
        return cell == mCells.end() ? std::string() : (position < 10 ? "0" : "") + std::to_string(position);
    };
    Value::List codes;
    // An entry at 7 with its exit at 42 gives p_en07_p_ex42.
    for (std::size_t i = 0; i < PORTAL_ENTRIES.size(); ++i)
        if (const std::string entry = find(PORTAL_ENTRIES[i]); !entry.empty())
            codes.push_back("p_en" + entry + "_p_ex" + find(PORTAL_EXITS[i]));
    return codes;
}
