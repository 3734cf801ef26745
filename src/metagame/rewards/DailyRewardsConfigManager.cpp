#include "metagame/rewards/DailyRewardsConfigManager.h"

#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/Connection.h"
#include "framework/utils/KSUtils.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

FIELDS(DailyRewardsConfigManager, KSConfigManager,
       FIELD_EACH(ITEM_ID_KEY, ITEM_DAY_TEXT_KEY, ITEM_DESC_KEY, ITEM_IMG_URL_KEY, ITEM_FALLBACK_IMG_KEY,
                  ITEM_AMOUNT_KEY, ITEM_REQ_KEY, ITEM_TYPE_KEY, ITEM_AWARD_ID_KEY, ITEM_SCALE_ID_KEY, ITEM_TYPE_FOOD,
                  ITEM_TYPE_GOLD, DAY_1_ID, DAY_2_ID, DAY_3_ID, DAY_4_ID, DAY_5_ID))

const std::string& DailyRewardsConfigManager::getDayId(int index)
{
    const std::string* const ids[MAX_DAYS] = {&DAY_1_ID, &DAY_2_ID, &DAY_3_ID, &DAY_4_ID, &DAY_5_ID};
    return *ids[std::clamp(index, 0, MAX_DAYS - 1)];
}

DailyRewardsConfigManager::DailyRewardsConfigManager()
    : TableConfigManager(Config::DAILY_REWARDS_CONFIG_NAME, Config::DAILY_REWARDS_CONFIG_SAVE_NAME,
                         Config::DAILY_REWARDS_URL)
{
}

void DailyRewardsConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::DAILY_REWARDS_URL = url;
}

// The table.

void DailyRewardsConfigManager::initFromJsonFile()
{
    setOwnTable(AssetManager::getDataFromID(Ids::DATA_DAILY_REWARDS_JSON_ID));
}

void DailyRewardsConfigManager::readItems(const Value& table)
{
    mDailyRewardItems.clear();
    for (const auto& [id, entry] : *table.record())
        mDailyRewardItems[id] = create<RewardItemData>(id, entry);
}

Ref<RewardItemData> DailyRewardsConfigManager::getItemById(std::string_view id) const
{
    const auto found = mDailyRewardItems.find(id);
    return found == mDailyRewardItems.end() ? nullptr : found->second;
}

bool DailyRewardsConfigManager::isGoldItem(std::string_view id) const
{
    const Ref<RewardItemData> item = getItemById(id);
    return item && item->mType == ITEM_TYPE_GOLD;
}

bool DailyRewardsConfigManager::isFoodItem(std::string_view id) const
{
    const Ref<RewardItemData> item = getItemById(id);
    return item && item->mType == ITEM_TYPE_FOOD;
}

// The days.

bool DailyRewardsConfigManager::checkShowDailyRewardScreen() const
{
    if (!KSUtils::hasConnection() || !isLoaded()
        || profile().getHighestLevelIndex() <= Config::REWARD_ACTIVE_LEVEL_INDEX)
        return false;
    const int today = profile().getServerDayCount(); // below 0 until the server has told the time
    const std::string& id = getDayId(getActiveDayIndex());
    return today >= 0 && profile().getDailyRewardDayCount() != today && (isGoldItem(id) || isFoodItem(id));
}

int DailyRewardsConfigManager::getActiveDayIndex() const
{
    return getNextDayIndex(profile().getDailyRewardDayIndex(), profile().getDailyRewardDayCount(),
                           profile().getServerDayCount());
}

// A player who flies west may come back to the day before: then the order goes back with him.
int DailyRewardsConfigManager::getNextDayIndex(int lastIndex, int lastDay, int today)
{
    const int days = std::clamp(Config::NUM_DAILY_REWARDS, 1, MAX_DAYS);
    const std::int64_t step = std::int64_t{today} - lastDay;
    if (lastDay < 0 || std::abs(step) > 1)
        return 0;
    return static_cast<int>(((lastIndex + step) % days + days) % days);
}
