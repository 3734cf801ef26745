#include "metagame/shop/MBInAppPurchase.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "metagame/shop/ShopDelivery.h"

namespace {

ShopConfigManager& catalogue() { return ShopConfigManager::getInstance(); }
StoreIAP& device() { return StoreIAP::getInstance(); }

std::vector<std::string> getProductIds(const IInAppPurchase& store)
{
    std::vector<std::string> ids;
    for (const auto& [id, item] : catalogue().getShopItemDatas())
        if (const std::string product = store.convertServerToStoreItemId(id);
            item->isRealMoneyIAP() && !product.empty())
            ids.push_back(product);
    return ids;
}

Goods getGoodsToday(const std::string& itemId)
{
    const Ref<ShopItemData> item = catalogue().getBoughtItem(itemId);
    return item ? item->getGoods() : Goods();
}

// Type and amount of each.
Value toValue(const Goods& goods)
{
    Value::List list;
    for (const Good& good : goods)
        list.insert(list.end(), {good.type, good.amount});
    return list;
}

Goods toGoods(const Value& list)
{
    Goods goods;
    for (std::size_t i = 0; !list[i + 1].isNull(); i += 2)
        goods.push_back({list[i].text(), list[i + 1].integer()});
    return goods;
}

} // namespace

void MBInAppPurchase::init()
{
    const auto hear = [this](std::string_view event, auto method) {
        device().addEventListener(event, Listener(this, method));
    };
    hear(StoreIAP::INITIALISED, &MBInAppPurchase::onInitialised);
    hear(StoreIAP::PRODUCTS_RECEIVED, &MBInAppPurchase::onProducts);
    hear(StoreIAP::PRODUCTS_FAILED, &MBInAppPurchase::onNoProducts);
    hear(StoreIAP::PURCHASE_SUCCEEDED, &MBInAppPurchase::onSuccess);
    hear(StoreIAP::PURCHASE_FAILED, &MBInAppPurchase::onError);
    hear(StoreIAP::ITEM_RESTORED, &MBInAppPurchase::onItemRestored);
    hear(StoreIAP::RESTORE_COMPLETED, &MBInAppPurchase::onRestored);
    hear(StoreIAP::RESTORE_FAILED, &MBInAppPurchase::onRestored);
    for (const std::string_view event : {Events::GAME_INFO_RETURN, Events::RESUME}) // the server may answer again
        AppManager::getInstance().addEventListener(event, Listener(this, [this](Event&) { settleOpen(); }));
    catalogue().addEventListener(Events::SHOP_ITEMS_LOADED_FROM_SERVER,
                                 Listener(this, &MBInAppPurchase::onServerShopItemsLoaded));
    profile().sGivePurchase = [](const Goods& goods) {
        const ShopDelivery& delivery = ShopDelivery::getInstance();
        delivery.deliver(delivery.getPaidGoodsNow(goods), false);
    };
}

// -- The store's products --

void MBInAppPurchase::onServerShopItemsLoaded()
{
    if (mInitSuccess)
        onInitialised();
    else
        device().initialise(mStore->getKey());
}

void MBInAppPurchase::onInitialised()
{
    mInitSuccess = true;
    device().getProducts(getProductIds(*mStore));
}

void MBInAppPurchase::onProducts(Event& event)
{
    const auto products = mStore->onProductInfoReceived(event.data().text());
    if (!products)
        return trace("SHOP: nobody can read the store's products");
    bool isNews = catalogue().setAppStoreItemsLoaded(true);
    for (const auto& [itemId, price] : products->prices)
        if (const Ref<ShopItemData> item = catalogue().getShopItemById(itemId))
            isNews |= item->setPriceText(price);
    if (isNews) // whoever hears it may ask again
        AppStateManager::getInstance().tellNews();
    KSInAppPurchase::onProductInfoReceived(products->openPurchases);
}

// The gold shop stays closed. It asks again when it is opened, as does the map.
void MBInAppPurchase::onNoProducts(Event& event) { trace("SHOP: the store has no products:", event.data().text()); }

// -- A purchase --

// On the next tick, since a store may answer at once.
void MBInAppPurchase::makePurchase(const std::string& itemId)
{
    mAskedBefore = {itemId, mAsked.get(itemId)};
    mAsked.put(itemId, toValue(getGoodsToday(itemId)));
    std::ignore = mAsked.flush(); // a disk that takes nothing keeps nobody from buying
    const auto ask = [this, itemId] {
        const std::string product = mStore->convertServerToStoreItemId(itemId);
        product.empty() ? onPurchaseError("unknown product") : device().makePurchase(product);
    };
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this, ask), 1);
}

void MBInAppPurchase::onSuccess(Event& event)
{
    if (const auto purchase = mStore->onPurchaseSuccess(event.data().text()))
        onPurchaseSuccess(*purchase);
    else
        onPurchaseError("nobody can read the store's answer");
}

void MBInAppPurchase::onError(Event& event)
{
    trace("SHOP: the store sells nothing:", event.data().text());
    // After any error but this, the store may still tell of either purchase as paid: then the better goods count.
    const auto& [itemId, goods] = mAskedBefore;
    const bool isCancelled = event.data().text() == CANCELED;
    if (isCancelled && goods.isNull())
        mAsked.remove(itemId);
    else if (isCancelled || goods[1].number() > mAsked.get(itemId)[1].number())
        mAsked.put(itemId, goods);
    mAsked.flushSoon();
    onPurchaseError(event.data().text());
}

void MBInAppPurchase::removePurchase(const PurchaseRecord& purchase)
{
    device().removePurchase(purchase.productId, purchase.removalText);
}

void MBInAppPurchase::verifyPurchase(const PurchaseRecord& purchase)
{
    Value::Record body = {{"productId", purchase.productId},
                          {"receipt", purchase.receipt},
                          {"orderTransactionId", purchase.orderTransactionId}};
    if (!purchase.signature.empty())
        body.emplace_back("signature", purchase.signature);
    if (!purchase.appReceipt.empty())
        body.emplace_back("appReceipt", purchase.appReceipt);
    HttpRequest request;
    request.address = GameServer::getInstance().getVerifyTransactionURL(mStore->getName());
    request.method = "POST";
    request.headers = {{"Content-Type", "application/json"}};
    request.body = writeJson(body);
    request.timeout = static_cast<int>(ConfigFramework::PURCHASE_VALIDATION_TIME);
    mHttp.send(std::move(request), HttpClient::Answered(this, [this, id = purchase.id](const HttpAnswer& answer) {
                   onVerifyAnswer(id, answer);
               }));
}

void MBInAppPurchase::onVerifyAnswer(const std::string& id, const HttpAnswer& answer)
{
    const Value document = answer.document.value_or(Value());
    const bool* valid = answer.result == HttpResult::Complete ? document["data"]["valid"].get<bool>() : nullptr;
    onVerified(id, !valid ? Verdict::NoAnswer : *valid ? Verdict::Confirmed : Verdict::Refused);
}

// -- The player's save --

// The store may also tell of what nobody has asked for here.
Goods MBInAppPurchase::getGoods(const std::string& itemId) const
{
    const Goods asked = toGoods(mAsked.get(itemId));
    return asked.empty() ? getGoodsToday(itemId) : asked;
}

bool MBInAppPurchase::isDelivered(const std::string& id) const
{
    return profile().getSave().mDeliveredPurchases.has(id);
}

void MBInAppPurchase::deliver(const std::string& id, const DeliveredPurchase& purchase)
{
    mAsked.remove(purchase.itemId);
    mAsked.flushSoon();
    profile().change([&](GameSave& save) { save.mDeliveredPurchases.add(id, purchase); });
    give(purchase.itemId, purchase.goods);
}

void MBInAppPurchase::give(const std::string& itemId, const Goods& goods)
{
    if (catalogue().isOfferItem(itemId))
        profile().setOfferFinished(itemId);
    profile().sGivePurchase(goods);
    profile().incPurchases(itemId, 1);
}

bool MBInAppPurchase::saveNow() { return profile().saveNow(); }

void MBInAppPurchase::onDelivered(const PurchaseRecord& purchase, const Goods& goods, bool isLate)
{
    const auto item = create<ShopItemData>(purchase.itemId); // as he has paid for it, perhaps during a sale
    if (const Ref<ShopItemData> today = catalogue().getBoughtItem(purchase.itemId)) {
        item->mPrice = today->mPrice;
        item->setPriceText(today->getPriceText());
        item->mAmount = today->mType == ShopConfig::ITEM_TYPE_GOLD ? goods.front().amount : today->mAmount;
    }
    item->mTempReceipt = mStore->getReceiptForAnalytics(purchase);
    item->mTempReceiptSignature = purchase.signature;
    item->mTempTransactionId = purchase.orderTransactionId;
    const bool alsoBehindErrors = true;
    sendAction(Actions::SWRVE_BUY_GOLD_ITEM_SUCCESS, item, alsoBehindErrors);
    sendAction(Actions::ANALYTICS_IAP,
               Value::Record{{"productId", purchase.productId},
                             {"price", item->mPrice},
                             {"formattedPrice", item->getPriceText()},
                             {"orderTransactionId", purchase.orderTransactionId},
                             {"quantity", 1},
                             {"receipt", purchase.receipt},
                             {"signature", purchase.signature}},
               alsoBehindErrors);
    if (isLate)
        sendAction(Actions::SPECIAL_OFFER_PURCHASE_SUCCESS_SCREEN, isLate, alsoBehindErrors);
}

// -- Restoring. What is sold for money is used up, so there is nothing to give again --

void MBInAppPurchase::restorePurchases()
{
    mIsRestoring = true;
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &MBInAppPurchase::endRestore, false),
                                                    GameSettings::IAP_TIMEOUT_SECONDS * 1000);
    device().restore();
}

void MBInAppPurchase::stopWaiting()
{
    onTimeout();
    endRestore(false);
}

void MBInAppPurchase::onItemRestored(Event& event)
{
    trace("SHOP: restored", mStore->onRestorePurchaseInfoReceived(event.data().text()));
}

void MBInAppPurchase::onRestored(Event& event) { endRestore(event.type() == StoreIAP::RESTORE_COMPLETED); }

void MBInAppPurchase::endRestore(bool isComplete)
{
    if (!std::exchange(mIsRestoring, false))
        return; // nobody waits for it any more
    AppManager::getInstance().getTimer().clearTimeout(CallbackId(this, &MBInAppPurchase::endRestore));
    ActionsManager::getInstance().whenHandled([isComplete] {
        sendAction(Actions::REMOVE_LOADING_ANIM);
        sendAction(Actions::GOTO_SCREEN_DEFINITION,
                   AppStateManager::getNotice(isComplete ? ScreenData::ID_IAP_RESTORE_COMPLETED
                                                         : ScreenData::ID_IAP_RESTORE_FAILED));
    });
}
