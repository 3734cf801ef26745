#include "metagame/catalogue/PetFamily.h"

#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/PetConfig.h"

bool PetFamily::isLocked() const { return mStatus == PetConfig::PET_FAMILY_STATUS_LOCKED; }

bool PetFamily::isPremium() const { return mUnlockType == PetConfig::PET_UNLOCK_PREMIUM; }

bool PetFamily::isUnlockable(std::string_view highestLevelId) const
{
    return ObjectivesConfig::getLevelIndex(highestLevelId) >= ObjectivesConfig::getLevelIndex(mMinAvailLevelId);
}

void PetFamily::setCurPetAndLevel()
{
    int needed = 0;
    for (const Ref<Pet>& pet : mPets)
        for (const Ref<PetLevel>& level : pet->mPetLevels) {
            needed += level->mFoodNeededToLevelUp;
            if (mFoodConsumed < needed || level->isMaxLevel()) {
                mCurPet = pet;
                mCurPetLevel = level;
                return;
            }
        }
}

int PetFamily::getPetLevelProgress() const
{
    int progress = mFoodConsumed;
    for (const Ref<Pet>& pet : mPets)
        for (const Ref<PetLevel>& level : pet->mPetLevels) {
            if (level == mCurPetLevel)
                return progress;
            progress -= level->mFoodNeededToLevelUp;
        }
    return progress;
}

void PetFamily::overridePetAndPetLevel(std::string_view petId, std::string_view petLevelId)
{
    const PetConfig& catalogue = PetConfig::getInstance();
    const Ref<Pet> pet = catalogue.getPet(petId);
    const Ref<PetLevel> level = catalogue.getPetLevel(petLevelId);
    if (pet && level) {
        mCurPet = pet;
        mCurPetLevel = level;
    }
}
