#include "metagame/shop/ShopItemData.h"

#include "framework/utils/KSString.h"
#include "metagame/shop/ShopConfig.h"

#include <algorithm>

namespace {

int count(const Value& value) { return std::max(value.integer(), 0); }
double positive(const Value& value) { return value.number() > 0 ? value.number() : 0; } // 0 also for not-a-number

double hours(const Value& value)
{
    constexpr double LONGEST = 1e6; // more than a century, and still a time that can be counted down
    return std::min(positive(value), LONGEST);
}

} // namespace

OfferSubItem::OfferSubItem(const Value& entry)
    : mGood{entry["type"].text(), count(entry["amount"])}, mDesc(entry["desc"].text()),
      mFallbackImgKey(entry["fallbackImgKey"].text()), mBling(entry["bling"].truth())
{
    if (const double scale = positive(entry["scale"]); scale > 0)
        mScale = scale;
}

ShopItemData::ShopItemData(std::string id) : mId(std::move(id)), mAppStoreId(ShopConfig::getAppStoreId(mId)) {}

void ShopItemData::read(const Value& entry)
{
    mType = entry["type"].text();
    mDesc = entry["desc"].text();
    mImgURL = entry["imgURL"].text();
    mFallbackImgKey = entry["fallbackImgKey"].text();
    mDiscountText = entry["discount"].text();
    mPrice = positive(entry["price"]);
    mPriceInHardCurrency = count(entry["priceInGold"]);
    mAmount = count(entry["amount"]);
    mConsumable = entry["consumable"].truth();

    mTitle = entry["title"].text();
    mGoldValue = count(entry["gold_value"]);
    mTimeHrs = hours(entry["time_total_hrs"]);
    mCooldownHrs = hours(entry["cooldown_hrs"]);
    mSubItems.clear();
    if (const Value::List* items = entry["items"].list())
        for (const Value& item : *items)
            if (item.record())
                mSubItems.emplace_back(item);
    mTriggers = entry["triggers"].copy();
}

Goods ShopItemData::getGoods() const
{
    if (mType == ShopConfig::ITEM_TYPE_OFFER) {
        Goods goods;
        for (const OfferSubItem& item : mSubItems)
            goods.push_back(item.mGood);
        return goods;
    }
    if (mType == ShopConfig::ITEM_TYPE_GOLD || mType == ShopConfig::ITEM_TYPE_FOOD)
        return {{mType, mAmount}};
    if (mId == ShopConfig::LIFE_REFILL_ID)
        return {{std::string(ShopConfig::ITEM_TYPE_LIVES), mAmount}};
    if (mId == ShopConfig::LIFE_SLOT_ID)
        return {{std::string(ShopConfig::ITEM_TYPE_LIVES_SLOT), mAmount}};
    return {{mId, mAmount}}; // pets, gates and turns are called as their items
}

std::string ShopItemData::getPriceText() const
{
    if (!mPriceTextOverride.empty())
        return mPriceTextOverride;
    return mPriceInHardCurrency > 0 ? KSString::format("%n", mPriceInHardCurrency) : KSString::format("$%.2f", mPrice);
}
