// Layouts, read and written, and the editor's keys.
#include "game/editor/Editor.h"
#include "PicturedBoard.h"
#include "base/Log.h"

#include <gtest/gtest.h>

namespace {

TEST(Layout, CodesOfACell)
{
    // The tile comes first: unless it is "*", it decides the cell, and an unknown one acts like a
    // blank. The counter is read whatever the block is, up to three digits, so 1234 becomes 123
    // and a letter gives 0. An unknown block becomes a random berry, and a mark on an X is
    // dropped.
    struct {
        const char *tile, *block;
        char cell; // as in pictures; '?' any berry
        int counter;
    } const CASES[] = {
        {"*", "B", 'B', 0},    {"*", "Y_C12", 'Y', 12}, {"*", "B_C1234", 'B', 123}, {"*", "X", 'X', 0},
        {"*", "E", 'E', 0},    {"*", "?", '?', 0},      {"*", "?_C10", '?', 10},    {"*", "Q", '?', 0},
        {"*", "", '?', 0},     {"*", " ", '.', 0},      {"*", " _C5", '.', 5},      {"*", "R_Cx", 'R', 0},
        {" ", "B_C3", 'O', 3}, {"what", "B", 'O', 0},   {"R", "B", 'I', 0},         {"H", "H", 'H', 0},
        {"*", "X!", 'X', 0},
    };
    for (const auto& [tile, block, cell, counter] : CASES) {
        SCOPED_TRACE(std::string(tile) + " with " + block);
        GameChance chance;
        // The lists hold one entry each, so cell 0 is the one described and the one looked at.
        const Cell at = BoardLayout::generateBoard(
                            Value::Record{{"tiles", Value::List{tile}}, {"blocks", Value::List{block}}}, chance)
                            .mCells[0];
        EXPECT_EQ(at.mCounterVal, counter);
        EXPECT_EQ(at.mMark, Mark::None);
        // A random berry has no fixed colour to compare, so it only has to be matchable.
        if (cell == '?')
            EXPECT_TRUE(at.isBlockMatchable());
        else
            EXPECT_EQ(at.mRemove ? '.' : BoardLayout::BLOCK_CODES[static_cast<std::size_t>(at.mColor)], cell);
    }
}

TEST(Layout, ComesBackAsItWasWritten)
{
    // The portals hold one full pair, an entry without exit, a position beyond the 81 cells, a
    // pair with another letter before its exit, and plain nonsense.
    const Value layout = *readJson(R"({"oils": ["*1", " ", "*3"],
        "blocks": ["B", "R_C5", "G", " ", "X", "#", "E", "O", "H", "Y+", "P_C12!"],
        "tiles": ["*", "*", "*", "*", "*", "*", "*", "*", "H"],
        "portals": ["p_en05_p_ex40", "p_en50", "p_en99_p_ex01", "p_en07_h_ex80", "nothing"]})");
    GameChance chance;
    const BoardLogic board = BoardLayout::generateBoard(layout, chance);
    const Value written = *readJson(BoardLayout::stringifyLevel(board));
    // The loop goes by the length of the given lists, as cells they don't mention have no text to
    // compare.
    for (const char* key : {"oils", "blocks", "tiles"})
        for (std::size_t i = 0; i < layout[key].list()->size(); ++i)
            EXPECT_EQ(written[key][i].text(), layout[key][i].text()) << key << i;
    // Pairs are written first and the lone entry last. The one outside the board and the nonsense
    // are gone, and both halves of a pair get the same letter.
    EXPECT_EQ(writeJson(written["portals"]), R"(["p_en05_p_ex40","p_en07_p_ex80","p_en50"])");
    EXPECT_EQ(BoardLayout::stringifyLevel(BoardLayout::generateBoard(written, chance)),
              BoardLayout::stringifyLevel(board));
}

TEST(Layout, UnreadableOnesGiveWayToTheDefault)
{
    const CaughtLog log;
    const Value normal = *readJson(R"({"blocks": ["G"]})");
    EXPECT_EQ(writeJson(BoardLayout::parseLevel(R"({"blocks": ["R"]})", normal)), R"({"blocks":["R"]})");
    EXPECT_EQ(writeJson(BoardLayout::parseLevel("{\"blocks\": [", normal)), R"({"blocks":["G"]})");
    EXPECT_EQ(writeJson(BoardLayout::parseLevel("17", normal)), R"({"blocks":["G"]})");
    // Broken text and a number in place of a record leave one line each, the readable layout none.
    EXPECT_EQ(log.lines.size(), 2u);
    GameChance chance;
    // Each range ends where the rates so far add up. The rates 0, 5, 0 for a missing number, 100
    // as the cap for 1000, and 100 for the colour not listed give 0, 5, 5, 105 and 205.
    EXPECT_EQ(
        BoardLayout::generateBoard(*readJson(R"({"spawnRates": ["B_0", "R_5", "G_", "P_1000"]})"), chance).mColorRanges,
        (std::array{0, 5, 5, 105, 205}));
}

TEST(EditorKeys, ChangeTheCellUnderTheCursor)
{
    // Each line of keys begins on a plain blue cell and ends as the picture says.
    const std::string throughAllMarks(MARK_CODES.size(), 'H');
    // Repeated keys go round and come back to the start: O counts oil to 3 and then clears it, and
    // H passes through all marks. \xBE raises the counter and \xBC lowers it, but not below zero.
    // The 0 after \xBE is written as \x30, since a plain 0 would be read as part of the hex
    // number.
    struct {
        const char* keys;
        const char *tile, *block, *oil;
    } const CASES[] = {
        {"2", "*", "R", " "},    {"8", "*", "O", " "},           {"9", "*", "?", " "},
        {"99", "*", "B", " "},   {"0", "H", "H", " "},           {"01", "*", "B", " "},
        {"E", "*", "E", " "},    {"R", "*", " ", " "},           {"RR", "*", "B", " "},
        {"EG", "*", " ", " "},   {"EGG", "*", "?", " "},         {"EGGG", "*", "B", " "},
        {"G", "*", "R", " "},    {"F", " ", "O", " "},           {"FF", "R", "I", " "},
        {"FFF", "H", "H", " "},  {"FFFF", "*", "B", " "},        {"RF", " ", "O", " "},
        {"9F", " ", "O", " "},   {"O", "*", "B", "*1"},          {"OOO", "*", "B", "*3"},
        {"OOOO", "*", "B", " "}, {"\xBE\xBE", "*", "B_C2", " "}, {"\xBE\xBC\xBC", "*", "B", " "},
        {"H", "*", "B+", " "},   {"HH", "*", "B!", " "},         {throughAllMarks.c_str(), "*", "B", " "},
        {"9HH", "*", "?!", " "}, {"\xBE\x30", "H", "H", " "},    {"0\xBE", "H", "H", " "},
        {"7H", "*", "#", " "},
    };
    for (const auto& [keys, tile, block, oil] : CASES) {
        SCOPED_TRACE(keys);
        BoardGame game(Value::Record{{"blocks", Value::List{"B"}}}, {}, sChance);
        Editor editor(game);
        // If this key were heard, the cell would turn red and rows that expect B in the end would
        // fail.
        editor.handleKeyUp('2'); // nothing while the mode is off
        editor.toggleEditorMode();
        // Key codes above 127 may be negative as a plain char, so the cast keeps \xBE at 190.
        for (const char key : std::string(keys))
            editor.handleKeyUp(static_cast<unsigned char>(key));
        const Value written = *readJson(editor.stringifyLevel());
        EXPECT_EQ(written["tiles"][0].text(), tile);
        EXPECT_EQ(written["blocks"][0].text(), block);
        EXPECT_EQ(written["oils"][0].text(), oil);
    }
}

TEST(EditorKeys, PlacePortalsAndMoveTheCursorRoundTheEdges)
{
    BoardGame game(Value::Record{}, {}, sChance);
    Editor editor(game);
    editor.toggleEditorMode();
    editor.handleKeyUp('U');
    // Left from cell 0 stays in its row and comes out at 8. Up from there goes to the bottom of
    // the same column, 8 + 72 = 80.
    editor.handleKeyUp(37);
    EXPECT_EQ(editor.cursorPos(), 8);
    editor.handleKeyUp(38);
    EXPECT_EQ(editor.cursorPos(), 80);
    // The entry set at 0 was still waiting, so this second press makes 80 its exit.
    editor.handleKeyUp('U');
    EXPECT_TRUE(game.mBoardLogic.isPortalEntry(0) && game.mBoardLogic.isPortalExit(80));
    editor.handleKeyUp('U'); // away with the exit: the entry leads nowhere
    EXPECT_FALSE(game.mBoardLogic.isPortalEntry(0));
    EXPECT_EQ(writeJson((*readJson(editor.stringifyLevel()))["portals"]), R"(["p_en00"])");

    // An entry waits for its exit whatever is removed meanwhile, but not when it is removed itself.
    const auto toggleAt = [&](int position) {
        editor.setCursorPos(position);
        editor.handleKeyUp('U');
    };
    // The entry at 40 waits while the old one at 0 is removed, and 42 becomes its exit. The second
    // press at 50 takes that entry away again, so 51 begins a new pair instead of ending one, and
    // 52 completes it.
    for (const int position : {40, 0, 42, 50, 50, 51, 52})
        toggleAt(position);
    EXPECT_EQ(writeJson((*readJson(editor.stringifyLevel()))["portals"]), R"(["p_en40_p_ex42","p_en51_p_ex52"])");
}

} // namespace
