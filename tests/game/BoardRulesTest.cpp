// The rules on small boards: before, the match, after. See PicturedBoard.h for how to read them.
//
// In the middle picture 1 to 9 are the match in its order; a to i are the same with a hex bomb on the cell, and * is a
// bomb elsewhere. New blocks are yellow.
#include "PicturedBoard.h"

#include <gtest/gtest.h>

namespace {

struct Case {
    const char* what;
    const char* pictures;
    Options options = {};
};
// GoogleTest finds this by its name and argument types, so a failing case is told by its rule.
void PrintTo(const Case& each, std::ostream* out) { *out << each.what; }

// Positions count nine to a pair of rows: in these pictures the short row has the odd ones and the
// long row below it the even ones, so the first pair starts with 1, 3 above 0, 2, 4, and the next
// long row starts at 9.
CellList matchOf(const Picture& picture, BoardGame& game)
{
    CellList match;
    // One pass over the board for each place puts the cells into the match in the order of their
    // signs, wherever they lie. In "1   b   3" the b is the second cell and carries a bomb.
    for (char place = 0; place < 9; ++place)
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
            const char sign = picture.at(position);
            if (sign == '*' || (sign >= 'a' && sign <= 'i'))
                game.mBoardLogic.cell(position).mMark = Mark::HexBomb;
            if (sign == '1' + place || sign == 'a' + place)
                match.add(position);
        }
    return match;
}

class BoardRules : public testing::TestWithParam<Case> {};

TEST_P(BoardRules, Match)
{
    const auto pictures = Picture::read(GetParam().pictures);
    ASSERT_EQ(pictures.size(), 3u);
    PicturedGame game(pictures[0], GetParam().options);
    // matchOf() also sets the bombs, so it has to run before the match is played, as it does here
    // as an argument.
    playMatch(game, matchOf(pictures[1], game));
    EXPECT_EQ(pictureOf(game.mBoardLogic).text(), pictures[2].text());
}

// In the first case the match takes 10, 11 and 19. The B at 1 falls two places to 19, the G at 2
// falls one to 11, and yellow blocks fill 1, 10 and 2. In the case with entry 27 and exit 22,
// cells 22 and 31 are emptied. The R on the entry goes through first and falls to 31, the P above
// it follows to 22, and the left column moves down behind them.
const Case FALLS[] = {
    {"blocks fall straight down and new ones follow", R"(
   B   G   |   .   .   |   Y   G
 R   G   P | .   .   . | R   Y   P
   R   B   |   1   .   |   Y   B
 P   R   P | .   2   . | P   G   P
   R   G   |   3   .   |   B   G    )"},
    {"they pass a hole and close every gap", R"(
   O |   . |   O
 B   | .   | Y
   O |   . |   O
 R   | .   | Y
   O |   . |   O
 G   | .   | B
   O |   . |   O
 P   | .   | R
   O |   . |   O
 R   | .   | G
   O |   . |   O
 G   | 1   | P
   O |   . |   O
 G   | .   | R
   O |   . |   O
 H   | .   | H
   O |   . |   O
 G   | 2   | G      )"},
    {"nothing falls past an obstacle; what lies beside it slides in", R"(
   O   B   |   .   .   |   O   Y
 P   O   R | .   .   . | P   O   R
   O   G   |   .   .   |   O   B
 P   R   R | .   1   . | P   G   R  )"},
    {"an egg slides before a berry", R"(
   B   P   |   .   .   |   B   Y
 O   O   O | .   .   . | O   O   O
   G   E   |   .   .   |   G   P
 O   R   O | .   1   . | O   E   O  )"},
    {"a cell that nothing can reach stays empty", R"(
   O   O   |   .   .   |   O   O
 O   O   O | .   .   . | O   O   O
   O   O   |   .   .   |   O   O
 O   R   O | .   1   . | O   .   O  )"},
    {"a portal fills the free cells at and below its exit, the lowest block first",
     R"(
           |           |
 B       O | .       . | Y       O
           |           |
 G       O | .       . | Y       O
           |           |
 P       R | .       1 | B       P
           |           |
 R       R | .       2 | G       R  )",
     {.portals = "p_en27_p_ex22"}},
    {"an exit is fed from above the board when nothing is left over its entry",
     R"(
           |           |
 B       O | 1       . | Y       O
           |           |
 O       R | .       2 | O       Y  )",
     {.portals = "p_en00_p_ex13"}},
    {"nothing comes out of an exit that an obstacle stands on",
     R"(
           |           |
 B       O | .       . | B       O
           |           |
 G       O | .       . | G       O
           |           |
 O       R | .       1 | O       .  )",
     {.portals = "p_en09_p_ex13"}},
    {"a portal without a partner is an ordinary cell",
     R"(
 |   |
 B | . | Y
 |   |
 G | . | B
 |   |
 R | 1 | G )",
     {.portals = "p_en09"}},
};
INSTANTIATE_TEST_SUITE_P(Falls, BoardRules, testing::ValuesIn(FALLS));

// The path over the trapped berry has 4 cells. A counter of 5 keeps 1 and the berry stays; a
// counter of 4 is used up, and the berry goes with the match and leaves its cell to a yellow
// block. In the last case the bomb reaches two counters of 2 that are not in the path. Each keeps
// 1 and still shows as trapped, which it wouldn't if it lost the 3 of the path's length.
const Case SPECIAL_CELLS[] = {
    {"claws and blockers next to the match go with it, others stay", R"(
   #   O   #   |   .   .   .   |   Y   O   Y
 G   R   R   X | .   1   2   . | Y   Y   Y   X
   R   O   O   |   3   .   .   |   Y   O   O
 X   #   O   O | .   .   .   . | G   Y   O   O  )"},
    {"a hex bomb takes its neighbours, and a bomb among them theirs", R"(
   B   B   |   *   .   |   Y   Y
 R   R   B | 1   b   . | Y   Y   B
   R   P   |   3   .   |   Y   Y
 P   P   P | .   .   . | P   Y   P  )"},
    {"a counter loses the length of the path and stays while something is left",
     R"(
   B   B   |   .   .   |   Y   B
 R   r   R | 1   3   4 | Y   r   Y
   R   B   |   2   .   |   B   B    )",
     {.counter = 5}},
    {"a counter that is used up lets its berry go",
     R"(
   B   B   |   .   .   |   Y   B
 R   r   R | 1   3   4 | Y   Y   Y
   R   B   |   2   .   |   B   B    )",
     {.counter = 4}},
    {"a trapped claw stays like a trapped berry",
     R"(
   x   B   |   .   .   |   x   B
 R   R   R | 1   2   3 | Y   Y   Y )",
     {.counter = 5}},
    {"a counter that only a bomb hits loses one",
     R"(
   b   B   |   .   .   |   b   Y
 R   R   R | 1   b   3 | Y   Y   Y
   G   g   |   .   .   |   Y   g    )",
     {.counter = 2}},
};
INSTANTIATE_TEST_SUITE_P(SpecialCells, BoardRules, testing::ValuesIn(SPECIAL_CELLS));

// An exit whose blocks slide back over its entry would feed it for ever.
TEST(BoardFalls, EndWhenBlocksGoRoundThroughPortals)
{
    PicturedGame game(Picture::read(R"(
   O
 O
   B
 R
   G
 O    )")[0],
                      {.portals = "p_en09_p_ex10"});
    // The exit at 10 lies beside the entry at 9 and slightly above it, so what comes out can slide
    // straight back in.
    game.playTurn({9}, sChance);
    EXPECT_TRUE(game.hasGoneRound());
    // Going round ends the game like a board without moves, so a level can't be played on in this
    // state.
    EXPECT_EQ(game.outcome(), BoardGame::Outcome::NoMovePossible);
}

TEST(BoardFalls, NewBlocksOfTheTopRowBecomeEggsWhileThereAreSome)
{
    const Picture board = Picture::read(R"(
   R   R   |
 B   H   R |
   B   B   |
 B   R   B |)")[0];
    Value layout = layoutOf(board, {});
    // Set by hand on the layout: column 3 gets no eggs.
    layout.set("eggsclude_cols", Value::List{3});
    BoardGame game(layout, {.mEggsTotal = 9, .mEggsMaxOnBoard = 2}, sChance);
    game.settle(sChance);
    // Of the five new blocks, 1 and 4 become eggs, which reaches the limit of 2, and 0 stays
    // yellow. 3 is in the excluded column and 11 is too low. The path mixes colours, which
    // playMatch() doesn't mind here.
    playMatch(game, {3, 11, 4, 1, 0}); // the cell under the hole is below the top row
    EXPECT_EQ(pictureOf(game.mBoardLogic).text(),
              Picture::read(R"(
   E   Y   |
 Y   H   E |
   B   B   |
 B   Y   B |)")[0]
                  .text());
    EXPECT_EQ(game.getEggCount(true), 2);
    // No egg has been collected, so the total still stands at 9.
    EXPECT_EQ(game.getEggCount(false), 9);
}

TEST(SpecialCells, EggsAreCollectedAtTheBottomOfTheirColumn)
{
    PicturedGame game(Picture::read(R"(
   E   B   E   |
 E   E   B   E |
   E   E   B   |
 B   I   H   E |)")[0],
                      {.portals = "p_en15_p_ex05"});
    EXPECT_EQ(game.mBoardLogic.checkRemoveEgg(), (CellList{10, 2, 12}));
}

TEST(SpecialCells, OneClawSpreadsAfterATurnThatTookNone)
{
    const auto board = Picture::read(R"(
   O   O   B
 X   B   r   B
   R   O   B
 R   R   O   O )")[0];
    PicturedGame game(board);
    game.playTurn({9, 10, 11}, sChance); // next to the claw
    EXPECT_EQ(game.getObjectiveCount(Goal::Crabs), 0);
    // The first game has lost its claw, so the same picture is set up again. This match lies on
    // the right, away from the claw at 0.
    PicturedGame other(board);
    Step step;
    // Advances only to the first step that changes a cell, as later falls would blur where the new
    // claw appeared.
    for (other.playPath({6, 5, 14}); other.advance(step, sChance) && step.changes.empty();)
        ;
    ASSERT_EQ(step.changes.size(), 1u);
    EXPECT_EQ(step.changes[0].reason, Change::Spread);
    EXPECT_EQ(step.changes[0].from, 0);
    // The claw at 0 touches 1, 9 and 10, but 1 is an obstacle, and chance picks between the other
    // two.
    EXPECT_TRUE(step.changes[0].position == 9 || step.changes[0].position == 10);
    EXPECT_EQ(other.getObjectiveCount(Goal::Crabs), 2);
}

TEST(SpecialCells, OilLosesALayerWithEachMatchThroughIt)
{
    PicturedGame game(Picture::read(R"(
   B   X
 R   R   R )")[0]);
    // In all 2 + 1 + 3 layers. The match wears one off 0 and one off 2, which leaves 1 + 0 + 3 =
    // 4. Cell 4 is in the match as well but has no oil to lose.
    game.mBoardLogic.mOils[0] = 2;
    game.mBoardLogic.mOils[2] = 1;
    game.mBoardLogic.mOils[3] = 3; // under the claw: not worn by this
    EXPECT_EQ(game.getObjectiveCount(Goal::Oil), 6);
    playMatch(game, {0, 2, 4});
    EXPECT_EQ(game.getObjectiveCount(Goal::Oil), 4);
    EXPECT_EQ(game.mBoardLogic.mOils[3], 3);
}

// Whatever marks a berry stays on it, whatever its colour.
TEST(SpecialCells, MarksStayWhereTheBoardIsRecoloured)
{
    PicturedGame game(Picture::read("\n   B\n R   R")[0]);
    game.mBoardLogic.cell(0).mMark = Mark::HexBomb;
    // The red berry with the bomb is recoloured along with the others: a new colour, the same
    // mark.
    EXPECT_EQ(game.mBoardLogic.ensureMatch(3, sChance), BoardLogic::Moves::Recoloured);
    EXPECT_EQ(game.mBoardLogic.cell(0), (Cell{.mColor = BoardConstants::COLOR_YELLOW, .mMark = Mark::HexBomb}));
}

// newBlocks is the colour that recolouring draws; '-' stands for a level without weights.
struct MovesCase {
    const char* board;
    BoardLogic::Moves moves;
    char newBlocks = 'Y';
};

TEST(Moves, AreFoundOrMadeByNewColoursOrImpossible)
{
    using Moves = BoardLogic::Moves;
    // A trapped berry keeps its colour. With a red one on the board, red new blocks make a match
    // of 3 and yellow ones can't, so the same picture appears with both results.
    const MovesCase CASES[] = {
        {"\n   r\n R   R", Moves::Found}, // through a trapped one
        {"\n   r\n r   r", Moves::Found},
        {"\n   B\n R   R", Moves::Recoloured},
        {"\n   B\n R   R", Moves::Recoloured, '-'}, // without weights: all blue
        {"\n   r\n R   B", Moves::Recoloured, 'R'},
        {"\n   r\n R   B", Moves::Impossible}, // the trapped one keeps its red
        {"\n   O\n R   R", Moves::Impossible},
        {"\n   R\n R   X", Moves::Impossible},
        {"\n   O\n O   O", Moves::Impossible},
    };
    for (const auto& [text, moves, newBlocks] : CASES) {
        SCOPED_TRACE(text);
        const Picture board = Picture::read(text)[0];
        PicturedGame game(board, {.newBlocks = newBlocks});
        EXPECT_EQ(game.mBoardLogic.ensureMatch(3, sChance), moves);
        // A recoloured board must hold a match at once, or asking again would recolour it without
        // end. With any other result the board has to stay as it was.
        if (moves == Moves::Recoloured)
            EXPECT_EQ(game.mBoardLogic.ensureMatch(3, sChance), Moves::Found);
        else
            EXPECT_EQ(pictureOf(game.mBoardLogic).text(), board.text()) << "the search changes nothing";
    }
}

TEST(Moves, AreSoughtAtEverySecondCell)
{
    PicturedGame game(Picture::read(R"(
   G   P
 B   B   B
   P   G
 P   R   P
   R   R
 G   B   G )")[0]); // cells 11, 19 and 21
    EXPECT_EQ(game.mBoardLogic.findMatch(0, 3), CellList());
    // The first argument is where the search starts, and it goes on in steps of two. The only
    // group has odd positions, so a start at 0 passes it by. What comes back is the group and not
    // a path: 21 and 19 don't touch.
    EXPECT_EQ(game.mBoardLogic.findMatch(1, 3), (CellList{11, 21, 19}));
}

TEST(Score, GrowsWithTheLengthOfTheMatchAndItsMarks)
{
    struct {
        CellList path;
        std::vector<int> multipliers; // marked cells
        double score;
    } const CASES[] = {{{0, 1, 2}, {}, 60},
                       {{0, 1, 2, 3}, {}, 100},
                       {{0, 1, 2, 3}, {1}, 400},
                       {{0, 1, 2, 3}, {1, 2}, 600},
                       {{3, 4, 5, 6}, {1, 2}, 100}};
    for (const auto& [path, multipliers, score] : CASES) {
        PicturedGame game(Picture::read(R"(
   B   B   B
 B   B   B   B )")[0]);
        for (const int position : multipliers)
            game.mBoardLogic.cell(position).mMark = Mark::ScoreMult;
        playMatch(game, path);
        EXPECT_EQ(game.mScoreLogic.mScore, score);
    }
}

// A power that is armed at the win goes off in the bonus run: all that it takes pops and counts.
TEST(BonusRun, SpendsEveryTurnAndAnArmedPower)
{
    for (int power = 0; power < PowerController::NUM_TYPES; ++power) {
        SCOPED_TRACE(power);
        BoardGame game(Value::Record{}, {.mNumTurns = 3}, sChance);
        game.settle(sChance);
        game.mScoreLogic.mScore = 1234;
        game.mPowerController.mCurrentPower = power;
        // Armed before startBlitz(), so that the power is still waiting when the bonus run begins.
        game.mPowerController.activatePower();
        game.startBlitz();
        std::size_t popped = 0;
        Step step;
        // before is copied again after each step, so each comparison covers that one step.
        for (BoardLogic before = game.mBoardLogic; game.advance(step, sChance); before = game.mBoardLogic) {
            popped += step.pops.size();
            CellList gone;
            for (const Pop& pop : step.pops)
                gone.add(pop.position);
            // Steps with falls are left out, as cells change their places there. In the others,
            // exactly the popped cells must be newly removed: nothing may vanish without its pop,
            // or pop and stay.
            for (int position = 0; position < BoardLogic::NUM_BLOCKS && step.falls.empty(); ++position)
                EXPECT_EQ(game.mBoardLogic.cell(position).mRemove && !before.cell(position).mRemove,
                          gone.contains(position));
        }
        EXPECT_FALSE(game.mPowerController.isActive());
        EXPECT_EQ(game.mTurnsRemaining, 0);
        // Each popped block is worth at least 50.
        EXPECT_GE(game.mScoreLogic.mBlitzScore, static_cast<double>(popped) * 50);
        // The score from before the run, what the run made, and 500 for each of the 3 turns. The
        // power must add nothing outside of mBlitzScore.
        EXPECT_EQ(game.mScoreLogic.mScore, 1234 + game.mScoreLogic.mBlitzScore + 3 * 500);
    }
}

} // namespace
