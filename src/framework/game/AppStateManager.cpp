/*
 * Keeps the screens in a row, back to front, and changes them one at a time. Actions become a
 * Change in mWaiting; nextChange() takes it up, at once or on a later frame. The current screen
 * then plays its transition off, the change moves on to mLeft, and finishChange() removes what has
 * to go and adds the new screen. mStateStack holds only ids, for the way back, and is separate
 * from mScreens, which holds the living screens. init() has to run before start(), which puts the
 * container made there on the stage.
 */
#include "framework/game/AppStateManager.h"

#include "base/Log.h"
#include "framework/configs/Events.h"
#include "framework/configs/GameSettings.h"
#include "framework/game/Actions.h"
#include "framework/game/ActionsManager.h"
#include "framework/game/ErrorHandler.h"
#include "framework/game/SceneManager.h"
#include "framework/game/ScreenData.h"
#include "framework/platform/AppManager.h"
#include "framework/services/SwrveService.h"

#include <algorithm>

FIELDS(PreviousScreensData, Object, FIELD_EACH(mLastScreen, mLastThreeScreens, mLastScreenFPS, mLastScreenTime))

namespace {

template <class... Parts>
void traceStack(const Parts&... parts)
{
    if (GameSettings::TRACE_SCREEN_STACK)
        trace(parts...);
}

template <class T>
T takeFirst(std::deque<T>& queue)
{
    // The queue must not be empty. The element is moved out before pop_front() destroys it.
    T first = std::move(queue.front());
    queue.pop_front();
    return first;
}

} // namespace

void AppStateManager::init()
{
    mMainSprite = create<Container>();
    mMainSprite->addEventListener(Stage::ENTER_FRAME, Listener(this, &AppStateManager::onFrame));
    AppManager::getInstance().addEventListener(Events::SUSPEND, Listener(this, &AppStateManager::onSuspend));
    AppManager::getInstance().addEventListener(Events::RESUME, Listener(this, &AppStateManager::onResume));
}

void AppStateManager::start()
{
    SceneManager::getInstance().getSceneStage()->addChild(mMainSprite);
    AppManager::getInstance().getStage()->addEventListener(Window::RESIZE, Listener(this, &AppStateManager::fitWindow));
    ActionsManager::getInstance().handleAction(ScreenData::ID_PRELOADER);
}

void AppStateManager::fitWindow()
{
    mMainSprite->setPosition(GameSettings::sStageOffsetX, GameSettings::sStageOffsetY);
    for (const Ref<KSScreen>& screen : mScreens)
        screen->mView->fitWindow();
}

// Returns whether the action was known, not whether it worked: GOTO_SCREEN_DEFINITION without a
// definition is only traced and still counts as handled. An action that isn't named here is tried
// as the id of a screen.
bool AppStateManager::handleAction(std::string_view action, const Value& data)
{
    if (action == Actions::GOTO_PREVIOUS)
        gotoPrevious();
    else if (action == Actions::GOTO_PREVIOUS_POP_CURRENT)
        gotoPrevious(true);
    else if (action == Actions::GOTO_SCREEN_DEFINITION) {
        if (const auto definition = data.object<KSScreenDef>())
            gotoNewScreen(definition);
        else
            trace("AppStateManager:", action, "needs a screen definition");
    } else if (const Ref<KSScreenDef> definition = ScreenData::getDef(action)) {
        definition->mData = data;
        gotoNewScreen(definition);
    } else if (action == Actions::APP_CAN_HANDLE_ERRORS)
        ErrorHandler::getInstance().setCanHandleErrors();
    else if (action == Actions::DO_FLASH_OVERLAY)
        doFlashOverlay(data.number());
    else
        return action == Actions::CHEAT_EXIT_APP; // a phone's game doesn't end itself
    return true;
}

void AppStateManager::gotoNewScreen(const Ref<KSScreenDef>& definition)
{
    // The id goes on the stack now, although the screen itself may have to wait its turn in
    // mWaiting.
    traceStack("gotoNewScreen:", definition->mId, definition->mTransitionManagerClass.name);
    if (definition->mAddToScreenStack)
        mStateStack.push_back(definition->mId);
    changeScreen({definition, definition->mRemoveCurrent, definition->mRemoveAll, definition->mClearAssetManager});
    if (!definition->mSwrveEvent.empty())
        SwrveService::getInstance().event(definition->mSwrveEvent, definition->mSwrvePayloadFunc);
}

void AppStateManager::gotoPrevious(bool popToRemove)
{
    if (mStateStack.empty())
        return;
    // The top of the stack is the screen being left. With A, B on it, B goes and A is shown again;
    // that calls changeScreen() directly, since gotoNewScreen() would push A a second time.
    mStateStack.pop_back();
    if (popToRemove)
        changeScreen({nullptr, true});
    else if (const auto previous = mStateStack.empty() ? nullptr : ScreenData::getDef(mStateStack.back()))
        changeScreen({previous, true, false, previous->mClearAssetManager});
}

// Changes.

void AppStateManager::changeScreen(Change change)
{
    mWaiting.push_back(std::move(change));
    nextChange();
}

void AppStateManager::onFrame()
{
    // Screens removed since the last frame are let go only now, because one of their own methods
    // may have been running when they were removed.
    mRemovedScreens.clear();
    ErrorHandler::getInstance().handleErrors();
    nextChange();
}

void AppStateManager::nextChange()
{
    // Only one screen loads at a time.
    if (mChanging || KSScreen::screenLoading())
        return;
    struct Turn {
        // Clears the flag on every way out of nextChange(), the early returns included.
        explicit Turn(bool& taken) : mTaken(taken) { mTaken = true; }
        ~Turn() { mTaken = false; }
        bool& mTaken;
    } const turn(mChanging);

    // An error is shown whatever the screens are doing.
    const auto opensAtOnce = [](const Change& change) {
        // Such a screen overtakes the others in the queue and goes on top without any transition
        // off, even while another screen is still leaving. It too waits until no screen is
        // loading.
        return change.definition && change.definition->mSkipPrevScreenTransitionOff;
    };
    if (const auto first = std::ranges::find_if(mWaiting, opensAtOnce); first != mWaiting.end()) {
        // Copied, because erase() ends the life of the element that first points to.
        const Change change = *first;
        mWaiting.erase(first);
        return addScreen(change, mScreens.size());
    }
    // A change whose screen has already left is finished before another one starts.
    if (!mLeft.empty())
        return finishChange(takeFirst(mLeft));
    const Ref<KSScreen> current = getCurrentScreen();
    // A change stays in the queue while the current screen is moving; each frame asks again.
    if (!mWaiting.empty() && !(current && current->mView->isMoving()))
        startChange(takeFirst(mWaiting));
}

void AppStateManager::startChange(Change change)
{
    const Ref<KSScreen> current = getCurrentScreen();
    if (!current)
        return addScreen(change, 0);
    const bool isLast = !change.definition && mScreens.size() == 1; // without it there would be nothing to see
    // In both cases the current screen stays in mScreens and plays no transition. When it is the
    // last one and nothing follows, addScreen() finds no definition and just gives the focus back.
    if (current->mDefinition->mDisableTransition || isLast) {
        current->focusLost();
        return addScreen(change, mScreens.size());
    }
    change.left = current;
    current->mView->startTransitionOff(Callback<>(this, [this, change] {
        // If the transition ends at once, this runs while nextChange() is still at work. The call
        // below then returns without effect, and the next frame finds the change in mLeft.
        mLeft.push_back(change);
        nextChange();
    }));
}

// An error may have opened over the screen meanwhile; it stays where it is, in front.
void AppStateManager::finishChange(const Change& change)
{
    std::size_t place = placeOf(change.left);
    // The screen that left was removed in the meantime, so there is nothing more to take away and
    // the new one goes in front.
    if (place == mScreens.size())
        return addScreen(change, place);
    if (change.removeAll) {
        // A copy, since removeScreen() alters mScreens. It ends with the screen that left: with A,
        // B and an error in front, where B left, B and then A are removed, and the new screen goes
        // to place 0, behind the error.
        const std::vector<Ref<KSScreen>> screens(mScreens.begin(), mScreens.begin() + static_cast<long>(place) + 1);
        for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen)
            removeScreen(*screen);
        place = 0;
    } else if (change.removeCurrent)
        removeScreen(change.left);
    else {
        change.left->focusLost();
        // The old screen stays, and the new one comes directly in front of it.
        ++place;
    }
    addScreen(change, place);
}

void AppStateManager::addScreen(const Change& change, std::size_t place)
{
    // Nothing to open: the change only removed something, so the screen that is current now gets
    // the focus.
    if (!change.definition || !change.definition->mClass)
        return updateScreenFocus();
    const KSScreenDef& definition = *change.definition;
    traceStack("Add screen:", definition.mClass.name, place, "of", mScreens.size());
    KSScreen::ensureNoneLoads(definition);
    mScreenTrace.append("[class ").append(definition.mClass.name).append("]:");
    mLastScreens.emplace_back(definition.mClass.name);
    // At most three names are kept: after A, B, C and D they are B, C, D, and mLastThreeScreens
    // becomes "B_C_D". The new screen's name is already among them, while mLastScreen is read from
    // the current screen before the new one is inserted.
    if (mLastScreens.size() > 3)
        mLastScreens.pop_front();
    setPreviousScreenData();

    const Ref<KSScreen> screen = definition.mClass.make();
    screen->setDefinition(change.definition);
    if (definition.mClearAssetManagerFull)
        screen->mAssetLoader->mClearAllImages = true;
    else
        screen->mAssetLoader->mClearAllImagesExceptThoseInQueue = change.clearAssets;
    // Has to be set before the screen joins the container below, as that starts the loading.
    screen->mLoadingCompleteCallback = {this, &AppStateManager::loadingFinished};

    mMainSprite->setPosition(GameSettings::sStageOffsetX, GameSettings::sStageOffsetY);
    mScreens.insert(mScreens.begin() + static_cast<long>(place), screen);
    // The same place in both: the screens are the container's first children, in the order of
    // mScreens. An overlay added at the end therefore stays in front of them.
    mMainSprite->addChildAt(screen->mViewContainer, static_cast<int>(place)); // from here on it loads
}

void AppStateManager::removeScreen(const Ref<KSScreen>& screen)
{
    // The caller may pass a reference into mScreens itself, as removeAllScreens() does; erasing
    // would change what it refers to.
    const Ref<KSScreen> removed = screen;
    traceStack("RemoveScreen:", removed->mDefinition->mId);
    std::erase(mScreens, removed);
    mRemovedScreens.push_back(removed);
    removed->mViewContainer->removeFromParent();
    removed->dispose();
}

void AppStateManager::removeAllScreens()
{
    // The queues go first, so that no pending change brings a screen back after all have been
    // removed.
    mWaiting.clear();
    mLeft.clear();
    mStateStack.clear();
    while (!mScreens.empty())
        removeScreen(mScreens.back());
}

std::size_t AppStateManager::placeOf(const Ref<KSScreen>& screen) const
{
    // Gives mScreens.size() when the screen isn't there; finishChange() relies on that.
    return static_cast<std::size_t>(std::ranges::find(mScreens, screen) - mScreens.begin());
}

// An error may open in front of the screen that has loaded; that one still has to begin.
void AppStateManager::loadingFinished(const Ref<KSScreenDef>& definition)
{
    ErrorHandler::getInstance().handleErrors();
    // Looked up by its definition rather than taken from the front, where an error may now be.
    const auto loaded = std::ranges::find(mScreens, definition, [](const auto& each) { return each->mDefinition; });
    if (loaded != mScreens.end())
        Ref<KSScreen>(*loaded)->startAnimating();
}

void AppStateManager::updateScreenFocus()
{
    if (const Ref<KSScreen> current = getCurrentScreen())
        current->focusReceived();
}

// The rest.

Ref<KSScreenDef> AppStateManager::getConfirmDefinition(std::string_view confirmScreenID,
                                                       const std::vector<std::string>& yesActions, const Value& yesData,
                                                       int yesTextId)
{
    const Ref<KSScreenDef> definition = ScreenData::getDef(confirmScreenID);
    // An unknown id gives a null pointer here as well, so both cases end in the trace and a null
    // result.
    auto* question = dynamic_cast<IConfirmDefinition*>(definition.get());
    if (!question) {
        trace("AppStateManager:", confirmScreenID, "asks nothing");
        return nullptr;
    }
    // With -1 the question keeps the text it has. Nothing is opened here; the caller gets the
    // definition to pass on.
    if (yesTextId != -1)
        question->setYesText(yesTextId);
    question->setYesActions(yesActions);
    definition->mData = yesData;
    return definition;
}

void AppStateManager::doFlashOverlay(double seconds)
{
    const auto overlay = create<Quad>(GameSettings::sGameWidthScreen, GameSettings::sGameHeightScreen);
    // The container is shifted by the stage offset; the overlay goes back by as much, so with an
    // offset of 40 it lies at -40 and starts at the edge of the screen.
    overlay->setPosition(-GameSettings::sStageOffsetX, -GameSettings::sStageOffsetY);
    overlay->touchable = false;
    mMainSprite->addChild(overlay);
    // The callback holds the overlay until the fade is over and then takes it out.
    AppManager::getInstance().getJuggler().tween(overlay, seconds, {{"alpha", 0}}, "easeOutBack")->onComplete =
        [overlay] { overlay->removeFromParent(true); };
}

void AppStateManager::comeOutOfErrorState()
{
    ErrorHandler::getInstance().leaveErrorState();
    ActionsManager::getInstance().allowHandleActions(true);
    AppManager::getInstance().getJuggler().unpause();
}

void AppStateManager::setPreviousScreenData()
{
    const Ref<KSScreen> current = getCurrentScreen();
    if (!current)
        return;
    PreviousScreensData& data = *mPreviousScreenData;
    data.mLastScreen = current->mDefinition->mClass.name;
    data.mLastThreeScreens.clear();
    for (const std::string& name : mLastScreens)
        data.mLastThreeScreens.append(data.mLastThreeScreens.empty() ? "" : "_").append(name);
    const std::int64_t now = AppManager::getInstance().getStage()->clock().milliseconds();
    // Milliseconds since the last action: at 5000, with the action at 3200, it is 1800. Before the
    // first action it counts from the clock's zero.
    data.mLastScreenTime = static_cast<double>(now - ActionsManager::getInstance().mLastActionsTime.value_or(0));
    data.mLastScreenFPS = current->mScreenAverageFPS;
}

void AppStateManager::onSuspend()
{
    // Brought up to date first, because the exit event carries this data.
    setPreviousScreenData();
    ActionsManager::getInstance().handleAction(Actions::SWRVE_EXIT_GAME_EVENT, mPreviousScreenData);
    // A copy, so that a screen may open or remove others while it is told.
    for (const Ref<KSScreen>& screen : std::vector(mScreens))
        screen->onSuspendSuper();
}

void AppStateManager::onResume()
{
    for (const Ref<KSScreen>& screen : std::vector(mScreens))
        screen->onResumeSuper();
}

void AppStateManager::onDispose()
{
    removeAllScreens();
    mMainSprite->removeFromParent(true);
}
