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
void PrintTo(const Case& each, std::ostream* out) { *out << each.what; }

CellList matchOf(const Picture& picture, BoardGame& game)
{
    CellList match;
    for (char place = 0; place < 9; ++place)
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
            const char sign = picture.at(position);
            if (sign == '*' || (sign >= 'a' && sign <= 'i'))
                game.mCells->block(position).mHexBomb = true;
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
    game.mBoardLogic.addToMatchArray(matchOf(pictures[1], game));
    game.playMatch(game.mBoardLogic.mMatches, true);
    EXPECT_EQ(pictureOf(game).text(), pictures[2].text());
}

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
TEST(BoardFalls, WhatFallsWhereAMatchWasIsStillThere)
{
    PicturedGame game(Picture::read("\n\n E\n\n B\n\n B\n\n B\n\n G")[0]);
    for (const int position : {9, 18, 27})
        game.mBoardLogic.addBlockToMatchArray(position);
    game.doMatch(game.mBoardLogic.mMatches, true);
    EXPECT_EQ(game.getEggCount(true), 1);
    EXPECT_TRUE(game.doBlocksFinishedRemoveAnimations());
    EXPECT_EQ(game.mCells->block(27).mColor, BoardConstants::COLOR_EGG);
    EXPECT_EQ(game.getEggCount(true), 1) << "the level would be won";
}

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
    game.mBoardLogic.addToMatchArray({9});
    game.playMatch(game.mBoardLogic.mMatches, true);
    EXPECT_TRUE(game.mWentRound);
    EXPECT_EQ(game.doPostFallingActions(), BoardGame::Next::NoMovePossible);
}

TEST(BoardFalls, NewBlocksOfTheTopRowBecomeEggsWhileThereAreSome)
{
    const Picture board = Picture::read(R"(
   R   R   |
 B   H   R |
   B   B   |
 B   R   B |)")[0];
    PicturedGame game(board, {.level = {.mEggsTotal = 9, .mEggsMaxOnBoard = 2}});
    game.mBoardLogic.mEggExcludedCols = {3};
    game.mBoardLogic.addToMatchArray({3, 11, 4, 1, 0}); // the cell under the hole is below the top row
    game.playMatch(game.mBoardLogic.mMatches, true);
    EXPECT_EQ(pictureOf(game).text(),
              Picture::read(R"(
   E   Y   |
 Y   H   E |
   B   B   |
 B   Y   B |)")[0]
                  .text());
    EXPECT_EQ(game.mBoardLogic.mEggsGenerated, 2);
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
   O   O
 X   B   r
   R   O
 R   R   O )")[0];
    PicturedGame game(board);
    ASSERT_EQ(game.doPostFallingActions(), BoardGame::Next::SpreadPollution);
    EXPECT_EQ(game.mSpread.claw, 0);
    EXPECT_TRUE(game.mSpread.target == 9 || game.mSpread.target == 10);
    game.finishPollution();
    EXPECT_EQ(game.getSpiderCount(), 2);

    PicturedGame other(board);
    other.mBoardLogic.addToMatchArray({9, 10, 11}); // 9 and 10 lie next to the claw
    other.playMatch(other.mBoardLogic.mMatches, true);
    EXPECT_EQ(other.getSpiderCount(), 0);
    EXPECT_FALSE(other.mBoardLogic.mPollutionSpreadAllowed);
}

TEST(SpecialCells, OilLosesALayerWithEachMatchThroughIt)
{
    PicturedGame game(Picture::read(R"(
   B   X
 R   R   R )")[0]);
    game.mEditor.parseOil("*2", 0);
    game.mEditor.parseOil("*", 2);
    game.mEditor.parseOil("*3", 3); // under the claw: not worn by this
    EXPECT_EQ(game.getOilCount(), 6);
    game.mBoardLogic.addToMatchArray({0, 2, 4});
    game.doMatch(game.mBoardLogic.mMatches, true);
    EXPECT_EQ(game.getOilCount(), 4); // while they pop
    EXPECT_FALSE(game.mCells->oil(0).isActive());
    EXPECT_TRUE(game.reduceOil(0) && game.reduceOil(2));
    EXPECT_FALSE(game.reduceOil(3));
    EXPECT_EQ(game.getOilCount(), 4);
    EXPECT_TRUE(game.mCells->oil(0).isActive());
}

struct MovesCase {
    const char* board;
    BoardLogic::Moves moves;
    char newBlocks = 'Y';
};

TEST(Moves, AreFoundOrMadeByNewColoursOrImpossible)
{
    using Moves = BoardLogic::Moves;
    const MovesCase CASES[] = {
        {"\n   r\n R   R", Moves::Found}, // through a trapped one
        {"\n   r\n r   r", Moves::Found},
        {"\n   B\n R   R", Moves::Recolour},
        {"\n   B\n R   R", Moves::Recolour, '-'}, // without weights: all blue
        {"\n   r\n R   B", Moves::Recolour, 'R'},
        {"\n   r\n R   B", Moves::Impossible}, // the trapped one keeps its red
        {"\n   O\n R   R", Moves::Impossible},
        {"\n   R\n R   X", Moves::Impossible},
        {"\n   O\n O   O", Moves::Impossible},
    };
    for (const auto& [text, moves, newBlocks] : CASES) {
        SCOPED_TRACE(text);
        const Picture board = Picture::read(text)[0];
        PicturedGame game(board, {.newBlocks = newBlocks});
        EXPECT_EQ(game.mBoardLogic.ensureMatch(3), moves);
        EXPECT_EQ(pictureOf(game).text(), board.text()) << "the search changes nothing";
        if (moves == Moves::Recolour) {
            game.recolour();
            EXPECT_EQ(game.mBoardLogic.ensureMatch(3), Moves::Found);
        }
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
    EXPECT_EQ(game.mBoardLogic.findMatch(0, 3), nullptr);
    ASSERT_NE(game.mBoardLogic.findMatch(1, 3), nullptr);
    EXPECT_EQ(game.mBoardLogic.mMatches, (CellList{11, 21, 19}));
}

TEST(Score, GrowsWithTheLengthOfTheMatchAndItsMarks)
{
    PicturedGame game(Picture::read(R"(
   B   B   B
 B   B   B   B )")[0]);
    const auto scoreOf = [&](const CellList& cells) {
        const double before = game.mScoreLogic.getScore();
        game.mScoreLogic.doScoreMatch(cells, game.mBoardLogic.getScoreMultiplier(cells));
        return game.mScoreLogic.getScore() - before;
    };
    EXPECT_EQ(scoreOf({0, 1, 2}), 60);
    EXPECT_EQ(scoreOf({0, 1, 2, 3}), 100);
    game.mCells->block(1).mScoreMult = true;
    EXPECT_EQ(scoreOf({0, 1, 2, 3}), 400);
    game.mCells->block(2).mScoreMult = true;
    EXPECT_EQ(scoreOf({0, 1, 2, 3}), 600);
    EXPECT_EQ(scoreOf({3, 4, 5, 6}), 100);
    game.mScoreLogic.setTurnsRemainLevelFinished(4);
    game.mScoreLogic.setPreBlitzScore();
    game.mIsBlitzMode = true;
    EXPECT_EQ(scoreOf({0, 3, 4, 5, 6}), 250);
    game.mScoreLogic.setFinalLevelScore();
    EXPECT_EQ(game.mScoreLogic.getScore(), 1260 + 250 + 4 * 500);
}

} // namespace
