/*
 * Gives common moments of a game their event names and payloads, and passes them to the current
 * SwrveService.
 */
#include "framework/services/SwrveHelper.h"

#include "framework/services/SwrveService.h"

#include <algorithm>

namespace {

void send(const std::string& name, const std::string& key, const std::string& value)
{
    // The lambda refers to key and value, so it is good only until this function returns.
    SwrveService::getInstance().event(name, [&] { return Value::Record{{key, value}}; });
}

} // namespace

void SwrveHelper::doButtonEvent(const std::string& id)
{
    if (!id.empty())
        send("framework.button_press", "id", id);
}

void SwrveHelper::doCalloutEvent(const std::string& id)
{
    std::string name = id;
    // std::toupper is undefined for negative values, hence unsigned char. "shop" gives
    // "framework.callout_SHOP".
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::toupper(c); });
    if (!id.empty())
        SwrveService::getInstance().event("framework.callout_" + name);
}

void SwrveHelper::doLoginTimeoutEvent(const std::string& id)
{
    std::string location = sLocation ? sLocation() : "";
    if (location.empty())
        location = "unknown";
    // Two events: for "timeout.facebook_login" with no location known, the general one carries
    // {"timeout.facebook_login": "unknown"}, and the one of that name {"location": "unknown"}.
    send("timeout.general_flurry", id, location);
    send(id, "location", location);
}

void SwrveHelper::doFirstLaunchEvent(const std::string& step)
{
    SwrveService::getInstance().event("first_launch." + step);
}
