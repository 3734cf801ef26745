// Whole games on boards thrown together by chance, played by the automatic player.
#include "PicturedBoard.h"
#include "RandomBoards.h"
#include "game/core/BlitzLogic.h"

#include <gtest/gtest.h>

namespace {

std::string playGame(std::uint64_t seed)
{
    RandomBoards boards(seed);
    BoardGame game(boards.layout(), RandomBoards::LEVEL);
    boards.givePet(game);
    AutoTest player(game);
    auto next = BoardGame::Next::Play;
    while (game.mTurnsRemaining > 3 && next == BoardGame::Next::Play) {
        const CellList path = player.findBestMatch();
        EXPECT_GE(path.size(), 3);
        const int trapped = game.getTrappedBerryCount(true);
        next = game.playTurn(path);
        EXPECT_EQ(game.mWentRound ? "" : restlessCell(game), "") << game.mTurnsRemaining << " turns left";
        EXPECT_LE(game.getTrappedBerryCount(true), trapped);
        EXPECT_LE(game.getEggCount(true), std::max(RandomBoards::LEVEL.mEggsMaxOnBoard, boards.numEggs));
        EXPECT_LE(game.mBoardLogic.mEggsGenerated, std::max(RandomBoards::LEVEL.mEggsTotal, boards.numEggs));
    }
    BlitzLogic::playAtOnce(game); // the last turns
    EXPECT_EQ(game.mTurnsRemaining, 0);
    EXPECT_EQ(game.mWentRound ? "" : restlessCell(game), "");
    return game.mEditor.stringifyLevel() + std::to_string(game.mScoreLogic.getScore());
}

TEST(BoardGame, ComesToRestAfterEveryTurnAndPlaysTheSameWithTheSameSeed)
{
    for (std::uint64_t seed = 1; seed <= 100 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        EXPECT_EQ(playGame(seed), playGame(seed));
    }
}

TEST(AutoTest, ValuesWhatAPathClears)
{
    struct {
        const char* board;
        double value;
        const char* oil = " "; // under the middle cell
    } const CASES[] = {
        {"\n   B\n B   B", 3},
        {"\n   B\n B   B", 83, "*2"},
        {"\n   B   O\n B   B   O\n   X", 102}, // the claw counts as a claw and as a blocker, and next to all three
        {"\n   b\n B   B", 32},
    };
    for (const auto& [text, value, oil] : CASES) {
        SCOPED_TRACE(text);
        PicturedGame game(Picture::read(text)[0]);
        game.mEditor.parseOil(oil, 1);
        EXPECT_EQ(AutoTest(game).chooseHighestValuePath({0, 1, 2}), value);
    }
}

// Takes the player's touches as the board on the screen does.
class FakeBoard : public TouchedBoard {
public:
    explicit FakeBoard(BoardGame& board) : mBoard(board) {}
    bool canAcceptMatches() const override { return true; }
    void touchBoard(TouchPhase phase, Point where) override
    {
        phases.push_back(phase);
        if (phase == TouchPhase::Began)
            mBoard.mBoardLogic.resetMatches();
        for (int position = 0; position < BoardLogic::NUM_BLOCKS && phase != TouchPhase::Ended; ++position)
            if (mBoard.mCells->getBlockInitCenterPosition(position) == where)
                mBoard.mBoardLogic.addBlockToMatchArray(position);
    }
    std::vector<TouchPhase> phases;

private:
    BoardGame& mBoard;
};

TEST(AutoTest, DrawsItsPathCellByCell)
{
    PicturedGame game(Picture::read("\n   B   B\n B   B   O")[0]);
    FakeBoard board(game);
    AutoTest player(game);
    for (int frame = 0; frame < 5; ++frame)
        player.update(board);
    using enum TouchPhase;
    EXPECT_EQ(board.phases, (std::vector{Began, Moved, Moved, Moved, Ended}));
    EXPECT_EQ(game.mBoardLogic.mMatches, (CellList{0, 1, 2, 3}));
}

} // namespace
