/*
 * Carries out the steps of the Facebook log-in and the dialogs by calls to a native extension,
 * whose reports come back through onStatus. The base class decides when a step is due; the
 * overrides here add the extension's part to it. A log-in goes from askForLogin to a reported
 * token, then through onToken to openSession, where the base class opens the session. Answers to
 * requests and feeds are turned into values and handed to the base class.
 */
#include "backend/facebook/ExtFBInteraction.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"

FIELDS(ExtFBInteraction, FacebookInteraction)

namespace {

Value toList(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

// Shaped as a record with "error", so that whoever waits gets a message instead of an empty
// answer.
Value failure(const std::string& message) { return Value::Record{{"error", Value::Record{{"message", message}}}}; }

} // namespace

void ExtFBInteraction::init()
{
    FacebookInteraction::init();
    // Set before the first call, so that nothing reported during it is missed.
    mExtCtx->onStatus = Callback<const std::string&, const std::string&>(this, &ExtFBInteraction::onStatus);
    mExtCtx->call(INITIALISE, {APP_ID, ""});
}

void ExtFBInteraction::log(const std::string& line) const
{
    FacebookInteraction::log(line);
    mExtCtx->call(LOG, {line});
}

// What the extension reports

void ExtFBInteraction::onStatus(const std::string& code, const std::string& level)
{
    trace("Facebook:", code); // the level may be a token
    if (code == TOKEN_SUCCESS)
        onToken(level);
    else if (code == TOKEN_SUCCESS_WRITE_PERMS)
        onNewPermissions(level);
    else if (code == REQUEST_SUCCESS)
        onRequestReturn(readJson(level).value_or(failure("No document")));
    else if (code == REQUEST_ERROR)
        onRequestReturn(failure(level));
    else if (code == FEED_DIALOG_SUCCESS)
        onFeedReturn(Value::Record{{"post_id", level}});
    else if (code == FEED_DIALOG_ERROR)
        onFeedReturn(failure(level));
    else if (level == CLOSED_LOGIN_CANCELLED || level == CLOSED_LOGIN_FAILED) {
        // This level doesn't tell whether a log-in or a question for permissions was closed, so
        // the permissions are answered first, and the log-in ends only if one is pending.
        onPermissionsReturn(false);
        if (isLoginPending())
            level == CLOSED_LOGIN_CANCELLED ? onLoginCancelled() : onLoginFailed();
    } else if (code == ERROR && !isLoginPending() && !arePermissionsPending())
        onRequestReturn(failure(level));
}

void ExtFBInteraction::onToken(const std::string& token)
{
    // Each askForLogin accepts one token. A second one, or one that comes after the log-in has
    // ended, is dropped.
    if (!std::exchange(mWaitsForToken, false) || !isLoginPending())
        return;
    mAccessToken = token;
    // Must be set before openSession, which would otherwise hand the extension the token that has
    // just come from it.
    mExtLoggedInSuccess = true;
    openSession(token);
}

void ExtFBInteraction::onNewPermissions(const std::string& token)
{
    mAccessToken = token;
    // An open session goes on with the new token; without one it is only kept for the next log-in.
    if (isLoggedIn())
        mGraph->mSession->token = token;
    onPermissionsReturn(true);
}

// The log-in

void ExtFBInteraction::askForLogin()
{
    // Set before the call, so that a token reported while it still runs is accepted.
    mWaitsForToken = true;
    mExtCtx->call(DO_KEY_HASH_CHECK);
    mExtCtx->call(LOGIN, {toList(ConfigFramework::FACEBOOK_READ_PERMS)});
}

void ExtFBInteraction::openSession(const std::string& token)
{
    // A token kept from before is unknown to the extension and is given to it first.
    if (!mExtLoggedInSuccess)
        mExtCtx->call(ACCESS_TOKEN_SESSION, {token, toList(ConfigFramework::FACEBOOK_READ_PERMS)});
    FacebookInteraction::openSession(token);
}

// The extension's token goes before the kept one. login compares the two to see whether the
// session still fits.
std::string ExtFBInteraction::getAccessToken() const
{
    const std::string token = mExtCtx->call(GET_ACCESS_TOKEN).text();
    return token.empty() ? FacebookInteraction::getAccessToken() : token;
}

void ExtFBInteraction::stopLogin()
{
    FacebookInteraction::stopLogin();
    mExtCtx->call(CANCEL_LOGIN);
}

void ExtFBInteraction::endSession()
{
    FacebookInteraction::endSession();
    mExtCtx->call(LOGOUT);
}

// openSession of the base class calls this before it asks for a new log-in, which then starts with
// nothing left of the refused token.
void ExtFBInteraction::forgetToken()
{
    FacebookInteraction::forgetToken();
    mExtLoggedInSuccess = false;
    mExtCtx->call(LOGOUT);
}

void ExtFBInteraction::askForPermissions(const std::vector<std::string>& permissions)
{
    // The answer comes as TOKEN_SUCCESS_WRITE_PERMS or as a closed log-in.
    mExtCtx->call(ASK_WRITE_PERMISSIONS, {toList(permissions)});
}

// Dialogs

void ExtFBInteraction::showRequest(const Request& request)
{
    // Without data an empty text is sent, not the JSON of null.
    mExtCtx->call(SEND_REQUEST,
                  {request.to, request.title, request.message, request.data.isNull() ? "" : writeJson(request.data)});
}

void ExtFBInteraction::showFeed(const Value& data)
{
    // The extension tells these apart by their place only, so a missing one still takes up its
    // own.
    mExtCtx->call(FEED_DIALOG,
                  {data["to"], data["name"], data["caption"], data["description"], data["link"], data["picture"],
                   data["actions"]["name"], data["actions"]["link"]});
}
