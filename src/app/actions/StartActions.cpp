// From the end of loading to the first screen; leaving the game and coming back; the overlay over a busy game.
#include "app/actions/ActionHandlerMossbud.h"
#include "base/Log.h"
#include "configs/AudioConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveService.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "screens/components/LoadingAnim.h"

#include <algorithm>

namespace {

void fire(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

// Until then the save may still turn out to be older than the server's.
bool isStartOver()
{
    constexpr std::string_view START_SCREENS[] = {ScreenData::ID_PRELOADER, ScreenData::ID_LOADING};
    return ProfileMossbud::getInstance().isPrivateServerDataLoaded()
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
    if (lives.getLivesRemaining() < lives.getMaxLives())
        NotificationService::getInstance().sendLocalNotification(
            AssetManager::getTextFromId(TextIds::MB_GAME_TITLE),
            AssetManager::getTextFromId(TextIds::MB_FULL_LIVES_NOTIFICATION),
            std::ranges::find_if(assetTable(), isSound)->path, lives.getFullLivesDelay());
}

void onSuspend()
{
    if (isStartOver()) {
        notifyWhenLivesAreFull();
        SessionData::getInstance().onSuspend();
        SwrveService::getInstance().batchSend();
    } else if (!ProfileMossbud::getInstance().saveNow())
        trace("PROFILE:", "the disk takes no save");
}

void onResume()
{
    if (AppManager::getInstance().isSuspendedForFacebookLogin())
        AppManager::getInstance().setFacebookLoginTimeout();
    if (!isStartOver())
        return;
    LivesController::getInstance().init();
    fire(Actions::RELOAD_PREV_OFFLINE_CONFIGS);
    SessionData::getInstance().onResume();
}

void addLoadingAnim(const Value& type) { LoadingAnim::add(type.integer()); }
void removeLoadingAnim(const Value& delay) { LoadingAnim::remove(delay.number()); }

} // namespace

const ActionTable ActionHandlerMossbud::START = {
    // Leaving and coming back.
    {Actions::ON_SUSPEND, onSuspend},
    {Actions::ON_RESUME, onResume},

    // The busy overlay.
    {Actions::ADD_LOADING_ANIM, addLoadingAnim},
    {Actions::REMOVE_LOADING_ANIM, removeLoadingAnim},
};
