// Whole games on boards thrown together by chance, played by the automatic player.
#include "PicturedBoard.h"
#include "RandomBoards.h"

#include <gtest/gtest.h>

namespace {

// Returns the final board and score as one text, so that two games can be compared whole.
std::string playGame(std::uint64_t seed)
{
    RandomBoards boards(seed);
    GameChance chance;
    BoardGame game(boards.layout(), RandomBoards::LEVEL, chance);
    game.settle(chance);
    boards.givePet(game);
    AutoTest player(game);
    // Blocks that go round through portals never settle, so such a game is not asked for rest.
    const auto isRestless = [&] { return game.hasGoneRound() ? "" : restlessCell(game.mBoardLogic); };
    // Stops with up to 3 turns left, so that the bonus run has some to spend.
    while (game.mTurnsRemaining > 3 && game.outcome() == BoardGame::Outcome::Open) {
        // While the outcome is Open there must be a move, and a move has at least 3 cells.
        const CellList path = player.findBestMatch();
        EXPECT_GE(path.size(), 3);
        const int trapped = game.getTrappedBerryCount(true);
        game.playTurn(path, chance);
        EXPECT_EQ(isRestless(), "") << game.mTurnsRemaining << " turns left";
        EXPECT_LE(game.getTrappedBerryCount(true), trapped);
        // The layout may start with more eggs than the limit, hence the larger of the two.
        EXPECT_LE(game.getEggCount(true), std::max(RandomBoards::LEVEL.mEggsMaxOnBoard, boards.numEggs));
    }
    game.startBlitz(); // the last turns
    game.settle(chance);
    EXPECT_EQ(game.mTurnsRemaining, 0);
    EXPECT_EQ(isRestless(), "");
    return BoardLayout::stringifyLevel(game.mBoardLogic) + std::to_string(game.mScoreLogic.mScore);
}

TEST(BoardGame, ComesToRestAfterEveryTurnAndPlaysTheSameWithTheSameSeed)
{
    // Stops at the first seed that fails, which the trace then names.
    for (std::uint64_t seed = 1; seed <= 100 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        EXPECT_EQ(playGame(seed), playGame(seed));
    }
}

TEST(AutoTest, ValuesWhatAPathClears)
{
    // Every path is 0, 1, 2. Against the plain 3, two layers of oil add 80, the claw adds 99 and a
    // trapped berry 29.
    struct {
        const char* board;
        double value;
        std::int8_t oil = 0; // under the middle cell
    } const CASES[] = {
        {"\n   B\n B   B", 3},
        {"\n   B\n B   B", 83, 2},
        {"\n   B   O\n B   B   O\n   X", 102}, // the claw counts as a claw and as a blocker, and next to all three
        {"\n   b\n B   B", 32},
    };
    for (const auto& [text, value, oil] : CASES) {
        SCOPED_TRACE(text);
        PicturedGame game(Picture::read(text)[0]);
        game.mBoardLogic.mOils[1] = oil;
        EXPECT_EQ(AutoTest(game).chooseHighestValuePath({0, 1, 2}), value);
    }
}

} // namespace
