// The bonus run, and hints.
#include "PicturedBoard.h"
#include "game/view/BlitzLogic.h"
#include "game/view/Hint.h"

#include <gtest/gtest.h>

namespace {

// Completes banner and text at once, so the logic never waits for an animation, and keeps what it
// was told to show. shown starts at -1 to tell "never shown" from a score of 0.
struct SilentScreen : BlitzScreen {
    void showBlitzBanner(Callback<> onComplete) override { onComplete(); }
    void showBlitzText(Callback<> onComplete) override { onComplete(); }
    void showScoreTitle(Title title) override { titles.push_back(title); }
    void showScore(int score) override { shown = score; }
    void showTurnScore(int turn) override { turns = turn; }
    void finishGame() override { isFinished = true; }

    int turns = 0, shown = -1;
    std::vector<int> titles;
    bool isFinished = false;
};

TEST(Blitz, CountsUpToTheFinalScore)
{
    for (const bool skips : {false, true}) {
        SCOPED_TRACE(skips);
        GameChance chance;
        BoardGame game(Value::Record{}, {.mNumTurns = 3}, chance);
        game.settle(chance);
        game.mScoreLogic.mScore = 1234;
        SilentScreen screen;
        const auto blitz = create<BlitzLogic>(game, screen);
        blitz->startBlitz();
        EXPECT_TRUE(blitz->isFiring());
        // The bonus run must come to rest before the count starts, since mBlitzScore is read right
        // after it.
        game.settle(chance);
        blitz->startCountUp();

        // Each of the 3 turns is worth 500. Had the run itself made 600, the final score would be
        // 1234 + 600 + 1500 = 3334 and the count would begin at 1834, without the turns.
        const double final = 1234 + game.mScoreLogic.mBlitzScore + 3 * 500;
        EXPECT_EQ(blitz->getScoreShown(), final - 3 * 500);
        double seconds = 0;
        // The limit of 60 seconds turns a count that never ends into a failure instead of a hang.
        for (; !screen.isFinished && seconds < 60; seconds += 1 / 60.0) {
            if (skips && seconds > 2)
                blitz->doScoreSkip();
            blitz->update(1 / 60.0);
        }
        EXPECT_TRUE(screen.isFinished);
        EXPECT_EQ(blitz->getScoreShown(), final);
        EXPECT_EQ(screen.shown, final);
        if (skips) {
            // Skipping is asked for in every frame from 2 seconds on, and about a dozen frames
            // must be enough to finish.
            EXPECT_LT(seconds, 2.2);
        } else {
            EXPECT_EQ(screen.turns, 3);
            // Each title appears once, in this order; a skipped count isn't held to that.
            EXPECT_EQ(screen.titles, (std::vector<int>{0, 1, 2, 3}));
        }
    }
}

TEST(Blitz, EndsAtOnceWithoutTurns)
{
    GameChance chance;
    BoardGame unlimited(Value::Record{}, {}, chance);
    unlimited.settle(chance);
    SilentScreen screen;
    // No update() follows: with no limit on turns there are none to spend, so startBlitz() itself
    // has to finish the game.
    create<BlitzLogic>(unlimited, screen)->startBlitz();
    EXPECT_TRUE(screen.isFinished);
    EXPECT_EQ(unlimited.mScoreLogic.mPreBlitzScore, -1);
}

Ref<BoardCells> cellsOf(const BoardGame& game)
{
    // This Juggler is never advanced, so no animation moves on by itself.
    return create<BoardCells>(game.mBoardLogic, BoardScreen{create<Juggler>()});
}

TEST(Hints, PulseAfterAWhileAndPointAtCells)
{
    PicturedGame game(Picture::read(R"(
   B   P
 R   R   R
   R   X  )")[0]);
    const auto cells = cellsOf(game);
    const auto hint = create<Hint>(game, *cells);
    // The three seconds here are enough for the hint, yet it can't be seen until an update() with
    // a free board and no callout.
    for (int i = 0; i < 3; ++i)
        hint->update(1, true, false);
    hint->update(60, false, false); // the board is busy: time stands still
    EXPECT_TRUE(hint->hintBlocks().empty());
    hint->update(1, true, true); // not over a callout
    EXPECT_TRUE(hint->hintBlocks().empty());
    // No time is added, which shows that the hint was due already and the calls between only held
    // it back.
    hint->update(0, true, false);
    // The path runs from 0 down to 10 and up again to 2; the third cell of that row, 4, isn't
    // reached.
    EXPECT_EQ(hint->hintBlocks(), (CellList{0, 10, 2}));
    hint->resetHintBlocks();
    // The picture has one claw and no egg, oil or other thing to point at.
    EXPECT_TRUE(hint->getClawRect());
    EXPECT_FALSE(hint->getClawRect(1) || hint->getEggRect() || hint->getOilRect() || hint->getDestroyableRect());
}

// No single path takes all of a group that branches, so the hand draws only the longest in it.
TEST(Hints, TheHandsMatchCanAlwaysBeDrawn)
{
    PicturedGame game(Picture::read(R"(
   B   P
 B   R   G
   G   B
 P   R   P
   R   R
 P   G   B )")[0]); // 11 in the middle of 2, 19 and 21
    const auto cells = cellsOf(game);
    const auto hint = create<Hint>(game, *cells);
    // While no hand is shown every match is allowed, even an empty one.
    EXPECT_TRUE(hint->checkMatchedCursorBlocks({}));
    ASSERT_TRUE(hint->showCursorMatch(2));
    EXPECT_FALSE(hint->checkMatchedCursorBlocks({2, 11}));
    int accepted = 0;
    for (const CellList& path : {CellList{2, 11, 19}, CellList{2, 11, 21}, CellList{19, 11, 21}})
        accepted += hint->checkMatchedCursorBlocks(path) ? 1 : 0;
    // The three paths join two ends each through 11. Which one the hand draws is left open, but it
    // must be exactly one.
    EXPECT_EQ(accepted, 1);
    // With a callout still up the hand's match stays binding.
    hint->update(0, false, true);
    EXPECT_FALSE(hint->checkMatchedCursorBlocks({}));
    hint->update(0, false, false); // the text that came with the hand has gone
    EXPECT_TRUE(hint->checkMatchedCursorBlocks({}));
}

} // namespace
