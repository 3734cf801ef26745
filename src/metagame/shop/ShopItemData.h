// An item of the shop's table: what it gives, what it costs, and what is shown of it. The same record stays for as long
// as the game runs; later tables only change it. Whatever they say, amounts and prices are never below 0.
#pragma once

#include "metagame/shop/OfferSubItem.h"

class ShopItemData : public Object {
public:
    explicit ShopItemData(std::string id);
    void read(const Value& entry); // of the table; what that leaves out becomes empty

    // What it is made of, whether or not the player can use it: see ShopDelivery.
    Goods getGoods() const;
    bool isRealMoneyIAP() const { return mPriceInHardCurrency == 0 && mPrice > 0; }
    std::string getPriceText() const;
    // As the store has it. Whether it has changed.
    bool setPriceText(const std::string& text) { return std::exchange(mPriceTextOverride, text) != text; }
    // A new one each time. The shop's pictures have to be loaded.
    Ref<KSImageLoader> getImg() const { return create<KSImageLoader>(mImgURL, mFallbackImgKey); }

    const std::string mId;
    std::string mAppStoreId; // empty when the device's store doesn't have it
    std::string mType;
    std::string mDesc; // may have a hole for the price text
    std::string mImgURL;
    std::string mFallbackImgKey;
    std::string mDiscountText; // empty: no badge
    double mPrice = 0;         // in US dollars
    int mPriceInHardCurrency = 0;
    int mAmount = 0;
    bool mConsumable = false;

    // Of offers only. Triggers are conditions by their names; ShopConfigManager knows them.
    std::string mTitle;
    int mGoldValue = 0;
    double mTimeHrs = 0, mCooldownHrs = 0;
    std::vector<OfferSubItem> mSubItems;
    Value mTriggers;

    // Whoever sells it for gold says what follows, each time: actions for analytics, and a call when it is bought.
    std::string mPurchaseSwrveInitId, mPurchaseSwrveSuccessId;
    Callback<> mPurchaseCallback;

    // Of its latest purchase with money. Analytics takes them with it.
    std::string mTempReceipt, mTempReceiptSignature, mTempTransactionId, mTempError;

private:
    std::string mPriceTextOverride;
};
