#include "metagame/rewards/RewardItemData.h"

#include <algorithm>

RewardItemData::RewardItemData(std::string id, const Value& entry)
    : mId(std::move(id)), mType(entry["type"].text()), mAmount(std::max(entry["amount"].integer(), 0)),
      mImgURL(entry["imgURL"].text()), mFallbackImgKey(entry["fallbackImgKey"].text()),
      mDayText(entry["dayText"].text()), mDesc(entry["desc"].text()), mReq(std::max(entry["requirement"].integer(), 0)),
      mAwardId(entry["awardId"].text()), mScale(entry["scale"].number() > 0 ? entry["scale"].number() : 1)
{
}
