// Logging in to Facebook and the game's server, and the screens that show it.
#include "app/actions/ActionHandlerMossbud.h"
#include "app/actions/LoginToFacebook.h"
#include "configs/Config.h"
#include "framework/assets/TextIds.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

namespace {

// The object must be held by a shared pointer, as start calls shared_from_this. The callbacks made
// there keep it alive after this function returns.
void loginToFacebook(const Value& data) { create<LoginToFacebook>(data)->start(); }

// Documents of experiments

bool areConfigsLoaded()
{
    return std::ranges::all_of(KSConfigManager::getManagers(), [](const auto* each) { return each->isLoaded(); });
}

// Takes the player's experiment into account, or forgets one that is over.
void updateConfigUrl(KSConfigManager& manager, const Callback<>& check)
{
    // A manager whose setting has no name takes part in no experiment, so the service isn't asked.
    const auto [section, name] = manager.getUrlSetting();
    const std::string url =
        name.empty() ? "" : SwrveService::getInstance().getDiffParamVals(section, name)["new"].text();
    if (url == manager.getABTestConfigUrl())
        return check();
    // Must come before the request: areConfigsLoaded then stays false until the new document is
    // in. The answer itself isn't read; check asks the managers.
    manager.setLoaded(false, false, false);
    manager.setABTestConfigUrl(url);
    manager.getConfig(KSConfigManager::Answer([check](const Value&) { check(); }), true);
}

// The life that is on its way has begun with the time that counted before.
void updateLifeTimer()
{
    const Value time =
        SwrveService::getInstance().getDiffParamVals(Config::CONFIG_LIVES_CONTROLLER_CLASSNAME, "TIME_PER_LIFE");
    // The lives are set up again only if the experiment really changes the time.
    if (time["new"] != time["old"])
        LivesController::getInstance().init();
}

// Goes on, once, when all documents are there.
void applySwrveDiffs(const Value& completion)
{
    updateLifeTimer();
    // Stays false while the loop runs. Otherwise a first manager with an unchanged url would find
    // everything loaded and go on, although the second is only about to drop its old document. The
    // flag is shared because answers may come after this function has returned.
    const auto isWaiting = std::make_shared<bool>(false);
    const Callback<> check([isWaiting, completion] {
        // The flag falls before the completion is called, so answers that come later, or during
        // that call, can't call it again.
        if (*isWaiting && areConfigsLoaded()) {
            *isWaiting = false;
            // Without a function in the action's data the documents are renewed all the same, and
            // nobody is told.
            if (const auto function = completion.get<Value::Function>())
                (*function)({});
        }
    });
    for (KSConfigManager* manager : KSConfigManager::getManagers())
        updateConfigUrl(*manager, check);
    *isWaiting = true;
    // If no url has changed, or all answers came during the loop, no later answer would call this.
    check();
}

// Screens

void refreshMenus() { AppStateManager::getInstance().tellNews(); }

void resolvePrivateServerData()
{
    // Rewards, lives, currencies and messages wait for the server's data; the menus are refreshed
    // either way.
    if (profile().isPrivateServerDataLoaded()) {
        InviteRewardsConfigManager::getInstance().payEarned();
        LivesController::getInstance().init();
        CurrencyController::showAll();
        MessagesController::getInstance().refresh();
    }
    refreshMenus();
}

void refreshMenusViaLivesShop()
{
    // Looks through all the screens on the stack, not just the top one. If the map is among them
    // it is opened with the lives shop, otherwise a refresh is enough.
    const auto isMap = [](const Ref<KSScreen>& screen) { return screen->mDefinition->mId == ScreenData::ID_MAP; };
    if (std::ranges::none_of(AppStateManager::getInstance().screens(), isMap))
        return refreshMenus();
    ActionHandlerMossbud::open(ScreenData::ID_MAP, {{"mShowLivesShop", true}});
}

// Whatever he has opened or closed meanwhile stays as it is: only the question goes.
void offerLogin()
{
    // The loading animation goes after success and failure alike. After a failure the question
    // stays, so the player can try again.
    const Value::Function onComplete([](const Value& success) {
        sendAction(Actions::REMOVE_LOADING_ANIM);
        if (!success.truth())
            return;
        sendAction(Actions::GOTO_PREVIOUS_POP_CURRENT, ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK);
        refreshMenus();
    });
    // The animation is named before the log-in, so it covers the wait. The record has the keys
    // that LoginToFacebook reads from its data.
    sendAction(Actions::GOTO_SCREEN_DEFINITION,
               AppStateManager::getConfirmDefinition(
                   ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK,
                   {std::string(Actions::ADD_LOADING_ANIM), std::string(Actions::LOGIN_TO_FB)},
                   Value::Record{{"callback", onComplete}, {"showErrorPopup", true}}, TextIds::MB_CONNECT));
}

} // namespace

const ActionTable ActionHandlerMossbud::LOGIN = {
    {Actions::LOGIN_TO_FB, loginToFacebook},
    {Actions::OFFER_LOGIN, offerLogin},
    {Actions::APPLY_SWRVE_DIFFS, applySwrveDiffs},
    {Actions::PROFILE_RESOLVE_PRIVATE_SERVER_DATA, resolvePrivateServerData},
    {Actions::LOGIN_REFRESH_MENUS, refreshMenus},
    {Actions::LOGIN_VIA_LIVES_SHOP_REFRESH_MENUS, refreshMenusViaLivesShop},
};
