// A second analytics service, which only phones have. As it stands nobody is told anything.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"

class ExtAnalytics : public Object, public Replaceable<ExtAnalytics> {
public:
    virtual void initialise() {}
    virtual void startSession() {}
    virtual void endSession() {}

    virtual void setUid(const std::string&) {}
    virtual void setGender(const std::string&) {}
    virtual void addFacebook(const std::string& /*token*/) {}
    virtual void addGooglePlay(const std::string& /*token*/) {}

    virtual void logEvent(const std::string& /*name*/, const Value& /*parameters*/) {}

    struct Purchase {
        std::string productId, orderTransactionId;
        double price = 0;
        std::string formattedPrice, locale;
        int quantity = 1;
    };
    virtual void logMonetisationEvent(const Purchase&) {}
};
