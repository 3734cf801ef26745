// The charge of the pet's power, from 0 to 1. What is shown runs after it and tells when it is full.
#pragma once

#include "game/hud/HudCompController.h"
#include "scene/skeleton/SkeletonClock.h"

#include <algorithm>

class PetHudView;

class PetHudController : public HudCompController {
public:
    static constexpr double VALUE_INC_MAX = 0.03; // charge behind from which the shown one runs fastest

    using HudCompController::HudCompController;
    void init() override;

    // An empty id leaves an empty stand. A pet that enters comes after a moment and tells when it is there.
    void setPet(const std::string& petId, Callback<> onCharged, bool doPetEnter = false,
                const Callback<>& onEntered = {});
    void setPetChargedCallback(Callback<> onCharged) { mOnCharged = std::move(onCharged); }

    void setValue(double value) override { HudCompController::setValue(std::clamp(value, 0.0, 1.0)); }
    double getValueDisplay() const { return mValueDisplay; }
    void setValueDisplay(double value) { mValueDisplay = std::clamp(value, 0.0, 1.0); } // tells nobody
    void update(double seconds) override;                                               // one step a frame

    void setGameOver(bool win);
    void doMoreTurns(); // it isn't over after all
    bool isGameOver() const { return mGameOver; }

    PetHudView& getPetView() const;
    const Ref<SkeletonClock>& getSkeletonClock() const { return mSkeletonClock; } // moves the pet

protected:
    void onDispose() override;

private:
    double mValueDisplay = 0;
    Callback<> mOnCharged;
    bool mGameOver = false;
    Ref<SkeletonClock> mSkeletonClock;
};
