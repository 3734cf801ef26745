// The pet's power: how it charges, whether the next match sets it off, and which cells it takes, paints or marks then.
#pragma once

#include "game/rules/BoardLogic.h"
#include "game/rules/Match.h"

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
    static constexpr int NUM_LEVELS = 3;

    int mCurrentPower = TYPE_NONE;
    int mBlocksToActivatePet = 0; // so many matched cells charge it; 0: there is no pet

    // The charge counts cells. It is full or not; no view has a say in it.
    void incPetProgress(int numBlocks) { mCharge = std::min(mCharge + numBlocks, mBlocksToActivatePet); }
    double getPetProgress() const { return mBlocksToActivatePet > 0 ? double(mCharge) / mBlocksToActivatePet : 0; }
    bool canCharge() const { return mCharge < mBlocksToActivatePet; }
    bool isFull() const { return mBlocksToActivatePet > 0 && mCharge == mBlocksToActivatePet; }

    void activatePower() { mIsActive = true, mIsPowerReady = false; }   // the next match sets it off
    void deActivatePower() { mIsActive = false, mIsPowerReady = true; } // it waits until it is switched on again
    bool isActive() const { return mIsActive; }
    bool isPowerReady() const { return mIsPowerReady; }

    enum Effect { Remove, Paint, Mark };
    Effect effect() const;
    // The cells that it would take with this match, in its order. A power that chooses by chance takes none without
    // one, so nothing is shown beforehand.
    CellList getBlocksForPower(const BoardLogic& board, const CellList& matches, Chance* chance = nullptr) const;
    void useUp() { mCharge = 0, mIsActive = false; }

    bool isTypeBadRemove() const { return isOfKind(TYPE_BAD_REMOVE_0); }
    bool isTypeHexBomb() const { return isOfKind(TYPE_HEX_BOMB_0); }

private:
    bool isOfKind(int first) const { return mCurrentPower >= first && mCurrentPower < first + NUM_LEVELS; }

    int mCharge = 0;
    bool mIsActive = false;
    bool mIsPowerReady = false;
};
