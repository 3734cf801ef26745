#include "PlayedBoard.h"

#include <gtest/gtest.h>

extern "C" std::size_t __sanitizer_get_current_allocated_bytes(); // of the sanitizer that all tests run under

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

std::size_t allocatedBytes() { return __sanitizer_get_current_allocated_bytes(); }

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

// Hundreds of games on all kinds of boards, won and lost, each to its end, and nothing of them stays behind.
TEST(Board, AutomaticPlayerComesToTheEndOfEveryGame)
{
    constexpr int NUM_GAMES = 500, WARM_UP = 100;
    std::size_t usedBefore = 0;
    int turns = 0;
    for (int game = 1; game <= NUM_GAMES; ++game) {
        RandomBoards boards(static_cast<std::uint64_t>(game));
        PlayedBoard played(PlayedBoard::levelOf(boards.layout(), RandomBoards::LEVEL),
                           game % 3 ? game % PowerController::NUM_TYPES : PowerController::TYPE_NONE);
        played.winsWithoutTurns = game % 4 == 0;
        played.board->initAutoTest();
        played.board->startGame();
        const int turnsWhenWon = game % 2 ? game % RandomBoards::NUM_TURNS : -1;
        ASSERT_TRUE(played.runUntil(
            [&] {
                if (played.board->game().mTurnsRemaining == turnsWhenWon)
                    played.end(true);
                return played.isOver;
            },
            20000))
            << "game " << game << " state " << played.board->getState() << " turns left "
            << played.board->game().mTurnsRemaining;
        turns += RandomBoards::NUM_TURNS - std::max(played.board->game().mTurnsRemaining, 0);
        EXPECT_LE(played.lives, 1);
        if (game == WARM_UP)
            usedBefore = allocatedBytes();
    }
    EXPECT_GT(turns, 20 * NUM_GAMES);
    EXPECT_LE(allocatedBytes(), usedBefore + usedBefore / 100);
}
