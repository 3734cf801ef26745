#include "framework/shell/AppManager.h"

#include "base/Log.h"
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

} // namespace

void AppManager::init(const Ref<Window>& stage, Services services)
{
    mStage = stage;
    mServices = std::move(services);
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
    for (const Callback<>& watch : {mServices.watchSilentSwitch, mServices.watchVolume, mServices.watchVibration})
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
    if (!mSuspended)
        mSkeletonClock->advance();
}

void AppManager::later(const Callback<>& function) { mStage->timer().after(1, function); }

void AppManager::onSuspend()
{
    if (!GameSettings::ENABLE_SUSPEND_RESUME)
        return;
    later([tell = mServices.setIsAppInForeground] { tell(false); });
    mSuspended = true;
    mJuggler->pause();
    mTimer->pause();
    dispatchEventWith(Events::SUSPEND);
    mServices.setLoadersInForeground(false);
    ActionsManager::getInstance().handleAction(Actions::ON_SUSPEND);
}

void AppManager::onResume()
{
    if (!GameSettings::ENABLE_SUSPEND_RESUME)
        return;
    later(mServices.watchSilentSwitch);
    later([tell = mServices.setIsAppInForeground] { tell(true); });
    mSuspended = false;
    mJuggler->unpause();
    mTimer->unpause();
    mSkeletonClock->restart();
    dispatchEventWith(Events::RESUME);
    mServices.setLoadersInForeground(true);
    ActionsManager::getInstance().handleAction(Actions::ON_RESUME);
}

void AppManager::setSuspendedForFacebookLogin(bool suspended)
{
    traceLogin("Setting Suspended for facebook login", suspended);
    mSuspendedForFacebookLogin = suspended;
    if (!suspended) {
        traceLogin("Clear Facebook Login Timeout");
        mTimer->clearTimeout(CallbackId(this, &AppManager::fireFacebookLoginTimeout));
    }
}

void AppManager::setFacebookLoginTimeout()
{
    traceLogin("Setting Facebook Login Timeout");
    mTimer->setTimeout(Callback<>(this, &AppManager::fireFacebookLoginTimeout),
                       GameSettings::LOGIN_FACEBOOK_TIMEOUT_SECONDS * 1000);
}

void AppManager::fireFacebookLoginTimeout()
{
    const bool hasSession = mServices.hasSocialToken && mServices.hasSocialToken();
    traceLogin("Facebook Login Timeout has session", hasSession);
    mServices.reportLoginTimeout();
    if (!hasSession)
        mServices.cancelLogin();
}

void AppManager::setSuspendedForIAP(Value shopItem)
{
    mSuspendedForIAPShopItemData = std::move(shopItem);
    if (!isSuspendedForIAP())
        mTimer->clearTimeout(CallbackId(this, &AppManager::fireIAPTimeout));
}

void AppManager::setIAPTimeout()
{
    mTimer->setTimeout(Callback<>(this, &AppManager::fireIAPTimeout), GameSettings::IAP_TIMEOUT_SECONDS * 1000);
}

void AppManager::fireIAPTimeout()
{
    ActionsManager::getInstance().handleAction(Actions::SWRVE_BUY_ITEM_TIMEOUT, mSuspendedForIAPShopItemData);
    setSuspendedForIAP({});
}

void AppManager::simulateSuspendResume()
{
    mIsSuspended = !mIsSuspended;
    mIsSuspended ? mStage->dropContext() : mStage->restoreContext();
}

void AppManager::onDispose()
{
    for (const Ref<Object>& clock :
         {Ref<Object>(mJuggler), Ref<Object>(mTimer), Ref<Object>(mRealTimeObjMgr), Ref<Object>(mSkeletonClock)})
        if (clock)
            clock->dispose();
    EventDispatcher::onDispose();
}
