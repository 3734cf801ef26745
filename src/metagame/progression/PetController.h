// The player's pets: which family is selected, what each has eaten, and what a level takes from them. Food only ever
// adds up; levels and evolution follow from it. An id that is no family's does nothing and reads as the first family.
#pragma once

#include "base/Singleton.h"
#include "base/Value.h"
#include "metagame/profile/PetProfileData.h"

class PetController : public Object, public Singleton<PetController> {
public:
    const PetConfig::ById<PetFamily>& getPetFamiliesData() const;
    Ref<PetFamily> getPetFamily(std::string_view familyId) const;
    Ref<Pet> getPet(std::string_view petId) const; // none for an id that nobody knows

    // The selected family.
    const std::string& getSelectedPetFamilyId() const;
    void setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData = true);
    Ref<Pet> getCurPet() const { return getCurPet(getSelectedPetFamilyId()); }
    const std::string& getCurPetId() const { return getCurPet()->mId; }
    Ref<PetLevel> getPetSelectedLevel() const { return getPetLevel(getSelectedPetFamilyId()); }
    const std::string& getPetSelectedLevelId() const { return getPetSelectedLevel()->mId; }
    int getPetSelectedLevelNum() const { return getPetSelectedLevel()->mLevel; }
    int getPetSelectedLevelPower() const { return getPetSelectedLevel()->mPowerId; } // -1 for none
    int getPetSelectedLevelGoal() const { return getPetSelectedLevel()->mFoodNeededToLevelUp; }
    int getPetSelectedLevelProgress() const { return getPetLevelProgress(getSelectedPetFamilyId()); }
    int getNumBlocksToActivate() const { return getPetSelectedLevel()->mBlocksToActivatePower; } // -1 for none
    std::string getPetSelectedName() const { return getPetName(getSelectedPetFamilyId()); }
    int getPetSelectedImgId() const { return getCurPet()->mImgId; }
    int getPetSelectedIconImgId() const { return getCurPet()->mIconId; }
    bool haveEnoughFoodToLevelSelectedPet() const { return haveEnoughFoodToLevelPet(getSelectedPetFamilyId()); }

    // Any family.
    Ref<Pet> getCurPet(std::string_view familyId) const { return getGrowth(familyId).mCurPet; }
    Ref<PetLevel> getPetLevel(std::string_view familyId) const { return getGrowth(familyId).mCurPetLevel; }
    const std::string& getPetLevelId(std::string_view familyId) const { return getPetLevel(familyId)->mId; }
    int getPetLevelNum(std::string_view familyId) const { return getPetLevel(familyId)->mLevel; }
    int getPetLevelPower(std::string_view familyId) const { return getPetLevel(familyId)->mPowerId; }
    int getPetLevelGoal(std::string_view familyId) const { return getPetLevel(familyId)->mFoodNeededToLevelUp; }
    int getPetLevelProgress(std::string_view familyId) const { return getGrowth(familyId).mPetLevelProgress; }
    int getPetFamilyFeedLevel(std::string_view familyId) const { return getPetSaveData(familyId).mTotalFood; }
    std::string getPetName(std::string_view familyId) const;
    int getPetImgId(std::string_view familyId) const { return getCurPet(familyId)->mImgId; }
    int getPetIconImgId(std::string_view familyId) const { return getCurPet(familyId)->mIconId; }
    bool isPetFamilyLocked(std::string_view familyId) const { return getPetSaveData(familyId).isLocked(); }

    // Feeding. The caller takes the food from the player's stock, in the same frame.
    void incPetFamilyFeedLevel(std::string_view familyId, int amount);
    void setPetFamilyFeedLevel(std::string_view familyId, int amount);
    bool haveEnoughFoodToLevelPet(std::string_view familyId) const; // for the whole of the present level
    void ensureEggHatches();                                        // for players who got past the levels that teach it
    // For the automatic player: a family stands on this level, whatever it has eaten, until one is fed. Not saved.
    void overridePetAndPetLevel(std::string_view familyId, std::string_view petId, std::string_view petLevelId);

    void unlockPetFamily(std::string_view familyId);        // and selects it
    const std::string& getRetroPetFamilyIdToUnlock() const; // owed to an old save; empty for none
    void setRetroPetFamilyUnlocked();

    std::string getPetLevelText(std::string_view familyId) const;
    std::string getActivateText(std::string_view familyId) const;
    std::string getPetUnlockText(std::string_view familyId) const;

    static bool isValidPet(std::string_view petId); // false for the egg and for none
    bool isValidPet() const { return isValidPet(getCurPetId()); }
    static std::string convertOldPetId(std::string_view petId);

private:
    Ref<PetFamily> familyOrFirst(std::string_view familyId) const;
    PetFamily::Growth getGrowth(std::string_view familyId) const;
    PetProfileData getPetSaveData(std::string_view familyId) const;
    void setPetSaveData(std::string_view familyId, const PetProfileData& pet);

    std::string mOverriddenFamilyId;
    PetFamily::Growth mOverride;
};

inline PetController& pets() { return PetController::getInstance(); }
