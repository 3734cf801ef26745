/*
 * Takes in errors, reports them and then opens a pop-up by sending an action. Uncaught exceptions
 * and failed writes are both turned into an ErrorInfo and go through handleError, which sets
 * mInErrorState; until leaveErrorState clears it, further errors are neither reported nor shown.
 * One report can go three ways: as an action for analytics, as feedback to the game's server and
 * as a log to the error service. The last two go through post, which needs the client given to
 * listen.
 */
#include "framework/stack/ErrorHandler.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "base/UncaughtErrors.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/KSScreen.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"

// The client is kept as a bare pointer, so it must outlive its use here. The facts are asked for
// anew with each report, so they are those of that moment.
void ErrorHandler::listen(HttpClient* http, std::function<ErrorDetails::Facts()> facts)
{
    mHttp = http;
    mFacts = std::move(facts);
    UncaughtErrors::handler = [this](const std::exception& error) { handleUncaughtError(error); };
}

// The handler holds a bare pointer to this object, so it must go when the object does.
void ErrorHandler::onDispose() { UncaughtErrors::handler = nullptr; }

void ErrorHandler::handleUncaughtError(const std::exception& error)
{
    // Only a change of text is traced: A, A, B, A gives three lines.
    if (std::exchange(mLastError, error.what()) != error.what()) // it may come again with every frame
        trace("ERROR:", error.what());
    if (mInErrorState)
        return;
    handleError({StackTrace::FromThrown(error), "", ScreenData::ID_ERROR_POPUP_CATCHALL});
}

void ErrorHandler::handleUnableToSave(const std::string& store)
{
    constexpr int FAILED_WRITE = 2130;
    // Nothing was thrown here, so the trace is taken on the spot.
    StackTrace trace = StackTrace::GenerateNew();
    trace.title = "Couldn't write " + store;
    trace.errorId = FAILED_WRITE;
    trace.errorName = "Error";
    handleError({trace, "", ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE});
}

void ErrorHandler::handleError(const ErrorInfo& error, bool stop)
{
    if (mInErrorState)
        return;
    // Set before the report is sent, so that with stop an error raised on the way is dropped
    // instead of starting another report.
    mInErrorState = stop;
    sendErrorDetails(error);
    if (GameSettings::IGNORE_ERRORS)
        return leaveErrorState();
    if (error.mScreenDefOrId.isNull())
        return;
    // A ready definition travels with a general action; an id is itself the name of the action.
    if (error.mScreenDefOrId.object<KSScreenDef>())
        sendAction(Actions::GOTO_SCREEN_DEFINITION, error.mScreenDefOrId);
    else
        sendAction(error.mScreenDefOrId.text());
}

// Reports.

void ErrorHandler::sendErrorDetails(const ErrorInfo& error)
{
    // A failure while reporting ends here. If it got out, it could come back as an uncaught error
    // and be reported in turn.
    try {
        const ErrorDetails details(error, mFacts ? mFacts() : ErrorDetails::Facts());
        if (!error.mIsOfAnalytics)
            sendAction(Actions::SWRVE_CRASH_OCCURRED, details.crash());
        // Holds back both posts, but not the action for analytics above.
        if (!GameSettings::SEND_ERROR_EMAIL)
            return;
        postFeedback(details.feedback());
        sendErrorLog(details);
    } catch (const std::exception& failure) {
        trace("ERROR: no report:", failure.what());
    }
}

// Goes out whatever SEND_ERROR_EMAIL says.
void ErrorHandler::sendEmail(const std::string& gameName, const std::string& bit, const std::string& shortStack,
                             const std::string& error)
{
    postFeedback(Value::Record{{"game_name", gameName}, {"bit", bit}, {"short_stack", shortStack}, {"error", error}});
}

void ErrorHandler::postFeedback(const Value& feedback)
{
    post(ConfigFramework::SOCIAL_SERVER + "/error_feedback", "application/json", writeJson(feedback));
}

void ErrorHandler::sendErrorLog(const ErrorDetails& details)
{
    const std::string& address = GameSettings::SNOWY_REAL_API;
    if (address.empty())
        return;
    if (GameSettings::SNOWY_API_V1) {
        const std::string payload = writeJson(details.errorLog());
        trace("ERROR:", payload);
        HttpHeaders headers;
        // Base64 hides nothing, so the key is only added when the connection is encrypted.
        if (address.starts_with("https:"))
            headers.add("Authorization",
                        "Basic "
                            + KSUtils::encodeBase64(GameSettings::SNOWY_ORG_NAME + ":" + GameSettings::SNOWY_API_KEY));
        return post(address + GameSettings::SNOWY_API_ENDPOINT, "application/json", payload, headers);
    }
    const std::string payload = writeJson(details.legacyErrorLog());
    trace("ERROR:", payload);
    const auto ofThisGame = [](const Value& map) { return percentEncoded(map[ConfigFramework::APP_NAME].text()); };
    const std::size_t host = address.find("//") + 2;
    // The payload is percent-encoded because a bare '&' or '=' in it would split the form.
    post("https://" + address.substr(host, address.find('/', host) - host) + "/api/integration/error_log",
         "application/x-www-form-urlencoded",
         "api_key=" + ofThisGame(GameSettings::SNOWY_API_KEY_MAP)
             + "&project_id=" + ofThisGame(GameSettings::SNOWY_PROJECT_ID_MAP) + "&payload=" + percentEncoded(payload));
}

void ErrorHandler::post(const std::string& address, const std::string& type, std::string body, HttpHeaders headers)
{
    // Without a client the report is dropped without a word.
    if (!mHttp)
        return;
    headers.add("Content-Type", type);
    // The answer is only traced; a report that fails isn't sent again.
    mHttp->send({.address = address, .method = "POST", .headers = std::move(headers), .body = std::move(body)},
                [address](const HttpAnswer& answer) { trace("ERROR: report to", address, "got", answer.status); });
}

// Skips handleError, so it opens no pop-up and leaves the error state as it is.
void ErrorHandler::SendTestError(const std::string& message)
{
    sendErrorDetails({StackTrace::FromError(std::runtime_error(message)), "", {}});
}
