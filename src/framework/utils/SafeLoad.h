// Loads documents from the web and tries once more, two seconds later, when that fails.
#pragma once

#include "framework/utils/StackTrace.h"
#include "platform/HttpClient.h"
#include "platform/PlatformTimer.h"

class SafeLoad : public Object {
public:
    using Loaded = Callback<const Value&>; // the document, or the plain text when it is no JSON
    using Failed = Callback<const std::string&>;

    // Failures for good are told to whoever reports errors.
    SafeLoad(HttpClient& http, PlatformTimer& timer, Failed reportError)
        : mHttp(http), mTimer(timer), mReportError(std::move(reportError))
    {
    }

    // After a failure for good the function isn't called.
    void load(std::string url, Loaded callback, bool reload = true, bool reportsError = true);

private:
    struct Details {
        std::string url;
        Loaded callback;
        bool reload;
        bool reportsError;
        std::string stackTrace; // who asked
        std::string firstResponse;
    };
    void start(Ref<Details> details);
    void answer(const HttpAnswer& answer, Ref<Details> details);

    HttpClient& mHttp;
    PlatformTimer& mTimer;
    Failed mReportError;
};
