// The logic of a screen: loads what its view shows, builds the view, updates both once a frame, decides what the player
// may touch, and ends its own clocks, timers and view. What it has loaded stays: the loader of the next screen frees
// what that one doesn't need. Every screen of the game derives from it.
#pragma once

#include "framework/assets/AssetLoaderBulk.h"
#include "framework/shell/KSTimer.h"
#include "framework/stack/CalloutManager.h"
#include "framework/stack/EmptyLoadingBar.h"
#include "framework/stack/KSScreenDef.h"
#include "framework/stack/KSView.h"
#include "platform/KeyboardEvent.h"
#include "scene/motion/KSJuggler.h"
#include "scene/skeleton/SkeletonClock.h"

#include <span>

class KSScreen : public Object {
public:
    KSScreen();
    void init() override;

    // Its definition makes its view, and makes it again whenever the screen is refreshed. Subclasses call this first,
    // then read their own fields.
    virtual void setDefinition(const Ref<KSScreenDef>& definition);
    // Makes the view anew, as it looks once it has come in.
    virtual void refreshScreen() { mRefreshWanted = true; }
    // Something has changed that it may show, and not by its own doing: what the player has, prices, a log-in, the
    // connection.
    virtual void onNews() {}
    // Both wait until the player could use the screen and doesn't, or until it comes back into sight. They also wait
    // for the end of what they would cut short: a hint, the wait for an answer, and what subclasses add.
    virtual bool isBusy() const;

    // Loading begins when the screen comes on the stage, and takes one step a frame.
    virtual void initLoading() {} // the screen's own assets, behind those of the view
    virtual void onAddedToStage() {}
    virtual void onLoadingComplete(); // builds the view and brings it in
    virtual void postOnLoadingComplete() {}
    virtual void startAnimating() {} // it has control
    // Only one screen loads at a time. Throws when it isn't this one's turn.
    static void ensureNoneLoads(const KSScreenDef& definition);
    static const Ref<KSScreenDef>& screenLoading() { return sScreenLoading; }

    // Once a frame, unless it loads or is paused.
    virtual void update();

    // What the player does. A screen hears of it only while it can be used.
    virtual void handleViewInput(const std::string& /*buttonId*/) {}
    virtual void handleTouch(TouchEvent&) {}
    virtual void handleKeyDown(const KeyboardEvent&) {} // this one always
    virtual void handleKeyUp(const KeyboardEvent& event);
    virtual void onBackButtonPressed(KeyboardEvent& event); // stands for a button, see the definition

    virtual void setTouchable(bool touchable);
    virtual void setTransitioning(bool transitioning); // it can't be touched meanwhile
    virtual bool isTransitioning() const { return mTransitioning || (mHasFocus && mIsInUse && !mIsInUse()); }

    // The stack of screens gives the focus to the screen that the player works with.
    virtual void focusReceived();
    virtual void focusLost();

    virtual void pause(); // and with it the application's clocks
    virtual void unpause();
    // While a callout explains something, the application's clocks go on: the callout itself needs them.
    virtual void pauseForCallout();
    virtual void unpauseAfterCallout();
    void onSuspendSuper() { onSuspend(); }
    void onResumeSuper();
    virtual void onSuspend() {}
    virtual void onResume() {}

    // What a standard dialog shows.
    virtual std::string getTitleText() const { return {}; }
    virtual std::string getBodyText() const { return {}; }
    virtual std::string getFooterText() const { return {}; }
    virtual int getMainImgId() const { return -1; }
    virtual std::vector<std::string> getButtonIds() const { return {}; }
    virtual std::string getButtonText(const std::string& buttonId) const { return buttonId; }
    virtual bool isButtonActive(const std::string& /*buttonId*/) const { return true; }
    virtual std::string getCloseBtnId() const { return mDefinition->mCloseBtnId; }
    virtual bool hasCloseBtn() const { return mDefinition->mCloseBtnId != KSScreenDef::ID_UNDEFINED; }
    static std::vector<std::string> removeBtnFromArray(std::vector<std::string> buttonIds, std::string_view buttonId);

    virtual void onCalloutComplete(const std::string& /*calloutId*/) {}

    // A call in game time that ends with the screen.
    Ref<KSTimerObject> setTimer(Callback<> function, double milliseconds, int repeatCount = 1);

    // Shown in front of the view, which stays as it is meanwhile.
    void addChild(const Ref<DisplayObject>& child);
    void removeChild(DisplayObject* child, bool dispose = false);

    Ref<KSScreenDef> mDefinition;  // this screen's own copy
    Ref<Container> mViewContainer; // stands on the stack: the backdrop, the view, and while loading the bar
    Ref<KSView> mView;
    Ref<AssetLoaderBulk> mAssetLoader;
    Ref<EmptyLoadingBar> mLoadingBar;
    Ref<CalloutManager> mCalloutManager;
    Ref<KSJuggler> mScreenJuggler; // stands still with the screen, as the next one
    Ref<SkeletonClock> mSkeletonClock;
    Callback<const Ref<KSScreenDef>&> mLoadingCompleteCallback;

    bool mUseLoadingBar = true;
    int mNumber = 0;                // on the stack
    std::function<bool()> mIsInUse; // asked of the stack
    bool mFailed = false;           // it can't be shown
    bool mIsBuilt = false;          // its view can be made anew
    bool mLoading = false;
    bool mHasFocus = false;
    bool mPaused = false;
    bool mIsOnScreen = false; // between its transitions
    bool mHasNews = false;    // that onNews() is still to hear of

    double mElapsedTime = 0; // seconds between the latest two active frames
    double mElapsedTimeTotal = 0;
    int mFrameCount = 0;
    double mScreenAverageFPS = 0;
    double mScreen5SecsFPS = 0;                                        // in the present five seconds
    double mScreenLowest5SecsFPS = std::numeric_limits<double>::max(); // of any five seconds

    static inline std::int64_t mLoadingStartTime = 0; // of the latest load, in milliseconds
    static inline std::int64_t mLoadingTotalTime = 0;

protected:
    // Without the application's clocks: what lies over the screen moves on. Paused time moves nothing later.
    void pauseAlone();
    void unpauseAlone();

    virtual void preDispose() {}
    virtual void postDispose() {}
    void onDispose() final;

    const Clock& mClock;

private:
    void placeView();
    bool isAtRest() const;
    void hearNews();
    void rebuildView();
    void onStage();
    void startLoading();
    void updateLoading();
    void setLoadingComplete();
    void endLoading();
    void onFrame();
    void setApplicationPaused(bool paused);
    void updateElapsedTime();
    void updateScreenFPS();
    void onTouch(Event& event);
    void onKeyDown(Event& event) { handleKeyDown(static_cast<KeyboardEvent&>(event)); }
    void onKeyUp(Event& event);
    void onApplicationKey(Event& event);
    void onCalloutEvent(Event& event) { onCalloutComplete(event.data().text()); }
    void handleCheatKey(const KeyboardEvent& event);

    static inline Ref<KSScreenDef> sScreenLoading;

    std::vector<Ref<KSTimerObject>> mKSTimerObjs;
    bool mTransitioning = false;
    bool mHoldsApplication = false; // its pause stopped the application's clocks
    bool mPausedForCallout = false;
    bool mRefreshWanted = false;
    std::int64_t mLastFrameTime = 0; // 0: no active frame yet
    double mScreenFPSElapsedTime5Secs = 0;
    int mFrameCount5Secs = 0;
};
