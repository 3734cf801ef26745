#include "game/core/ScoreLogic.h"

#include "game/core/BoardGame.h"

void ScoreLogic::doScoreMatch(const CellList& cells, double multiplier)
{
    const bool isBlitz = mBoard.mIsBlitzMode;
    double sum = 0;
    for (int i = 0; i < cells.size(); ++i) {
        mBoard.mCells->block(cells[i]).mScoreIndex = i;
        sum += isBlitz ? BoardConstants::BLITZ_SCORE_PER_BLOCK : BoardConstants::SCORE_PER_BLOCK * (i + 1.0);
    }
    const double points = std::trunc(sum * multiplier);
    mScore += points;
    if (isBlitz)
        mBlitzScore += points;

    ++mBoard.mMatches;
    ++mBoard.mConsecutiveMatches;
    mBoard.mLastMatchSize = cells.size();
}

void ScoreLogic::setTurnsRemainLevelFinished(int turns)
{
    mTurnsRemainLevelFinished = turns;
    mTurnsRemainLevelFinishedScore = static_cast<double>(turns) * BoardConstants::BLITZ_SCORE_PER_TURN;
}
