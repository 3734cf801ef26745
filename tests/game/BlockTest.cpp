// Blocks that are shown, with stand-ins for the pictures.
#include "PicturedBoard.h"
#include "game/core/AssetPictures.h"
#include "game/core/BlitzTexts.h"

#include <gtest/gtest.h>

namespace {

constexpr double FPS = 15;

class Blocks : public testing::Test {
protected:
    void run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 1 / 60.0)
            juggler->advanceTime(1 / 60.0);
    }

    AssetPictures pictures;
    Ref<Juggler> juggler = create<Juggler>();
    std::vector<int> finished, burst; // cells
    BoardGame game{*readJson(R"({"blocks": ["B", "R", "X", "G_C4", " "]})"),
                   {},
                   {.pictures = &pictures,
                    .juggler = juggler,
                    .blockFinishedAnimating = [this](Block* block) { finished.push_back(block->mPos); },
                    .doBlockFinishedRemoveAnimation = [this](int position) { burst.push_back(position); }}};
};

TEST_F(Blocks, TellWhenAStateHasEnded)
{
    run(1); // what they show at first ends, too
    finished.clear();
    Block& block = game.mCells->block(0);
    const auto pop = block.setAnimState(Block::STATE_POP, FPS, 0, BoardConstants::COLOR_BLUE);
    ASSERT_TRUE(pop);
    EXPECT_EQ(pop->numFrames(), 6);
    run(0.3);
    EXPECT_TRUE(finished.empty());
    run(0.2);
    EXPECT_EQ(finished, std::vector{0});
    EXPECT_EQ(Block::getStateGoto(block.mState), Block::GOTO_STATE_INVISIBLE);

    block.setAnimState(Block::STATE_PRESS, FPS, 0, BoardConstants::COLOR_BLUE); // holds its last picture
    run(1);
    EXPECT_EQ(finished.size(), 1u);
    EXPECT_FALSE(block.setAnimState(Block::STATE_IDLE, FPS, 0, BoardConstants::COLOR_POLLUTION)); // claws have none
}

TEST_F(Blocks, TakeADelayedColourOnlyWhenItStarts)
{
    Block& block = game.mCells->block(0);
    EXPECT_FALSE(block.setAnimState(Block::STATE_SWAP_COLOR, FPS, 0.2, BoardConstants::COLOR_RED));
    EXPECT_FALSE(block.setAnimState(Block::STATE_NO_MOVES, FPS, 0.5, BoardConstants::COLOR_GREEN));
    EXPECT_EQ(block.mColor, BoardConstants::COLOR_BLUE);
    EXPECT_EQ(block.mNextState, Block::STATE_NO_MOVES);
    EXPECT_EQ(block.mNextStateColor, BoardConstants::COLOR_GREEN);
}

TEST_F(Blocks, ExchangeAllThatBelongsToTheContent)
{
    Block &full = game.mCells->block(1), &empty = game.mCells->block(4);
    full.mHexBomb = full.mResolveViaPortal = true;
    Block::swapBlocks(full, empty);
    EXPECT_TRUE(full.mRemove && !full.mHexBomb && !full.mResolveViaPortal && !full.childAt(0)->visible);
    EXPECT_TRUE(!empty.mRemove && empty.mHexBomb && empty.mResolveViaPortal && empty.childAt(0)->visible);
    EXPECT_EQ(empty.mColor, BoardConstants::COLOR_RED);
    EXPECT_EQ(empty.mState, Block::STATE_HEX_BOMB);
}

TEST_F(Blocks, TellWhenTheirTrapHasBurst)
{
    game.mCells->block(3).addCounterPopAnim();
    run(1);
    EXPECT_TRUE(burst.empty());
    run(0.2);
    EXPECT_EQ(burst, std::vector{3});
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
    EXPECT_EQ(strikes, (std::vector{0, 8}));
    EXPECT_EQ(handler->mTexts[1]->text(), "1,234");
    EXPECT_EQ(handler->mTexts[0]->alpha, 0);
}

} // namespace
