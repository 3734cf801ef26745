/*
 * Turns the device's advertisement extension into questions and one callback for the game.
 * configure() has to find the device supported before isAdColonyAdsAvailable() asks about a zone.
 * showVideo() keeps the caller's callback in a member, and onStatus(), which init() connects,
 * calls it when a reward code arrives.
 */
#include "framework/services/AdColony.h"

#include "base/Log.h"

void AdColony::init()
{
    if (mExtension)
        mExtension->onStatus = {this, &AdColony::onStatus};
}

void AdColony::configure(const Accounts& accounts)
{
    mIsSetUp = flag("isSupported");
    if (mIsSetUp)
        call("configure", {accounts.clientOptions, accounts.appId, accounts.foodZone, accounts.livesZone});
    else
        trace("ADCOLONY not supported by device");
}

bool AdColony::isAdColonyAdsAvailable(const std::string& zoneId) const
{
    if (!mIsSetUp)
        return false;
    const std::string status = text("zoneStatus", {zoneId});
    trace("ADColony: ad status:", status, "for zone:", zoneId);
    return status == mAvailableStatus;
}

void AdColony::showVideo(const std::string& zoneId, Callback<bool> onEnd)
{
    mAdColonyFinishedCallback = std::move(onEnd);
    constexpr bool ASKS_THE_PLAYER_FIRST = false; // the game's shop has done so
    call("showVideo", {zoneId, ASKS_THE_PLAYER_FIRST});
}

// "V4VCReward|true|and more": the code, and whether it succeeded.
void AdColony::onStatus(const std::string& code, const std::string&)
{
    trace("ADColony:", code);
    const auto bar = code.find('|');
    if (code.substr(0, bar).find("V4VCReward") == code.npos)
        return;
    // Without a bar the rest is empty, which isn't "true", so the callback hears false. In
    // "V4VCReward|true|and more" the rest is "true|and more", cut at its own bar to "true".
    const std::string rest = bar == code.npos ? "" : code.substr(bar + 1);
    std::exchange(mAdColonyFinishedCallback, {})(rest.substr(0, rest.find('|')) == "true");
}
