#include "metagame/rewards/RewardItemData.h"

#include "metagame/rewards/DailyRewardsConfigManager.h"

#include <algorithm>

using Table = DailyRewardsConfigManager;

RewardItemData::RewardItemData(std::string id, const Value& entry)
    : mId(std::move(id)), mType(entry[Table::ITEM_TYPE_KEY].text()),
      mAmount(std::max(entry[Table::ITEM_AMOUNT_KEY].integer(), 0)), mImgURL(entry[Table::ITEM_IMG_URL_KEY].text()),
      mFallbackImgKey(entry[Table::ITEM_FALLBACK_IMG_KEY].text()), mDayText(entry[Table::ITEM_DAY_TEXT_KEY].text()),
      mDesc(entry[Table::ITEM_DESC_KEY].text()), mReq(std::max(entry[Table::ITEM_REQ_KEY].integer(), 0)),
      mAwardId(entry[Table::ITEM_AWARD_ID_KEY].text()),
      mScale(entry[Table::ITEM_SCALE_ID_KEY].number() > 0 ? entry[Table::ITEM_SCALE_ID_KEY].number() : 1)
{
}
