/*
 * Carries out the advertisement actions through a table that init() fills, so init() has to run
 * before the first action. Banners and the advertisements between levels are for Android and pass
 * areAdsAllowed() first; a count of requests that came too early spaces the latter. Videos skip
 * that test: AdColony is tried first, then the publisher, and the asker's callback hears how it
 * went.
 */
#include "app/actions/ActionHandlerAds.h"

#include "base/Log.h"
#include "configs/Config.h"
#include "framework/services/AdColony.h"
#include "framework/services/ExtDunmarrow.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ExtHelper.h"
#include "metagame/profile/ProfileMossbud.h"

namespace {

// Somebody who never answers must not keep the game in silence.
constexpr double LONGEST_SILENCE = 90'000; // milliseconds in which the game runs on

ExtDunmarrow& publisher() { return ExtDunmarrow::getInstance(); }

// Who has paid for gold sees none.
bool areAdsAllowed()
{
    // A purchase of gold matters only while DISABLE_ADS_AFTER_PURCHASE is on; otherwise a buyer is
    // treated like everybody else.
    const bool hasPaid = Config::DISABLE_ADS_AFTER_PURCHASE && profile().hasPurchasedGold();
    return publisher().adsAvailable() && !hasPaid && Config::SHOW_ADS;
}

} // namespace

void ActionHandlerAds::init()
{
    mActions = {
        {Actions::SHOW_BANNER_ADS, {this, &ActionHandlerAds::showBannerAds}},
        {Actions::LOAD_NEXT_INTERSTITIAL_AD, {this, &ActionHandlerAds::loadNextInterstitialAd}},
        {Actions::SHOW_INTERSTITIAL_ADS, {this, &ActionHandlerAds::showInterstitialAds}},
        {Actions::TURN_ADS_OFF, {this, &ActionHandlerAds::turnAdsOff}},
        {Actions::INIT_ADCOLONY, {this, &ActionHandlerAds::initAdColony}},
        {Actions::SHOW_UNITY_ADS, {this, &ActionHandlerAds::showVideo}},
    };
}

bool ActionHandlerAds::handleAction(std::string_view action, const Value& data)
{
    mActions.handleAction(action, data);
    // A request for a video ends here, because showVideo() answers it; the other actions go on to
    // the handlers behind.
    return action == Actions::SHOW_UNITY_ADS;
}

void ActionHandlerAds::showBannerAds()
{
    if (!areAdsAllowed() || !ConfigFramework::isAndroid() || !publisher().bannerAdsAvailable())
        return;
    publisher().showBannerAds();
    ConfigFramework::BANNER_AD_HEIGHT = 100;
}

void ActionHandlerAds::loadNextInterstitialAd()
{
    if (areAdsAllowed() && ConfigFramework::isAndroid() && publisher().interstitialAdsAvailable())
        publisher().loadNextInterstitialAd();
}

void ActionHandlerAds::showInterstitialAds()
{
    if (!areAdsAllowed() || !ConfigFramework::isAndroid() || !publisher().interstitialAdsAvailable())
        return;
    // With a gap of 3, the first three calls only raise the count from 0 to 3, and the fourth may
    // show something. Calls up to the start level are counted too, so a player who passes it can
    // be due at once.
    const bool isDue = profile().getHighestLevelIndex() > Config::ADS_START_LEVEL
        && mCurrentLevelsCompleted >= Config::ADS_GAP_BETWEEN;
    if (!isDue) {
        ++mCurrentLevelsCompleted;
        return;
    }
    // Without a connection the count stays as it is, so the next call tries again instead of
    // waiting for another gap.
    if (!KSUtils::hasConnection())
        return;
    ExtHelper::RunExtFunction([] { publisher().showInterstitialAds(); });
    mCurrentLevelsCompleted = 0;
}

void ActionHandlerAds::turnAdsOff()
{
    if (!areAdsAllowed())
        return;
    publisher().turnAdsOff();
    ConfigFramework::BANNER_AD_HEIGHT = 0;
}

void ActionHandlerAds::initAdColony()
{
    const std::string& version = ConfigFramework::APP_VERSION;
    AdColony::getInstance().configure({.clientOptions = ConfigFramework::isAndroid() ? "version=" + version : version,
                                       .appId = Config::ADCOLONY_APP_ID,
                                       .foodZone = Config::ADCOLONY_ZONE_FOOD_ID,
                                       .livesZone = Config::ADCOLONY_ZONE_LIVES_ID});
}

// Whoever asks has stopped the music, so he hears something whatever happens: none after a long silence, and how the
// video has ended whenever that comes.
void ActionHandlerAds::showVideo(const Value& data)
{
    // Without a callback nobody could hear the result, so no video starts.
    const auto* asked = data["callback"].get<Value::Function>();
    if (!asked)
        return;
    // The function is copied, for the answer can come after data is gone.
    const auto onSilence = [callback = *asked] { callback({}); };
    const Ref<KSTimerObject> silence =
        AppManager::getInstance().getTimer().setTimeout(Callback<>(this, onSilence), LONGEST_SILENCE);
    // Each way to a result runs through here, which stops the timer before it answers. If the
    // timer was faster, the callback is called a second time, now with the result, and has to bear
    // that.
    const auto end = [callback = *asked, silence](std::string_view result) {
        AppManager::getInstance().getTimer().clearTimerObject(silence);
        callback(result);
    };
    const auto onEnd = [end](bool isRewarded) {
        end(isRewarded ? ExtDunmarrow::UNITY_ADS_VIDEO_COMPLETED : ExtDunmarrow::UNITY_ADS_VIDEO_SKIPPED);
    };
    const std::string zone = data["zoneId"].text();
    if (AdColony::getInstance().isVideoReady(zone))
        return AdColony::getInstance().showVideo(zone, Callback<bool>(this, onEnd));
    if (Config::UNITY_ADS_ENABLED && publisher().canShowUnityAds())
        return publisher().showUnityAds(ExtDunmarrow::Watched(this, end));
    // Neither service has a video, yet the asker gets a result at once and needn't wait for the
    // timer.
    trace("No Ad Fill");
    ExtHelper::RunExtFunction(Callback<>(this, [end] { end(ExtDunmarrow::UNITY_ADS_COULDNT_SHOW); }));
}
