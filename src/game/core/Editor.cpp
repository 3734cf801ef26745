/*
 * Reads the codes of a level's layout into the board and writes the board out as text again. Text
 * becomes a record first, and the codes in it are then applied to single cells. A cell's tile must
 * be on the grid before its block is parsed, because the tile overrules the block's code.
 * TILE_CODES and BLOCK_CODES serve both directions: a sign's place in them is the number of the
 * tile or colour, so reordering them changes the meaning of stored levels. Writing doesn't keep
 * everything: spawn rates come out as 100 and excluded columns as an empty list.
 */
#include "game/core/Editor.h"

#include "base/Json.h"
#include "base/Log.h"
#include "game/core/BoardGame.h"

#include <charconv>

using B = BoardConstants;

namespace {

// The number that a text begins with, in so many signs at most; -1 when it begins with none.
int leadingNumber(std::string_view text, std::size_t start, std::size_t length)
{
    // Tested before the text is cut, as substr throws when the start lies beyond the end. A minus
    // sign is no digit and gives -1 as well.
    if (start >= text.size() || text[start] < '0' || text[start] > '9')
        return -1;
    const std::string_view digits = text.substr(start, length);
    int number = -1;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

bool holds(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// Cell 7 becomes 07. The width matters because parsePortal reads its numbers at fixed places.
std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

} // namespace

// Text that is valid but holds no record is treated like unreadable text. If the default can't be
// read either, the result is an empty record.
Value Editor::parseLevel(std::string_view text, std::string_view defaultText)
{
    std::string error;
    if (const auto layout = readJson(text, &error); layout && layout->record())
        return *layout;
    trace("BOARD: a level's layout can't be read, the default one is played:", error.empty() ? "no record" : error);
    return readJson(defaultText).value_or(Value::Record());
}

BoardLogic::SpawnWeights Editor::parseSpawnRates(const Value& codes)
{
    // A colour without an entry weighs 100, while an entry without a readable number weighs 0. The
    // number starts at the third sign and has three digits at most: B_50 gives 50.
    BoardLogic::SpawnWeights weights;
    weights.fill(100);
    for (std::size_t color = 0; color < weights.size(); ++color)
        if (const Value& code = codes[color]; !code.isNull())
            weights[color] = std::max(leadingNumber(code.text(), 2, 3), 0);
    return weights;
}

int Editor::parseTile(std::string_view code)
{
    // Anything but a single known sign becomes an obstacle.
    const auto tile = code.size() == 1 ? TILE_CODES.find(code[0]) : std::string_view::npos;
    return tile == std::string_view::npos ? B::TILE_OBSTACLE : static_cast<int>(tile);
}

void Editor::parseBlock(std::string_view code, int position)
{
    Block& block = mBoard.mCells->block(position);
    const int tile = mBoard.mCells->mGrid->getTile(position);
    if (tile == B::TILE_INVIS_OBSTACLE) {
        block.hide();
    } else if (tile == B::TILE_OBSTACLE) {
        setObstacleBlockAndTile(position);
    } else if (holds(code, " ")) {
        block.remove();
    } else {
        // An empty code, a question mark and an unknown sign all lead to a drawn colour. Only the
        // first sign names a colour, so a suffix such as the counter doesn't disturb it.
        const auto color = code.empty() || holds(code, "?") ? std::string_view::npos : BLOCK_CODES.find(code[0]);
        block.reset(position,
                    color == std::string_view::npos ? mBoard.mBoardLogic.getNewColor() : static_cast<int>(color));
    }
    // The counter is read on its own, whatever the block turned out to be: _C12 gives 12.
    if (const auto counter = code.find("_C"); counter != std::string_view::npos)
        block.setCounterVal(leadingNumber(code, counter + 2, 3));
    mBoard.mCells->setBlockPosition(block);
}

// Block and tile are changed together, so the grid and the block agree that nothing else can be
// there.
void Editor::setObstacleBlockAndTile(int position)
{
    mBoard.mCells->block(position).reset(position, B::COLOR_OBSTACLE);
    mBoard.mCells->mGrid->setTile(B::TILE_OBSTACLE, position);
}

void Editor::parseOil(std::string_view code, int position)
{
    // A star alone means one turn. Any other code, even a star with a 4, removes the oil from the
    // cell.
    const int turns = code == "*" || code == "*1" ? 1 : code == "*2" ? 2 : code == "*3" ? 3 : 0;
    mBoard.mBoardLogic.setOilState(position, turns > 0 ? Oil::STATE_ACTIVE : Oil::STATE_REMOVED, turns);
    mBoard.mCells->setOilPosition(mBoard.mCells->oil(position));
}

// An entry without an exit is kept, but leads nowhere.
void Editor::parsePortal(std::string_view code)
{
    const auto isCell = [](int position) { return position >= 0 && position < BoardLogic::NUM_BLOCKS; };
    const bool hasExit = holds(code, "p_ex") || holds(code, "h_ex");
    // In p_en07_p_ex42 the entry's number starts at place 4 and the exit's at place 11, which
    // links cell 7 to cell 42. A missing number is -1 and fails the test for a cell.
    const int entryCell = leadingNumber(code, 4, 2), exitCell = leadingNumber(code, 11, 2);
    // A named exit that is no cell discards the entry as well.
    if (!holds(code, "p_en") || !isCell(entryCell) || (hasExit && !isCell(exitCell)))
        return;
    Portal* entry = setPortal(Portal::TYPE_PORTAL_ENTRY, entryCell);
    if (!hasExit)
        return;
    Portal* exit = setPortal(Portal::TYPE_PORTAL_EXIT, exitCell);
    entry->setLink(exit);
    exit->setLink(entry);
}

// Reuses the portal that the cell already has, so parsing again doesn't add a second one there.
Portal* Editor::setPortal(Portal::Type type, int position)
{
    Portal* portal = mBoard.mCells->getPortal(position);
    if (portal)
        portal->reset(position, type);
    else
        portal = mBoard.mCells->addPortal(position, type);
    return portal;
}

void Editor::parseEggsExcludedCols(const Value& columns)
{
    // Without a list the columns stay as they were; an empty list clears them. Entries that are no
    // valid column are skipped.
    if (!columns.list())
        return;
    mBoard.mBoardLogic.mEggExcludedCols.clear();
    for (const Value& column : *columns.list())
        if (const int col = column.integer(-1); col >= 0 && col < BoardLogic::NUM_COLS)
            mBoard.mBoardLogic.mEggExcludedCols.add(col);
}

std::string Editor::stringifyLevel() const
{
    const BoardCells& cells = *mBoard.mCells;
    const auto code = [](std::string_view codes, int index) {
        return std::string(1, codes[static_cast<std::size_t>(index)]);
    };
    Value::List tiles, blocks, oils, portals, spawnRates;
    int numOils = 0;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const Block& block = cells.block(position);
        const std::string counter = BoardLogic::isCounterBlock(block) ? "_C" + std::to_string(block.mCounterVal) : "";
        const Oil& oil = cells.oil(position);
        tiles.push_back(code(TILE_CODES, cells.mGrid->getTile(position)));
        // A removed block is written as a space even if it is also marked random, and the question
        // mark goes before the colour it happens to have now. The counter follows in each case.
        blocks.push_back((block.mRemove ? " " : block.mEditorRandom ? "?" : code(BLOCK_CODES, block.mColor)) + counter);
        oils.push_back(oil.isActive() ? "*" + std::to_string(oil.mTurns) : " ");
        numOils += oil.isActive() ? 1 : 0;
    }
    // Exits aren't written by themselves; they appear only in the code of the entry that leads to
    // them.
    for (const Ref<Portal>& portal : cells.mPortals)
        if (portal->isEntry())
            portals.push_back(
                "p_en" + twoDigits(portal->mPos)
                + (portal->mLink && portal->mLink->isExit() ? "_p_ex" + twoDigits(portal->mLink->mPos) : ""));
    for (int color = 0; color < B::NUM_STANDARD_COLORS; ++color)
        spawnRates.push_back(code(BLOCK_CODES, color) + "_100");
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
