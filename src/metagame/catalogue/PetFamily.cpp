/*
 * Tells how a family is unlocked, and which stage and level an amount of food leads to.
 */
#include "metagame/catalogue/PetFamily.h"

#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/PetConfig.h"

bool PetFamily::isPremium() const { return mUnlockType == PetConfig::PET_UNLOCK_PREMIUM; }

bool PetFamily::isUnlockable(std::string_view highestLevelId) const
{
    return ObjectivesConfig::getLevelIndex(highestLevelId) >= ObjectivesConfig::getLevelIndex(mMinAvailLevelId);
}

PetFamily::Growth PetFamily::getCurPetAndLevel(int foodConsumed) const
{
    for (const Ref<Pet>& pet : mPets)
        for (const Ref<PetLevel>& level : pet->mPetLevels) {
            // With 100 food in the first family, 15 pass the egg and 50 the first level; 35 are
            // left on the second, which needs 68. The last level keeps all the rest.
            if (foodConsumed < level->mFoodNeededToLevelUp || level->isMaxLevel())
                return {pet, level, foodConsumed};
            foodConsumed -= level->mFoodNeededToLevelUp;
        }
    return {};
}
