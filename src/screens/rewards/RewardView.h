// What the pop-ups that give something have in common: all counters above the dialog, and pieces of the reward that fly
// from its chest to theirs.
#pragma once

#include "metagame/currencies/CurrencyController.h"
#include "screens/components/RewardParticle.h"
#include "screens/dialogs/MBScreenView.h"
#include "screens/rewards/RewardAnim.h"

class RewardView : public MBScreenView {
public:
    static constexpr int MAX_PARTICLES = 15;

    using MBScreenView::MBScreenView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void positionMainContainter(double offsetX = 0, double offsetY = 0) override;
    void update() override;

protected:
    static void playRewardSound();
    void burst(Point where, int imageId); // a short one
    // A reward too small for any piece has arrived at once.
    void startFlight(const DisplayObject& chest, const Currency& currency, int amount);
    virtual void onFirstArrived() { CurrencyController::catchUpAll(); }
    virtual void onAllArrived() {}

    Point middleOf(const DisplayObject& object) const;

private:
    void updateFlight();

    std::vector<Ref<RewardParticle>> mParticles;
    bool mUpdateParticles = false; // the reward is on its way
    const Currency* mCurrency = nullptr;
    bool mHasFirstArrived = false;
};
