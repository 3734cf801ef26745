// The pet on its stand, which fills from the left as the power charges.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "game/hud/PetHudController.h"
#include "game/pets/PetAnim.h"
#include "scene/particles/ParticleSystem.h"

class PetHudView : public HudCompView {
public:
    explicit PetHudView(const PetHudController& controller) : mController(controller) {}
    void init() override;

    void addPet(const std::string& petId, bool doPetEnter, const Callback<>& onEntered);
    void restorePet(); // another screen may have shown one meanwhile, and only the latest lives
    const Ref<PetAnim>& getPetAnim() const { return mPetAnim; } // none on an empty stand
    const Ref<Image>& getBox() const { return mGlow; }          // around stand and pet; effects reach beyond it
    double getStartingPositionW() const override { return mStand->width(); }

    void update(double seconds) override;
    void setPetCharged(bool charged);
    void setGameOver(bool win);
    void doMoreTurns();

    // Rings and sparks close in on the pet, then it jumps. The board gets light again as it does.
    void doPowerActivate(Callback<> onJump, const Callback<>& onJumped);

private:
    void finishAct();
    void onPetEvent(Event& event);
    void doPetJumpAnim();
    void doPetLandAnim();
    void doPetSuckRings();
    void showBurst(const Ref<Image>& picture, double centerY, double growth);

    const PetHudController& mController;
    Ref<GameSprite> mGlowLoop; // behind a charged pet
    Ref<Image> mGlow, mStand;
    Ref<Image> mFullStand;
    Ref<PetAnim> mPetAnim;
    Ref<Image> mJumpImg, mLandImg;
    std::vector<Ref<Image>> mRings;
    Ref<ParticleSystem> mSuckParticles;
    double mShownCharge = -1;
    Callback<> mOnJump, mOnActDone;
};
