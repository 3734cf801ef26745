// Brings the numbers of a running level to the display around the board.
#pragma once

#include "game/core/BoardGame.h"

// The parts of the display; those that a level lacks do nothing.
class BoardHud {
public:
    virtual ~BoardHud() = default;
    virtual void setGoal(int left) = 0; // or the score to reach
    virtual void setScore(double score) = 0;
    virtual void setMoves(int turnsLeft, bool isInBlitz) = 0;
    virtual void setPetProgress(double charge) = 0;
};

class HudLogic {
public:
    HudLogic(const BoardGame& board, BoardHud& hud) : mBoard(board), mHud(hud) {}

    void update() // every frame, before the display moves on
    {
        mHud.setGoal(mBoard.getObjectiveCount());
        mHud.setScore(mBoard.mScoreLogic.getScore());
        mHud.setMoves(mBoard.mTurnsRemaining, mBoard.mIsBlitzMode);
        mHud.setPetProgress(mBoard.getPetProgress());
    }

private:
    const BoardGame& mBoard;
    BoardHud& mHud;
};
