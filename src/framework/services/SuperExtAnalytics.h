// A second analytics service, which only phones have. As it stands nobody is told anything.
#pragma once

#include "base/EventDispatcher.h"

class SuperExtAnalytics : public EventDispatcher {
public:
    struct Accounts {
        std::string flurryApiKey, amazonId, amazonCognitoId, amazonAuthRole, amazonUnauthRole, awsMobileAnalyticsAppId;
    };
    virtual void initialise(const Accounts&, bool /*debug*/) {}
    virtual void startSession(bool /*debug*/) {}
    virtual void endSession() {}

    virtual void setUid(const std::string&) {}
    virtual void setGender(const std::string&) {} // begins with "m" or "f", else nobody is told
    virtual void addFacebook(const std::string& /*token*/) {}
    virtual void addGooglePlay(const std::string& /*token*/) {}

    // Takes the records of the first service: a payload's members become parameters of their own.
    virtual void logEvent(const std::string& /*name*/, const Value& /*parameters*/) {}

    struct Purchase {
        std::string productId, orderTransactionId;
        double price = 0;
        std::string formattedPrice, locale;
        int quantity = 1;
    };
    virtual void logMonetisationEvent(const Purchase&) {}

    // Texts that the service keeps for the player, in sets.
    virtual void awsSync(const std::string& /*datasetName*/) {}
    virtual std::string awsGet(const std::string& /*datasetName*/, const std::string& /*key*/) const { return {}; }
    virtual void awsPut(const std::string& /*datasetName*/, const std::string& /*key*/, const std::string& /*data*/) {}

    virtual void setDebugPrint(bool) {} // writes to the log what is sent
};
