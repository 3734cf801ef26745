// The cells that the pets' powers take: 1, 2, 3 ... is the path, A, B, C ... what the power adds, in its order. Small
// letters are obstacles, holes and eggs; all other cells are blue.
#include "PicturedBoard.h"

#include <gtest/gtest.h>

namespace {

using P = PowerController;

// One row of pictures side by side, with the powers that belong to them.
struct Row {
    // Matched to the pictures from left to right, so there must not be more types than pictures.
    std::vector<int> types; // one a picture
    const char* pictures;
};

TEST(Powers, TakeCellsAroundThePathsEnd)
{
    // Each picture is both the board and the expected result. In the third one the path ends in
    // column 0, where the smallest bomb finds just one cell to take, the A above the end. In the
    // first picture of the lines, the power passes over o, h and e without taking them and takes A
    // beyond them.
    const Row ROWS[] = {
        {{P::TYPE_BOMB_0 + 2, P::TYPE_BOMB_0 + 1, P::TYPE_BOMB_0}, R"(
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   .   .   . | A   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   D   1   . | 3   .   .   .   .
   .   .   .   .   |   .   A   2   .   |   2   .   .   .
 .   .   G   .   . | .   .   3   .   . | .   1   .   .   .
   .   F   H   .   |   .   B   E   .   |   .   .   .   .
 .   .   B   .   . | .   .   C   .   . | .   .   .   .   .
   .   A   C   .   |   .   .   .   .   |   .   .   .   .
 .   .   3   .   . | .   .   .   .   . | .   .   .   .   .
   .   D   E   .   |   .   .   .   .   |   .   .   .   .
 .   .   2   .   . | .   .   .   .   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   1   .   . | .   .   .   .   . | .   .   .   .   .)"},
        {{P::TYPE_PAINTER_0 + 2, P::TYPE_PAINTER_0 + 1, P::TYPE_PAINTER_0}, R"(
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   K   .   . | .   .   .   .   . | .   .   .   .   .
   .   J   L   .   |   .   .   .   .   |   .   .   .   .
 .   .   H   .   . | .   I   .   .   . | .   1   .   .   .
   .   G   I   .   |   H   F   .   .   |   .   2   A   .
 .   .   E   .   . | .   E   C   .   . | .   .   3   D   .
   .   D   F   .   |   G   B   .   .   |   .   .   B   .
 .   .   B   .   . | .   D   3   .   . | .   .   C   E   .
   .   A   C   .   |   .   A   2   .   |   .   .   F   .
 .   .   3   .   . | .   .   .   1   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   2   .   . | .   .   .   .   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   1   .   . | .   .   .   .   . | .   .   .   .   .)"},
        {{P::TYPE_LINE_0 + 2, P::TYPE_LINE_0 + 1, P::TYPE_LINE_0}, R"(
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   A   .   . | .   .   .   .   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   e   .   . | .   1   .   .   . | .   .   .   .   .
   .   .   .   .   |   .   2   .   .   |   C   .   .   .
 .   .   h   .   . | .   .   3   .   . | .   B   .   .   .
   .   .   .   .   |   .   .   A   .   |   .   A   .   .
 .   .   o   .   . | .   .   .   B   . | .   .   3   .   .
   .   .   .   .   |   .   .   .   C   |   .   .   2   .
 .   .   3   .   . | .   .   .   .   D | .   .   .   1   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   2   .   . | .   .   .   .   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   1   .   . | .   .   .   .   . | .   .   .   .   .)"},
        {{P::TYPE_CROSS_0 + 1, P::TYPE_VERTICAL_0 + 1, P::TYPE_COLOR_REMOVE_0 + 1}, R"(
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   C   .   . | .   .   .   .   .
   .   .   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   1   A   .   . | .   .   .   .   .
   .   J   .   .   |   .   2   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   3   .   . | .   .   D   .   .
   B   I   F   .   |   .   .   .   .   |   .   E   F   .
 .   A   E   .   . | .   .   B   .   . | .   .   A   .   .
   .   3   .   .   |   .   .   .   .   |   .   B   C   .
 .   C   G   .   . | .   .   D   .   . | .   .   3   .   .
   D   2   H   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   E   .   . | .   .   2   .   .
   .   1   .   .   |   .   .   .   .   |   .   .   .   .
 .   .   .   .   . | .   .   F   .   . | .   .   1   .   .)"},
    };
    for (const auto& [types, text] : ROWS) {
        const auto pictures = Picture::read(text);
        for (std::size_t i = 0; i < types.size(); ++i) {
            SCOPED_TRACE("power " + std::to_string(types[i]));
            // Only this copy is turned into a layout; the picture itself is kept for the path and
            // for the comparison.
            Picture board = pictures[i];
            CellList path;
            // Small letters become capitals, since layoutOf would read them as trapped berries: e
            // turns into the block code E. Dots, digits and expected letters all become blue, so
            // the board gives no hint of the answer. Blanks stay, as they lie outside the field.
            for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
                if (char& cell = board.at(position / 9, position % 9); cell >= 'a')
                    cell = static_cast<char>(cell - 'a' + 'A');
                else if (cell != ' ')
                    cell = 'B';
            // Searching for the digits in rising order puts the cells into the path as they are
            // drawn, which matters because the powers start from its end and follow its direction.
            // Digits that a picture lacks add nothing.
            for (char sign = '1'; sign <= '9'; ++sign)
                for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
                    if (pictures[i].at(position) == sign)
                        path.add(position);

            // PicturedGame puts the pictured cells back after settling, so the positions in the
            // path still fit.
            PicturedGame game(board);
            // Sets the type directly, so no pet has to be charged, and the next line asks for the
            // cells without playing a turn.
            game.mPowerController.mCurrentPower = types[i];
            const CellList taken = game.mPowerController.getBlocksForPower(game.mBoardLogic, path);
            // Draws the answer over the picture. A taken cell gets the letter of its place in the
            // list, 0 giving A and 3 giving D, and an expected letter that wasn't taken becomes a
            // dot.
            Picture result = pictures[i];
            for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
                if (char& cell = result.at(position / 9, position % 9); taken.contains(position))
                    cell = static_cast<char>('A' + taken.indexOf(position));
                else if (cell >= 'A' && cell <= 'Z')
                    cell = '.';
            // Comparing whole pictures checks the cells and their order at once, and a failure
            // prints both boards.
            EXPECT_EQ(result.text(), pictures[i].text());
        }
    }
}

} // namespace
