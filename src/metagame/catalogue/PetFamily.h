// A family of pets with the player's progress on it. The food that it has eaten is all the progress there is: stage and
// level follow from it.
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

    int mStatus = 1; // PetConfig::PET_FAMILY_STATUS_...
    int mFoodConsumed = 0;
    Ref<Pet> mCurPet;
    Ref<PetLevel> mCurPetLevel;

    bool isLocked() const;
    bool isPremium() const;
    const std::string& getUnlockType() const { return mUnlockType; }
    bool isUnlockable(std::string_view highestLevelId) const;
    int getCurPetLevelIndex() const { return mCurPetLevel->mLevel; }

    void setCurPetAndLevel();        // after every change of the food
    int getPetLevelProgress() const; // food eaten on the present level
    // Ignores the food until it changes.
    void overridePetAndPetLevel(std::string_view petId, std::string_view petLevelId);
};
