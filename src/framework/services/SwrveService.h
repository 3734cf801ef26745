// The analytics service, which also tries out other settings on some of the players. As it stands nobody is told
// anything, and all settings stay.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"
#include "framework/services/SwrveRewardObj.h"

#include <functional>

class SwrveService : public Object, public Replaceable<SwrveService> {
public:
    // Made when the event is sent.
    using Payload = std::function<Value()>;

    virtual void start(const std::string& /*appVersion*/) {}
    virtual void sessionStart(const Payload& /*payload*/ = {}) {}
    virtual void sessionEnd(const Payload& /*payload*/ = {}) {}
    virtual void batchSend() {}                  // now, not with the next tick
    virtual bool isIdle() const { return true; } // nothing is on its way

    virtual void event(const std::string& /*name*/, const Payload& /*payload*/ = {}) {}
    virtual void userEvent(bool /*userInitiated*/, const Payload& /*payload*/, const Value& /*attributes*/) {}

    // Each of these also sends an event with that name and the payload.
    struct Purchase {
        std::string item;
        int cost = 0;
        std::string currency;
        int quantity = 1;
    };
    virtual void purchaseEvent(const std::string& /*name*/, const Purchase&, const Payload& /*payload*/ = {}) {}
    struct MoneyPurchase {
        std::string productId;
        double cost = 0;
        std::string localCurrency;
        int quantity = 1;
        std::string receipt, receiptSignature, transactionId, appStore;
        std::vector<SwrveRewardObj> rewards;
    };
    virtual void iapEvent(const std::string& /*name*/, const MoneyPurchase&, const Payload& /*payload*/ = {}) {}
    struct BuyIn {
        double cost = 0;
        std::string localCurrency;
        int rewardAmount = 0;
        std::string rewardCurrency, paymentProvider = "unknown";
    };
    virtual void buyInEvent(const std::string& /*name*/, const BuyIn&, const Payload& /*payload*/ = {}) {}
    virtual void currencyGivenEvent(const std::string& /*name*/, int /*amount*/, const std::string& /*currency*/,
                                    int /*balance*/, const Payload& /*payload*/ = {})
    {
    }

    // Puts the settings of this player's tests in place: fetched, or those of the last time.
    virtual void applyDiffs(Callback<> onApplied) { onApplied(); }
    virtual void applyDiffsOffline(Callback<> onApplied = {}) { onApplied(); }
    // A record, new and old, while a test changes this setting; old is what it would be without the test.
    virtual Value getDiffParamVals(std::string_view /*section*/, std::string_view /*name*/) const { return {}; }

    virtual std::string uid() const { return {}; }            // who the player is there
    virtual bool isFirstLaunch() const { return false; }      // there was no player on this device before
    virtual std::string getDebugEvents() const { return {}; } // a line each, for makers
};
