// The pet, large, over the darkened board; below it the bar of its level, the buttons, and what charges its power. When
// it evolves everything else makes room.
#pragma once

#include "game/effects/FireworkController.h"
#include "game/pets/PetAnim.h"
#include "screens/components/PetLevelBar.h"
#include "screens/dialogs/MBScreenView.h"

class FeedScreen;

class FeedScreenView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void update() override;
    void fitWindow() override;
    void positionObjectsToFinalPosition() override;
    void onTransitionOffComplete() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    void focusReceived(); // after an evolution the controls come back
    void focusLost();

    // What follows from feeding.
    void updateAfterFeeding();     // the button, and whether the player shall buy food
    void updateFill(bool levelUp); // after a new level the bar runs full first
    void doFeedPet() { mPetAnim->doFeedAnim(); }
    void doPetLevelUp();
    void doPetEvolve(const std::string& nextPetId);
    void touchPet(const Touch& touch);

    // The controls come from below the window's edge, after these seconds, and go back there. Tells when the buttons
    // have arrived.
    struct Delays {
        double feed, goOn, text;
    };
    double slideOn(const Delays& delays);
    void slideOff();

    Ref<PetAnim> mPetAnim;

protected:
    void onDispose() override;

private:
    FeedScreen& feedScreen() const;
    Juggler& juggler() const;
    void addPet();
    std::array<DisplayObject*, 4> controls() const; // all that moves out of an evolution's way
    void placeControls();
    void doBuyFoodHightlight();
    void flashFeedButton();
    void showNewPowerText();
    void startEvolving(std::string nextPetId);
    void onPetChanged();
    void onPetEvolved();
    void explode(int count);
    void onPetEvent(Event& event);
    void showBurst(const Ref<Image>& picture, double centerY, double scale);

    Ref<PetLevelBar> mLevelBar;
    Ref<KSControlButton> mFeedBtn, mContinueBtn;
    Ref<Label> mPowerActivationText;
    Ref<Image> mImgPetJump, mImgPetLand;
    Ref<FireworkController> mFireworkController;
    bool mComponentsMovedOff = false, mIsEvolving = false;
};
