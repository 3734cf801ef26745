/*
 * Opens a browser page for a log-in, a request or a feed post, and carries what the page brings
 * back to the base class. makeWebView sets up the view and a panel over the game; when the view
 * returns, both are taken down before the operation hears of it. A log-in's token still has to
 * open a session through mGraph. One page is open at a time, held in mWebView and mPanel.
 */
#include "backend/facebook/WebFBInteraction.h"

#include "base/Json.h"
#include "base/Text.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/SceneManager.h"
#include "platform/BrowserView.h"

#include <algorithm>

FIELDS(WebFBInteraction, FacebookInteraction)

namespace {

std::string query(const Value& parameters)
{
    std::string text;
    for (const auto& [name, value] : *parameters.record())
        text += (text.empty() ? "?" : "&") + percentEncoded(name) + "=" + percentEncoded(value.text());
    return text;
}

// The words "a" and "b" give "a,b", the form in which the log-in page gets its scope.
std::string joined(const std::vector<std::string>& words)
{
    std::string text;
    for (const std::string& word : words)
        text += (text.empty() ? "" : ",") + word;
    return text;
}

Value failure(const char* message) { return Value::Record{{"error", Value::Record{{"message", message}}}}; }

} // namespace

// The page

void WebFBInteraction::makeWebView(Callback<const Value&> onReturn)
{
    // Both members must be free before they are filled: the earlier view is disposed here, and its
    // operation gets no answer from this.
    cleanupWebView();
    mWebView = create<BrowserView>(mDevice, mTimer, ConfigFramework::FB_REDIR_URL);
    mWebView->onReturn = Callback<const Value&>(this, [this, onReturn](const Value& variables) {
        cleanupWebView();
        mDevice.bringGameToFront();
        onReturn(variables);
    });
    mPanel = create<WebPanel>(Callback<>(this, [this] { closePage(); }));
    if (const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage())
        stage->addChild(mPanel);
}

void WebFBInteraction::cleanupWebView()
{
    // The members are emptied before the objects are taken down, so a second call, even from
    // within, finds nothing left to do.
    if (const Ref<WebView> view = std::exchange(mWebView, nullptr))
        view->dispose();
    if (const Ref<WebPanel> panel = std::exchange(mPanel, nullptr))
        panel->removeFromParent(true);
}

// As if he had refused on the page.
bool WebFBInteraction::closePage()
{
    if (!mWebView)
        return false;
    // Takes the same way as a real return, clean-up included. A log-in ends in onLoginCancelled; a
    // dialog's operation gets this record with its error.
    mWebView->onReturn(Value::Record{{"error", "access_denied"}});
    return true;
}

// The log-in

void WebFBInteraction::askForLogin()
{
    // The view has to exist first, since the address to return to and the state are asked of it.
    makeWebView(Callback<const Value&>(this, &WebFBInteraction::onLoginReturn));
    const Value parameters = Value::Record{{"client_id", APP_ID},
                                           {"redirect_uri", mWebView->redirectAddress()},
                                           {"state", mWebView->state()},
                                           {"response_type", "token"},
                                           {"scope", joined(ConfigFramework::FACEBOOK_READ_PERMS)}};
    // A page that couldn't be loaded won't return, so the log-in has to be ended here or its
    // caller would go on waiting.
    if (mWebView->load(SITE_URL + "/dialog/oauth" + query(parameters)))
        return;
    cleanupWebView();
    onLoginFailed();
}

void WebFBInteraction::onLoginReturn(const Value& variables)
{
    const std::string token = variables["access_token"].text();
    // The token alone isn't enough: the log-in goes on only when open has brought the player's
    // record. If he cancels meanwhile, whileLoggingIn drops the late answer.
    if (!token.empty())
        mGraph->open(token, whileLoggingIn([this](const Value& user, const Value&) {
                         user.isNull() ? onLoginFailed() : completeLogin();
                     }));
    else if (variables["error"].text() == "access_denied")
        onLoginCancelled();
    else
        onLoginFailed();
}

void WebFBInteraction::stopLogin()
{
    cleanupWebView();
    FacebookInteraction::stopLogin();
}

// Dialogs

// Not every dialog gives the state back, so it is a part of the way back too.
bool WebFBInteraction::showDialog(const std::string& name, Value parameters, Callback<const Value&> onReturn)
{
    makeWebView(std::move(onReturn));
    const std::string state = mWebView->state();
    const std::string back = mWebView->redirectAddress();
    parameters.set("app_id", APP_ID);
    parameters.set("state", state);
    // A way back that already has a "?" gets "&state=", another one "?state=". query then encodes
    // the whole, so these signs stay inside the one parameter.
    parameters.set("redirect_uri", back + (back.find('?') == back.npos ? "?state=" : "&state=") + state);
    const bool isShown = !APP_ID.empty() && mWebView->load(SITE_URL + "/dialog/" + name + query(parameters));
    // On false, onReturn hasn't been called for want of a browser, so the caller has to answer the
    // operation itself, as showRequest and showFeed do.
    if (!isShown)
        cleanupWebView();
    return isShown;
}

void WebFBInteraction::showRequest(const Request& request)
{
    Value parameters = Value::Record{
        {"frictionlessRequests", "true"}, {"to", request.to}, {"title", request.title}, {"message", request.message}};
    if (!request.data.isNull())
        parameters.set("data", writeJson(request.data));
    const auto answer = [this](Value variables) {
        // The state was added by showDialog for the way back and is no part of the answer, so it
        // is taken out before the caller sees the rest.
        std::erase_if(*variables.record(), [](const auto& each) { return each.first == "_" || each.first == "state"; });
        onRequestReturn(variables);
    };
    if (!showDialog("apprequests", parameters, Callback<const Value&>(this, answer)))
        onRequestReturn(failure("There is no browser"));
}

void WebFBInteraction::showFeed(const Value& data)
{
    // query needs a record, so missing data becomes an empty one. Given data is copied before
    // showDialog adds its own parameters.
    const Value parameters = data.record() ? data.copy() : Value(Value::Record());
    if (!showDialog("feed", parameters, Callback<const Value&>(this, &WebFBInteraction::onFeedReturn)))
        onFeedReturn(failure("There is no browser"));
}
