// The player's progress on one family of pets. Stage and level follow from the food.
#pragma once

#include "metagame/catalogue/PetConfig.h"
#include "metagame/profile/ISaveable.h"

#include <algorithm>

class PetProfileData : public ISaveable {
public:
    int mStatus = PetConfig::PET_FAMILY_STATUS_LOCKED;
    int mTotalFood = 0;
    int mVersion = 0; // of the costs at which it was eaten

    bool isLocked() const { return mStatus != PetConfig::PET_FAMILY_STATUS_ACTIVE; }

    Value toObj() const override
    {
        return Value::Record{{"mStatus", mStatus}, {"mTotalFood", mTotalFood}, {"mVersion", mVersion}};
    }
    void fromObj(const Value& obj) override
    {
        mStatus = obj["mStatus"].integer();
        mTotalFood = std::max(obj["mTotalFood"].integer(), 0);
        mVersion = obj["mVersion"].integer();
    }
};
