// From the end of loading to the first screen; leaving the game and coming back; the overlay over a busy game.
#include "app/actions/ActionHandlerMossbud.h"
#include "base/Log.h"
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/PathData.h"
#include "framework/assets/TextIds.h"
#include "framework/services/DeviceController.h"
#include "framework/services/GameServer.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/ConfigIndexManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/LeaderboardController.h"
#include "metagame/friends/SendLivesController.h"
#include "metagame/profile/OnlineStart.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/components/LoadingAnim.h"

#include <algorithm>

namespace {

// The first screen

// Also under an error's pop-up: the title waits for nothing more, and would stay when that closes.
void chooseFirstScreen()
{
    // A uid alone isn't enough: the server may have given one and still hold no profile for it.
    const bool serverKnowsPlayer = !profile().getServerUid().empty() && !profile().mNoProfileOnServer;
    // A known player on a new device looks like a first game locally, but the server knows them,
    // so they get the ordinary first screen and not the tutorial. WIPE_DATA_EVERY_START overrules
    // the server, and then the tutorial comes whenever the local progress is empty.
    const bool isFirstGame = LevelController::getInstance().isFirstGameEver()
        && (ConfigFramework::WIPE_DATA_EVERY_START || !serverKnowsPlayer);
    sendAction(isFirstGame ? Actions::GOTO_FIRST_SCREEN_TUTORIAL : Actions::GOTO_FIRST_SCREEN, {}, true);
}

void doFirstAction()
{
    // With a uid there is nothing to wait for. Without one the overlay stays up while the login
    // runs, for a limited time, and the choice is made in its callback. That gets no result:
    // chooseFirstScreen reads the profile again and finds there whatever the login has brought.
    if (!profile().getServerUid().empty())
        return chooseFirstScreen();
    sendAction(Actions::ADD_LOADING_ANIM);
    OnlineStart::begin(Config::NO_UID_LOGIN_SERVER_TIMEOUT_SECONDS, [] {
        sendAction(Actions::REMOVE_LOADING_ANIM);
        chooseFirstScreen();
    });
}

void startFirstLevel()
{
    // The level is the first of the sequence, which must not be empty.
    ActionHandlerMossbud::open(ScreenData::ID_CORE_GAME,
                               {{"mObjectivesId", ObjectivesConfig::SEQUENCE_LEVELS.front()}});
}

// Settings

// A start without a connection has no table of the shop: prices and offers come as soon as there is one.
void reloadPreviousOfflineConfigs(const Value& completion)
{
    // The completion is captured by value because the answers may come after this function has
    // returned. It is optional: onResume sends the action without one. It is called only once the
    // shop is loaded, so after a failed attempt whoever waits goes on waiting.
    const auto complete = [completion](const Value&) {
        const auto function = completion.get<Value::Function>();
        if (function && ShopConfigManager::getInstance().isLoaded())
            (*function)({});
    };
    const auto loadShop = [complete](const Value&) {
        ShopConfigManager::getInstance().getConfig(KSConfigManager::Answer(complete), false, true, true);
    };
    // The steps run from the bottom up: first the index of configs, in its answer the shop's
    // table, in that one's answer the completion.
    ConfigIndexManager::getInstance().getConfig(KSConfigManager::Answer(loadShop), false, true);
}

void applyDeviceOptimizations()
{
    // The platform must equal an entry of the list in full; one that merely begins alike doesn't
    // count. The flags are only ever switched on here, so on other devices they keep their
    // configured values.
    const std::string platform = DeviceController::getInstance().getDevicePlatform();
    if (std::ranges::count(Config::OPTIMIZED_DEVICES, platform) == 0)
        return;
    trace("This device is slow:", platform);
    Config::NO_PARTICLES = ConfigFramework::IAP_PAUSE_SCENE = ConfigFramework::SCREEN_TRANSITIONS_OFF = true;
}

// Leaving and coming back

// Until then the save may still turn out to be older than the server's.
bool isStartOver()
{
    constexpr std::string_view START_SCREENS[] = {ScreenData::ID_PRELOADER, ScreenData::ID_TITLE_SCREEN};
    // Either condition will do: the server's data is there, or neither start screen is on the
    // stack. A title lying under a pop-up still counts as the start, since all screens are looked
    // at and not just the top one. An empty stack counts as over.
    return profile().isPrivateServerDataLoaded()
        || std::ranges::none_of(AppStateManager::getInstance().screens(), [&](const Ref<KSScreen>& screen) {
               return std::ranges::count(START_SCREENS, screen->mDefinition->mId) > 0;
           });
}

void notifyWhenLivesAreFull()
{
    const LivesController& lives = LivesController::getInstance();
    const auto isSound = [](const AssetRow& row) {
        return row.kind == AssetKind::AUDIO && row.id == AudioConstants::REWARD;
    };
    // With full lives there is nothing to announce. Otherwise the delay is the time until the last
    // life is back, and the sound's path comes from the asset table, which must have an audio row
    // for REWARD.
    if (lives.getLivesRemaining() < lives.getMaxLives())
        NotificationService::getInstance().sendLocalNotification(
            AssetManager::getTextFromId(TextIds::MB_GAME_TITLE),
            AssetManager::getTextFromId(TextIds::MB_FULL_LIVES_NOTIFICATION),
            PathData::packaged(std::ranges::find_if(assetTable(), isSound)->path), lives.getFullLivesDelay());
}

void onSuspend()
{
    // During the start only the local save is written; lives, session and events are left alone.
    // Afterwards batchSend comes last, so that events logged by the calls before it leave with the
    // same batch.
    if (isStartOver()) {
        notifyWhenLivesAreFull();
        SendLivesController::getInstance().onSuspend();
        SessionData::getInstance().onSuspend();
        SwrveService::getInstance().batchSend();
    } else if (!profile().saveNow())
        trace("PROFILE:", "the disk takes no save");
}

void onResume()
{
    // This stands before the check below because a login can also be under way while the title is
    // still showing.
    if (AppManager::getInstance().isSuspendedForFacebookLogin())
        AppManager::getInstance().setFacebookLoginTimeout();
    if (!isStartOver())
        return;
    GameServer::getInstance().comeBack();
    LivesController::getInstance().init();
    sendAction(Actions::RELOAD_PREV_OFFLINE_CONFIGS);
    SessionData::getInstance().onResume();
}

void initControllers() { LeaderboardController::getInstance().setupLeaderboard(profile().getHighestLevelId()); }

// The busy overlay

void addLoadingAnim(const Value& type) { LoadingAnim::add(type.integer()); }
void removeLoadingAnim(const Value& delay) { LoadingAnim::remove(delay.number()); }

} // namespace

// The start runs through these rows, too: DO_FIRST_ACTION ends by sending one of the two GOTO
// actions, and onResume sends RELOAD_PREV_OFFLINE_CONFIGS instead of calling the function.
const ActionTable ActionHandlerMossbud::START = {
    // The first screen.
    {Actions::DO_FIRST_ACTION, doFirstAction},
    {Actions::GOTO_FIRST_SCREEN, [] { sendAction(ScreenData::ID_MAP, {}, true); }},
    {Actions::GOTO_FIRST_SCREEN_TUTORIAL, startFirstLevel},

    // Settings, and whoever waits for them.
    {Actions::RELOAD_PREV_OFFLINE_CONFIGS, reloadPreviousOfflineConfigs},
    {Actions::INIT_CONTROLLERS, initControllers},
    {Actions::APPLY_DEVICE_OPTIMIZATIONS, applyDeviceOptimizations},

    // Leaving and coming back.
    {Actions::ON_SUSPEND, onSuspend},
    {Actions::ON_RESUME, onResume},

    // The busy overlay.
    {Actions::ADD_LOADING_ANIM, addLoadingAnim},
    {Actions::REMOVE_LOADING_ANIM, removeLoadingAnim},
};
