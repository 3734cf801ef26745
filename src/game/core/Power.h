// One power of a pet, at one of its three levels: which cells it takes, marks or paints when a match sets it off.
#pragma once

#include "game/core/CellList.h"

class BoardGame;
struct PowerKind;

class Power {
public:
    static constexpr int NUM_LEVELS = 3;

    Power(int type, BoardGame& board);

    const int mType; // a TYPE_... of PowerController
    const int mLevel;
    int mMaxUses = 1; // for each time that it is switched on
    int mUsesRemaining = mMaxUses;

    void reset() { mUsesRemaining = mMaxUses; }
    void usePower() { --mUsesRemaining; }
    int numBlocksPerUse() const;
    bool isByChance() const; // chooses other cells every time

    // The cells that it would add to these, in the order in which it takes them. Powers that choose by chance show
    // nothing beforehand.
    void getBlocksForPower(CellList& out, const CellList& matches, bool isPreview = false) const;
    // Does its work on the board's present match.
    void autoActivate();

private:
    BoardGame& mBoard;
    const PowerKind& mKind;
};
