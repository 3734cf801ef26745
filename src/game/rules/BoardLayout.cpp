#include "game/rules/BoardLayout.h"

#include "base/Json.h"
#include "base/Log.h"

#include <charconv>

using B = BoardConstants;

namespace {

constexpr int USUAL_WEIGHT = 100;

// The number that a text has there, in so many signs at most; -1 when it has none.
int leadingNumber(std::string_view text, std::size_t start, std::size_t length)
{
    if (start >= text.size() || text[start] < '0' || text[start] > '9')
        return -1;
    const std::string_view digits = text.substr(start, length);
    int number = -1;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

bool holds(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

int parseTile(std::string_view code)
{
    const auto tile = code.size() == 1 ? BoardLayout::TILE_CODES.find(code[0]) : std::string_view::npos;
    return tile == std::string_view::npos ? B::TILE_OBSTACLE : static_cast<int>(tile);
}

int parseOil(std::string_view code)
{
    return code == "*" || code == "*1" ? 1 : code == "*2" ? 2 : code == "*3" ? 3 : 0;
}

void parseSpawnRates(const Value& codes, BoardLogic& board)
{
    int sum = 0;
    for (std::size_t color = 0; color < board.mColorRanges.size(); ++color) {
        const Value& code = codes[color];
        board.mColorRanges[color] = sum += code.isNull() ? USUAL_WEIGHT : std::max(leadingNumber(code.text(), 2, 3), 0);
    }
}

// An entry without an exit is kept, but leads nowhere.
void parsePortal(std::string_view code, BoardLogic& board)
{
    const auto isCell = [](int position) { return position >= 0 && position < BoardLogic::NUM_BLOCKS; };
    const bool hasExit = holds(code, "p_ex") || holds(code, "h_ex");
    const int entry = leadingNumber(code, 4, 2), exit = hasExit ? leadingNumber(code, 11, 2) : BoardLogic::NO_PORTAL;
    if (holds(code, "p_en") && isCell(entry) && (!hasExit || isCell(exit)))
        board.setPortal(entry, exit);
}

std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

} // namespace

Value BoardLayout::parseLevel(std::string_view text, const Value& usual)
{
    std::string error;
    if (const auto layout = readJson(text, &error); layout && layout->record())
        return *layout;
    trace("BOARD: a level's layout can't be read, the default one is played:", error.empty() ? "no record" : error);
    return usual;
}

Cell BoardLayout::parseBlock(std::string_view code, int tile, const BoardLogic& board, Chance& chance)
{
    const auto color = code.empty() || holds(code, "?") ? std::string_view::npos : BLOCK_CODES.find(code[0]);
    Cell block;
    if (tile == B::TILE_INVIS_OBSTACLE || tile == B::TILE_OBSTACLE)
        block.mColor = tile == B::TILE_OBSTACLE ? B::COLOR_OBSTACLE : B::COLOR_INVIS_OBSTACLE;
    else if (holds(code, " "))
        block = EMPTY;
    else
        block.mColor = static_cast<std::int8_t>(color == std::string_view::npos ? board.getNewColor(chance)
                                                                                : static_cast<int>(color));
    if (const auto counter = code.find("_C"); counter != std::string_view::npos)
        block.mCounterVal = static_cast<std::int16_t>(std::max(leadingNumber(code, counter + 2, 3), 0));
    const auto mark = code.empty() ? std::string_view::npos : MARK_CODES.find(code.back());
    if (mark != std::string_view::npos && block.isStandardBlock())
        block.mMark = static_cast<Mark>(mark);
    return block;
}

// The order of the steps is that of the colours drawn, and so decides which board a seed gives.
BoardLogic BoardLayout::generateBoard(const Value& layout, Chance& chance)
{
    BoardLogic board;
    const auto forEachCell = [&](std::string_view key, auto set) {
        const Value::List* codes = layout[key].list();
        for (int position = 0; codes && position < BoardLogic::NUM_BLOCKS && position < std::ssize(*codes); ++position)
            set((*codes)[static_cast<std::size_t>(position)].text(), static_cast<std::size_t>(position));
    };
    parseSpawnRates(layout["spawnRates"], board);
    forEachCell("tiles", [&](const std::string& code, std::size_t position) {
        board.mTiles[position] = static_cast<std::int8_t>(parseTile(code));
    });
    for (std::size_t position = 0; position < board.mCells.size(); ++position)
        board.mCells[position] = parseBlock("?", board.mTiles[position], board, chance);
    forEachCell("oils", [&](const std::string& code, std::size_t position) {
        board.mOils[position] = static_cast<std::int8_t>(parseOil(code));
    });
    forEachCell("blocks", [&](const std::string& code, std::size_t position) {
        board.mCells[position] = parseBlock(code, board.mTiles[position], board, chance);
    });
    if (const Value::List* codes = layout["portals"].list())
        for (const Value& code : *codes)
            parsePortal(code.text(), board);
    return board;
}

CellList BoardLayout::parseEggsExcludedCols(const Value& layout)
{
    CellList excluded;
    if (const Value::List* columns = layout["eggsclude_cols"].list())
        for (const Value& column : *columns)
            if (const int col = column.integer(-1); col >= 0 && col < BoardLogic::NUM_COLS)
                excluded.add(col);
    return excluded;
}

std::string BoardLayout::stringifyLevel(const BoardLogic& board, const CellList& anyBerry)
{
    const auto code = [](std::string_view codes, int index) {
        return std::string(1, codes[static_cast<std::size_t>(index)]);
    };
    Value::List tiles, blocks, oils, portals, spawnRates;
    int numOils = 0;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const auto index = static_cast<std::size_t>(position);
        const Cell& block = board.mCells[index];
        const std::string counter = block.isCounterBlock() ? "_C" + std::to_string(block.mCounterVal) : "";
        const std::string mark = block.mMark == Mark::None ? "" : code(MARK_CODES, static_cast<int>(block.mMark));
        const int layers = board.mOils[index], exit = board.mPortalExits[index];
        tiles.push_back(code(TILE_CODES, board.mTiles[index]));
        blocks.push_back((block.mRemove                     ? " "
                              : anyBerry.contains(position) ? "?"
                                                            : code(BLOCK_CODES, block.mColor))
                         + counter + mark);
        oils.push_back(layers > 0 ? "*" + std::to_string(layers) : " ");
        numOils += layers > 0 ? 1 : 0;
        if (exit != BoardLogic::NO_PORTAL)
            portals.push_back("p_en" + twoDigits(position) + (exit >= 0 ? "_p_ex" + twoDigits(exit) : ""));
    }
    for (int color = 0; color < B::NUM_STANDARD_COLORS; ++color)
        spawnRates.push_back(code(BLOCK_CODES, color) + "_" + std::to_string(USUAL_WEIGHT));
    return writeJson(Value::Record{{"_name", "000"},
                                   {"oils", oils},
                                   {"numOils", numOils},
                                   {"blocks", blocks},
                                   {"spawnRates", spawnRates},
                                   {"tiles", tiles},
                                   {"numColumns", BoardLogic::NUM_COLS},
                                   {"numRows", BoardLogic::NUM_ROWS},
                                   {"portals", portals},
                                   {"eggsclude_cols", Value::List()}});
}
