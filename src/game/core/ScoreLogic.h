// The score of a level: what matches and eggs give, and how the bonus run adds to it.
#pragma once

#include "game/core/CellList.h"

class BoardGame;

class ScoreLogic {
public:
    explicit ScoreLogic(BoardGame& board) : mBoard(board) {}

    // Counts a match, numbers its cells and adds its points.
    void doScoreMatch(const CellList& cells, double multiplier);
    void incScore(double points) { mScore += points; }
    double getScore() const { return mScore; }
    void setScore(double score) { mScore = score; }

    // The bonus run: begins with the score so far and the turns left, and ends with all of it added up.
    void setPreBlitzScore() { mPreBlitzScore = mScore; }
    double getPreBlitzScore() const { return mPreBlitzScore; } // -1 when none has begun
    double getBlitzScore() const { return mBlitzScore; }
    void setTurnsRemainLevelFinished(int turns);
    int getTurnsRemainLevelFinished() const { return mTurnsRemainLevelFinished; }
    double getExtraTurnsScore() const { return mTurnsRemainLevelFinishedScore; }
    void setFinalLevelScore() { mScore = mPreBlitzScore + mBlitzScore + mTurnsRemainLevelFinishedScore; }

private:
    BoardGame& mBoard;
    double mScore = 0;
    double mPreBlitzScore = -1;
    double mBlitzScore = 0;
    int mTurnsRemainLevelFinished = 0;
    double mTurnsRemainLevelFinishedScore = 0;
};
