/*
 * Lets the shown charge run after the real one, a step per update, and reports the moment it gets
 * full. The view reads the shown charge, the game-over flag and the skeleton clock from here.
 */
#include "game/hud/PetHudController.h"

#include "framework/shell/AppManager.h"
#include "game/hud/PetHudView.h"
#include "game/hud/RunningValue.h"

void PetHudController::init()
{
    mSkeletonClock = create<SkeletonClock>(AppManager::getInstance().getStage()->clock());
    HudCompController::init();
}

PetHudView& PetHudController::getPetView() const { return static_cast<PetHudView&>(*getView()); }

void PetHudController::setPet(const std::string& petId, Callback<> onCharged, bool doPetEnter,
                              const Callback<>& onEntered)
{
    mOnCharged = std::move(onCharged);
    getPetView().addPet(petId, doPetEnter, onEntered);
}

void PetHudController::update(double seconds)
{
    const double before = std::exchange(mValueDisplay, runAfter(mValueDisplay, getValue(), VALUE_INC_MAX));
    // Fires only on the step that arrives at 1. A display put at 1 by setValueDisplay() already
    // counts as full and stays silent.
    if (mValueDisplay == 1 && before != 1)
        mOnCharged();
    HudCompController::update(seconds);
    mSkeletonClock->advanceTime(seconds);
}

void PetHudController::setGameOver(bool win)
{
    mGameOver = true;
    getPetView().setGameOver(win);
}

void PetHudController::doMoreTurns()
{
    // Cleared first, because the view ignores a charged pet while the game is over.
    mGameOver = false;
    getPetView().doMoreTurns();
}

void PetHudController::onDispose()
{
    HudCompController::onDispose();
    mSkeletonClock->dispose();
}
