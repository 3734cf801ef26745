#include "backend/gameserver/BackendQueue.h"

#include "backend/gameserver/BackendConstants.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Device.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/Credentials.h"
#include "screens/dialogs/PopupDefinition.h"

#include <algorithm>

namespace {

constexpr std::string_view OUTOFDATE_CLIENT = "OUTOFDATE_CLIENT";
constexpr std::pair<std::string_view, std::string_view> POPUPS[] = {
    {"ACCESS_TOKEN_INVALID", ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID},
    {"UNAUTHORISED", ScreenData::ID_ERROR_POPUP_SERVER_SESSION_INVALID},
};

// "https://host:port": a document may have moved the servers since.
std::string originOf(const std::string& url) { return url.substr(0, url.find('/', url.find("//") + 2)); }

} // namespace

// Waiting

void BackendQueue::call(Call call)
{
    BackendCallDetails details{.func = call.func, .func_args = call.args, .stacktrace = StackTrace::GenerateNew()};
    mWaiting.emplace_back(std::move(call), std::move(details));
    if (!mCurrent)
        advance();
}

void BackendQueue::callSingly(Call call)
{
    const std::string func = call.func;
    std::erase_if(mWaiting, [&](const auto& waiting) { return waiting.first.func == func; });
    const bool replacesCurrent = mCurrent && mCurrent->func == func && !mErrorState;
    this->call(std::move(call));
    if (replacesCurrent)
        advance();
}

void BackendQueue::advance()
{
    dropCurrent();
    if (mWaiting.empty())
        return;
    std::tie(mCurrent, mDetails) = std::move(mWaiting.front());
    mWaiting.pop_front();
    mInitialTry = true;
    send();
}

void BackendQueue::renewCurrent()
{
    if (isIdle())
        return;
    ++mTurn; // an answer that waits to be delivered is as old
    mHttp.cancel(std::exchange(mRequest, 0));
    send();
}

void BackendQueue::dropCurrent()
{
    ++mTurn;
    mHttp.cancel(std::exchange(mRequest, 0));
    mCurrent.reset();
}

void BackendQueue::clear()
{
    mWaiting.clear();
    dropCurrent();
    mErrorState = false;
    mCookie.clear();
}

// Sending

void BackendQueue::send()
{
    if (mErrorState)
        return;
    mDetails.url = mCurrent->url();
    Value data = mCurrent->data ? mCurrent->data().copy() : Value::Record();
    if (mDetails.url.empty() || data.isNull())
        return deliver({});
    mSentAt = mWindow->clock().deviceTime();
    mRequest = mHttp.send(makeRequest(std::move(data)), HttpClient::Answered(this, &BackendQueue::onAnswer));
}

HttpRequest BackendQueue::makeRequest(Value data)
{
    const bool isGet = mCurrent->method == "GET";
    askForVersion(data);
    if (isGet)
        data.set("ts", mWindow->clock().deviceTime());

    HttpRequest request{.address = mDetails.url, .method = isGet ? "GET" : "POST"};
    request.headers.add("X-HTTP-Method-Override", mCurrent->method);
    if (!mCookie.empty() && originOf(mDetails.url) == mCookieOrigin)
        request.headers.add("Cookie", mCookie);
    if (isGet)
        request.address += "?" + variables(data);
    else {
        request.headers.add("Content-Type", BackendConstants::CONTENT_TYPE_JSON);
        request.body = writeJson(data);
    }

    mDetails.method = request.method;
    mDetails.contentType = isGet ? "" : BackendConstants::CONTENT_TYPE_JSON;
    mDetails.headers = Value::Record();
    for (const auto& [name, value] : request.headers)
        mDetails.headers.set(name, value);
    mDetails.sent_data = data;
    warnOfRepeat();
    constexpr std::size_t LONGEST_HISTORY = 20;
    sHistory.push_back(withoutCredentials(writeJson(Value::Record{{"url", mDetails.url},
                                                                  {"method", mDetails.method},
                                                                  {"contentType", mDetails.contentType},
                                                                  {"headers", mDetails.headers},
                                                                  {"data", mDetails.sent_data}})));
    if (sHistory.size() > LONGEST_HISTORY)
        sHistory.pop_front();
    return request;
}

// Devices whose version the server must know tell it with every call; others ask once for that of each service.
void BackendQueue::askForVersion(Value& data)
{
    mAskedVersionOf.clear();
    addVersion(data);
    if (ConfigFramework::ENSURE_VERSION)
        return;
    for (const std::string& service : {ConfigFramework::USER_SERVER, ConfigFramework::GAME_SERVER})
        if (mDetails.url.starts_with(service + "/") && KSDomains.insert(service).second) {
            mAskedVersionOf = service;
            data.set("getVersion", true);
        }
}

void BackendQueue::addVersion(Value& data)
{
    if (!ConfigFramework::ENSURE_VERSION)
        return;
    data.set("getDeviceVersion", Config::GAME_ID);
    data.set("hasDevice", ConfigFramework::DEVICE_TYPE_SHORT);
    data.set("hasVersion", ConfigFramework::APP_VERSION);
}

std::string BackendQueue::variables(const Value& data)
{
    std::string all;
    for (const auto& [name, value] : *data.record())
        all.append(all.empty() ? "" : "&")
            .append(percentEncoded(name))
            .append("=")
            .append(percentEncoded(value.get<std::string>() ? value.text() : writeJson(value)));
    return all;
}

// Answers

void BackendQueue::onAnswer(const HttpAnswer& answer)
{
    mRequest = 0;
    if (hasSleptSince())
        return send();
    takeCookie(answer.headers);
    mDetails.recv_data = answer.beginning();
    if (answer.result != HttpResult::Complete)
        return onFailure(answer.error);
    std::optional<Value> reply = answer.document;
    if (reply && reply->has("version") && reply->has("data"))
        reply = Value((*reply)["data"]);
    if (reply && (reply->record() || reply->list()))
        return onReply(*reply);
    const std::string problem = answer.document ? "no document" : answer.whyNoDocument;
    trace("[BackendGameService] *" + mCurrent->func + "*", "\"" + problem + "\"",
          withoutCredentials(mDetails.recv_data));
    if (mCurrent->ignoresErrors)
        deliver({});
    else
        dispatchError(ScreenData::ID_ERROR_POPUP_SERVER, mDetails.recv_data, problem);
}

void BackendQueue::onReply(const Value& reply)
{
    const std::string message = reply["error_message"].text();
    if (message == OUTOFDATE_CLIENT || (!message.empty() && !mCurrent->ignoresErrors)) {
        trace("[BackendGameService]", message, getCallHistory());
        return dispatchError(popupFor(message));
    }
    constexpr int PAUSE = 50; // milliseconds between an answer and the next call
    mWindow->timer().after(PAUSE, Callback<>(this, [this, reply, turn = mTurn] {
                               if (turn == mTurn)
                                   hasSleptSince() ? send() : deliver(reply);
                           }));
}

// Then the answer is out of date: another device may have gone on.
bool BackendQueue::hasSleptSince() const
{
    constexpr int LONG = 120'000; // milliseconds
    return std::abs(mWindow->clock().deviceTime() - mSentAt) > LONG;
}

void BackendQueue::onFailure(const std::string& error)
{
    KSDomains.erase(mAskedVersionOf);
    trace("[BackendGameService] *" + mCurrent->func + "*", "\"" + error + "\"", withoutCredentials(mDetails.recv_data));
    if (mCurrent->ignoresErrors)
        return deliver({});
    if (!std::exchange(mInitialTry, false))
        return dispatchError(ScreenData::ID_ERROR_POPUP_SERVER, mDetails.recv_data, error);
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this,
                                                               [this, turn = mTurn] {
                                                                   if (turn == mTurn)
                                                                       send();
                                                               }),
                                                    Config::SERVER_RETRY_SECONDS * 1000);
}

void BackendQueue::deliver(const Value& reply)
{
    const unsigned turn = mTurn;
    const GameServer::Answer answer = mCurrent->answer;
    if (mCurrent->ignoresErrors)
        try {
            answer(reply);
        } catch (const std::exception& error) {
            trace("[BackendGameService]", error.what(), StackTrace::FromThrown(error).toString());
        }
    else
        answer(reply);
    if (turn == mTurn && !mErrorState)
        advance();
}

void BackendQueue::takeCookie(const HttpHeaders& headers)
{
    for (const auto& [name, value] : headers)
        if (lowerCase(name) == "set-cookie") {
            mCookie = value.substr(0, value.find(';'));
            mCookieOrigin = originOf(mDetails.url);
        }
}

// Errors

Value BackendQueue::popupFor(const std::string& message)
{
    if (message == OUTOFDATE_CLIENT) {
        const Ref<KSScreenDef> definition = ScreenData::getDef(ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT);
        if (const auto popup = std::dynamic_pointer_cast<PopupDefinition>(definition))
            popup->mTextData.format(AssetManager::getTextFromId(
                ConfigFramework::isAndroid() ? TextIds::ALL_GOOGLE_APP_STORE_NAME : TextIds::ALL_IOS_APP_STORE_NAME));
        return definition;
    }
    for (const auto& [error, popup] : POPUPS)
        if (message == error)
            return popup;
    return ScreenData::ID_ERROR_POPUP_SERVER;
}

void BackendQueue::dispatchError(const Value& screenDefOrId, const std::string& errorText, const std::string& detail)
{
    mErrorState = true;
    mDetails.error_text = withoutCredentials("[Backend Error] " + errorText + "\n" + detail);
    mDetails.stacktrace.title = mDetails.error_text;
    onError({mDetails.stacktrace, mDetails.toString(), screenDefOrId});
}

void BackendQueue::retryLastCall()
{
    if (!std::exchange(mErrorState, false))
        return;
    mInitialTry = true;
    if (mCurrent)
        send();
    else
        advance();
}

std::string BackendQueue::getCallHistory()
{
    std::string all = "[\n\t";
    for (const std::string& request : sHistory)
        all.append(&request == &sHistory.front() ? "" : ",\n\t").append(request);
    return all + "\n]";
}

// The same call twice within a moment is mostly a mistake. The nearest callers tell whose.
void BackendQueue::warnOfRepeat()
{
    if (!Device::info().isDebugging || ConfigFramework::DISABLE_BACKEND_WARNINGS)
        return;
    constexpr int MOMENT = 5000; // milliseconds
    constexpr std::size_t NEAREST = 6;
    const std::int64_t now = mWindow->clock().milliseconds();
    std::erase_if(mLatest, [&](const Sent& sent) { return now - sent.time > MOMENT; });
    StackTrace caller = mDetails.stacktrace;
    caller.lines.resize(std::min(caller.lines.size(), NEAREST));
    for (const Sent& sent : mLatest)
        if (sent.url == mDetails.url && sent.method == mDetails.method)
            trace("********** BACKEND CALL WARNING *************\nCalling", sent.url, sent.method, "again after",
                  now - sent.time, "ms, too quickly\n" + sent.caller.toString(), "\nand\n" + caller.toString());
    mLatest.push_back({now, mDetails.url, mDetails.method, caller});
}
