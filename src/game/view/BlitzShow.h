// What the player sees and hears of the bonus run on the board: banner, words, bolts, and all that goes off at the end.
#pragma once

#include "game/view/BlitzTexts.h"

class Board;

class BlitzShow : public Object, public BlitzScreen {
public:
    explicit BlitzShow(Board& board) : mBoard(board) {}
    void init() override;

    void showBlitzBanner(Callback<> onComplete) override;
    void showBlitzText(Callback<> onComplete) override;
    void showTurnsLeft(int turns); // with each match
    void showScoreTitle(Title title) override;
    void showScore(int score) override { mTexts->showScore(score); }
    void showTurnScore(int turn) override;
    void finishGame() override;

private:
    Board& mBoard;
    Ref<BlitzTexts> mTexts;
};
