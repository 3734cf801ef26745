// The player's progress on one level.
#pragma once

#include "metagame/profile/ISaveable.h"

class LevelProfileData : public ISaveable {
public:
    static constexpr int LEVEL_STATUS_NONE = 0;
    static constexpr int LEVEL_STATUS_LOCKED = 1;
    static constexpr int LEVEL_STATUS_UNLOCKED = 2;

    int mStatus = LEVEL_STATUS_LOCKED;
    int mNumAttempts = 0;
    int mNumTimesCompleted = 0;
    int mHighScore = 0;
    std::string mPetId = "ID_NONE"; // the pet of the best score
    int mStars = 0;                 // the most ever earned, up to 3

    Value toObj() const override;
    void fromObj(const Value& obj) override;
};
