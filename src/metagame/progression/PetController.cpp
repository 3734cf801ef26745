#include "metagame/progression/PetController.h"

#include "base/Log.h"
#include "configs/CalloutConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SaveMigrations.h"

namespace {

constexpr std::string_view LAST_EGG_LEVEL = "ID_LEVEL_3";

} // namespace

const PetConfig::ById<PetFamily>& PetController::getPetFamiliesData() const
{
    return PetConfig::getInstance().getPetFamiliesData();
}

Ref<PetFamily> PetController::getPetFamily(std::string_view familyId) const
{
    return PetConfig::getInstance().getPetFamily(familyId);
}

Ref<Pet> PetController::getPet(std::string_view petId) const { return PetConfig::getInstance().getPet(petId); }

Ref<PetFamily> PetController::familyOrFirst(std::string_view familyId) const
{
    const Ref<PetFamily> family = getPetFamily(familyId);
    return family ? family : getPetFamily(PetConfig::ID_PET_FAMILY_1);
}

const std::string& PetController::getSelectedPetFamilyId() const { return profile().getSelectedPetFamilyId(); }

void PetController::setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData)
{
    profile().setSelectedPetFamilyId(familyId, pushPublicData);
}

std::string PetController::getPetName(std::string_view familyId) const
{
    return AssetManager::getTextFromId(getCurPet(familyId)->mNameTextId);
}

void PetController::incPetFamilyFeedLevel(std::string_view familyId, int amount)
{
    if (!getPetFamily(familyId))
        return trace("PETS:", "there is no family", familyId);
    const PetFamily::Growth before = getGrowth(familyId);
    setPetFamilyFeedLevel(familyId, KSUtils::sum(getPetFamilyFeedLevel(familyId), amount));
    const PetFamily::Growth after = getGrowth(familyId);
    sendAction(Actions::SWRVE_PET_FEED, amount);
    if (after.mCurPetLevel != before.mCurPetLevel) {
        sendAction(Actions::SWRVE_PET_LEVEL_UP);
        sendAction(Actions::ACHIEVEMENTS_PET_LEVEL_UP, after.mCurPetLevel->mId);
    }
    if (after.mCurPet != before.mCurPet)
        sendAction(Actions::SWRVE_PET_EVOLVE);
}

void PetController::setPetFamilyFeedLevel(std::string_view familyId, int amount)
{
    if (!getPetFamily(familyId))
        return trace("PETS:", "there is no family", familyId);
    mOverriddenFamilyId.clear();
    PetProfileData pet = getPetSaveData(familyId);
    pet.mTotalFood = amount;
    setPetSaveData(familyId, pet);
}

bool PetController::haveEnoughFoodToLevelPet(std::string_view familyId) const
{
    const PetLevel& level = *getPetLevel(familyId);
    if (isPetFamilyLocked(familyId) || level.isMaxLevel())
        return false;
    const int food = FoodController::getInstance().getFoodUnits();
    const int fed = food - food % level.mFeedAmount; // whole presses
    return fed >= level.mFoodNeededToLevelUp - getPetLevelProgress(familyId);
}

void PetController::ensureEggHatches()
{
    const Ref<PetLevel> level = getPetLevel(PetConfig::ID_PET_FAMILY_1);
    if (level->mId != PetConfig::ID_PET_0_LEVEL_1
        || ObjectivesConfig::getLevelIndex(profile().getHighestLevelId())
            <= ObjectivesConfig::getLevelIndex(LAST_EGG_LEVEL))
        return;
    profile().setCalloutShown(CalloutConstants::ID_PETS_USE_FOOD);
    incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, level->mFoodNeededToLevelUp);
}

void PetController::unlockPetFamily(std::string_view familyId)
{
    if (!getPetFamily(familyId))
        return trace("PETS:", "there is no family", familyId);
    setSelectedPetFamilyId(familyId);
    PetProfileData pet = getPetSaveData(familyId);
    pet.mStatus = PetConfig::PET_FAMILY_STATUS_ACTIVE;
    setPetSaveData(familyId, pet);
    sendAction(Actions::SWRVE_PET_UNLOCK, familyId);
}

const std::string& PetController::getRetroPetFamilyIdToUnlock() const
{
    return profile().getRetroPetFamilyIdToUnlock();
}

void PetController::setRetroPetFamilyUnlocked()
{
    const std::string familyId = getRetroPetFamilyIdToUnlock();
    profile().setRetroPetFamilyToUnlock("");
    if (!familyId.empty())
        unlockPetFamily(familyId);
}

std::string PetController::getPetLevelText(std::string_view familyId) const
{
    const PetLevel& level = *getPetLevel(familyId);
    return level.isMaxLevel() ? AssetManager::getTextFromId(TextIds::MB_PETS_LVL_MAX)
                              : AssetManager::getTextFromId(TextIds::MB_PETS_LVL) + " " + std::to_string(level.mLevel);
}

std::string PetController::getActivateText(std::string_view familyId) const
{
    const int blocks = getPetLevel(familyId)->mBlocksToActivatePower;
    return blocks == -1 ? " "
                        : KSString::format(AssetManager::getTextFromId(TextIds::MB_PETS_BLOCKS_TO_ACTIVATE), blocks);
}

std::string PetController::getPetUnlockText(std::string_view familyId) const
{
    const std::string& type = familyOrFirst(familyId)->getUnlockType();
    if (type == PetConfig::PET_UNLOCK_PREMIUM)
        return "PREMIUM_BTN_TEXT"; // these two stand for a button
    if (type == PetConfig::PET_UNLOCK_INVITE_REWARD)
        return "INVITE_BTN_TEXT";
    int place = 1;
    for (int i = 0; i < static_cast<int>(ObjectivesConfig::SEQ_GATES.size()); ++i)
        if (const auto gate = ObjectivesConfig::getInstance().getGate(i); gate && gate->mGateReward == familyId) {
            place = i + 1;
            break;
        }
    return KSString::format(AssetManager::getTextFromId(TextIds::MB_PET_GATE_UNLOCK), place);
}

bool PetController::isValidPet(std::string_view petId)
{
    return petId != PetConfig::ID_PET_EGG_OLD && petId != PetConfig::ID_NONE && petId != PetConfig::ID_PET_0;
}

std::string PetController::convertOldPetId(std::string_view petId) { return SaveMigrations::convertOldPetId(petId); }

void PetController::overridePetAndPetLevel(std::string_view familyId, std::string_view petId,
                                           std::string_view petLevelId)
{
    mOverride = {getPet(petId), PetConfig::getInstance().getPetLevel(petLevelId)};
    mOverriddenFamilyId = mOverride.mCurPet && mOverride.mCurPetLevel ? familyId : "";
}

PetFamily::Growth PetController::getGrowth(std::string_view familyId) const
{
    const Ref<PetFamily> family = familyOrFirst(familyId);
    return family->mId == mOverriddenFamilyId ? mOverride
                                              : family->getCurPetAndLevel(getPetFamilyFeedLevel(family->mId));
}

PetProfileData PetController::getPetSaveData(std::string_view familyId) const
{
    return profile().getPetSaveData(familyOrFirst(familyId)->mId);
}

void PetController::setPetSaveData(std::string_view familyId, const PetProfileData& pet)
{
    GameSave::ById<PetProfileData> pets; // always all of them
    for (const auto& [id, family] : getPetFamiliesData())
        pets[id] = id == familyId ? pet : getPetSaveData(id);
    profile().setPetSaveData(std::move(pets));
}
