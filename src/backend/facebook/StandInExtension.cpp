/*
 * Answers the calls of a phone's log-in with the help of pages below SITE_URL. call picks the
 * function by its name; a log-in or a request goes out through ask, and onLogin or onRequest
 * reports its outcome. The token that a log-in brings stays in mToken until a log-out, a
 * cancellation or the next log-in's answer.
 */
#include "backend/facebook/StandInExtension.h"

#include "backend/facebook/ExtFBInteraction.h"
#include "base/Json.h"
#include "base/Text.h"

Value StandInExtension::call(std::string_view function, const Value::List& arguments)
{
    using Ext = ExtFBInteraction;
    if (function == Ext::GET_ACCESS_TOKEN)
        return mToken;
    if (function == Ext::LOGOUT || function == Ext::CANCEL_LOGIN)
        mToken.clear();
    else if (function == Ext::LOGIN)
        ask("login", Callback<const HttpAnswer&>(this, &StandInExtension::onLogin));
    else if (function == Ext::ASK_WRITE_PERMISSIONS)
        report(Ext::TOKEN_SUCCESS_WRITE_PERMS, mToken);
    else if (function == Ext::SEND_REQUEST)
        ask("request?to=" + percentEncoded(arguments.at(0).text()) + "&data=" + percentEncoded(arguments.at(3).text()),
            Callback<const HttpAnswer&>(this, &StandInExtension::onRequest));
    else if (function == Ext::FEED_DIALOG)
        report(Ext::FEED_DIALOG_ERROR, "There is no such dialog here");
    return {};
}

void StandInExtension::ask(const std::string& path, Callback<const HttpAnswer&> answered)
{
    mHttp.send({.address = FacebookInteraction::SITE_URL + "/native/" + path}, std::move(answered));
}

void StandInExtension::onLogin(const HttpAnswer& answer)
{
    // Without a document, or a token in it, the text is empty and counts as a failed log-in; a
    // token from earlier is then gone too.
    mToken = answer.document.value_or(Value())["access_token"].text();
    if (mToken.empty())
        report(ExtFBInteraction::ERROR, FacebookInteraction::CLOSED_LOGIN_FAILED);
    else
        report(ExtFBInteraction::TOKEN_SUCCESS, mToken);
}

void StandInExtension::onRequest(const HttpAnswer& answer)
{
    if (answer.result == HttpResult::Complete)
        report(ExtFBInteraction::REQUEST_SUCCESS, answer.body);
    else
        report(ExtFBInteraction::REQUEST_ERROR, answer.error);
}
