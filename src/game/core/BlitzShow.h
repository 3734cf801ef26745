// What the player sees and hears of the bonus run on the board: banner, words, bolts, and all that goes off at the end.
#pragma once

#include "game/core/BlitzTexts.h"

class Board;

class BlitzShow : public Object, public BlitzScreen {
public:
    explicit BlitzShow(Board& board) : mBoard(board) {}
    void init() override;

    void showBlitzBanner(Callback<> onComplete) override;
    void showBlitzText(Callback<> onComplete) override;
    void showBlitzMatch(CellList& cells) override;
    void showScoreTitle(Title title) override;
    void showScore(int score) override { mTexts->showScore(score); }
    void showTurnScore(int turn) override;
    void finishGame() override;

private:
    Board& mBoard;
    Ref<BlitzTexts> mTexts;
};
