// What friends who were invited earn the player, and when he is reminded of it. The game ships with a table; documents
// of the server change and add to it.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/TableConfigManager.h"
#include "metagame/rewards/RewardItemData.h"

class InviteRewardsConfigManager : public TableConfigManager, public Singleton<InviteRewardsConfigManager> {
public:
    static inline std::string ITEM_TYPE_PET = "pet";
    static inline double MIN_TIME_DELAY = 24 * 3'600'000.0; // milliseconds between two reminders
    static constexpr int MOST_INVITES = 50;                 // then nobody is reminded any more

    InviteRewardsConfigManager();
    void init() override; // from here on the save knows the rewards, too
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "INVITE_REWARDS_URL"}; }
    void initFromJsonFile() override;

    const std::vector<Ref<RewardItemData>>& getItems() const { return mItems; } // in the order in which they are earned
    Ref<RewardItemData> getItemById(std::string_view id) const;                 // or none

    int getRewardState(std::string_view id) const; // one of the profile's

    // These friends, with commas between their ids, were invited: marks and counts them, and pays what that earns.
    // Returns the ids of what it has paid.
    std::vector<std::string> onInvited(const std::string& friendIds);
    std::vector<std::string> payEarned(); // also when the invitations of two devices have come together

    bool canShowInvitesBtn() const;
    bool canShowPopup() const; // by itself
    void showPopup();

    HAS_FIELDS(InviteRewardsConfigManager)

protected:
    void readItems(const Value& table) override;

private:
    static void pay(const RewardItemData& reward);

    std::vector<Ref<RewardItemData>> mItems;
    bool mPopupShown = false; // in this run
};
