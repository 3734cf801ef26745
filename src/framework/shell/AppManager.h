// The application: its clocks, its events, and what happens when the player leaves it and comes back.
#pragma once

#include "base/Singleton.h"
#include "framework/shell/Events.h"
#include "framework/shell/KSRealTimeObjMgr.h"
#include "framework/shell/KSTimer.h"
#include "platform/Window.h"
#include "scene/motion/KSJuggler.h"
#include "scene/skeleton/SkeletonClock.h"

class AppManager : public EventDispatcher, public Singleton<AppManager> {
public:
    // The clocks exist and run from here on.
    void init(const Ref<Window>& stage);
    using EventDispatcher::init;
    void setStage(const Ref<Window>& stage) { mStage = stage; }
    const Ref<Window>& getStage() const { return mStage; } // also tells the keys, the phone's back key among them

    KSJuggler& getJuggler() { return *mJuggler; }
    KSTimer& getTimer() { return *mTimer; }
    KSRealTimeObjMgr& getRealTimeObjMgr() { return *mRealTimeObjMgr; }
    SkeletonClock& getSkeletonClock() { return *mSkeletonClock; }

    // The window tells of these; the game may too.
    void onSuspend();
    void onResume();
    void onExit() { dispatchEventWith(Events::EXIT); }

    // While the player is away to log in. The time-out counts from the return to the game.
    void setSuspendedForFacebookLogin(bool suspended);
    bool isSuspendedForFacebookLogin() const { return mSuspendedForFacebookLogin; }
    void setFacebookLoginTimeout();
    void fireFacebookLoginTimeout();

    // While the store sells this item; none: it doesn't.
    void setSuspendedForIAP(Value shopItem);
    bool isSuspendedForIAP() const { return !mSuspendedForIAPShopItemData.isNull(); }
    void setIAPTimeout();
    void fireIAPTimeout();

    // Loses the graphics device, and with the next call gets it back, as a phone may do while the player is away.
    void simulateSuspendResume();

protected:
    void onDispose() override;

private:
    void onFrame();
    void later(const Callback<>& function); // outside the system's own call

    Ref<Window> mStage;
    Ref<KSJuggler> mJuggler;
    Ref<KSTimer> mTimer;
    Ref<KSRealTimeObjMgr> mRealTimeObjMgr;
    Ref<SkeletonClock> mSkeletonClock;
    bool mSuspended = false;
    bool mIsSuspended = false; // the simulation's
    bool mSuspendedForFacebookLogin = false;
    Value mSuspendedForIAPShopItemData;
};
