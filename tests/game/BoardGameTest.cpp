// Whole games on boards thrown together by chance, played by the automatic player.
#include "RandomBoards.h"

#include <gtest/gtest.h>

namespace {

// An empty cell that a block could still reach.
std::string restlessCell(BoardGame& game)
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        if (!game.mCells->block(position).mRemove)
            continue;
        for (const int from : {HexGeometry::neighbour(position, BoardConstants::INDEX_LEFT_TOP),
                               HexGeometry::neighbour(position, BoardConstants::INDEX_RIGHT_TOP)})
            if (from >= 0 && BoardLogic::isBlockMoveable(game.mCells->block(from)))
                return std::to_string(from) + " could slide to " + std::to_string(position);
        if (game.mBoardLogic.isPortalExit(position)) {
            const int entry = game.mCells->getPortal(position)->mLink->mPos;
            if (BoardLogic::isBlockMoveable(game.mCells->block(entry)))
                return std::to_string(entry) + " could go through its portal to " + std::to_string(position);
            continue;
        }
        int above = position - BoardLogic::NUM_COLS;
        while (above >= 0 && BoardLogic::isHole(game.mCells->block(above)) && !game.mBoardLogic.isPortalExit(above)
               && !game.mBoardLogic.isPortalEntry(above))
            above -= BoardLogic::NUM_COLS;
        if (above < 0
            || (!game.mBoardLogic.isPortalEntry(above) && BoardLogic::isBlockMoveable(game.mCells->block(above))))
            return std::to_string(above) + " could fall to " + std::to_string(position);
    }
    return "";
}

TEST(BoardGame, ComesToRestAfterEveryTurn)
{
    int circuits = 0, turns = 0, lost = 0, empties = 0, eggs = 0;
    double score = 0;
    for (std::uint64_t seed = 1; seed <= 300; ++seed) {
        SCOPED_TRACE(seed);
        RandomBoards boards(seed);
        const Value layout = boards.layout();
        BoardGame game(layout, RandomBoards::LEVEL);
        AutoTest player(game);
        BoardGame::Next next = game.ensureMatch();
        while (game.mTurnsRemaining > 0 && next == BoardGame::Next::Play) {
            const CellList path = player.findBestMatch();
            ASSERT_GE(path.size(), 3);
            ++turns;
            const int trapped = game.getTrappedBerryCount(true);
            next = game.playTurn(path);
            if (game.mWentRound)
                ++circuits;
            else
                ASSERT_EQ(restlessCell(game), "") << "turn " << game.mTurnsRemaining << writeJson(layout);
            ASSERT_LE(game.getTrappedBerryCount(true), trapped);
            ASSERT_LE(game.getEggCount(true), 81);
        }
        lost += next == BoardGame::Next::NoMovePossible;
        score += game.mScoreLogic.getScore();
        eggs += game.mBoardLogic.mEggsGenerated;
        for (auto& b : game.mCells->mBlocks)
            empties += b->mRemove;
    }
    std::cout << circuits << " circuits\n"
              << turns << " " << lost << " " << empties << " " << eggs << " " << score / 300 << "\n";
}

} // namespace
