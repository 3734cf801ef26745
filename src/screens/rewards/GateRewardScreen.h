// What was behind a gate that has just opened. The pop-up pays what the save owes, so nobody loses a reward by leaving
// the game, or gets it twice.
#pragma once

#include "metagame/progression/LevelController.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/rewards/GateRewardScreenDefinition.h"

class GateRewardScreen : public MBScreen {
public:
    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onLoadingComplete() override;

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

    const std::string& getRewardType() const { return mObjectiveDef->mGateReward; }
    int getRewardAmount() const { return mObjectiveDef->mGateRewardAmount; }
    bool petRewarded() const;
    const PaidReward& getPaidReward() const { return mPaidReward; }

protected:
    virtual PaidReward pay() const;
    virtual void leave() const;

    Ref<ObjectivesDef> mObjectiveDef;

private:
    void onContinue();

    PaidReward mPaidReward;
};

// The same for players who have updated the game.
class UpdateRewardScreen : public GateRewardScreen {
public:
    std::string getTitleText() const override;
    std::string getBodyText() const override;

protected:
    PaidReward pay() const override;
    void leave() const override;
};
