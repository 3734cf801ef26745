// Tells the player what his pet can do now that it has evolved. Its definition's data is the pet's new level.
#pragma once

#include "metagame/catalogue/PetLevel.h"
#include "screens/dialogs/MBScreen.h"

class LevelupScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_LEVELUP_BACK = "BTN_ID_LEVELUP_BACK";

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    std::vector<MenuButton> getButtons() const override;

    // The first line of its text stands in the title's place.
    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::string getPowerDesc() const;
    const std::string& getPowerDescAnimTrackId() const { return mPetLevel->mPowerDescImgId; }

private:
    Ref<PetLevel> mPetLevel;
};
