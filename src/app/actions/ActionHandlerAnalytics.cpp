/*
 * Passes sessions, log-ins and purchases to the phone's analytics, and installs and purchases to
 * AppsFlyer and MobileAppTracker where the device has them. The constructor opens those two,
 * init() fills the table, and the start action then sets the services going. From then on
 * mSessionStarted decides whether a later session action opens another session or only renews the
 * player's id.
 */
#include "app/actions/ActionHandlerAnalytics.h"

#include "configs/Config.h"
#include "framework/services/ExtAnalytics.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ExtHelper.h"
#include "metagame/shop/EconomyConfig.h"
#include "platform/Date.h"

namespace {

ExtAnalytics& analytics() { return ExtAnalytics::getInstance(); }

void startAnalytics()
{
    // The order counts: the keys first, then the session, then the first event, which belongs to
    // that session.
    analytics().initialise({.flurryApiKey = Config::FLURRY_API_KEY,
                            .amazonId = Config::AMAZON_ID,
                            .amazonCognitoId = Config::AMAZON_IDENTITY_POOL_ID,
                            .amazonAuthRole = Config::AMAZON_AUTH_ROLE_ARN,
                            .amazonUnauthRole = Config::AMAZON_UNAUTH_ROLE_ARN,
                            .awsMobileAnalyticsAppId = Config::AMAZON_MOBILEANALYTICS_APPID},
                           ConfigFramework::ANDROID_DEBUGGABLE);
    analytics().startSession(ConfigFramework::FLURRY_DEBUG_MODE);
    const Date now(AppManager::getInstance().getStage()->clock().deviceTime());
    analytics().logEvent("customAWSTest2", Value::Record{{"date", now.text()}});
}

void stopAnalytics()
{
    ExtHelper::RunExtFunction([] { analytics().endSession(); });
}

} // namespace

// Both extensions are opened once and the references never change, so a test for none before a
// call is enough for the object's whole life.
ActionHandlerAnalytics::ActionHandlerAnalytics(const NativeExtensions& extensions, StartExtension startExtension)
    : mStartExtension(std::move(startExtension)), mAppsFlyer(extensions.open(BUILD.APPSFLYER_EXTENSION)),
      mMobileAppTracker(extensions.open(BUILD.MAT_EXTENSION))
{
}

void ActionHandlerAnalytics::init()
{
    mActions = {
        {Actions::ANALYTICS_INIT, {this, &ActionHandlerAnalytics::start}},
        {Actions::ANALYTICS_SESSION_START, {this, &ActionHandlerAnalytics::sessionStart}},
        {Actions::ANALYTICS_SESSION_END, stopAnalytics},
        {Actions::ANALYTICS_ADD_FACEBOOK_LOGIN, [](const Value& token) { analytics().addFacebook(token.text()); }},
        {Actions::ANALYTICS_ADD_GOOGLEPLAY_LOGIN, [](const Value& token) { analytics().addGooglePlay(token.text()); }},
        {Actions::ANALYTICS_IAP, {this, &ActionHandlerAnalytics::tellPurchase}},
    };
}

void ActionHandlerAnalytics::start()
{
    // The two services started through mStartExtension are those that the first screen waits for.
    // MobileAppTracker is called directly and holds nothing up; on an emulator it isn't started.
    mStartExtension("analytics", startAnalytics);
    if (mAppsFlyer)
        mStartExtension("AppsFlyer", [this] { startAppsFlyer(); });
    if (mMobileAppTracker && !ConfigFramework::isEmulator())
        startMobileAppTracker();
    // Says that the start has been asked for, not that a service has answered. sessionStart()
    // reads it.
    mSessionStarted = true;
}

void ActionHandlerAnalytics::startAppsFlyer() const
{
    // The developer key has to be set before the install is tracked. The store's id goes along on
    // iOS only.
    mAppsFlyer->call("setDeveloperKey", {BUILD.APPSFLYER_KEY, ConfigFramework::isIos() ? Config::IOS_STORE_ID : ""});
    mAppsFlyer->call("trackInstall");
}

void ActionHandlerAnalytics::startMobileAppTracker() const
{
    mMobileAppTracker->call("start", {Config::MAT_ADVERTISER_ID, Config::MAT_CONVERSION_KEY});
    // Whoever has launched the game before is marked as an existing user before the session is
    // measured; afterwards the mark would come too late for it.
    if (!SwrveService::getInstance().isFirstLaunch())
        mMobileAppTracker->call("setExistingUser", {true});
    mMobileAppTracker->call("measureSession");
}

// On iOS the session of the start lasts until the game ends.
void ActionHandlerAnalytics::sessionStart() const
{
    // On Android each such action opens a session, also after start(); on iOS it does so only if
    // start() hasn't run.
    if (!mSessionStarted || ConfigFramework::isAndroid())
        ExtHelper::RunExtFunction([] { analytics().startSession(ConfigFramework::FLURRY_DEBUG_MODE); });
    // The id is set in either case, and is read now, not when the function runs.
    ExtHelper::RunExtFunction([uid = SwrveService::getInstance().uid()] { analytics().setUid(uid); });
}

void ActionHandlerAnalytics::tellPurchase(const Value& purchase) const
{
    const std::string productId = purchase["productId"].text(), order = purchase["orderTransactionId"].text();
    const double price = purchase["price"].number();
    // The phone's analytics hear of each purchase, the other two only if they were opened.
    // AppsFlyer takes the price as text, while MobileAppTracker takes it as a number and also gets
    // the receipt and signature.
    analytics().logMonetisationEvent(
        {productId, order, price, purchase["formattedPrice"].text(), "en_US", purchase["quantity"].integer()});
    if (mAppsFlyer)
        mAppsFlyer->call("trackEvent", {"purchase", Value(price).text()});
    if (mMobileAppTracker)
        mMobileAppTracker->call("measureAction",
                                {"purchase",
                                 Value::List{Value::Record{
                                     {"item", productId}, {"unit_price", price}, {"quantity", 1}, {"revenue", price}}},
                                 price, EconomyConfig::USD, order, 1, purchase["receipt"], purchase["signature"]});
}
