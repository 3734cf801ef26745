/*
 * Reshapes the game's events and purchases into the plain argument lists that the analytics
 * extension takes. logEvent() does most of this: it flattens a record into pairs of name and text
 * by way of pair() and textOf(). The extension's own messages come back through onStatus(), which
 * init() connects, and reach the log while mDebugPrint is on.
 */
#include "framework/services/ExtAnalytics.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/utils/Credentials.h"

namespace {

// A list of "a" and "b" becomes "a,b". Only the outermost value is treated here: what stands in a
// list goes through text().
std::string textOf(const Value& value)
{
    if (value.isNull())
        return "null";
    if (const Value::List* list = value.list()) {
        std::string all;
        // Has to be a reference: the address tells which element is the first and gets no comma
        // before it.
        for (const Value& each : *list)
            all.append(&each == &list->front() ? "" : ",").append(each.text());
        return all;
    }
    return value.record() ? "[object Object]" : value.text();
}

Value pair(const std::string& name, const Value& value) { return Value::List{name, textOf(value)}; }

} // namespace

void ExtAnalytics::init()
{
    if (mExtension)
        mExtension->onStatus = {this, &ExtAnalytics::onStatus};
}

void ExtAnalytics::onStatus(const std::string& code, const std::string& level) const
{
    if (mDebugPrint && code == "MESSAGE")
        trace("ANALYTICS:", level);
}

void ExtAnalytics::initialise(const Accounts& accounts, bool debug)
{
    call("initialise",
         {accounts.flurryApiKey, accounts.amazonId, accounts.amazonCognitoId, accounts.amazonAuthRole,
          accounts.amazonUnauthRole, accounts.awsMobileAnalyticsAppId, debug});
}

void ExtAnalytics::setGender(const std::string& gender)
{
    // Only the first letter is sent, "m" for "male". Any other beginning, a capital or an empty
    // text included, sends nothing.
    if (gender.starts_with('m') || gender.starts_with('f'))
        call("setGender", {gender.substr(0, 1)});
}

void ExtAnalytics::logEvent(const std::string& name, const Value& parameters)
{
    if (!isThere())
        return;
    const bool isGeneric = name == "event"; // its own name is among the parameters
    Value::List pairs;
    for (const auto& [key, value] : parameters.record() ? *parameters.record() : Value::Record()) {
        if (key == "time" || (isGeneric && key == "type"))
            continue;
        // A payload of {"level": "3"} becomes the pair "payload_level" and "3". A payload that
        // isn't a record is left out.
        if (key != "payload")
            pairs.push_back(pair(key, value));
        else if (value.record())
            for (const auto& [member, content] : *value.record())
                pairs.push_back(pair("payload_" + member, content));
    }
    if (mDebugPrint)
        trace("ANALYTICS: sent", withoutCredentials(writeJson(parameters)));
    // An "event" whose parameters have the name "start" is sent as "start"; that name stays among
    // the pairs too.
    call("logEvent", {isGeneric ? parameters["name"].text() : name, pairs});
}

void ExtAnalytics::logMonetisationEvent(const Purchase& purchase)
{
    call("logMonetisationEvent",
         {purchase.productId, purchase.orderTransactionId, purchase.price, purchase.formattedPrice, purchase.locale,
          purchase.quantity});
}
