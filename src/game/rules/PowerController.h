// The pet's power: how it charges, whether the next match sets it off, and which cells it takes, paints or marks then.
#pragma once

#include "configs/PowerTypes.h"
#include "game/rules/BoardLogic.h"
#include "game/rules/Match.h"

class PowerController : public PowerTypes {
public:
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
