/*
 * Collects analytics events as JSON texts, sends them in batches and keeps the unsent ones on the
 * device. tell() builds each event; before a session has started it waits in mPreInitBatch, then
 * it goes to mBatch. On each tick batchSend() moves mBatch to mTempBatch and sends it, and only
 * one batch is on its way at a time. An accepted batch is cleared, one without an answer goes back
 * to mBatch, and a refused one is sent again event by event to find the culprits. keep() writes
 * both lists to the device, and readKept() brings them back.
 */
#include "backend/analytics/SwrveClient.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "framework/services/ExtAnalytics.h"
#include "framework/services/GameServer.h"
#include "framework/services/SwrveHelper.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/utils/Credentials.h"
#include "metagame/shop/EconomyConfig.h"
#include "platform/Digest.h"

#include <algorithm>

namespace {

constexpr std::string_view BATCH_KEY = "batch", TEMP_BATCH_KEY = "tempBatch"; // on the device
constexpr const char *JSON = "application/json", *FORM = "application/x-www-form-urlencoded";
constexpr std::size_t MOST_WAITING = 10'000; // then the oldest go

// Makes one entry per reward under its name, such as {"gold": {"type": "currency", "amount": 5}}.
// Without rewards the result is null, not an empty record.
Value rewardsOf(const std::vector<SwrveRewardObj>& rewards)
{
    if (rewards.empty())
        return {};
    Value record = Value::Record();
    for (const SwrveRewardObj& each : rewards)
        record.set(each.mName, Value::Record{{"type", each.mType}, {"amount", each.mAmount}});
    return record;
}

// Nested values are written as JSON before they are encoded: {"n": "a", "p": {"c": "d"}} gives
// n=a&p=%7B%22c%22%3A%22d%22%7D.
std::string formEncoded(const Value::Record& fields)
{
    std::string form;
    for (const auto& [name, value] : fields) {
        const std::string text = value.record() || value.list() ? writeJson(value) : value.text();
        form.append(form.empty() ? "" : "&").append(percentEncoded(name)).append("=").append(percentEncoded(text));
    }
    return form;
}

// The service refuses by a header whose name contains "error" in upper or lower case. The status
// only has to show that there was an answer at all; its number isn't looked at further.
bool isRefusal(const HttpAnswer& answer)
{
    return answer.status != 0 && std::ranges::any_of(answer.headers, [](const auto& line) {
               return lowerCase(line.first).find("error") != std::string::npos;
           });
}

template <class Records>
Value textsOf(const Records& records)
{
    Value::List texts;
    for (const auto& each : records)
        texts.emplace_back(each.json);
    return texts;
}

} // namespace

// The kept events have to be read before keep() can run, which would otherwise write empty lists
// over them.
void SwrveClient::init()
{
    readKept();
    setTimer(true);
    constexpr double MINUTE = 60'000; // the most that is lost when the game is killed
    mTimer.setTimeout(Callback<>(this, &SwrveClient::keep), MINUTE, 0);
}

void SwrveClient::start(const std::string& appVersion)
{
    mAppVersion = appVersion;
    mHelper.getJoinedTime(); // now, not when a test first asks for it
}

// The call is cancelled first, so its answer doesn't come to a client that is gone. mTempBatch is
// still full then, and the last keep() stores it for the next start.
void SwrveClient::onDispose()
{
    if (mCall)
        mHttp.cancel(*mCall);
    mTimer.clearTimerObject(mTick);
    mTimer.clearTimeout(CallbackId(this, &SwrveClient::keep));
    keep();
}

// Events.

void SwrveClient::event(const std::string& name, const Payload& payload) { tell("event", {{"name", name}}, payload); }

void SwrveClient::userEvent(bool userInitiated, const Payload& payload, const Value& attributes)
{
    Value all = Value::Record{{"user_initiated", userInitiated}};
    if (attributes.record())
        for (const auto& [name, value] : *attributes.record())
            all.set(name, value);
    // The device's own analytics learn the gender at once, even if the event itself still has to
    // wait for a session.
    if (const Value& gender = all["gender"]; !gender.isNull())
        ExtAnalytics::getInstance().setGender(gender.text());
    tell("user", {{"attributes", all}}, payload);
}

// Tells two things: the purchase with fixed fields for the service, and an event under the game's
// own name, which alone carries the payload. Something that costs nothing tells neither.
void SwrveClient::purchaseEvent(const std::string& name, const Purchase& purchase, const Payload& payload)
{
    if (purchase.cost <= 0)
        return;
    tell("purchase",
         {{"item", purchase.item},
          {"local_cost", purchase.cost},
          {"cost", purchase.cost},
          {"local_currency", purchase.currency},
          {"currency", purchase.currency},
          {"quantity", purchase.quantity}});
    event(name, payload);
}

void SwrveClient::iapEvent(const std::string& name, const MoneyPurchase& purchase, const Payload& payload)
{
    tell("iap",
         {{"product_id", purchase.productId},
          {"local_cost", purchase.cost},
          {"cost", purchase.cost},
          {"local_currency", purchase.localCurrency},
          {"currency", purchase.localCurrency},
          {"quantity", purchase.quantity},
          {"app_store", purchase.appStore},
          {"receipt", purchase.receipt},
          {"receipt_signature", purchase.receiptSignature},
          {"transaction_id", purchase.transactionId},
          {"rewards", rewardsOf(purchase.rewards)}});
    event(name, payload);
}

void SwrveClient::buyInEvent(const std::string& name, const BuyIn& buyIn, const Payload& payload)
{
    tell("buy_in",
         {{"local_cost", buyIn.cost},
          {"cost", buyIn.cost},
          {"local_currency", buyIn.localCurrency},
          {"currency", buyIn.localCurrency},
          {"reward_amount", buyIn.rewardAmount},
          {"reward_currency", buyIn.rewardCurrency},
          {"payment_provider", buyIn.paymentProvider}});
    event(name, payload);
}

// Five gold give three events: currency_given, the named one, and the currency's name followed by
// ".given_flurry", which holds amount and balance. Other currencies than gold and food end after
// the second.
void SwrveClient::currencyGivenEvent(const std::string& name, int amount, const std::string& currency, int balance,
                                     const Payload& payload)
{
    if (amount <= 0)
        return;
    tell("currency_given", {{"given_amount", amount}, {"given_currency", currency}});
    event(name, payload);
    for (const std::string& summed : {EconomyConfig::CURRENCY_GOLD, EconomyConfig::CURRENCY_FOOD})
        if (currency == summed)
            event(currency + ".given_flurry", [&] {
                // The captured references still hold when this runs, because tell() calls the
                // payload before it returns.
                return Value::Record{{"eventId", name}, {"amount", amount}, {"balance", balance}};
            });
}

void SwrveClient::tell(const char* type, Value::Record fields, const Payload& payload)
{
    Value record = std::move(fields);
    record.set("type", type);
    record.set("time", mClock.deviceTime());
    if (payload) {
        try {
            if (Value made = payload(); !made.isNull())
                record.set("payload", std::move(made));
        } catch (const std::exception& failure) {
            return trace("SWRVE: an event without its payload is dropped:", failure.what());
        }
    }
    // The place of the call is noted now, since a refusal comes much later, when the stack no
    // longer shows who told the event.
    Record text{type, writeJson(record), CallPlace::here()};
    if (ConfigFramework::DEBUG_SWRVE_EVENTS)
        mDebugBatch.push_back(text.json);
    if (!mSessionStarted)
        return mPreInitBatch.push_back(std::move(text));
    mirror(type, record);
    queue(std::move(text));
}

// A loop, because retryBatch() puts events back without looking at the limit: with 10,200 waiting,
// the next event makes 10,201, and the oldest 201 go.
void SwrveClient::queue(Record record)
{
    mBatch.push_back(std::move(record));
    while (mBatch.size() > MOST_WAITING)
        mBatch.pop_front();
}

// Failures end here. tell() mirrors before it queues, so an exception that got out would cost the
// service the event, too.
void SwrveClient::mirror(const std::string& type, const Value& record) const
{
    try {
        ExtAnalytics::getInstance().logEvent(type, record);
    } catch (const std::exception& failure) {
        trace("SWRVE: the device's own analytics don't take an event:", failure.what());
    }
}

std::string SwrveClient::getDebugEvents() const
{
    std::string lines;
    for (const std::string& each : mDebugBatch)
        lines.append(lines.empty() ? "" : "\n").append(each);
    return lines;
}

// Sessions. What happens between two of them is told with the next.

void SwrveClient::sessionStart(const Payload& payload)
{
    // No session runs yet, so this event joins the end of mPreInitBatch, behind what was told
    // before it. The loop then mirrors and queues them all in that order, which tell() had left
    // undone.
    tell("session_start", {}, payload);
    mSessionStarted = true;
    for (Record& each : std::exchange(mPreInitBatch, {})) {
        mirror(each.type, readJson(each.json).value_or(Value()));
        queue(std::move(each));
    }
    // isFirstLaunch() stays true for the whole run, so the second condition limits this to the
    // run's first session. sessionEnd() makes it false.
    if (mHelper.isFirstLaunch() && mHelper.isFirstSession())
        SwrveHelper::doFirstLaunchEvent("load_started");
    keep();
}

void SwrveClient::sessionEnd(const Payload& payload)
{
    mHelper.endSession();
    if (!mSessionStarted)
        for (Record& each : std::exchange(mPreInitBatch, {}))
            queue(std::move(each));
    tell("session_end", {}, payload);
    mSessionStarted = false;
    keep();
}

// Batches.

void SwrveClient::setTimer(bool online)
{
    // The old tick has to go first, or the two intervals would run side by side after each change
    // between online and offline.
    mTimer.clearTimerObject(mTick);
    const int seconds = online ? ConfigFramework::SWRVE_INTERVAL_SECONDS : ConfigFramework::SWRVE_OFFLINE_CHECK_SECONDS;
    mTick = mTimer.setTimeout(Callback<>(this, &SwrveClient::batchSend), seconds * 1000.0, 0);
}

void SwrveClient::batchSend()
{
    // A filled mTempBatch means that a batch is still on its way or being sent one by one, so this
    // tick is left out and newer events wait in mBatch.
    if (mTempBatch.empty() && !mBatch.empty()) {
        mNumRetries = 0;
        sendBatch();
    }
}

Value SwrveClient::envelope() const
{
    return Value::Record{
        {"user", mHelper.getUid()}, {"version", "2"}, {"app_version", mAppVersion}, {"session_token", mSessionToken}};
}

void SwrveClient::sendBatch()
{
    // The token is made once and then used for every batch. The id and the seconds stand in it
    // both openly and within the digest, so both places need the very same texts.
    if (mSessionToken.empty()) {
        const std::string& uid = mHelper.getUid();
        const std::string seconds = std::to_string((mClock.deviceTime() + 500) / 1000);
        mSessionToken = mAccount.appId + "=" + uid + "=" + seconds + "=" + md5(uid + seconds + mAccount.apiKey);
    }
    mTempBatch = std::exchange(mBatch, {});

    // An estimate for reserve() only: 1000 for everything around the events and one comma for
    // each. If it is too small, the text merely has to be moved as it grows.
    std::size_t size = 1000;
    for (const Record& each : mTempBatch)
        size += each.json.size() + 1;
    std::string body = writeJson(envelope());
    body.reserve(size);
    // Writes over the envelope's closing brace to go on within the same record: {"user":"u"}
    // becomes {"user":"u","data":[ and the events follow as they are, without being parsed again.
    // The last append closes the list and the record.
    body.back() = ',';
    body.append("\"data\":[");
    for (const Record& each : mTempBatch)
        body.append(&each == &mTempBatch.front() ? "" : ",").append(each.json);
    body.append("]}");

    // The copy goes to the game's own server whether or not the service itself is enabled. Nobody
    // waits for its answer, so a failure has no effect on the batch.
    if (ConfigFramework::CUSTOM_ANALYTICS_ENABLED)
        if (HttpRequest copy = request("batch", body, JSON);
            !(copy.address = GameServer::getInstance().getKSAnalyticsURL()).empty())
            mHttp.send(std::move(copy), {});
    // Without an address there is nobody to send to, and the events are dropped instead of piling
    // up.
    if (address("batch").empty())
        return mTempBatch.clear();
    mCall =
        mHttp.send(request("batch", std::move(body), JSON), HttpClient::Answered(this, &SwrveClient::onBatchAnswer));
}

std::string SwrveClient::address(const std::string& type) const
{
    if (!ConfigFramework::SWRVE_ENABLED)
        return {};
    const bool isTester = mExcludeFromLiveCheck && mExcludeFromLiveCheck();
    std::string base = isTester ? ConfigFramework::SWRVE_DEBUG_DOMAIN : ConfigFramework::SWRVE_LIVE_DOMAIN;
    const std::string& id = ConfigFramework::SWRVE_REPLACE_KEY;
    // An empty key would be found at position 0 and put the app id in front of the domain, so it
    // is ruled out first. With the key "KEY" and the app id 12, "KEY.host" becomes "12.host".
    if (const auto at = id.empty() ? base.npos : base.find(id); at != base.npos)
        base.replace(at, id.size(), mAccount.appId);
    return base.empty() ? base : base + "/1/" + type;
}

HttpRequest SwrveClient::request(const std::string& type, std::string body, const char* contentType) const
{
    return {.address = address(type),
            .method = "POST",
            .headers = {{"Content-Type", contentType}},
            .body = std::move(body)};
}

void SwrveClient::onBatchAnswer(const HttpAnswer& answer)
{
    mCall = std::nullopt;
    // Asked before the result, because isRefusal() doesn't look at that. A refused batch would be
    // refused again as a whole, so it isn't retried but taken apart.
    if (isRefusal(answer)) {
        mNumAccepted = 0;
        return sendNextAlone();
    }
    if (answer.result != HttpResult::Complete)
        return retryBatch();
    mTempBatch.clear();
    if (std::exchange(mAssumedOffline, false))
        setTimer(true);
    keep();
}

// Once more at once, then only now and then.
void SwrveClient::retryBatch()
{
    // The events go back to the front, so they stay older than those told meanwhile. sendBatch()
    // then takes all of them together.
    mBatch.insert(mBatch.begin(), std::make_move_iterator(mTempBatch.begin()),
                  std::make_move_iterator(mTempBatch.end()));
    mTempBatch.clear();
    // The first failure raises mNumRetries from 0 to 1 and sends again at once; the second finds 1
    // and switches to the slower tick. While that lasts, a failing tick isn't repeated, although
    // batchSend() has set the count back to 0.
    if (!mAssumedOffline && mNumRetries++ == 0)
        return sendBatch();
    if (!std::exchange(mAssumedOffline, true))
        setTimer(false);
    keep();
}

// Refusals.

void SwrveClient::sendNextAlone()
{
    // Sends only the first event; onAnswerAlone() removes it and calls this again until none is
    // left. The type moves into the address, the time is left out, and the attributes become
    // fields of their own beside those of the envelope.
    if (mTempBatch.empty())
        return reportRefused();
    const Record& record = mTempBatch.front();
    Value fields = readJson(record.json).value_or(Value::Record());
    Value sent = envelope();
    sent.set("api_key", mAccount.apiKey);
    if (const Value::Record* attributes = fields["attributes"].record())
        for (const auto& [name, value] : *attributes)
            sent.set(name, value);
    for (const auto& [name, value] : *fields.record())
        if (name != "type" && name != "time" && name != "attributes" && (name != "payload" || record.type != "iap"))
            sent.set(name, value);
    const bool isPurchase = record.type == "iap";
    mCall = mHttp.send(
        request(record.type, isPurchase ? writeJson(sent) : formEncoded(*sent.record()), isPurchase ? JSON : FORM),
        HttpClient::Answered(this, &SwrveClient::onAnswerAlone));
}

void SwrveClient::onAnswerAlone(const HttpAnswer& answer)
{
    mCall = std::nullopt;
    // Neither refused nor complete means that no verdict was given. The refusals so far are
    // reported, and the rest, with this event still at its front, goes back to mBatch.
    if (!isRefusal(answer) && answer.result != HttpResult::Complete) {
        reportRefused();
        return retryBatch(); // nobody has answered: the rest waits
    }
    if (isRefusal(answer))
        mRefused.push_back(std::move(mTempBatch.front()));
    else
        ++mNumAccepted;
    mTempBatch.pop_front();
    sendNextAlone();
}

// A service that refuses everything has a fault of its own: one report will do.
void SwrveClient::reportRefused()
{
    // With five refused and none accepted there is one report with the number 5. With one accepted
    // and two refused, each of the two gets its own report with its JSON.
    const Records refused = std::exchange(mRefused, {});
    if (mNumAccepted == 0 && refused.size() > 1)
        report(refused.front(), "The analytics service refuses every event", std::to_string(refused.size()));
    else
        for (const Record& each : refused)
            report(each, "The analytics service refuses an event", each.json);
    keep();
}

void SwrveClient::report(const Record& record, const std::string& title, const std::string& extra) const
{
    if (!ConfigFramework::SWRVE_SEND_ERROR_EMAIL)
        return;
    std::string type = record.type;
    // Takes unsigned char because std::toupper is undefined for negative values, which a plain
    // char can have.
    std::ranges::transform(type, type.begin(), [](unsigned char c) { return std::toupper(c); });
    // The trace is put together from the title and the place where the event was told, not from
    // the current stack, which would only show the answer coming in.
    onError(ErrorInfo{.mStackTrace = StackTrace::FromFunctions(type + title, record.place.names(1)),
                      .mExtra = withoutCredentials(extra),
                      .mIsOfAnalytics = true});
}

// The device.

void SwrveClient::readKept()
{
    // Both lists end up in mBatch, so nothing counts as on its way after a start.
    for (const std::string_view key : {TEMP_BATCH_KEY, BATCH_KEY}) // those on their way go first again
        if (const Value::List* texts = mHelper.getFromSO(key).list())
            for (const Value& each : *texts) {
                const std::string json = each.record() ? writeJson(each) : each.text(); // earlier versions kept records
                // Entries that are no JSON records are skipped, because sendNextAlone() relies on
                // every event being one.
                if (const auto record = readJson(json); record && record->record())
                    queue({(*record)["type"].text(), json, {}});
            }
}

// Empty lists are written, too: that is how accepted events vanish from the device.
void SwrveClient::keep()
{
    mHelper.writeToSO(TEMP_BATCH_KEY, textsOf(mTempBatch));
    mHelper.writeToSO(BATCH_KEY, textsOf(mBatch));
}
