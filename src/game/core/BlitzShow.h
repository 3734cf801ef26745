// What the player sees and hears of the bonus run: its banner and title, the bolts, and the score that counts up.
#pragma once

#include "game/core/Board.h"

class BlitzShow : public Object, public BlitzScreen {
public:
    explicit BlitzShow(Board& board) : mBoard(board) {}

    void showBlitzBanner(Callback<> onComplete) override;
    void showBlitzText(Callback<> onComplete) override;
    void showBlitzMatch(CellList& cells) override;
    void showScoreTitle(Title title) override;
    void showScore(int score) override;
    void showTurnScore(int turn) override;
    void finishGame() override;

private:
    void stampTitle(Title title);
    void showTurnsLeft();

    Board& mBoard;
    Ref<GameText> mTextTop, mTextBtm;
};
