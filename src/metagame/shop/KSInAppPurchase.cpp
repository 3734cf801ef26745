#include "metagame/shop/KSInAppPurchase.h"

void KSInAppPurchase::purchase(const std::string& itemId, OnComplete onComplete)
{
    if (mPress)
        return onComplete(false, ""); // the other press gets the answer
    mPress = Press{itemId, std::move(onComplete), {}};
    for (auto& [id, open] : mOpen)
        open.refused = false;
    settleOrPay();
}

void KSInAppPurchase::settleOrPay()
{
    for (const auto& [id, open] : mOpen)
        if (open.record.itemId == mPress->itemId && !open.refused && !isDelivered(id)) {
            mPress->purchaseId = id;
            return settle(id);
        }
    mPress->purchaseId.clear();
    mPress->hasAskedStore = true;
    makePurchase(mPress->itemId);
}

void KSInAppPurchase::onPurchaseSuccess(const PurchaseRecord& purchase)
{
    keep(purchase);
    settle(purchase.id);
}

void KSInAppPurchase::onProductInfoReceived(const std::vector<PurchaseRecord>& openPurchases)
{
    for (const PurchaseRecord& purchase : openPurchases)
        keep(purchase);
    settleOpen();
}

void KSInAppPurchase::keep(const PurchaseRecord& purchase)
{
    const bool isNew = mOpen.try_emplace(purchase.id, Open{purchase, {}}).second && !isDelivered(purchase.id);
    if (isNew && isStoreAwaited() && mPress->itemId == purchase.itemId)
        mPress->purchaseId = purchase.id;
}

void KSInAppPurchase::settleOpen()
{
    const auto open = mOpen; // finished ones leave the list
    for (const auto& [id, each] : open)
        settle(id);
}

void KSInAppPurchase::settle(const std::string& id)
{
    Open& open = mOpen.at(id);
    if (isDelivered(id))
        return finish(id);
    if (open.goods.empty())
        open.goods = getGoods(open.record.itemId);
    if (!open.goods.empty())
        verifyPurchase(open.record);
    else if (isAwaited(id))
        answer(false, "unknown product");
}

void KSInAppPurchase::onVerified(const std::string& id, Verdict verdict)
{
    const auto found = mOpen.find(id);
    if (found == mOpen.end())
        return; // settled since
    Open& open = found->second;
    if (verdict == Verdict::Confirmed) {
        const PurchaseRecord purchase = open.record;
        const Goods goods = open.goods;
        const bool isNew = !isDelivered(id);
        const bool isLate = !isAwaited(id);
        if (isNew)
            deliver(id, {purchase.itemId, goods});
        finish(id);
        if (isNew)
            onDelivered(purchase, goods, isLate);
        return;
    }
    open.refused = verdict == Verdict::Refused;
    if (!isAwaited(id))
        return;
    if (open.refused && !mPress->hasAskedStore)
        settleOrPay();
    else
        answer(false, "not verified");
}

// The order is the point. When the disk takes no save, the store keeps the purchase and reports it again.
void KSInAppPurchase::finish(const std::string& id)
{
    if (saveNow()) {
        removePurchase(mOpen.at(id).record);
        mOpen.erase(id);
    }
    if (isAwaited(id))
        answer(true, "");
}

void KSInAppPurchase::onPurchaseError(const std::string& error)
{
    if (isStoreAwaited())
        answer(false, error.empty() ? "purchaseError" : error);
}

void KSInAppPurchase::onTimeout()
{
    if (mPress)
        answer(false, "time-out");
}

void KSInAppPurchase::answer(bool success, const std::string& error)
{
    const Press press = *std::exchange(mPress, std::nullopt); // the answer may start the next purchase
    press.onComplete(success, error);
}
