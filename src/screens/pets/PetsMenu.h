// All families of pets: what they can do, or how they are unlocked. At a level's start the player picks one of them
// here.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/pets/PetsMenuDefinition.h"

class PetsMenuView;

class PetsMenu : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_PETS_BACK = "BTN_ID_PETS_BACK";
    static constexpr std::string_view BTN_ID_PETS_NEXT = "BTN_ID_PETS_NEXT";
    static constexpr std::string_view BTN_ID_PETS_PREV = "BTN_ID_PETS_PREV";
    static constexpr std::string_view BTN_ID_PETS_SELECT_CURRENT_PET = "BTN_ID_PETS_SELECT_CURRENT_PET";
    static constexpr std::string_view BTN_ID_PETS_CONTINUE = "BTN_ID_PETS_CONTINUE";
    static constexpr std::string_view BTN_ID_PETS_HIDE = "BTN_ID_PETS_HIDE";
    static constexpr std::string_view BTN_ID_PETS_UNLOCK_PREMIUM = "BTN_ID_PETS_UNLOCK_PREMIUM";
    static constexpr std::string_view BTN_ID_PETS_UNLOCK_INVITES = "BTN_ID_PETS_UNLOCK_INVITES";

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onLoadingComplete() override;
    std::string getTitleText() const override;
    std::vector<MenuButton> getButtons() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    void handleTouch(TouchEvent& event) override;
    void focusReceived() override;
    void onNews() override;
    void onTransitionOnComplete() override;

    // The family that is shown. Whatever the player looks at is selected, unless it is locked.
    const std::string& getPetFamilyId() const { return mPetFamilyId; }
    void petSelected(const std::string& petFamilyId);
    bool isPetLocked() const;
    std::string getPetLevelText() const;
    std::string getPowerDesc() const;
    std::string getPowerDescAnimTrackId() const;
    std::string getPetUnlockText() const;
    std::vector<std::string> getUnlockButtonIds() const; // none for pets that wait behind a gate

    const PetsMenuDefinition& definition() const { return static_cast<const PetsMenuDefinition&>(*mDefinition); }
    bool hasHideBtn() const { return mDefinition->mCloseBtnId == BTN_ID_PETS_HIDE; }
    std::string_view getMainButtonId() const;

private:
    PetsMenuView& view() const;
    void next();
    void previous();
    void goBack();
    void pick();
    void invite();
    void unlockPremium();
    void onUnlockPremiumPet();
    void hideOrShow();
    void onHiddenOrShown();

    std::string mPetFamilyId;
    bool mMenuIsHidden = false;
};
