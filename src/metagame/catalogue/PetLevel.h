// One level of a pet: what it costs to pass, and the power that it lends.
#pragma once

#include "base/Object.h"

#include <string>

struct PetLevel : Object {
    std::string mId;
    int mLevel = 0;                // 1 to 9; 0 for the egg
    int mFoodNeededToLevelUp = -1; // -1: the last level
    int mFeedAmount = 0;           // what one press of the feed button gives
    int mPowerId = -1;             // the board's kind of power; -1 for none
    int mPowerTextId = -1;
    int mPowerDescTextId = -1;
    std::string mPowerDescImgId;     // the track of the animation that explains the power
    int mBlocksToActivatePower = -1; // berries that charge it; -1 for none

    bool isMaxLevel() const { return mFoodNeededToLevelUp == -1; }
};
