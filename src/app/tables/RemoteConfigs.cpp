/*
 * Fills the tables through which remote documents reach settings and managers, then brings the
 * documents in. registerAll() has to come first, because applySaved() and load() go through the
 * managers that it names. applySaved() puts the kept values in place, and load() asks for the
 * index, whose answer starts loadDocuments(). Each document's answer then runs checkLoaded(),
 * until all are there or the timer has run out. Both ways end in finish(), and mConfigStatus
 * carries the progress that isFinished() reads.
 */
#include "app/tables/RemoteConfigs.h"

#include "app/phone/ScriptedPhone.h"
#include "app/tables/ScreensConfigManager.h"
#include "backend/facebook/FacebookInteraction.h"
#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/assets/TextIds.h"
#include "framework/services/DeviceController.h"
#include "framework/services/SwrveEventDefinition.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/ConfigIndexManager.h"
#include "framework/settings/GameConfigManager.h"
#include "framework/settings/Settings.h"
#include "framework/shell/AppManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/SendLivesController.h"
#include "metagame/profile/OnlineStart.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/AchievementsConfig.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "metagame/rewards/RateGameController.h"
#include "metagame/shop/EconomyConfig.h"
#include "metagame/shop/ScriptedStore.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/callouts/CalloutConfigManager.h"

#include <algorithm>

void RemoteConfigs::registerAll()
{
    // A document names a class by the text on the left, and the class info on the right leads to
    // its fields. The assignment replaces the whole table, so a second call adds no duplicates. A
    // class without a row here can't be found by name in this table.
    ConfigFramework::CONFIG_CLASSES = {
        {Config::CONFIG_CLASSNAME, &Config::info()},
        {Config::CONFIG_FRAMEWORK_CLASSNAME, &ConfigFramework::info()},
        {Config::CONFIG_SWRVE_CLASSNAME, &SwrveEventsConfig::info()},
        {Config::CONFIG_FOOD_CONTROLLER_CLASSNAME, &FoodController::info()},
        {Config::CONFIG_GOLD_CONTROLLER_CLASSNAME, &GoldController::info()},
        {Config::CONFIG_LIVES_CONTROLLER_CLASSNAME, &LivesController::info()},
        {Config::CONFIG_SEND_LIVES_CLASSNAME, &SendLivesController::info()},
        {"FACEBOOK", &FacebookInteraction::info()},
        {Config::CONFIG_ECONOMY_CLASSNAME, &EconomyConfig::info()},
        {Config::CONFIG_SHOP_CLASSNAME, &ShopConfig::info()},
        {Config::CONFIG_OFFER_CLASSNAME, &ShopConfigManager::info()}, // which has no settings
        {Config::CONFIG_DAILY_REWARDS_CLASSNAME, &DailyRewardsConfigManager::info()},
        {Config::CONFIG_RATE_GAME_CLASSNAME, &RateGameController::info()},
        {"SCRIPTED_STORE", &ScriptedStore::info()}, // for makers
        {"SCRIPTED_PHONE", &ScriptedPhone::info()}, // the same
        {Config::CONFIG_INVITE_REWARDS_CLASSNAME, &InviteRewardsConfigManager::info()},
        {Config::CONFIG_FB_LIKES_CLASSNAME, &FBLikeConfigManager::info()},
        {Config::CONFIG_OBJECTIVES_CLASSNAME, &ObjectivesConfig::info()},
        {Config::CONFIG_BOARD_CLASSNAME, &BoardConstants::info()},
        {Config::CONFIG_CALLOUT_CLASSNAME, &CalloutConfig::info()},
        {ConfigFramework::CONFIG_TEXT_IDS_CLASSNAME, &TextIds::info()},
    };
    // The lambdas put off getInstance() until somebody asks for a manager, so filling the table
    // creates none of them. The shop and the offer documents share one manager, ShopConfigManager.
    KSConfigManager::CONFIG_MGRS = {
        {Config::GAME_CONFIG_NAME, []() -> KSConfigManager& { return GameConfigManager::getInstance(); }},
        {Config::CALLOUTS_CONFIG_NAME, []() -> KSConfigManager& { return CalloutConfigManager::getInstance(); }},
        {Config::SCREENS_CONFIG_NAME, []() -> KSConfigManager& { return ScreensConfigManager::getInstance(); }},
        {Config::OBJECTIVES_CONFIG_NAME, []() -> KSConfigManager& { return ObjectivesConfigManager::getInstance(); }},
        {Config::SHOP_CONFIG_NAME, []() -> KSConfigManager& { return ShopConfigManager::getInstance(); }},
        {Config::OFFER_CONFIG_NAME, []() -> KSConfigManager& { return ShopConfigManager::getInstance(); }},
        {Config::DAILY_REWARDS_CONFIG_NAME,
         []() -> KSConfigManager& { return DailyRewardsConfigManager::getInstance(); }},
        {Config::FB_LIKES_CONFIG_NAME, []() -> KSConfigManager& { return FBLikeConfigManager::getInstance(); }},
        {Config::INVITE_REWARDS_CONFIG_NAME,
         []() -> KSConfigManager& { return InviteRewardsConfigManager::getInstance(); }},
        {Config::ACHIEVEMENTS_CONFIG_NAME,
         []() -> KSConfigManager& { return AchievementsConfigManager::getInstance(); }},
    };
    ConfigFramework::CONFIG_DEFAULT_KEY = "DEFAULT";
    // The profile is read each time the function is called, not now, so a custom uid that is set
    // later still counts.
    GameConfigManager::sCustomUid = [] { return profile().mCustomUid; };
    Settings::onApplied = [] {
        GameConfigManager::protectServers();
        PetConfig::getInstance().init();
    };
}

void RemoteConfigs::applySaved()
{
    ConfigIndexManager& index = ConfigIndexManager::getInstance();
    const std::string& overwrite = ConfigFramework::CONFIG_INDEX_URL_OVERWRITE;
    // An empty overwrite means that no maker has set one, and the build's own address is taken.
    index.setConfigUrl(overwrite.empty() ? std::string(BUILD.CONFIG_INDEX_URL) : overwrite);
    // The index goes before the managers, in the same order as in load(): it names the documents
    // that they hold.
    index.applySaved();
    for (KSConfigManager* manager : KSConfigManager::getManagers())
        manager->applySaved();
}

void RemoteConfigs::load()
{
    if (!ConfigFramework::SWRVE_ENABLED) // nobody will tell which tests are over
        for (KSConfigManager* manager : KSConfigManager::getManagers())
            manager->setABTestConfigUrl("");
    KSTimer& timer = AppManager::getInstance().getTimer();
    timer.clearTimerObject(mTimeout); // the game may begin again
    // The timer counts in milliseconds, the setting in seconds: 10 would become 10000. It starts
    // before the index is asked for, so the one limit covers both the index and the documents.
    mTimeout =
        timer.setTimeout(Callback<>(this, &RemoteConfigs::onTimeout), Config::CONFIG_SERVER_TIMEOUT_SECONDS * 1000);
    mConfigStatus = CONFIGS_STATUS_GET_URLS;
    ConfigIndexManager::getInstance().getConfig(KSConfigManager::Answer(this, &RemoteConfigs::loadDocuments));
}

void RemoteConfigs::loadDocuments()
{
    // Set before the loop: an answer that came while the loop still runs could already finish, and
    // a later assignment would undo that.
    mConfigStatus = CONFIGS_STATUS_LOADING;
    for (KSConfigManager* manager : KSConfigManager::getManagers())
        manager->getConfig(KSConfigManager::Answer(this, &RemoteConfigs::checkLoaded));
}

void RemoteConfigs::checkLoaded()
{
    // Every answer asks about all managers, so the order in which they come doesn't matter and
    // nothing has to be counted.
    if (std::ranges::all_of(KSConfigManager::getManagers(), [](const auto* each) { return each->isLoaded(); }))
        finish(CONFIGS_STATUS_COMPLETE);
}

void RemoteConfigs::onTimeout()
{
    // Only the waiting ends here. The requests go on, and when the last late answer comes,
    // checkLoaded() still turns TIMEOUT into COMPLETE.
    OnlineStart::reportTimeout("configs");
    finish(CONFIGS_STATUS_TIMEOUT);
}

void RemoteConfigs::finish(ConfigStatus status)
{
    // The new status is stored in any case, and only a change goes on. A second COMPLETE stops
    // here, while COMPLETE after TIMEOUT passes.
    if (std::exchange(mConfigStatus, status) == status)
        return;
    AppManager::getInstance().getTimer().clearTimerObject(mTimeout);
    // Both the switch and the name belong to ConfigFramework, whose fields documents can set, so
    // the shortcut waits until the documents are in or the time is up.
    if (ConfigFramework::isAndroid() && ConfigFramework::CREATE_SHORTCUT)
        DeviceController::getInstance().createShortcut(ConfigFramework::APP_NAME);
}
