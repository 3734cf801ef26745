#include "metagame/shop/ScriptedStore.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"
#include "framework/shell/AppManager.h"
#include "metagame/shop/KSInAppPurchase.h"

#include <algorithm>
#include <sstream>

FIELDS(ScriptedStore, Object, FIELD(OUTCOMES, Settings::CHEAT))

namespace {

constexpr double A_MOMENT = 400; // milliseconds
constexpr double LATE = 2 * 60 * 1000;

// What the store remembers of a purchase: the text that it reports, and from when on.
constexpr std::string_view TEXT = "text", DUE = "due";

} // namespace

ScriptedStore::ScriptedStore(LocalStorage& storage, const Clock& clock)
    : mStore(storage.open("scripted_store")), mClock(clock)
{
    if (!mStore.get("QUEUE").list())
        mStore.put("QUEUE", Value::List());
}

void ScriptedStore::initialise(const std::string&)
{
    later(INITIALISED, "");
    if (!std::exchange(mPolls, true))
        AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &ScriptedStore::reportWhatIsDue), 1000, 0);
}

void ScriptedStore::getProducts(const std::vector<std::string>& productIds)
{
    constexpr const char* PRICE = "1,99 \u20ac";
    Value::Record prices, details;
    for (const std::string& id : productIds) {
        prices.emplace_back(id, PRICE);
        details.emplace_back(id, writeJson(Value::Record{{"price", PRICE}}));
    }
    if (ConfigFramework::isIos()) {
        later(PRODUCTS_RECEIVED, writeJson(prices));
        return mReported.clear(); // it tells them again, one by one
    }
    Value::List open;
    for (const Value& purchase : queue())
        if (purchase[DUE].number() <= static_cast<double>(mClock.deviceTime()))
            open.push_back(purchase[TEXT]);
    later(PRODUCTS_RECEIVED, writeJson(Value::Record{{"details", details}, {"purchases", open}}));
}

std::string ScriptedStore::nextOutcome()
{
    std::istringstream outcomes(OUTCOMES);
    std::string outcome;
    for (std::size_t i = 0; i <= mNumPurchases && std::getline(outcomes, outcome, ','); ++i)
        ;
    ++mNumPurchases;
    return outcome;
}

void ScriptedStore::makePurchase(const std::string& productId)
{
    const std::string outcome = nextOutcome();
    trace("STORE:", productId, outcome);
    if (outcome == "cancelled")
        return later(PURCHASE_FAILED, KSInAppPurchase::CANCELED);
    if (outcome == "failed")
        return later(PURCHASE_FAILED, "the card was refused");
    if (outcome == "silent")
        return;
    const Value text = makePurchaseText(outcome == "unknown" ? "nobody.knows.it" : productId, outcome != "no_order");
    const double due = static_cast<double>(mClock.deviceTime()) + (outcome == "late" ? LATE : 0);
    queue().push_back(Value::Record{{"text", text}, {"due", due}});
    save();
    if (outcome == "late")
        return;
    mReported.push_back(writeJson(text));
    if (outcome == "malformed")
        later(PURCHASE_SUCCEEDED, "{\"productId\": ");
    else if (outcome == "owned")
        later(PURCHASE_FAILED, "it is owned already");
    else
        for (int i = 0; i < (outcome == "twice" ? 2 : 1); ++i)
            report(text);
}

Value ScriptedStore::makePurchaseText(const std::string& productId, bool withOrderId)
{
    mStore.put("ORDERS", mStore.get("ORDERS").integer() + 1);
    const std::string order = "order-" + mStore.get("ORDERS").text();
    if (ConfigFramework::isIos())
        return Value::Record{{"productId", productId},
                             {"receipt", "receipt of " + order},
                             {"appReceipt", "all receipts up to " + order},
                             {"transaction_id", withOrderId ? order : ""}};
    Value::Record signedData = {{"productId", productId}, {"purchaseToken", "token of " + order}};
    if (withOrderId)
        signedData.emplace_back("orderId", order);
    return Value::Record{
        {"productId", productId},
        {"receipt", Value::Record{{"signedData", writeJson(signedData)}, {"signature", "signature of " + order}}}};
}

void ScriptedStore::removePurchase(const std::string& productId, const std::string& receipt)
{
    std::erase_if(queue(), [&](const Value& purchase) {
        const Value& own = purchase[TEXT]["receipt"];
        return purchase[TEXT]["productId"].text() == productId
            && (own.record() ? own == readJson(receipt).value_or(Value()) : own.text() == receipt);
    });
    save();
}

void ScriptedStore::restore()
{
    const std::string outcome = nextOutcome();
    if (outcome != "silent")
        later(outcome == "failed" ? RESTORE_FAILED : RESTORE_COMPLETED, "");
}

void ScriptedStore::save()
{
    if (!mStore.flush())
        trace("STORE: the disk takes nothing");
}

void ScriptedStore::reportWhatIsDue()
{
    for (const Value& purchase : queue()) {
        const std::string text = writeJson(purchase[TEXT]);
        if (std::ranges::count(mReported, text) || purchase[DUE].number() > static_cast<double>(mClock.deviceTime()))
            continue;
        mReported.push_back(text);
        report(purchase[TEXT]);
    }
}

void ScriptedStore::report(const Value& purchase) { later(PURCHASE_SUCCEEDED, writeJson(purchase)); }

void ScriptedStore::later(std::string_view event, const std::string& text)
{
    const auto tell = [this, event, text] { dispatchEventWith(event, false, text); };
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this, tell), A_MOMENT);
}
