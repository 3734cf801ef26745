// The pet that is shown, the panel of its power, and the carousel. A pet's pictures are loaded when its head comes to
// rest in the middle.
#pragma once

#include "screens/components/PetAnimScreenComponant.h"
#include "screens/dialogs/MBScreenView.h"
#include "screens/pets/PetScrollWheel.h"
#include "screens/pets/PetsPowerupDesc.h"

class PetsMenu;

class PetsMenuView : public MBScreenView {
public:
    explicit PetsMenuView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void createTitle() override;
    void createMainImg() override;
    void createBody() override {}
    void createCloseButton() override;
    void update() override;
    void positionMainContainter(double offsetX, double offsetY) override;
    void positionObjectsToFinalPosition() override;
    void onTransitionOnComplete() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    void scrollPets(int step) { mScrollWheel->scroll(step); }
    void petSelected(const std::string& petFamilyId); // shows that family, and the screen selects it
    void showSettledPet();                            // the one in the carousel's middle, if it isn't shown already
    void updateText();                                // title, level, panel, carousel and buttons as they are now
    void restorePetAnim();

    // The dialog slides down until only its upper edge is seen, and back.
    void doHideMenuTransition(const Callback<>& onComplete);
    void doShowMenuTransition(const Callback<>& onComplete);

    bool mLoadingSecondRoundComplete = true; // else the pet's pictures are on their way

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
    void onDispose() override;

private:
    PetsMenu& menu() const;
    void initPreLoadingSecondRound();
    void initPostLoadingSecondRound();
    void createPetAnim();
    void updatePetPowerDesc();
    double hiddenY() const;
    void slide(double y, double seconds, std::string_view curve, double buttonAngle, const Callback<>& onComplete);

    Ref<LayoutGroup> mContent; // everything below the title
    Ref<Label> mLevelLabel;
    Ref<PetAnimScreenComponant> mPetHolder;
    Ref<PetsPowerupDesc> mPowerPanel;
    Ref<PetScrollWheel> mScrollWheel;
    Ref<AssetLoaderBulk> mScreenLoader; // of the shown pet's pictures; none before the first change
    bool mIsHidden = false;
};
