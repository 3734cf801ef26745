/*
 * Takes a screen from its definition to its disposal, driven by events of the stage.
 * setDefinition() has to make the view before the container goes on the stage, because onStage()
 * lets that view name its assets and then starts the loader. After that onFrame() drives
 * everything: the loading steps first, later the waiting news, the clocks and the view. All
 * screens share the slot sScreenLoading, which is taken in startLoading() and freed when loading
 * completes or the screen is disposed. Touches depend on transition and callouts together, so
 * setTransitioning() and focusReceived() both ask for the two.
 */
#include "framework/stack/KSScreen.h"

#include "base/Log.h"
#include "framework/services/FacebookProxy.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/ErrorHandler.h"
#include "platform/KeyCodeUtils.h"
#include "scene/controls/TextInput.h"

#include <algorithm>

KSScreen::KSScreen() : mClock(AppManager::getInstance().getStage()->clock()) {}

void KSScreen::init()
{
    mAssetLoader = create<AssetLoaderBulk>();
    mViewContainer = create<Container>();
    // This event starts the loading, so the listener is there before the container can be put on a
    // stage.
    mViewContainer->addEventListener(Stage::ADDED_TO_STAGE, Listener(this, &KSScreen::onStage));
    mLoadingBar = create<EmptyLoadingBar>();
    mCalloutManager = create<CalloutManager>(*this);
    mScreenJuggler = create<KSJuggler>(mClock, &AppManager::getInstance(), false);
    mSkeletonClock = create<SkeletonClock>(mClock);
}

void KSScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    // placeView() reads the definition, so it is stored first. rebuildView() comes through here
    // again with the same one.
    mDefinition = definition;
    placeView();
    mViewContainer->addEventListener(Stage::ENTER_FRAME, Listener(this, &KSScreen::onFrame));
    if (!mIsBuilt) // each comes up once
        mCalloutManager->setCalloutQueue(definition->mCallouts);
    mCalloutManager->addEventListener(CalloutManager::CALLOUT_EVENT, Listener(this, &KSScreen::onCalloutEvent));
}

void KSScreen::placeView()
{
    mView = mDefinition->mViewClass.make(*this);
    // The backdrop goes in first and so lies behind the view. It is a child of its own, which is
    // why rebuildView() has to remove both.
    mViewContainer->addChild(mView->mAlphaLayer);
    mViewContainer->addChild(mView);
}

// News.

bool KSScreen::isBusy() const { return mCalloutManager->calloutOnScreen() || mView->mLayerFront->numChildren() > 0; }

bool KSScreen::isAtRest() const
{
    constexpr double PRESS = 3, AFTER_PRESS = 0.5; // what a finger has begun may go on when it has left
    const Stage& stage = *SceneManager::getInstance().getSceneStage();
    // With a finger down, 2 seconds untouched still count as use (2 < 3). With the finger gone,
    // 0.6 seconds don't (0.6 < 0.5 is false). A listener for text input counts as use however long
    // ago the last touch was.
    const bool isUsed = stage.secondsUntouched() < (stage.isTouched() ? PRESS : AFTER_PRESS)
        || stage.hasEventListener(TextInput::TEXT_INPUT);
    return mIsOnScreen && mHasFocus && !isTransitioning() && mViewContainer->touchable && mView->touchable && !isUsed;
}

void KSScreen::hearNews()
{
    // The flags stay set, so a later frame at rest tries again.
    if (isBusy())
        return;
    // The flag is cleared before the call, so news that arrives during onNews() is kept for the
    // next round. The refresh comes second: one that onNews() asks for is done in the same pass.
    if (std::exchange(mHasNews, false))
        onNews();
    if (std::exchange(mRefreshWanted, false))
        rebuildView();
}

void KSScreen::rebuildView()
{
    // setDefinition() replaces mView, and continueFrom() still has to read the old view
    // afterwards. This reference keeps it alive until then.
    const Ref<KSView> before = mView;
    before->mAlphaLayer->removeFromParent(true);
    before->removeFromParent(true);
    setDefinition(mDefinition);
    // The asset loader isn't asked again: the new view is built from what the first load brought
    // in.
    mView->initPostLoading();
    mView->continueFrom(*before);
    // The new view runs no transition, so it is told directly that it has arrived.
    if (mIsOnScreen)
        mView->onTransitionOnComplete();
}

// Loading.

void KSScreen::onStage()
{
    // Loading must start once, even if the container leaves the stage and comes back.
    mViewContainer->removeEventListener(Stage::ADDED_TO_STAGE, Listener(this, &KSScreen::onStage));
    mViewContainer->addEventListener(TouchEvent::TOUCH, Listener(this, &KSScreen::onTouch));
    const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage();
    stage->addEventListener(KeyboardEvent::KEY_UP, Listener(this, &KSScreen::onKeyUp));
    stage->addEventListener(KeyboardEvent::KEY_DOWN, Listener(this, &KSScreen::onKeyDown));
    AppManager::getInstance().getStage()->addEventListener(KeyboardEvent::KEY_DOWN,
                                                           Listener(this, &KSScreen::onApplicationKey));
    mHasFocus = true;

    // The loader has to know the assets of the view and of the screen before startLoading() takes
    // the first step. That step may already finish the load, so onAddedToStage() can run after
    // onLoadingComplete().
    mView->initPreLoading(*mAssetLoader);
    initLoading();
    startLoading();
    onAddedToStage();
}

void KSScreen::ensureNoneLoads(const KSScreenDef& definition)
{
    const auto named = [](const KSScreenDef& each) { return each.mId + "(" + std::string(each.mClass.name) + ")"; };
    // Any load in progress counts, even one of the same definition.
    if (sScreenLoading)
        throw std::runtime_error("Scene Screen Error: Screen " + named(definition)
                                 + " tried to load at the same time as " + named(*sScreenLoading));
}

void KSScreen::startLoading()
{
    if (GameSettings::TRACE_SCREEN_STACK)
        trace("startLoading:", mDefinition->mId);
    ensureNoneLoads(*mDefinition);
    // The slot is taken before the first step, since that step can complete the load and free it
    // again.
    sScreenLoading = mDefinition;
    mLoadingStartTime = mClock.milliseconds();
    mAssetLoader->doFirstStep();
    // When one step is enough, mLoading stays false and the bar isn't shown.
    if (mAssetLoader->isComplete())
        return setLoadingComplete();
    mLoading = true;
    mView->mAlphaLayer->visible = false; // it fades in with the view
    if (mUseLoadingBar)
        mViewContainer->addChild(mLoadingBar);
}

void KSScreen::updateLoading()
{
    mAssetLoader->update();
    mLoadingBar->setProgress(mAssetLoader->mLoadRatio);
    // Failure is looked at only once the loader is through.
    if (!mAssetLoader->isComplete())
        return;
    if (mAssetLoader->hasFailed())
        throw std::runtime_error("files are missing for " + mDefinition->mId);
    setLoadingComplete();
}

void KSScreen::setLoadingComplete()
{
    // The slot is free before the hooks run, so a screen that one of them opens may load, and an
    // exception from them can't leave it taken.
    sScreenLoading = nullptr;
    mLoadingTotalTime = mClock.milliseconds() - mLoadingStartTime;
    sendAction(Actions::SWRVE_LOADING_TIME_EVENT,
               Value::Record{{"timeMillisecs", mLoadingTotalTime}, {"screenName", mDefinition->mId}});
    try {
        // When building fails, the exception goes on to the caller after the cleanup, and the
        // callback below isn't called.
        onLoadingComplete();
        postOnLoadingComplete();
    } catch (...) {
        // What the player gets to see instead needs a screen that isn't loading for ever.
        setTransitioning(false);
        endLoading();
        throw;
    }
    endLoading();
    // By now the view is built and mLoading is false, so the callback finds a screen that works.
    mLoadingCompleteCallback(mDefinition);
}

void KSScreen::onLoadingComplete()
{
    mView->preInitPostLoading();
    mView->initPostLoading();
    mView->postInitPostLoading();
    // This is set after all three building steps. If one of them throws, the screen doesn't count
    // as built.
    mIsBuilt = true;
    mView->mAlphaLayer->visible = true;
    mView->startTransitionOn();
}

void KSScreen::endLoading()
{
    // This also runs when the first step finished the load and the bar was not added.
    mLoadingBar->removeFromParent(true);
    mLoading = false;
    // The time that loading took moves nothing.
    mScreenJuggler->restart();
    mSkeletonClock->restart();
}

// Frames.

void KSScreen::onFrame()
{
    if (mLoading) {
        // The failure is noted on the screen before the exception leaves it, so that others can
        // see it can't be shown.
        try {
            return updateLoading();
        } catch (...) {
            mFailed = true;
            throw;
        }
    }
    // This stands before the test for a pause, so a paused screen at rest hears its news too.
    if (isAtRest())
        hearNews();
    if (mPaused && mTransitioning) // a pause holds up nobody who comes or goes
        mScreenJuggler->update();
    if (mPaused || sScreenLoading == mDefinition)
        return;
    updateElapsedTime();
    updateScreenFPS();
    update();
    // update() may have disposed the screen, and its view with it.
    if (!isDisposed())
        mView->update();
}

void KSScreen::update()
{
    mScreenJuggler->update();
    mSkeletonClock->advance();
}

void KSScreen::updateElapsedTime()
{
    const std::int64_t now = mClock.milliseconds();
    // The first active frame has no predecessor and counts as 0 seconds. Later, 5040 after 5000
    // gives 40 / 1000 = 0.04.
    mElapsedTime = mLastFrameTime ? static_cast<double>(now - mLastFrameTime) / 1000 : 0;
    mElapsedTimeTotal += mElapsedTime;
    mLastFrameTime = now;
}

void KSScreen::updateScreenFPS()
{
    constexpr double PERIOD = 5;
    // The first frame comes with 0 seconds, so the rate is 0 there instead of a division by zero.
    const auto rate = [](int frames, double seconds) { return seconds > 0 ? frames / seconds : 0; };
    mScreenFPSElapsedTime5Secs += mElapsedTime;
    mScreenAverageFPS = rate(++mFrameCount, mElapsedTimeTotal);
    mScreen5SecsFPS = rate(++mFrameCount5Secs, mScreenFPSElapsedTime5Secs);
    // Only finished periods count for the lowest rate, otherwise the 0 of the first frame would
    // win. At 125 ms a frame, a later period ends with frame 41, as 40 frames make exactly 5
    // seconds, and its rate is 41 / 5.125 = 8.
    if (mScreenFPSElapsedTime5Secs > PERIOD) {
        mScreenLowest5SecsFPS = std::min(mScreenLowest5SecsFPS, mScreen5SecsFPS);
        mScreenFPSElapsedTime5Secs = mFrameCount5Secs = 0;
    }
}

void KSScreen::pause()
{
    // mHoldsApplication is kept apart from mPaused because pauseAlone() sets only the latter.
    // Focus changes and disposal look at it to know whether the shared clocks are this screen's to
    // stop or release.
    mPaused = mHoldsApplication = true;
    setApplicationPaused(true);
}

void KSScreen::unpause()
{
    mPaused = mHoldsApplication = false;
    // Without this the next frame would count the whole pause as elapsed time.
    mLastFrameTime = mClock.milliseconds();
    setApplicationPaused(false);
}

// The application's clocks are everybody's: a paused screen holds them only while it is the one in use.
void KSScreen::setApplicationPaused(bool paused)
{
    AppManager& application = AppManager::getInstance();
    paused ? application.getTimer().pause() : application.getTimer().unpause();
    paused ? application.getJuggler().pause() : application.getJuggler().unpause();
}

void KSScreen::pauseForCallout()
{
    if (mTransitioning) // it would never end
        return;
    // While this is set, unpauseAlone() does nothing, so nobody else can end the callout's pause
    // through it.
    mPausedForCallout = true;
    pauseAlone();
}

void KSScreen::unpauseAfterCallout()
{
    // The flag has to be cleared first, or unpauseAlone() would return at once. If no callout
    // paused the screen, a pause of another kind is left as it is.
    if (std::exchange(mPausedForCallout, false))
        unpauseAlone();
}

void KSScreen::pauseAlone()
{
    // The skeleton clock needs no call here: onFrame() returns before update() while this is set,
    // and unpauseAlone() restarts that clock.
    mPaused = true;
    mScreenJuggler->pause();
}

void KSScreen::unpauseAlone()
{
    if (mPausedForCallout)
        return;
    mPaused = false;
    mLastFrameTime = mClock.milliseconds();
    mScreenJuggler->unpause();
    mSkeletonClock->restart();
}

void KSScreen::onResumeSuper()
{
    // The time the application was suspended doesn't count as a frame.
    mLastFrameTime = mClock.milliseconds();
    onResume();
}

Ref<KSTimerObject> KSScreen::setTimer(Callback<> function, double milliseconds, int repeatCount)
{
    // The list lets onDispose() cancel the calls. Entries stay in it after they have run, until
    // then.
    return mKSTimerObjs.emplace_back(
        AppManager::getInstance().getTimer().setTimeout(std::move(function), milliseconds, repeatCount));
}

// Touches, keys and focus.

void KSScreen::setTransitioning(bool transitioning)
{
    if (transitioning)
        unpauseAfterCallout();
    // This must be set before setTouchable(), because the view's setButtonStates() may ask
    // isTransitioning(). KSScreenView then leaves its buttons alone as a transition begins and
    // updates them when it ends.
    mTransitioning = transitioning;
    setTouchable(!transitioning && !mCalloutManager->holdsTouches());
}

void KSScreen::setTouchable(bool touchable)
{
    mViewContainer->touchable = touchable;
    mView->setButtonStates(touchable);
}

void KSScreen::focusReceived()
{
    mHasFocus = true;
    // focusLost() let the application's clocks go, so a screen that is still paused stops them
    // again.
    if (mHoldsApplication)
        setApplicationPaused(true);
    setTouchable(!mTransitioning && !mCalloutManager->holdsTouches()); // a hint may have gone meanwhile
    if (!mIsOnScreen) {
        // News comes first because it may replace the view. The view that is placed and brought in
        // must be the new one.
        hearNews();
        mView->positionObjectsToFinalPosition();
        mView->startTransitionOn();
    }
}

void KSScreen::focusLost()
{
    mHasFocus = false;
    if (mHoldsApplication)
        setApplicationPaused(false);
    // Only the container is locked. setTouchable() would change the buttons as well.
    mViewContainer->touchable = false;
}

void KSScreen::onTouch(Event& event)
{
    if (mPaused || mLoading || isTransitioning() || !mHasFocus)
        return;
    auto& touch = static_cast<TouchEvent&>(event);
    handleTouch(touch);
    // handleTouch() may have closed the screen.
    if (!isDisposed())
        mView->handleTouch(touch);
}

void KSScreen::onKeyUp(Event& event)
{
    // A pause doesn't stop keys as it stops touches. The cheat key that ends a pause depends on
    // this.
    if (!mLoading && !isTransitioning() && mHasFocus)
        handleKeyUp(static_cast<KeyboardEvent&>(event));
}

void KSScreen::onApplicationKey(Event& event)
{
    auto& key = static_cast<KeyboardEvent&>(event);
    if (key.keyCode == KeyCodeUtils::BACK)
        onBackButtonPressed(key);
}

void KSScreen::onBackButtonPressed(KeyboardEvent& event)
{
    // Each screen that has been on the stage listens for this key until it is disposed, so the one
    // with the focus answers.
    if (!mHasFocus)
        return;
    // The key is used up even if nothing follows below. Neither the platform nor a later listener
    // acts on the same press.
    event.defaultPrevented = true;
    event.stopImmediatePropagation();
    if (FacebookProxy::getInteraction().closePage()) // it lies over all screens
        return;
    const bool isBuying = AppManager::getInstance().isSuspendedForIAP(); // the store's answer goes to this screen
    if (isTransitioning() || mLoading || isBuying)
        return;
    sendAction(Actions::SWRVE_ANDROID_BACK_PRESSED, mDefinition->mId);
    // The id goes straight to the handler, so the view needs no button of that name.
    if (mDefinition->mBackButtonId != KSScreenDef::ID_UNDEFINED)
        handleViewInput(std::string(mDefinition->mBackButtonId));
}

void KSScreen::handleKeyUp(const KeyboardEvent& event)
{
    if (GameSettings::CHEAT)
        handleCheatKey(event);
}

void KSScreen::handleCheatKey(const KeyboardEvent& event)
{
    ActionsManager& actions = ActionsManager::getInstance();
    constexpr int PAGE_UP = 33, LEFT_BRACKET = 219;
    constexpr double NOTIFICATION_DELAY = 2000;
    switch (event.keyCode) {
    case 'B': {
        // A made-up event takes the same path as the phone's key, for keyboards that have none.
        KeyboardEvent back(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
        return onBackButtonPressed(back);
    }
    case 'P':
        return mPaused ? unpause() : pause();
    case 'S':
        return AppManager::getInstance().simulateSuspendResume();
    case 'H':
        return actions.handleAction(Actions::PROFILE_RESOLVE_PRIVATE_SERVER_DATA);
    case 'X':
        return actions.handleAction(Actions::CHEAT_EXIT_APP);
    case 'V':
        if (ConfigFramework::DEBUG_SWRVE_EVENTS)
            ErrorHandler::getInstance().sendEmail("Events", "of", "the", SwrveService::getInstance().getDebugEvents());
        return;
    case 'K': // the service refuses this one, and the game has to live with it
        return SwrveService::getInstance().purchaseEvent("", {.cost = 1, .currency = "force_error", .quantity = 0});
    case 'Z':
        return NotificationService::getInstance().sendLocalNotification("hello", "there", "", NOTIFICATION_DELAY);
    case PAGE_UP:
        trace("Logging out of facebook");
        return FacebookProxy::logout();
    case '0':
        return actions.handleAction(Actions::SHOW_INTERSTITIAL_ADS);
    case LEFT_BRACKET:
        return actions.handleAction(Actions::SHARE_SCREENSHOT,
                                    Value::Record{{"title", "title"}, {"subject", "subject"}, {"extra", "extra"}});
    default:
        break;
    }
}

// What the view shows.

std::vector<std::string> KSScreen::removeBtnFromArray(std::vector<std::string> buttonIds, std::string_view buttonId)
{
    // The list is a copy, so the caller's stays as it was. The first match goes: {"a", "b"}
    // without "b" gives {"a"}, and an unknown id changes nothing.
    if (const auto found = std::ranges::find(buttonIds, buttonId); found != buttonIds.end())
        buttonIds.erase(found);
    return buttonIds;
}

void KSScreen::addChild(const Ref<DisplayObject>& child)
{
    // Adding the front layer again moves it above whatever the view has received since. While it
    // has children, isBusy() holds back news and refreshes.
    if (mView)
        mView->addChild(mView->mLayerFront)->addChild(child);
}

void KSScreen::removeChild(DisplayObject* child, bool dispose)
{
    if (mView)
        mView->mLayerFront->removeChild(child, dispose);
}

void KSScreen::onDispose()
{
    // Subclasses clean up here while the view, the clocks and the loader still exist.
    preDispose();
    if (mHoldsApplication)
        setApplicationPaused(false);
    // A screen that is closed while loading would otherwise keep the slot, and ensureNoneLoads()
    // would throw for the next one.
    if (sScreenLoading == mDefinition)
        sScreenLoading = nullptr;
    AppManager::getInstance().getStage()->removeEventListener(KeyboardEvent::KEY_DOWN,
                                                              Listener(this, &KSScreen::onApplicationKey));
    // The scene's stage may be gone already, in which case there is nothing to unhook.
    if (const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage()) {
        stage->removeEventListener(KeyboardEvent::KEY_UP, Listener(this, &KSScreen::onKeyUp));
        stage->removeEventListener(KeyboardEvent::KEY_DOWN, Listener(this, &KSScreen::onKeyDown));
    }
    mCalloutManager->dispose();
    mViewContainer->removeFromParent(true);
    if (mView)
        mView->dispose();
    // These run on the application's timer, which outlives the screen and would call into it
    // later.
    for (const Ref<KSTimerObject>& call : mKSTimerObjs)
        AppManager::getInstance().getTimer().clearTimerObject(call);
    mKSTimerObjs.clear();
    mSkeletonClock->dispose();
    mScreenJuggler->dispose();
    mAssetLoader->dispose();
    postDispose();
}
