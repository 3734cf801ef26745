#include "metagame/shop/IInAppPurchase.h"

#include "base/Json.h"
#include "framework/settings/ConfigFramework.h"
#include "metagame/shop/ShopConfig.h"
#include "platform/Digest.h"

std::string IInAppPurchase::convertStoreToServerItemId(std::string_view productId) const
{
    if (const Value::Record* ids = mStoreIds.record(); ids && !productId.empty())
        for (const auto& [itemId, storeId] : *ids)
            if (storeId.text() == productId)
                return itemId;
    return {};
}

std::string IInAppPurchase::onRestorePurchaseInfoReceived(std::string_view answer) const
{
    return convertStoreToServerItemId(readJson(answer).value_or(Value())["productId"].text());
}

PurchaseRecord IInAppPurchase::makeRecord(const Value& answer, std::string receipt, std::string orderId) const
{
    PurchaseRecord record;
    record.productId = answer["productId"].text();
    record.itemId = convertStoreToServerItemId(record.productId);
    record.id = orderId.empty() ? sha256(receipt) : orderId;
    record.orderTransactionId = std::move(orderId);
    record.receipt = std::move(receipt);
    return record;
}

AndroidInAppPurchase::AndroidInAppPurchase() : IInAppPurchase(ShopConfig::SERVER_TO_ANDROID_STORE_ITEM_IDS) {}

std::string AndroidInAppPurchase::getKey() const { return ConfigFramework::IAP_ANDROID_KEY; }

std::optional<PurchaseRecord> AndroidInAppPurchase::onPurchaseSuccess(std::string_view answer) const
{
    const Value purchase = readJson(answer).value_or(Value());
    const Value& receipt = purchase["receipt"];
    const std::string signedData = receipt["signedData"].text();
    if (signedData.empty())
        return std::nullopt;
    const Value order = readJson(signedData).value_or(Value());
    PurchaseRecord record = makeRecord(purchase, signedData, order["orderId"].text());
    record.signature = receipt["signature"].text();
    record.removalText = writeJson(receipt);
    return record;
}

std::optional<IInAppPurchase::Products> AndroidInAppPurchase::onProductInfoReceived(std::string_view answer) const
{
    const auto all = readJson(answer);
    if (!all || !all->record())
        return std::nullopt;
    Products products;
    if (const Value::Record* details = (*all)["details"].record())
        for (const auto& [productId, text] : *details)
            if (const auto detail = readJson(text.text()))
                products.prices[convertStoreToServerItemId(productId)] = (*detail)["price"].text();
    if (const Value::List* purchases = (*all)["purchases"].list())
        for (const Value& purchase : *purchases)
            if (const auto record = onPurchaseSuccess(writeJson(purchase)))
                products.openPurchases.push_back(*record);
    return products;
}

IOSInAppPurchase::IOSInAppPurchase() : IInAppPurchase(ShopConfig::SERVER_TO_IOS_STORE_ITEM_IDS) {}

std::string IOSInAppPurchase::getReceiptForAnalytics(const PurchaseRecord& purchase) const
{
    return purchase.appReceipt.empty() ? toBase64(purchase.receipt) : purchase.appReceipt;
}

std::optional<PurchaseRecord> IOSInAppPurchase::onPurchaseSuccess(std::string_view answer) const
{
    const Value purchase = readJson(answer).value_or(Value());
    const std::string receipt = purchase["receipt"].text();
    const std::string orderId = purchase["transaction_id"].text();
    if (receipt.empty() && orderId.empty())
        return std::nullopt; // the app receipt is no name: it changes with every purchase
    PurchaseRecord record = makeRecord(purchase, receipt, orderId);
    record.appReceipt = purchase["appReceipt"].text();
    record.removalText = receipt;
    return record;
}

std::optional<IInAppPurchase::Products> IOSInAppPurchase::onProductInfoReceived(std::string_view answer) const
{
    const auto all = readJson(answer);
    if (!all || !all->record())
        return std::nullopt;
    Products products;
    for (const auto& [productId, price] : *all->record())
        products.prices[convertStoreToServerItemId(productId)] = price.text();
    return products;
}
