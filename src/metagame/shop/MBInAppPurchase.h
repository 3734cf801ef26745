// Purchases with money in this game: between the device's store, the game's server, which tells whether one is genuine,
// and the player's save.
#pragma once

#include "framework/services/StoreIAP.h"
#include "metagame/shop/IInAppPurchase.h"
#include "platform/HttpClient.h"
#include "platform/LocalStorage.h"

class MBInAppPurchase : public Object, public KSInAppPurchase {
public:
    MBInAppPurchase(std::unique_ptr<IInAppPurchase> store, HttpClient& http, LocalStorage& storage)
        : mStore(std::move(store)), mHttp(http), mAsked(storage.open("asked_purchases"))
    {
    }
    // From here on the store is asked for its prices, and for what is paid and open, whenever the server's table comes.
    void init() override;

    void restorePurchases(); // a pop-up tells how it went
    void stopWaiting();      // whatever the store answers from here on is late

    // Without a purchase, in builds for makers.
    static void give(const std::string& itemId, const Goods& goods);

private:
    void onServerShopItemsLoaded();
    void onInitialised();
    void onProducts(Event& event);
    void onNoProducts(Event& event);
    void onSuccess(Event& event);
    void onError(Event& event);
    void onItemRestored(Event& event);
    void onRestored(Event& event);
    void endRestore(bool isComplete);
    void onVerifyAnswer(const std::string& id, const HttpAnswer& answer);

    void makePurchase(const std::string& itemId) override;
    void removePurchase(const PurchaseRecord& purchase) override;
    void verifyPurchase(const PurchaseRecord& purchase) override;
    Goods getGoods(const std::string& itemId) const override;
    bool isDelivered(const std::string& id) const override;
    void deliver(const std::string& id, const DeliveredPurchase& purchase) override;
    bool saveNow() override;
    void onDelivered(const PurchaseRecord& purchase, const Goods& goods, bool isLate) override;

    const std::unique_ptr<IInAppPurchase> mStore;
    HttpClient& mHttp;
    // By item, the goods for which the store was asked last. It may tell of the purchase days later, when they are no
    // longer on sale.
    LocalStore& mAsked;
    std::pair<std::string, Value> mAskedBefore; // the latest question, which may fail
    bool mInitSuccess = false;
    bool mIsRestoring = false;
};
