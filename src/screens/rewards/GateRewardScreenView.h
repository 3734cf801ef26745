// Behind a pet rise fireworks; out of a chest fly food or gold.
#pragma once

#include "game/effects/FireworkController.h"
#include "screens/rewards/RewardView.h"

class GateRewardScreen;

class GateRewardScreenView : public RewardView {
public:
    explicit GateRewardScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void createMainImg() override;
    void createBody() override;
    void createFooter() override {} // there is none
    void onTransitionOnComplete() override;
    void update() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    void showReward(); // once it is paid
    void startRewardParticles();

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;

private:
    GateRewardScreen& reward() const;
    void createRays();
    void launchFireworks(int count);

    Ref<RewardAnim> mRewardAnim;
    Ref<FireworkController> mFireworks;
    double mFireworkCountdown = 0; // seconds to the next ones; 0: there are none
};
