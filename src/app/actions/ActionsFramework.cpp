#include "app/actions/ActionsFramework.h"

#include "backend/gameserver/Extern.h"
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/DeviceController.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "game/autotest/AutoTestConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/EcommerceService.h"
#include "screens/dialogs/MBScreen.h"

namespace {

double volumeOf(const Value& data) { return data.isNull() ? Config::DEFAULT_VOLUME : data.number(); }

} // namespace

void ActionsFramework::init()
{
    mActions = {
        // Sound.
        {Actions::TOGGLE_MUSIC, toggleMusic},
        {Actions::PLAY_MENU_MUSIC, playMenuMusic},
        {Actions::FADE_MENU_MUSIC, fadeMenuMusic},
        {Actions::REMOVE_ALL_AUDIO, [] { AudioManager::getInstance().removeAllSounds(); }},

        // Screens.
        {Actions::UPDATE_SCREEN_FOCUS, [] { AppStateManager::getInstance().updateScreenFocus(); }},
        {Actions::TOGGLE_FULL_SCREEN, [] { SceneManager::getInstance().toggleFullScreen(); }},
        {Actions::GOTO_PREVIOUS_SUSPEND_APP, suspendApp},

        // Errors, and ways out of them.
        {Actions::STOP_HANDLING_ACTIONS, [] { ActionsManager::getInstance().allowHandleActions(false); }},
        {Actions::RETRY_BACKEND_CALL, retryBackendCall},
        {Actions::RELOAD_APP, reloadApp},
        {Actions::PUSH_TO_STORE, {this, &ActionsFramework::pushToStore}},

        // Settings, and what the servers know.
        {Actions::RELOAD_CONFIG, {this, &ActionsFramework::reloadConfig}},
        {Actions::ADD_DEVICE_INFO, addDeviceInfo},
        {Actions::TOGGLE_PUSH_NOTIFICATIONS, togglePushNotifications},
        {Actions::NEW_USER_LOGON, [] {}}, // nobody else shall hear of it
    };
}

void ActionsFramework::toggleMusic()
{
    AudioManager& audio = AudioManager::getInstance();
    audio.toggleMute();
    if (!audio.isMuted())
        audio.playSound(AudioConstants::BTN_POSITIVE_ID);
    profile().mMuted = audio.isMuted();
    profile().writeClientData(false);
}

void ActionsFramework::playMenuMusic(const Value& volume)
{
    AudioManager& audio = AudioManager::getInstance();
    if (audio.isMuted())
        return;
    audio.stopAll();
    audio.playSound(AudioConstants::MENU_MUSIC_ID, 0, AudioManager::ENDLESS, volumeOf(volume), 1);
}

void ActionsFramework::fadeMenuMusic(const Value& volume)
{
    if (!AudioManager::getInstance().isMuted())
        AudioManager::getInstance().fadeSound(AudioConstants::MENU_MUSIC_ID, volumeOf(volume));
}

void ActionsFramework::retryBackendCall()
{
    AppStateManager::getInstance().comeOutOfErrorState();
    sendAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    GameServer::getInstance().retryLastCall();
}

// Whatever the player had open goes first: a screen that fails with every frame would only raise the next error. Then
// whoever waits for an answer gets none, while actions do nothing: later he would disturb the new game.
void ActionsFramework::reloadApp()
{
    ActionsManager::getInstance().allowHandleActions(false);
    AppManager& app = AppManager::getInstance();
    app.dispatchEventWith(Events::RELOAD); // whoever goes back from a log-in still asks the server
    Extern::goOffline();
    AppStateManager::getInstance().removeAllScreens();
    app.dispatchEventWith(Events::GAME_INFO_RETURN_OFFLINE);
    if (app.isSuspendedForFacebookLogin())
        IFBInteraction::getInstance().cancelLogin();
    EcommerceService::getInstance().IPurchase->stopWaiting();
    ActionsManager::getInstance().tellWaiting();
    AppStateManager::getInstance().comeOutOfErrorState();
    MBScreen::open(ScreenData::ID_PRELOADER, {{"mClearAssetManager", true}});
}

void ActionsFramework::suspendApp()
{
    sendAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    DeviceController::getInstance().simulateBackButtonPress();
}

// To the game's own page, or to another address. A function hears whether the page has opened.
void ActionsFramework::pushToStore(const Value& address)
{
    const auto* answer = address.get<Value::Function>();
    const std::string page = address.isNull() || answer ? Config::APP_STORE_URL : address.text();
    const bool hasOpened = !page.empty() && mDevice.openAddress(page);
    if (answer)
        (*answer)(hasOpened);
    else if (page.empty() && AppStateManager::getInstance().isInErrorState())
        reloadApp(); // no store has a newer version: the player goes on with this one
}

void ActionsFramework::reloadConfig()
{
    sendAction(Actions::ADD_LOADING_ANIM);
    reloadConfigFrom(0);
}

// One document after the other.
void ActionsFramework::reloadConfigFrom(int document)
{
    KSConfigManager* const managers[] = {KSConfigManager::getManager(Config::GAME_CONFIG_NAME),
                                         KSConfigManager::getManager(Config::OBJECTIVES_CONFIG_NAME),
                                         &AutoTestConfigManager::getInstance()}; // which nobody else loads
    if (document == std::ssize(managers))
        return sendAction(Actions::REMOVE_LOADING_ANIM);
    const KSConfigManager::Answer next(this, &ActionsFramework::reloadConfigFrom, document + 1);
    if (KSConfigManager* manager = managers[document])
        manager->getConfig(next);
    else
        next({});
}

void ActionsFramework::addDeviceInfo()
{
    if (profile().mDeviceId.empty() || profile().mDeviceData.has(profile().mDeviceId))
        return;
    profile().mDeviceData[profile().mDeviceId] = DeviceController::getInstance().getDeviceInformation();
    profile().writeClientData();
}

void ActionsFramework::togglePushNotifications()
{
    bool& wanted = profile().mWantNotifications;
    wanted = !wanted;
}
