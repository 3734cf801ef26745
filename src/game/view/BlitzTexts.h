// The words and numbers of the bonus run: what it is called, the turns that it spends, and the titles with the score
// that climbs under them.
#pragma once

#include "framework/graphics/GameTextHandler.h"
#include "game/view/BlitzLogic.h"

class BlitzTexts : public Object {
public:
    // What goes with a title when it strikes: fireworks and explosions, beside a flash and a shake of the board.
    using Strike = Callback<int, int>;

    BlitzTexts(Ref<GameTextHandler> texts, Strike onStrike) : mTexts(std::move(texts)), mOnStrike(std::move(onStrike))
    {
    }

    void showBlitzText(double timeUnit, Callback<> onComplete); // seconds: 1, or next to none for the automatic player
    void showTurnsLeft(int turns, Point where);                 // over the display of moves
    void showScoreTitle(BlitzScreen::Title title);              // in place of the one before
    void showScore(int score);
    Point showTurnScore(); // the points of one turn, somewhere above; gives the place

private:
    void strike(int title);
    void centre(GameText& text) const;

    Ref<GameTextHandler> mTexts;
    Strike mOnStrike;
    Ref<GameText> mTextTop, mTextBtm;
};
