// Blocks that are shown, with stand-ins for the pictures.
#include "PicturedBoard.h"
#include "game/view/BlitzTexts.h"
#include "game/view/BoardCells.h"

#include <gtest/gtest.h>

namespace {

// The members are built in the order they stand in: the board needs chance, and the cells need the
// board and the juggler. Tests move time by run() and count in finished how often onEnd was
// called.
class Blocks : public testing::Test {
protected:
    // Disposes of the cells while the juggler and the board they were made with still exist.
    ~Blocks() override { cells->dispose(); }
    void run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 1 / 60.0)
            juggler->advanceTime(1 / 60.0);
    }

    GameChance chance;
    Ref<Juggler> juggler = create<Juggler>();
    BoardLogic board = BoardLayout::generateBoard(*readJson(R"({"blocks": ["B", "R", "X", "G_C4", " "]})"), chance);
    Ref<BoardCells> cells = create<BoardCells>(board, BoardScreen{juggler});
    int finished = 0;
    const Callback<> onEnd = [this] { ++finished; };
};

TEST_F(Blocks, TellWhenAStateHasEnded)
{
    Block& block = cells->block(0);
    const auto pop = block.setAnimState(Block::STATE_POP, onEnd);
    ASSERT_TRUE(pop);
    EXPECT_EQ(pop->numFrames(), 6);
    // The six frames are still running at 0.3 seconds and are over by 0.5.
    run(0.3);
    EXPECT_EQ(finished, 0);
    run(0.2);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(block.childAt(0)->visible);

    // The pop has hidden the picture, so the block is shown afresh before its next state.
    block.show(board.mCells[0]);
    block.setAnimState(Block::STATE_PRESS, onEnd); // holds its last picture
    run(1);
    EXPECT_EQ(finished, 1);
    // A state without an animation returns nothing but still calls onEnd, at once; whoever waits
    // for it would otherwise wait for ever.
    EXPECT_FALSE(cells->block(2).setAnimState(Block::STATE_IDLE, onEnd)); // claws have none
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(cells->block(2).getState(), Block::STATE_STATIC);
}

TEST_F(Blocks, MarksShineOnWhileTheyArePressedAndFall)
{
    Block& block = cells->block(0);
    block.show({.mColor = BoardConstants::COLOR_RED, .mMark = Mark::HexBomb});
    // For a marked block these three states give way to STATE_SCORE_MULT. Popping doesn't, as the
    // mark goes with the block.
    for (const auto state : {Block::STATE_PRESS, Block::STATE_RELEASE, Block::STATE_DROP}) {
        block.setAnimState(state);
        EXPECT_EQ(block.getState(), Block::STATE_SCORE_MULT);
    }
    block.setAnimState(Block::STATE_POP);
    EXPECT_EQ(block.getState(), Block::STATE_POP);
}

TEST_F(Blocks, TellWhenTheirTrapHasBurst)
{
    cells->block(3).addCounterPopAnim(onEnd);
    // The burst takes between 1 and 1.2 seconds.
    run(1);
    EXPECT_EQ(finished, 0);
    run(0.2);
    EXPECT_EQ(finished, 1);
}

TEST_F(Blocks, BonusTitlesStrikeOnceTheyHaveLanded)
{
    std::vector<int> strikes;
    const auto handler = create<GameTextHandler>(juggler);
    const auto texts =
        create<BlitzTexts>(handler, BlitzTexts::Strike([&](int fireworks, int) { strikes.push_back(fireworks); }));
    texts->showScoreTitle(BlitzScreen::LEVEL_SCORE);
    texts->showScore(0);
    texts->showScore(1234);
    run(1);
    texts->showScoreTitle(BlitzScreen::TOTAL_SCORE);
    run(1);
    // One strike for each title: none of the fireworks for the level's score, 8 for the total. The
    // score text itself adds no strike.
    EXPECT_EQ(strikes, (std::vector{0, 8}));
    EXPECT_EQ(handler->mTexts[1]->text(), "1,234");
    // The first title has faded out by the time the second has landed.
    EXPECT_EQ(handler->mTexts[0]->alpha, 0);
}

} // namespace
