// One of the daily rewards can be collected today: the others show what was and what is to come. It counts as collected
// when its first piece has reached the counter; before that the game may end, and it is still there.
#pragma once

#include "metagame/rewards/RewardItemData.h"
#include "screens/dialogs/MBScreen.h"

class DailyRewardScreenView;

class DailyRewardScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_DAILY_REWARD_CONTINUE = "BTN_ID_DAILY_REWARD_CONTINUE";

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void updateActiveDayIndex();
    void onNews() override; // it closes when there is nothing to collect any more

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::string getFooterText() const override;
    // The rows of the days, by the ids of their rewards. Whoever finds nothing to collect can go on at once.
    std::vector<MenuButton> getButtons() const override;
    int getButtonState(std::string_view dayId) const; // of a DailyRewardButton

    const Ref<RewardItemData>& getRewardData() const { return mDailyRewardData; } // or none
    void updateTopBarValues();                                                    // the player gets it

    void handleKeyUp(const KeyboardEvent& event) override; // a cheat

private:
    DailyRewardScreenView& view() const;
    void setActiveDayIndex(int index);
    bool isDue() const; // unless another device has collected it, or nobody knows the day
    void collect();

    int mActiveDayIndex = 0;
    int mServerDayCount = 0;
    int mLastDayCount = 0; // of the latest reward before this one
    Ref<RewardItemData> mDailyRewardData;
    bool mIsCollecting = false;
};
