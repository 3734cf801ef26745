// The texts that a store speaks. Nothing else differs between the stores.
#pragma once

#include "base/Value.h"
#include "metagame/shop/KSInAppPurchase.h"

class IInAppPurchase {
public:
    // The store's product ids by ids of the shop's table.
    explicit IInAppPurchase(const Value& storeIds) : mStoreIds(storeIds) {}
    virtual ~IInAppPurchase() = default;

    virtual std::string getName() const = 0; // at the server that verifies
    virtual std::string getKey() const { return {}; }
    virtual std::string getReceiptForAnalytics(const PurchaseRecord& purchase) const { return purchase.receipt; }

    struct Products {
        std::map<std::string, std::string> prices; // by ids of the shop's table
        std::vector<PurchaseRecord> openPurchases;
    };
    // None when nobody can read it.
    virtual std::optional<Products> onProductInfoReceived(std::string_view answer) const = 0;
    // None: the press fails, and the store will report the purchase again.
    virtual std::optional<PurchaseRecord> onPurchaseSuccess(std::string_view answer) const = 0;
    std::string onRestorePurchaseInfoReceived(std::string_view answer) const; // an item's id, or empty

    std::string convertServerToStoreItemId(std::string_view itemId) const { return mStoreIds[itemId].text(); }
    std::string convertStoreToServerItemId(std::string_view productId) const; // empty for an unknown one

protected:
    PurchaseRecord makeRecord(const Value& answer, std::string receipt, std::string orderId) const;

private:
    const Value& mStoreIds;
};

class AndroidInAppPurchase : public IInAppPurchase {
public:
    AndroidInAppPurchase();
    std::string getName() const override { return "google"; }
    std::string getKey() const override;
    std::optional<Products> onProductInfoReceived(std::string_view answer) const override;
    std::optional<PurchaseRecord> onPurchaseSuccess(std::string_view answer) const override;
};

class IOSInAppPurchase : public IInAppPurchase {
public:
    IOSInAppPurchase();
    std::string getName() const override { return "apple"; }
    std::string getReceiptForAnalytics(const PurchaseRecord& purchase) const override;
    std::optional<Products> onProductInfoReceived(std::string_view answer) const override; // purchases come one by one
    std::optional<PurchaseRecord> onPurchaseSuccess(std::string_view answer) const override;
};
