// A row of the daily rewards. Only today's has a button; its press counts as the row's.
#pragma once

#include "framework/graphics/KSControlButton.h"
#include "metagame/rewards/RewardItemData.h"

class DailyRewardButton : public KSRow {
public:
    static constexpr int STATE_ACTIVE = 0;
    static constexpr int STATE_UPCOMING = 1;
    static constexpr int STATE_COLLECTED = 2;

    DailyRewardButton(Ref<RewardItemData> reward, int state);
    void init() override;

private:
    void addPanel();
    void addText(const std::string& text, double middle, double room);
    void addCollectButton();
    void addRibbon();

    const Ref<RewardItemData> mReward;
    const int mState;
};
