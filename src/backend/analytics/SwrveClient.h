// The game's client of the analytics service. Events wait on the device, as the text that will be sent, and leave in
// batches. Whatever the network does, an event is lost only when the service itself refuses it.
#pragma once

#include "backend/analytics/AnalyticsHelper.h"
#include "base/Field.h"
#include "framework/services/SwrveService.h"
#include "framework/shell/KSTimer.h"
#include "framework/stack/ErrorInfo.h"
#include "platform/CallStack.h"
#include "platform/HttpClient.h"

#include <deque>

class SwrveClient : public SwrveService {
public:
    struct Account { // of the game at the service
        std::string appId, apiKey;
    };
    SwrveClient(HttpClient& http, LocalStorage& storage, const Clock& clock, KSTimer& timer, Account account)
        : mHttp(http), mClock(clock), mTimer(timer), mAccount(std::move(account)), mHelper(storage, clock)
    {
    }
    void init() override;

    // Events that the service refuses.
    Callback<const ErrorInfo&> onError;
    // Makers and testers have a place of their own there. Asked before every request.
    std::function<bool()> mExcludeFromLiveCheck;

    void start(const std::string& appVersion) override;
    void sessionStart(const Payload& payload) override;
    void sessionEnd(const Payload& payload) override;
    void batchSend() override;
    bool isIdle() const override { return mTempBatch.empty(); }

    void event(const std::string& name, const Payload& payload) override;
    void userEvent(bool userInitiated, const Payload& payload, const Value& attributes) override;
    void purchaseEvent(const std::string& name, const Purchase& purchase, const Payload& payload) override;
    void iapEvent(const std::string& name, const MoneyPurchase& purchase, const Payload& payload) override;
    void buyInEvent(const std::string& name, const BuyIn& buyIn, const Payload& payload) override;
    void currencyGivenEvent(const std::string& name, int amount, const std::string& currency, int balance,
                            const Payload& payload) override;

    // Settings of this player's tests; SwrveDiffs.cpp. A failed request leaves those of the last time.
    void applyDiffs(Callback<> onApplied) override;
    void applyDiffsOffline(Callback<> onApplied) override;
    Value getDiffParamVals(std::string_view section, std::string_view name) const override;

    std::string uid() const override { return mHelper.getUid(); }
    bool isFirstLaunch() const override { return mHelper.isFirstLaunch(); }
    std::string getDebugEvents() const override;

protected:
    void onDispose() override;

private:
    struct Record {
        std::string type;
        std::string json;
        CallPlace place; // who told it; unknown after a restart
    };
    using Records = std::deque<Record>;

    void tell(const char* type, Value::Record fields, const Payload& payload = {});
    void queue(Record record);
    void mirror(const std::string& type, const Value& record) const;

    // One batch is on its way at a time.
    void sendBatch();
    void onBatchAnswer(const HttpAnswer& answer);
    void retryBatch();
    void setTimer(bool online);
    HttpRequest request(const std::string& type, std::string body, const char* contentType) const;
    std::string address(const std::string& type) const; // empty: the service is off
    Value envelope() const;

    // After a refusal its events go one by one, and only those that are refused again are lost.
    void sendNextAlone();
    void onAnswerAlone(const HttpAnswer& answer);
    void reportRefused();
    void report(const Record& record, const std::string& title, const std::string& extra) const;

    void readKept();
    void keep(); // both lists, in one write

    struct Change { // what a test asks for
        std::string section, name;
        const Field* field;
        Value before, next;
    };
    void parseResourcesData(const Value& resources);
    static std::optional<Change> readDiff(const std::string& section, const std::string& name, const Value& diff);

    HttpClient& mHttp;
    const Clock& mClock;
    KSTimer& mTimer;
    const Account mAccount;
    mutable AnalyticsHelper mHelper;
    std::string mAppVersion, mSessionToken;

    bool mSessionStarted = false;
    Records mPreInitBatch;      // until a session starts
    Records mBatch, mTempBatch; // waiting, and on their way
    Records mRefused;           // of the batch on its way
    std::vector<std::string> mDebugBatch;

    std::optional<HttpClient::Call> mCall;
    Ref<KSTimerObject> mTick;
    int mNumRetries = 0;
    bool mAssumedOffline = false;
    std::size_t mNumAccepted = 0; // of those that went alone
    Value mDiffs = Value::Record();
};
