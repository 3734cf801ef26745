// The calls to the game's server go out one after the other, in the order in which they were asked for. Each is built
// when its turn comes, so it carries what is true then. The server's cookie goes with all of them. Documents, receipts
// of purchases and events don't wait here: they have ways of their own.
#pragma once

#include "backend/gameserver/BackendCallDetails.h"
#include "framework/services/GameServer.h"
#include "framework/stack/ErrorInfo.h"
#include "platform/HttpClient.h"
#include "platform/Window.h"

#include <deque>
#include <set>

class BackendQueue : public Object {
public:
    struct Call {
        std::string func;           // name of the operation
        std::string method = "GET"; // PUT is merged into what the server has, POST takes its place
        std::function<std::string()> url = {};
        std::function<Value()> data = {}; // may be missing. Without an address or with no data nothing is sent
        GameServer::Answer answer = {};   // nothing when it failed; an error of the server as it came
        bool ignoresErrors = true;        // else the player hears of them
        Value args = {};
    };

    BackendQueue(HttpClient& http, Ref<Window> window) : mHttp(http), mWindow(std::move(window)) {}

    void call(Call call);
    // Takes the place of every other call of that operation: their answers never come.
    void callSingly(Call call);
    bool isIdle() const { return !mCurrent || mErrorState; } // no answer is on its way
    // After a sleep: what was on its way is made and sent anew. It may be out of date, and its connection is mostly
    // dead.
    void renewCurrent();

    // After an error the failed call keeps its turn and all others wait, until it is sent again or everything is
    // forgotten.
    Callback<const ErrorInfo&> onError;
    void dispatchError(const Value& screenDefOrId, const std::string& errorText = {}, const std::string& detail = {});
    void retryLastCall();
    void clear(); // the cookie too

    static Value popupFor(const std::string& errorMessage); // a screen's definition or id

    // The version of the game, as the server wants to know it.
    static void addVersion(Value& data);
    static std::string variables(const Value& data); // "a=1&b=2"
    static std::string getCallHistory();             // the latest requests, without secrets

protected:
    void onDispose() override { dropCurrent(); }

private:
    void advance();
    void dropCurrent();
    void send();
    HttpRequest makeRequest(Value data);
    void askForVersion(Value& data);
    void onAnswer(const HttpAnswer& answer);
    void onReply(const Value& reply);
    bool hasSleptSince() const; // the current call was sent
    void onFailure(const std::string& error);
    void deliver(const Value& reply);
    void takeCookie(const HttpHeaders& headers);
    void warnOfRepeat();

    HttpClient& mHttp;
    Ref<Window> mWindow;
    std::deque<std::pair<Call, BackendCallDetails>> mWaiting;

    std::optional<Call> mCurrent;
    BackendCallDetails mDetails; // of the current call
    unsigned mTurn = 0;          // answers to what was sent in an earlier one don't count
    HttpClient::Call mRequest = 0;
    std::int64_t mSentAt = 0; // by the device's clock
    bool mInitialTry = true;
    std::string mAskedVersionOf; // the service that this request asks for its version

    bool mErrorState = false;
    std::string mCookie;
    std::string mCookieOrigin; // it goes back there only

    struct Sent {
        std::int64_t time;
        std::string url, method;
        StackTrace caller;
    };
    std::vector<Sent> mLatest; // for warnings
    static inline std::deque<std::string> sHistory;
    static inline std::set<std::string> KSDomains; // services that were asked for their version in this run
};
