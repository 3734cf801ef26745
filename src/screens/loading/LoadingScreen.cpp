/*
 * Brings the next screen's pictures and the login to an end side by side, then opens the way into
 * the game. onLoadingComplete starts the loader and the remote configuration, and update watches
 * both. The login runs through mFBLoginStatus: it begins when the configuration has finished, and
 * callbacks and timers carry it to one of the last two values, which isLoginOver accepts. Then
 * loadingComplete runs once and hands over to the view, which gets to doFirstAction by itself or
 * through a button.
 */
#include "screens/loading/LoadingScreen.h"

#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/services/GameServer.h"
#include "framework/services/SwrveHelper.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/profile/OnlineStart.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/loading/LoadingScreenView.h"

namespace {

void reportFirstLaunch(const std::string& event)
{
    // The count is 1 during the first run, so it has to be raised before this screen reports
    // anything.
    if (profile().mNumLaunches == 1)
        SwrveHelper::doFirstLaunchEvent(event);
}

// Now and then a player on his own hears what friends would bring him.
bool isFBBonusDue()
{
    // With an interval of 5, launches 5, 10 and 15 are due. Zero or less switches it off, and
    // testing that first also avoids a modulo by zero.
    const int interval = Config::FB_BONUS_SCREEN_NUM_LAUNCHES;
    return interval > 0 && profile().mNumLaunches % interval == 0 && KSUtils::hasConnection();
}

} // namespace

void LoadingScreen::init()
{
    KSScreen::init();
    mUseLoadingBar = false; // the splash still shows
}

LoadingScreenView& LoadingScreen::view() const { return static_cast<LoadingScreenView&>(*mView); }

// Getting ready

void LoadingScreen::onLoadingComplete()
{
    KSScreen::onLoadingComplete();
    initScreenLoader();
    initDefaultConfigs();
    // loadingComplete subtracts this from the clock to report how long the loading took.
    mLoadingStartTime = mClock.milliseconds();
    sendAction(Actions::INIT_ADCOLONY);
    sLoadConfigs();
}

// What will open comes first: of two screens with large backgrounds, a loader brings only those of the first.
void LoadingScreen::initScreenLoader()
{
    mAssetLoader->dispose();
    mAssetLoader = create<AssetLoaderBulk>();
    const bool startsWithLevel = LevelController::getInstance().isFirstGameEver();
    // With LOAD_EVERYTHING both groups are loaded and only their order differs: board then map for
    // a first game, map then board for any other. Without it only the first of the two is loaded.
    if (startsWithLevel)
        LoadGroups::loadMossBoard(*mAssetLoader);
    if (!startsWithLevel || Config::LOAD_EVERYTHING)
        LoadGroups::loadMap(*mAssetLoader);
    if (!startsWithLevel && Config::LOAD_EVERYTHING)
        LoadGroups::loadMossBoard(*mAssetLoader);
    mAssetLoader->doFirstStep();
}

// The tables that the game ships with. What documents have changed holds over them.
void LoadingScreen::initDefaultConfigs()
{
    if (Config::INIT_LEVELS_FROM_JSON_FILE)
        LevelController::getInstance().initLevelsFromJsonFile();
    for (KSConfigManager* manager : KSConfigManager::getManagers())
        manager->initFromJsonFile();
}

void LoadingScreen::update()
{
    KSScreen::update();
    if (!mAssetLoader->isComplete())
        mAssetLoader->update();
    // Each branch of tryFBLogin sets another status, so this happens once.
    if (mFBLoginStatus == LOGIN_STATUS_NONE && sAreConfigsFinished())
        tryFBLogin();
    if (!mHasCompleted && mAssetLoader->isComplete() && isLoginOver() && mElapsedTimeTotal > MIN_LOADING_TIME) {
        // Set before the call, so that it can't run twice. From here on handleViewInput accepts
        // buttons too.
        mHasCompleted = true;
        loadingComplete();
    }
}

void LoadingScreen::tryFBLogin()
{
    // A token is tested only with a connection and a server that hasn't refused this Facebook id.
    // Otherwise a server id or a token is reason enough to wait for the profile, and a player with
    // neither goes on at once.
    if (!profile().mFBAccessToken.empty() && KSUtils::hasConnection()
        && !GameServer::getInstance().hasRefused(profile().mFBid))
        testAccessToken();
    else if (!profile().getServerUid().empty() || !profile().mFBAccessToken.empty())
        waitForProfile();
    else
        mFBLoginStatus = LOGIN_STATUS_FB_FAIL_AND_CONTINUE;
}

void LoadingScreen::waitForProfile()
{
    // Set before begin, so that a callback that came at once would not be overwritten.
    mFBLoginStatus = LOGIN_STATUS_WAIT_FOR_PROFILE;
    const auto goOn = [this] { mFBLoginStatus = LOGIN_STATUS_FB_FAIL_AND_CONTINUE; };
    OnlineStart::begin(Config::LOGIN_SERVER_TIMEOUT_SECONDS, Callback<>(this, goOn));
}

// Facebook may stay silent at each step.
void LoadingScreen::testAccessToken()
{
    mFBLoginStatus = LOGIN_STATUS_TEST_FB_ACCESS_TOKEN;
    // Stored before the question goes out, because onTokenTested accepts an answer only while this
    // is set. The limit is in seconds and the timer counts milliseconds: 10 becomes 10000.
    mTokenTimeout = AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &LoadingScreen::onTokenTimeout),
                                                                    Config::LOGIN_SERVER_TIMEOUT_SECONDS * 1000);
    IFBInteraction::getInstance().testAccessToken(
        profile().mFBAccessToken, Callback<IFBInteraction::TokenState>(this, &LoadingScreen::onTokenTested));
}

void LoadingScreen::onTokenTimeout()
{
    OnlineStart::reportTimeout("facebook_test_access_token");
    // Silence counts as Unknown, not as Refused, so the stored token is kept and the start goes on
    // through waitForProfile.
    onTokenTested(IFBInteraction::TokenState::Unknown);
}

void LoadingScreen::onTokenTested(IFBInteraction::TokenState state)
{
    KSTimer& timer = AppManager::getInstance().getTimer();
    // Answer and timeout both end up here. The first takes the timer out of the member, the second
    // finds null and returns, so a late answer can't start the login again.
    const Ref<KSTimerObject> timeout = std::exchange(mTokenTimeout, nullptr);
    if (!timeout)
        return;
    timer.clearTimerObject(timeout);
    IFBInteraction& facebook = IFBInteraction::getInstance();
    // Only a clear refusal erases the token. After Unknown it stays for a later run.
    if (state == IFBInteraction::TokenState::Refused) {
        profile().mFBAccessToken.clear();
        profile().mFBExpiresAt = nullptr;
        ConfigFramework::ACCESS_TOKEN_OVERRIDE.clear();
    }
    facebook.setAccessToken(profile().mFBAccessToken);
    if (state != IFBInteraction::TokenState::Good)
        return waitForProfile();
    // Nothing clears this timer. It looks at the status instead, and does nothing once Facebook
    // has let him in or the login has failed.
    const auto giveUp = [this] {
        if (mFBLoginStatus == LOGIN_STATUS_TEST_FB_ACCESS_TOKEN)
            IFBInteraction::getInstance().cancelLogin(); // which ends it as a failure
    };
    timer.setTimeout(Callback<>(this, giveUp), Config::LOGIN_SERVER_TIMEOUT_SECONDS * 1000);
    sendAction(Actions::LOGIN_TO_FB,
               Value::Record{{"preServerCallback", Value::Function(this, &LoadingScreen::onFBAutoReturnPreServer)},
                             {"callback", Value::Function(this, &LoadingScreen::onFBAutoReturnPostServer)},
                             {"showErrorPopup", false}},
               true); // also behind an error's pop-up: else this would wait for ever
}

void LoadingScreen::onFBAutoReturnPreServer(const Value& success)
{
    // Moving the status on keeps giveUp from cancelling, but the login isn't over until
    // onFBAutoReturnPostServer.
    if (success.truth())
        mFBLoginStatus = LOGIN_STATUS_SUCCESS_FB_PRE_SERVER;
}

void LoadingScreen::onFBAutoReturnPostServer(const Value& success)
{
    if (success.truth())
        mFBLoginStatus = LOGIN_STATUS_SUCCESS_FB_POST_SERVER;
    else
        waitForProfile();
}

void LoadingScreen::loadingComplete()
{
    PetController::getInstance().ensureEggHatches();
    // Sent in this order, and with true so that an error's pop-up doesn't hold them back.
    for (const std::string_view action :
         {Actions::APP_CAN_HANDLE_ERRORS, Actions::INIT_CONTROLLERS, Actions::APPLY_DEVICE_OPTIMIZATIONS})
        sendAction(action, {}, true);
    sendAction(
        Actions::SWRVE_LOADING_TIME_EVENT,
        Value::Record{{"timeMillisecs", mClock.milliseconds() - mLoadingStartTime}, {"screenName", mDefinition->mId}});
    reportFirstLaunch("load_completed");
    // A failed login also ends the waiting, but leads to the buttons.
    view().onLoadingComplete(mFBLoginStatus == LOGIN_STATUS_SUCCESS_FB_POST_SERVER);
}

// What the player does

void LoadingScreen::handleViewInput(const std::string& buttonId)
{
    if (!mHasCompleted)
        return;
    // Back leaves the flag alone and so works again and again. The first press of a play button
    // sets it for good, so that a second press can't begin another login or start.
    if (buttonId == BTN_ID_LOADING_BACK)
        sendAction(Actions::GOTO_SCREEN_DEFINITION,
                   AppStateManager::getConfirmDefinition(ScreenData::ID_QUIT_APP_CONFIRM,
                                                         {std::string(Actions::GOTO_PREVIOUS_SUSPEND_APP)}));
    else if (!std::exchange(mIgnorePlayBtnsInput, true))
        play(buttonId);
}

void LoadingScreen::play(const std::string& buttonId)
{
    if (buttonId == BTN_ID_LOADING_PLAY_GUEST) {
        reportFirstLaunch("guest_login_pressed");
        return isFBBonusDue() ? sendAction(ScreenData::ID_FB_BONUS_SCREEN) : doFirstAction();
    }
    reportFirstLaunch("fb_login_pressed");
    sendAction(Actions::ADD_LOADING_ANIM);
    // The result is ignored: the game begins whether or not the login succeeded.
    const auto onReturn = [this](const Value&) {
        sendAction(Actions::REMOVE_LOADING_ANIM);
        doFirstAction();
    };
    sendAction(Actions::LOGIN_TO_FB,
               Value::Record{{"callback", Value::Function(this, onReturn)}, {"showErrorPopup", false}});
}

// The errors of the start are told when it is over: their pop-up may have come first.
void LoadingScreen::doFirstAction()
{
    const auto send = [] { sendAction(Actions::DO_FIRST_ACTION); };
    ActionsManager::getInstance().whenHandled(Callback<>(this, send));
}
