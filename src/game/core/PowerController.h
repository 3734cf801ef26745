// The powers that a pet can lend the player in a level: which one is his, and whether the next match sets it off.
#pragma once

#include "game/core/Power.h"

#include <vector>

class PowerController {
public:
    // Three levels of each kind; the pets' table names powers by these numbers.
    static constexpr int TYPE_NONE = -1;
    static constexpr int TYPE_BOMB_0 = 0;
    static constexpr int TYPE_COLOR_REMOVE_0 = 3;
    static constexpr int TYPE_LINE_0 = 6;
    static constexpr int TYPE_PAINTER_0 = 9;
    static constexpr int TYPE_SCORE_MULT_0 = 12;
    static constexpr int TYPE_BAD_REMOVE_0 = 15;
    static constexpr int TYPE_HEX_BOMB_0 = 18;
    static constexpr int TYPE_CROSS_0 = 21;
    static constexpr int TYPE_VERTICAL_0 = 24;
    static constexpr int NUM_TYPES = 27;

    explicit PowerController(BoardGame& board);

    void setCurrentPower(int type); // none keeps the one there is
    Power* currentPower() const { return mCurrentPower; }

    void activatePower(); // the next match sets it off
    void deActivatePower() { mIsActive = false; }
    bool isActive() const { return mIsActive; }
    void autoActivatePower(); // on the match that is being resolved

    bool isTypeScoreMult(int type) const { return isOfKind(type, TYPE_SCORE_MULT_0); }
    bool isTypeBadRemove(int type) const { return isOfKind(type, TYPE_BAD_REMOVE_0); }
    bool isTypeHexBomb(int type) const { return isOfKind(type, TYPE_HEX_BOMB_0); }

    void cheatChangePower(); // to the next one

private:
    static bool isOfKind(int type, int first) { return type >= first && type < first + Power::NUM_LEVELS; }
    void updateUses();

    BoardGame& mBoard;
    std::vector<Power> POWERS; // by type
    Power* mCurrentPower = nullptr;
    bool mIsActive = false;
};
