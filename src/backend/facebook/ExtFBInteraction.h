// Logs the player in, and asks his friends, by the phone's own log-in and dialogs.
#pragma once

#include "backend/facebook/FacebookInteraction.h"
#include "platform/NativeExtension.h"

// The base class keeps the state of the log-in and the queue of requests; this one supplies the
// steps that need the phone. Its state is little more than two flags, which tell whether a token
// is expected and whether the extension already has a session.
class ExtFBInteraction : public FacebookInteraction {
public:
    // What the extension reports: a code, and what goes with it.
    static constexpr std::string_view TOKEN_SUCCESS = "TOKEN_SUCCESS";
    // The level is the new token, which replaces the one in use.
    static constexpr std::string_view TOKEN_SUCCESS_WRITE_PERMS = "TOKEN_SUCCESS_WRITE_PERMS";
    // The level is the answer as JSON; if it can't be read, the request counts as failed.
    static constexpr std::string_view REQUEST_SUCCESS = "REQUEST_SUCCESS";
    // The level is the message of the failure.
    static constexpr std::string_view REQUEST_ERROR = "REQUEST_ERROR";
    // The level is the id of the post.
    static constexpr std::string_view FEED_DIALOG_SUCCESS = "FEED_DIALOG_SUCCESS";
    static constexpr std::string_view FEED_DIALOG_ERROR = "FEED_DIALOG_ERROR";
    static constexpr std::string_view ERROR = "ERROR"; // a log-in ends by its level, a request by any
    // Has no handling of its own: it counts only when its level tells of a closed log-in.
    static constexpr std::string_view RECOVERABLE_ERROR = "RECOVERABLE_ERROR";
    static constexpr std::string_view DEBUG = "DEBUG";

    // And its functions.
    static constexpr std::string_view INITIALISE = "initialise";
    static constexpr std::string_view LOGIN = "login";
    // Takes a token and the permissions to read.
    static constexpr std::string_view ACCESS_TOKEN_SESSION = "accessTokenSession";
    static constexpr std::string_view ASK_WRITE_PERMISSIONS = "askWritePermissions";
    static constexpr std::string_view LOGOUT = "logout";
    static constexpr std::string_view CANCEL_LOGIN = "cancelLogin";
    // Unlike the log-in, this one answers in the call itself.
    static constexpr std::string_view GET_ACCESS_TOKEN = "getAccessToken";
    static constexpr std::string_view SEND_REQUEST = "sendRequest";
    static constexpr std::string_view FEED_DIALOG = "feedDialog";
    static constexpr std::string_view LOG = "log";
    // Called before each log-in; its answer isn't used.
    static constexpr std::string_view DO_KEY_HASH_CHECK = "doKeyHashCheck";

    ExtFBInteraction(HttpClient& http, Ref<NativeExtension> extension)
        : FacebookInteraction(http), mExtCtx(std::move(extension))
    {
    }
    void init() override;

    std::string getAccessToken() const override;
    void log(const std::string& line) const override;

    HAS_FIELDS(ExtFBInteraction)

protected:
    // Steps that the base class calls in its own order. Those that override a step with a body
    // there also run that body.
    void askForLogin() override;
    void openSession(const std::string& token) override;
    void stopLogin() override;
    void endSession() override;
    void forgetToken() override;
    void askForPermissions(const std::vector<std::string>& permissions) override;
    void showRequest(const Request& request) override;
    void showFeed(const Value& data) override;

private:
    void onStatus(const std::string& code, const std::string& level);
    void onToken(const std::string& token);
    void onNewPermissions(const std::string& token);

    const Ref<NativeExtension> mExtCtx;
    // True from askForLogin until the next token is reported, whether or not that token is used.
    bool mWaitsForToken = false;
    bool mExtLoggedInSuccess = false; // the extension itself has opened a session that works
};
