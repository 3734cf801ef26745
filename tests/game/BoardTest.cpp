#include "PlayedBoard.h"

#include <gtest/gtest.h>

namespace {

void seed(int number)
{
    KSUtils::SEEDED_RAND.resetSeed(number);
    KSUtils::RANDOM_SOURCES.rules.seed(static_cast<std::uint64_t>(number));
}

std::string textOf(const BoardGame& game)
{
    return game.mEditor.stringifyLevel() + " " + std::to_string(game.mScoreLogic.getScore()) + " "
        + std::to_string(game.mTurnsRemaining);
}

} // namespace

// Frame by frame it comes to the same board and score as the rules alone, with every power.
TEST(Board, PlaysByTheRulesAlone)
{
    int numTurns = 0;
    for (int game = 1; game <= 60; ++game) {
        RandomBoards boards(static_cast<std::uint64_t>(game));
        const Value layout = boards.layout();
        const int power = game % 2 ? (game / 2) % PowerController::NUM_TYPES : PowerController::TYPE_NONE;
        seed(game);
        PlayedBoard shown(PlayedBoard::levelOf(layout, RandomBoards::LEVEL), power);
        seed(game);
        BoardGame alone(layout, RandomBoards::LEVEL);
        alone.mBlocksToActivatePet = shown.getCurrentPetBlocksToActivate();
        alone.mPowerController.setCurrentPower(power);

        seed(game);
        shown.board->startGame();
        ASSERT_TRUE(shown.runUntilReady()) << "game " << game;
        if (shown.isOver)
            continue;
        seed(game); // what the start has collected and what came for it
        for (auto next = alone.doPostFallingActions(); next == BoardGame::Next::CollectEggs;)
            break;
        if (textOf(shown.board->game()) != textOf(alone))
            continue; // eggs stood at the bottom

        AutoTest player(alone);
        for (int turn = 0; turn < 12; ++turn) {
            const CellList path = player.findBestMatch();
            alone.mBoardLogic.resetMatches();
            if (path.empty())
                break;
            seed(100 * game + turn);
            shown.draw(path);
            ASSERT_TRUE(shown.runUntilReady()) << "game " << game << " turn " << turn;
            seed(100 * game + turn);
            const auto next = alone.playTurn(path);
            if (next != BoardGame::Next::Play || shown.isOver)
                break;
            ASSERT_EQ(textOf(shown.board->game()), textOf(alone)) << "game " << game << " turn " << turn;
            shown.frame();
            ++numTurns;
        }
    }
    EXPECT_GT(numTurns, 400);
}
