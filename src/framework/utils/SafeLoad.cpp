/*
 * Sends a request and hands a complete answer to the caller's function; a failed one is sent again
 * or reported. The Details made in load go through start and answer for both attempts and gather
 * what the report needs.
 */
#include "framework/utils/SafeLoad.h"

#include "base/Log.h"
#include "framework/utils/Credentials.h"

namespace {

constexpr int RETRY_DELAY = 2000; // milliseconds

} // namespace

void SafeLoad::load(std::string url, Loaded callback, bool reload, bool reportsError)
{
    // The calls are recorded here because answer is called back by the HTTP client, where they
    // would no longer show who asked.
    start(std::make_shared<Details>(Details{.url = std::move(url),
                                            .callback = std::move(callback),
                                            .reload = reload,
                                            .reportsError = reportsError,
                                            .stackTrace = StackTrace::GenerateNew().toString()}));
}

void SafeLoad::start(Ref<Details> details)
{
    mHttp.send({.address = details->url}, HttpClient::Answered(this, &SafeLoad::answer, details));
}

void SafeLoad::answer(const HttpAnswer& answer, Ref<Details> details)
{
    if (answer.result == HttpResult::Complete) {
        details->callback(answer.document.value_or(answer.body));
        return;
    }
    trace("[URLLoader Error]", withoutCredentials(answer.beginning()));
    // The exchange uses up the flag, so a second failure goes on to the report. Without reload the
    // first failure goes there at once, and RESPONSE1 stays empty.
    if (std::exchange(details->reload, false)) {
        details->firstResponse = answer.beginning();
        mTimer.after(RETRY_DELAY, Callback<>(this, &SafeLoad::start, details));
    } else if (details->reportsError) {
        const char* type = answer.result == HttpResult::IoError ? "ioError" : "securityError";
        mReportError(
            withoutCredentials("[URLLoader Error]\nURL: " + details->url + "\nRESPONSE1: " + details->firstResponse
                               + "\nRESPONSE2: " + std::string(answer.beginning()) + "\n" + type + " ("
                               + std::to_string(answer.status) + ")\n" + answer.error + "\n\n" + details->stackTrace));
    }
}
