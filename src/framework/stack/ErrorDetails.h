// The report of an error. It never holds a key or a token.
#pragma once

#include "framework/stack/ErrorInfo.h"

class ErrorDetails {
public:
    // What the framework can't know by itself. Empty is what nobody knows.
    struct Facts {
        std::string lastImageProcessed, screenTrace;
        std::string deviceUid, deviceInformation, connectionInformation, clientUid;
        std::string name, email, fbid; // of the player, once logged in to Facebook
    };
    ErrorDetails(const ErrorInfo& error, const Facts& facts);

    // "Last Action: MAP" and a line break; "null" for what nobody knows.
    std::string getKey(std::string_view label, std::string_view before = {}, std::string_view after = {},
                       std::string_view separator = ": ") const;
    std::string toString() const;

    Value crash() const;          // for analytics
    Value feedback() const;       // for the game's server
    Value errorLog() const;       // for the service that collects errors
    Value legacyErrorLog() const; // as that service took it formerly

private:
    struct Line {
        std::string_view label;
        std::string value;
        std::string_view before = {}, after = {}; // in the whole report
    };
    const std::string& value(std::string_view label) const;
    std::string shortStack() const;
    std::string userAgent() const;
    std::string clientDetails() const;
    std::string additionalInfo() const;
    void addLabels(Value& payload) const;

    StackTrace mStackTrace;
    Facts mFacts;
    std::vector<Line> mLines;
};
