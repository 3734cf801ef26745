/*
 * Creates the clocks on the window's clock and drives them from its frame event. Leaving and
 * returning first pause or unpause clocks, then tell the listeners by an event, then send the
 * handlers a forced action. The two waits, for a Facebook login and for a purchase, work alike:
 * one method sets or ends the wait, another arms its time-out, and a third runs when the time is
 * up. init() has to come first, since the frame, suspend and time-out methods use the window and
 * the clocks without asking whether they exist.
 */
#include "framework/shell/AppManager.h"

#include "base/Log.h"
#include "framework/services/DeviceController.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveHelper.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"

namespace {

template <class... Parts>
void traceLogin(const Parts&... parts)
{
    if (ConfigFramework::DEBUG_LOGIN)
        trace("LOGIN:", parts...);
}

void watchSilentSwitch() { DeviceController::getInstance().initSilentSwitch(); }
void watchVolume() { DeviceController::getInstance().initVolume(); }
void watchVibration() { DeviceController::getInstance().initVibration(); }
void setIsAppInForeground(bool value) { NotificationService::getInstance().setIsAppInForeground(value); }

} // namespace

void AppManager::init(const Ref<Window>& stage)
{
    mStage = stage;
    mJuggler = create<KSJuggler>(stage->clock(), this);
    mTimer = create<KSTimer>(stage->clock(), this);
    mRealTimeObjMgr = create<KSRealTimeObjMgr>(stage->clock(), this);
    mSkeletonClock = create<SkeletonClock>(stage->clock());
    mSuspended = mSuspendedForFacebookLogin = false;
    mSuspendedForIAPShopItemData = {};

    if (GameSettings::ENABLE_SUSPEND_RESUME) {
        stage->addEventListener(Window::ACTIVATE, Listener(this, &AppManager::onResume));
        stage->addEventListener(Window::DEACTIVATE, Listener(this, &AppManager::onSuspend));
    }
    stage->addEventListener(Window::EXITING, Listener(this, &AppManager::onExit));
    stage->addEventListener(Window::ENTER_FRAME, Listener(this, &AppManager::onFrame));
    // Each watch has its own try, so one that fails doesn't keep the next from starting.
    for (const auto watch : {watchSilentSwitch, watchVolume, watchVibration})
        try {
            watch();
        } catch (const std::exception& error) {
            trace("AppManager: the game runs without a watch:", error.what());
        }
}

void AppManager::onFrame()
{
    mJuggler->update();
    mTimer->update();
    mRealTimeObjMgr->update();
    // The two timers look at their own flags in update(); the skeletons are held back here.
    if (!mSuspended)
        mSkeletonClock->advance();
}

// Goes by the window's timer, because mTimer stands still once onSuspend() has paused it.
void AppManager::later(const Callback<>& function) { mStage->timer().after(1, function); }

void AppManager::onSuspend()
{
    // Whoever opens a sheet of the system tells of it before the system does.
    if (!GameSettings::ENABLE_SUSPEND_RESUME || mSuspended)
        return;
    later([] { setIsAppInForeground(false); });
    mSuspended = true;
    mJuggler->pause();
    mTimer->pause();
    dispatchEventWith(Events::SUSPEND);
    sendAction(Actions::ON_SUSPEND, {}, true); // also behind an error's pop-up
}

void AppManager::onResume()
{
    if (!GameSettings::ENABLE_SUSPEND_RESUME)
        return;
    later(watchSilentSwitch);
    later([] { setIsAppInForeground(true); });
    mSuspended = false;
    mJuggler->unpause();
    mTimer->unpause();
    mSkeletonClock->restart();
    dispatchEventWith(Events::RESUME);
    sendAction(Actions::ON_RESUME, {}, true);
}

void AppManager::setSuspendedForFacebookLogin(bool suspended)
{
    traceLogin("Setting Suspended for facebook login", suspended);
    mSuspendedForFacebookLogin = suspended;
    if (!suspended) {
        traceLogin("Clear Facebook Login Timeout");
        // Takes away every pending call of this method, however often it was armed.
        mTimer->clearTimeout(CallbackId(this, &AppManager::fireFacebookLoginTimeout));
    }
}

void AppManager::setFacebookLoginTimeout()
{
    traceLogin("Setting Facebook Login Timeout");
    // Seconds become milliseconds, so a setting of 30 would give 30000. They are game time: while
    // the game is suspended they don't count.
    mTimer->setTimeout(Callback<>(this, &AppManager::fireFacebookLoginTimeout),
                       GameSettings::LOGIN_FACEBOOK_TIMEOUT_SECONDS * 1000);
}

void AppManager::fireFacebookLoginTimeout()
{
    if (IFBInteraction::getInstance().isPlayerAtLogin())
        return;
    const bool hasSession = !IFBInteraction::getInstance().getAccessToken().empty();
    traceLogin("Facebook Login Timeout has session", hasSession);
    // Reported with or without a session; only a login that has brought no token is cancelled
    // below.
    SwrveHelper::doLoginTimeoutEvent("timeout.facebook_login");
    if (!hasSession)
        IFBInteraction::getInstance().cancelLogin();
}

void AppManager::setSuspendedForIAP(Value shopItem)
{
    mSuspendedForIAPShopItemData = std::move(shopItem);
    // A null item ends the wait, so its time-out must not fire any more.
    if (!isSuspendedForIAP())
        mTimer->clearTimeout(CallbackId(this, &AppManager::fireIAPTimeout));
}

void AppManager::setIAPTimeout()
{
    mTimer->setTimeout(Callback<>(this, &AppManager::fireIAPTimeout), GameSettings::IAP_TIMEOUT_SECONDS * 1000);
}

void AppManager::fireIAPTimeout()
{
    const bool alsoBehindErrors = true; // else the purchase would never end
    // Goes out before the item is cleared, since the action carries it.
    sendAction(Actions::SWRVE_BUY_ITEM_TIMEOUT, mSuspendedForIAPShopItemData, alsoBehindErrors);
    setSuspendedForIAP({});
}

void AppManager::simulateSuspendResume()
{
    // A flag apart from mSuspended: nothing here pauses the clocks or tells the listeners.
    mIsSuspended = !mIsSuspended;
    mIsSuspended ? mStage->dropContext() : mStage->restoreContext();
}

void AppManager::onDispose()
{
    // They are null if init() never ran.
    for (const Ref<Object>& clock :
         {Ref<Object>(mJuggler), Ref<Object>(mTimer), Ref<Object>(mRealTimeObjMgr), Ref<Object>(mSkeletonClock)})
        if (clock)
            clock->dispose();
    EventDispatcher::onDispose();
}
