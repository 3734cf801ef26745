/*
 * Runs one log-in in two stages: first Facebook's answer, then the server's record, the friends
 * and the inbox. A refusal or a missing connection ends in onFailed. After acceptance, events and
 * a time-out lead to finish, which stops the waiting and compares the save's owner with the
 * Facebook id; then it either gives the first reward and reports true, or goes to goBack and
 * reports false. The object must belong to a shared pointer, because it hands itself to its
 * callbacks.
 */
#include "app/actions/LoginToFacebook.h"

#include "backend/gameserver/Extern.h"
#include "configs/Config.h"
#include "framework/assets/TextIds.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/OnlineStart.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/dialogs/PopupDefinition.h"

namespace {

Value::Function functionIn(const Value& value)
{
    // The callbacks are called below without a test, so a missing one becomes an empty function
    // that must bear being called.
    const auto function = value.get<Value::Function>();
    return function ? *function : Value::Function();
}

} // namespace

LoginToFacebook::LoginToFacebook(const Value& data)
    : mPreServerCallback(functionIn(data["preServerCallback"])), mCallback(functionIn(data["callback"])),
      mShowErrorPopup(!data.has("showErrorPopup") || data["showErrorPopup"].truth())
{
}

void LoginToFacebook::start()
{
    // No connection takes the same way as a refusal by Facebook: a null user and a reason.
    if (!KSUtils::hasConnection() || Config::OFFLINE_FACEBOOK)
        return onFacebookReturn({}, "No Connection");
    if (!profile().havePrevLoggedInWithFB())
        sendAction(Actions::SWRVE_LOGIN_TO_FB_INIT);
    // onFacebookReturn takes this back first of all, so it ends with either answer.
    AppManager::getInstance().setSuspendedForFacebookLogin(true);
    const auto self = std::static_pointer_cast<LoginToFacebook>(shared_from_this());
    IFBInteraction::getInstance().login(
        [self](const Value& me, const std::string& reason) { self->onFacebookReturn(me, reason); });
}

void LoginToFacebook::onFacebookReturn(const Value& me, const std::string& reason)
{
    AppManager::getInstance().setSuspendedForFacebookLogin(false);
    if (!me.isNull())
        return onLoggedIn();
    // The failure waits until the action in hand is through, and self keeps the object alive until
    // then.
    const auto self = std::static_pointer_cast<LoginToFacebook>(shared_from_this());
    ActionsManager::getInstance().whenHandled([self, reason] { self->onFailed(reason); });
}

void LoginToFacebook::onLoggedIn()
{
    AppManager& app = AppManager::getInstance();
    // Listeners and time-out are in place before goOnline, so an answer that comes at once isn't
    // missed.
    app.addEventListener(Events::GAME_INFO_RETURN, Listener(this, &LoginToFacebook::finishIfComplete));
    app.addEventListener(Events::FRIENDS_DATA_LOADED, Listener(this, &LoginToFacebook::onFriendsDataLoaded));
    app.addEventListener(Events::RELOAD, Listener(this, &LoginToFacebook::finish));
    const auto self = std::static_pointer_cast<LoginToFacebook>(shared_from_this());
    // The timer counts in milliseconds: 20 seconds would be 20'000. Its callback owns self, while
    // mServerTimeout is weak, so the two don't hold each other forever.
    mServerTimeout =
        app.getTimer().setTimeout([self] { self->onServerTimeout(); }, Config::UID_LOGIN_SERVER_TIMEOUT_SECONDS * 1000);
    sendAction(Actions::ANALYTICS_ADD_FACEBOOK_LOGIN, IFBInteraction::getInstance().getAccessToken());
    FacebookUsers::getInstance().setMe();
    Extern::goOnline();
    mPreServerCallback(true);
}

void LoginToFacebook::onFailed(const std::string& reason)
{
    // The reason decides both the event and the popup. The event goes out only for players who
    // have never logged in before.
    const bool wasCancelled = reason == IFBInteraction::CLOSED_LOGIN_CANCELLED;
    if (!profile().havePrevLoggedInWithFB())
        sendAction(wasCancelled ? Actions::SWRVE_LOGIN_TO_FB_CANCELLED : Actions::SWRVE_LOGIN_TO_FB_FAIL);
    if (mShowErrorPopup)
        showFailure(wasCancelled);
    mPreServerCallback(false);
    mCallback(false);
}

void LoginToFacebook::showFailure(bool wasCancelled)
{
    sendAction(Actions::REMOVE_LOADING_ANIM);
    const Ref<KSScreenDef> popup =
        AppStateManager::getNotice(wasCancelled ? ScreenData::ID_LOGIN_CANCELLED : ScreenData::ID_LOGIN_FAIL);
    // The other text is for a real failure on iOS; a cancelled log-in keeps its notice.
    if (const auto text = std::dynamic_pointer_cast<PopupDefinition>(popup);
        text && !wasCancelled && ConfigFramework::isIos())
        text->mTextData = TextIds::MB_LOGIN_FAIL_CONTENT_IOS;
    sendAction(Actions::GOTO_SCREEN_DEFINITION, popup);
}

// What the log-in waits for comes in any order.

void LoginToFacebook::onFriendsDataLoaded()
{
    // The inbox is asked for only when the friends are there, and its answer leads to
    // finishIfComplete as well.
    MessagesController::getInstance().loadMessageItems(Callback<>(this, &LoginToFacebook::finishIfComplete));
}

void LoginToFacebook::finishIfComplete()
{
    // Called after each part that arrives; while one is missing it just returns, and the last one
    // finishes.
    if (!MessagesController::getInstance().isLoaded() || !profile().isFriendsDataLoaded())
        return;
    finish();
    // Writes only if the caller gave a callback. A time-out or a reload goes straight to finish
    // and skips this.
    if (mCallback)
        profile().writeClientData(false);
}

void LoginToFacebook::onServerTimeout()
{
    OnlineStart::reportTimeout("kestrune");
    finish();
}

// The waits end with it: nothing that comes later counts.
void LoginToFacebook::finish()
{
    // Dispose clears the timer, whose callback may hold the last reference; self keeps the object
    // alive to the end of this method.
    const Ref<Object> self = shared_from_this();
    dispose();
    // A time-out comes here too: if the save already belongs to this Facebook user, the log-in
    // counts as done even without friends or inbox.
    if (!profile().belongsTo(IFBInteraction::getInstance().id()))
        return goBack();
    giveFirstLoginReward();
    // Takes a copy of the callback and not the object, which is disposed by now.
    ActionsManager::getInstance().whenHandled([callback = mCallback] {
        sendAction(Actions::REMOVE_LOADING_ANIM);
        callback(true);
    });
}

// The server hasn't told who he is, and the save is another player's: what he wins would go there.
void LoginToFacebook::goBack()
{
    IFBInteraction::getInstance().logout();
    FacebookUsers::getInstance().setMe();
    GameServer::getInstance().comeBack(); // a registration that is still on its way becomes the save's player's
    ActionsManager::getInstance().whenHandled([callback = mCallback] {
        sendAction(Actions::LOGIN_REFRESH_MENUS);
        callback(false);
        showFailure(false); // also where others go on without a word: he must know that the game isn't his
    });
}

void LoginToFacebook::onDispose()
{
    AppManager& app = AppManager::getInstance();
    // Each pair of event and method must match one from onLoggedIn; a listener added there needs
    // its line here.
    app.removeEventListener(Events::GAME_INFO_RETURN, Listener(this, &LoginToFacebook::finishIfComplete));
    app.removeEventListener(Events::FRIENDS_DATA_LOADED, Listener(this, &LoginToFacebook::onFriendsDataLoaded));
    app.removeEventListener(Events::RELOAD, Listener(this, &LoginToFacebook::finish));
    if (const auto timeout = mServerTimeout.lock())
        app.getTimer().clearTimerObject(timeout);
}

void LoginToFacebook::giveFirstLoginReward()
{
    if (profile().havePrevLoggedInWithFB())
        return;
    // Set together with the gold, so a second log-in returns above and the reward is given once.
    profile().setPrevLoggedInWithFB(true);
    GoldController::getInstance().setGoldUnits(Config::FB_LOGIN_GOLD_AMOUNT, true);
    sendAction(Actions::SWRVE_LOGIN_TO_FB_SUCCESS);
}
