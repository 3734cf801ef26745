// The daily rewards: one a day in a fixed order, from the beginning again after a day without the game. The table that
// the game ships with holds as far as documents of the server don't change it.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/TableConfigManager.h"
#include "metagame/rewards/RewardItemData.h"

#include <map>

class DailyRewardsConfigManager : public TableConfigManager, public Singleton<DailyRewardsConfigManager> {
public:
    // The keys and types of all tables of rewards.
    static inline std::string ITEM_ID_KEY = "id"; // in place of the entry's own key
    static inline std::string ITEM_DAY_TEXT_KEY = "dayText";
    static inline std::string ITEM_DESC_KEY = "desc";
    static inline std::string ITEM_IMG_URL_KEY = "imgURL";
    static inline std::string ITEM_FALLBACK_IMG_KEY = "fallbackImgKey";
    static inline std::string ITEM_AMOUNT_KEY = "amount";
    static inline std::string ITEM_REQ_KEY = "requirement";
    static inline std::string ITEM_TYPE_KEY = "type";
    static inline std::string ITEM_AWARD_ID_KEY = "awardId";
    static inline std::string ITEM_SCALE_ID_KEY = "scale";
    static inline std::string ITEM_TYPE_FOOD = "food";
    static inline std::string ITEM_TYPE_GOLD = "gold";

    static inline std::string DAY_1_ID = "day_1";
    static inline std::string DAY_2_ID = "day_2";
    static inline std::string DAY_3_ID = "day_3";
    static inline std::string DAY_4_ID = "day_4";
    static inline std::string DAY_5_ID = "day_5";
    static constexpr int MAX_DAYS = 5;
    static const std::string& getDayId(int index);

    DailyRewardsConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "DAILY_REWARDS_URL"}; }
    void initFromJsonFile() override;

    Ref<RewardItemData> getItemById(std::string_view id) const; // or none
    bool isGoldItem(std::string_view id) const;
    bool isFoodItem(std::string_view id) const;

    bool checkShowDailyRewardScreen() const; // whether there is one to collect

    // Which reward comes next, from 0. Days are numbers of the server's calendar.
    static int getNextDayIndex(int lastIndex, int lastDay, int today);
    int getActiveDayIndex() const;

    HAS_FIELDS(DailyRewardsConfigManager)

protected:
    void readItems(const Value& table) override;

private:
    std::map<std::string, Ref<RewardItemData>, std::less<>> mDailyRewardItems;
};
