// A family of pets, as the table has it. What the player's own has eaten stands in the save.
#pragma once

#include "metagame/catalogue/Pet.h"

#include <string_view>

struct PetFamily : Object {
    std::string mId;
    int mVersion = 0;                     // of the costs; food eaten at other costs is converted
    double mFoodProgressionComponent = 1; // how the costs grow from level to level,
    double mBaseFoodDiff = 0;             // and by how much less the older ones grew
    std::vector<Ref<Pet>> mPets;          // the first stage first
    std::string mUnlockType;
    std::string mMinAvailLevelId; // bought or earned from this level on
    std::string mBoltColorStr;
    int mStatus = 1; // PetConfig::PET_FAMILY_STATUS_..., of a new player's

    bool isPremium() const;
    const std::string& getUnlockType() const { return mUnlockType; }
    bool isUnlockable(std::string_view highestLevelId) const;

    // Where food leads.
    struct Growth {
        Ref<Pet> mCurPet;
        Ref<PetLevel> mCurPetLevel;
        int mPetLevelProgress = 0; // what was eaten on that level
    };
    Growth getCurPetAndLevel(int foodConsumed) const;
};
