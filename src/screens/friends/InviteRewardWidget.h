// The tile of a reward for invitations: how many it takes, what it is, and a ribbon once the player has it.
#pragma once

#include "metagame/rewards/RewardItemData.h"

class InviteRewardWidget : public Control {
public:
    static constexpr double BG_WIDTH = 165, BG_HEIGHT = 190;

    InviteRewardWidget(Ref<RewardItemData> reward, int state) : mRewardItemData(std::move(reward)), mState(state) {}
    void init() override;

    const Ref<RewardItemData> mRewardItemData;
    const int mState; // one of the profile's

private:
    void addText(const std::string& text, double middle);
    void addRibbon();
};
