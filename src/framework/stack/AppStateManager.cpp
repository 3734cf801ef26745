/*
 * Turns actions into open screens and keeps three lists in step: mStack decides what should be
 * open and which change comes next, mScreens holds the screens that exist, and mStateStack the ids
 * for the way back. Actions mostly just change the lists; onFrame does the work. It tells mStack
 * which screens have loaded or come to rest, takes the steps that mStack hands out, removes
 * screens that are no longer listed, and moves the focus. A screen and its entry in mStack find
 * each other by number. init must run before start, which puts the main sprite on the scene stage.
 */
#include "framework/stack/AppStateManager.h"

#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/GameServer.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/Connection.h"
#include "framework/settings/GameSettings.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Events.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/ScreenData.h"

#include <algorithm>

FIELDS(PreviousScreensData, Object, FIELD_EACH(mLastScreen, mLastThreeScreens, mLastScreenFPS, mLastScreenTime))

namespace {

template <class... Parts>
void traceStack(const Parts&... parts)
{
    if (GameSettings::TRACE_SCREEN_STACK)
        trace(parts...);
}

} // namespace

void AppStateManager::init()
{
    mMainSprite = create<Container>();
    mMainSprite->addEventListener(Stage::ENTER_FRAME, Listener(this, &AppStateManager::onFrame));
    AppManager::getInstance().addEventListener(Events::SUSPEND, Listener(this, &AppStateManager::onSuspend));
    AppManager::getInstance().addEventListener(Events::RESUME, Listener(this, &AppStateManager::onResume));
    KSConfigManager::sOnNews = Callback<>(this, &AppStateManager::tellNews);
}

void AppStateManager::start()
{
    SceneManager::getInstance().getSceneStage()->addChild(mMainSprite);
    AppManager::getInstance().getStage()->addEventListener(Window::RESIZE, Listener(this, &AppStateManager::fitWindow));
    sendAction(ScreenData::ID_PRELOADER);
}

void AppStateManager::fitWindow()
{
    mMainSprite->setPosition(GameSettings::sStageOffsetX, GameSettings::sStageOffsetY);
    for (const Ref<KSScreen>& screen : mScreens)
        screen->mView->fitWindow();
}

bool AppStateManager::handleAction(std::string_view action, const Value& data)
{
    // The fixed actions are compared first, then the name is looked up as a screen id. False tells
    // the caller that the action isn't one of these.
    if (action == Actions::GOTO_PREVIOUS)
        gotoPrevious();
    else if (action == Actions::GOTO_PREVIOUS_POP_CURRENT)
        popScreen(ScreenData::exists(data.text()) ? data.text() : ""); // pop-ups send their own data
    else if (action == Actions::GOTO_SCREEN_DEFINITION) {
        // Data of another kind opens nothing, yet the action counts as handled; only the log
        // tells.
        if (const auto definition = data.object<KSScreenDef>())
            gotoNewScreen(definition);
        else
            trace("AppStateManager:", action, "needs a screen definition");
    } else if (const Ref<KSScreenDef> definition = ScreenData::getDef(action)) {
        definition->mData = data;
        gotoNewScreen(definition);
    } else if (action == Actions::APP_CAN_HANDLE_ERRORS)
        setCanHandleErrors();
    else if (action == Actions::DO_FLASH_OVERLAY)
        doFlashOverlay(data.number());
    else
        return action == Actions::CHEAT_EXIT_APP; // a phone's game doesn't end itself
    return true;
}

void AppStateManager::gotoNewScreen(const Ref<KSScreenDef>& definition)
{
    traceStack("gotoNewScreen:", definition->mId, definition->mTransitionManagerClass.name);
    if (!definition->mClass)
        return trace("AppStateManager:", definition->mId, "has no class, so nothing opens");
    // An error pop-up stays off the way back, so gotoPrevious doesn't reopen it.
    const bool isError = ErrorHandler::getInstance().isInErrorState() && definition->mSkipPrevScreenTransitionOff;
    if (definition->mAddToScreenStack && !isError)
        mStateStack.push_back(definition->mId);
    // This only enters the screen in the stack; addScreen makes it when onFrame gets the Load
    // step.
    mStack.open(definition, isError);
    updateScreenFocus();
    if (!definition->mSwrveEvent.empty())
        SwrveService::getInstance().event(definition->mSwrveEvent, definition->mSwrvePayloadFunc);
}

void AppStateManager::gotoPrevious()
{
    // With "map" and "level" on the list, "level" goes and "map" opens in place of the current
    // screen. "map" is still listed, so this calls mStack.open directly: gotoNewScreen could list
    // it a second time. When the last id goes, nothing opens.
    if (!mStateStack.empty())
        mStateStack.pop_back();
    if (const auto previous = mStateStack.empty() ? nullptr : ScreenData::getDef(mStateStack.back())) {
        previous->mRemoveCurrent = true;
        mStack.open(previous);
    }
    updateScreenFocus();
}

void AppStateManager::popScreen(std::string_view id)
{
    if (const auto closed = mStack.close(id)) {
        // Searched from the end, because an id can be listed more than once and the latest visit
        // is the one that ends. A screen that was never listed leaves the way back as it is.
        const auto last = std::ranges::find(mStateStack.rbegin(), mStateStack.rend(), closed->mId);
        if (last != mStateStack.rend())
            mStateStack.erase(std::next(last).base());
    }
    updateScreenFocus();
}

// The show.

void AppStateManager::onFrame()
{
    // Lets go of the screens removed since the last frame began.
    mRemovedScreens.clear();
    const std::int64_t now = AppManager::getInstance().getStage()->clock().milliseconds();
    // Whole seconds are compared, so this asks at most once a second: from 1990 to 2006 ms it
    // does, from 2006 to 2022 it doesn't. It needs the old mLastFrameTime, which pass replaces
    // below.
    if (now / 1000 != mLastFrameTime / 1000) // phones take their time to tell
        checkConnection();
    mStack.pass(static_cast<double>(now - std::exchange(mLastFrameTime, now)) / 1000);
    // Comes before next(), so that a change which has just finished lets the following one start
    // in this same frame.
    hearScreens();
    while (const auto step = mStack.next()) {
        // next() may have struck entries off. Their screens must go before the step is taken, or
        // the place that addScreen counts wouldn't fit mScreens.
        removeLeft();
        take(*step);
    }
    // The last next() gave no step but may have shortened the list as well.
    removeLeft();
    updateScreenFocus();
    ActionsManager::getInstance().allowHandleActions(mStack.handlesActions());
    if (const Ref<KSScreen> current = getCurrentScreen(); mStack.handlesActions() && current && current->mIsInUse())
        ActionsManager::getInstance().tellWaiting();
    if (!mStack.isInErrorState())
        ErrorHandler::getInstance().leaveErrorState();
    const auto isSeen = [](const Ref<KSScreen>& screen) { return screen->mIsBuilt || screen->mLoadingBar->parent(); };
    // With no screens at all this is true too, so SceneManager keeps the last picture until a new
    // screen is built or shows its loading bar.
    SceneManager::getInstance().mKeepsPicture = std::ranges::none_of(mScreens, isSeen);
}

void AppStateManager::checkConnection()
{
    const bool has = KSUtils::hasConnection();
    // Tells when the connection goes as well as when it comes. mHadConnection starts as false, so
    // the first check that finds a connection tells too.
    if (std::exchange(mHadConnection, has) != has)
        tellNews();
}

void AppStateManager::tellNews()
{
    for (const Ref<KSScreen>& screen : mScreens)
        screen->mHasNews = true;
}

void AppStateManager::hearScreens()
{
    // A copy, as isOver and hasFailed may change the list during the loop.
    for (const StackedScreen& each : std::vector(mStack.screens())) {
        const Ref<KSScreen> screen = find(each.number);
        // An entry that still waits for its Load step has no screen yet.
        if (!screen)
            continue;
        // A failure counts in any stage. Otherwise loading is over when mLoading falls, and any
        // other stage when the view stands still.
        if (screen->mFailed)
            giveUp(each);
        else if (each.stage == StackedScreen::Stage::Loading ? !screen->mLoading : !screen->mView->isMoving())
            mStack.isOver(each.number, each.stage);
    }
}

// The player has heard of it, but for a pop-up that should have told him.
void AppStateManager::giveUp(const StackedScreen& screen)
{
    mStack.hasFailed(screen.number);
    if (screen.isError)
        ErrorHandler::getInstance().onHopeless(AssetManager::getTextFromId(TextIds::ALL_ERROR_FILES_DAMAGED));
}

void AppStateManager::take(const ScreenStack::Step& step)
{
    using Kind = ScreenStack::Step::Kind;
    // Empty for Load, since addScreen has yet to make the screen. ComeIn, GoOut and Settle need
    // one that exists.
    const Ref<KSScreen> screen = find(step.screen);
    if (step.kind == Kind::Load)
        addScreen(step.screen);
    else if (step.kind == Kind::ComeIn)
        screen->focusReceived();
    else if (step.kind == Kind::GoOut)
        screen->mView->startTransitionOff({});
    else if (step.kind == Kind::Settle)
        screen->mView->settle();
    else
        ErrorHandler::getInstance().handleUncaughtError(std::runtime_error("a screen didn't load"));
}

void AppStateManager::addScreen(int number)
{
    const auto& stacked = mStack.screens();
    const auto entry = std::ranges::find(stacked, number, &StackedScreen::number);
    // A reference of its own keeps the definition alive, even if the stack's list changes while
    // the screen is being made.
    const Ref<KSScreenDef> held = entry->definition;
    const KSScreenDef& definition = *held;
    // Counts only the entries below that have a screen. With three below, one of them still
    // waiting, the place is 2, both in mScreens and among the children of mMainSprite.
    const auto place = std::ranges::count_if(stacked.begin(), entry, &StackedScreen::exists);
    traceStack("Add screen:", definition.mClass.name, static_cast<int>(place), "of", mScreens.size());
    mScreenTrace.append("[class ").append(definition.mClass.name).append("]:");
    mLastScreens.emplace_back(definition.mClass.name);
    if (mLastScreens.size() > 3)
        mLastScreens.pop_front();
    // The new screen isn't in mScreens yet, so this records the one before it, though mLastScreens
    // already ends with the new name.
    setPreviousScreenData();

    try {
        const Ref<KSScreen> screen = definition.mClass.make();
        // All settings must be in place before addChildAt, which starts the loading.
        screen->mNumber = number;
        screen->mIsInUse = [this, number] { return mStack.isInUse(number); };
        screen->mHasNews = std::ranges::any_of(mScreens, &KSScreen::mHasNews); // it may open for what is no longer so
        screen->setDefinition(held);
        if (definition.mClearAssetManagerFull)
            screen->mAssetLoader->mClearAllImages = true;
        else
            screen->mAssetLoader->mClearAllImagesExceptThoseInQueue = definition.mClearAssetManager;
        screen->mLoadingCompleteCallback = {this, &AppStateManager::loadingFinished};
        mMainSprite->setPosition(GameSettings::sStageOffsetX, GameSettings::sStageOffsetY);
        // Listed before it goes on the stage, because loadingFinished looks for it in mScreens.
        mScreens.insert(mScreens.begin() + place, screen);
        mMainSprite->addChildAt(screen->mViewContainer, static_cast<int>(place)); // from here on it loads
    } catch (...) {
        // Without this the stack would go on waiting for a screen that couldn't be made. The
        // exception still goes to the caller.
        mStack.hasFailed(number);
        throw;
    }
}

void AppStateManager::loadingFinished(const Ref<KSScreenDef>& definition)
{
    const auto loaded = std::ranges::find(mScreens, definition, [](const auto& each) { return each->mDefinition; });
    // The temporary Ref keeps the screen alive should startAnimating change mScreens.
    if (loaded != mScreens.end())
        Ref<KSScreen>(*loaded)->startAnimating();
}

void AppStateManager::removeScreen(const Ref<KSScreen>& screen)
{
    traceStack("RemoveScreen:", screen->mDefinition->mId);
    // The caller must pass a Ref of its own, not an element of mScreens, which this line would
    // shift or empty. removeLeft does so by looping over a copy.
    std::erase(mScreens, screen);
    mRemovedScreens.push_back(screen);
    screen->mViewContainer->removeFromParent();
    screen->dispose();
}

void AppStateManager::removeAllScreens()
{
    mStateStack.clear();
    mStack.removeAllScreens();
    // Removes the screens now, without waiting for the next frame.
    removeLeft();
}

// Whatever is no longer on the list, from the top.
void AppStateManager::removeLeft()
{
    const auto& listed = mStack.screens();
    for (const Ref<KSScreen>& screen : std::vector(mScreens.rbegin(), mScreens.rend()))
        if (std::ranges::find(listed, screen->mNumber, &StackedScreen::number) == listed.end())
            removeScreen(screen);
}

Ref<KSScreen> AppStateManager::find(int number) const
{
    const auto found = std::ranges::find(mScreens, number, [](const auto& each) { return each->mNumber; });
    return found == mScreens.end() ? nullptr : *found;
}

void AppStateManager::updateScreenFocus()
{
    const Ref<KSScreen> current = getCurrentScreen();
    // Focus is taken away before it is given, so two screens don't hold it together. One that
    // never had it but can be touched needs focusLost as well.
    for (const Ref<KSScreen>& screen : std::vector(mScreens))
        if (screen != current && (screen->mHasFocus || screen->mViewContainer->touchable))
            screen->focusLost();
    // A screen that isn't on the stage yet gets nothing here; onFrame calls this again each frame
    // until it is.
    if (current && !current->mHasFocus && current->mIsOnScreen)
        current->focusReceived();
}

// The rest.

Ref<KSScreenDef> AppStateManager::getConfirmDefinition(std::string_view confirmScreenID,
                                                       const std::vector<std::string>& yesActions, const Value& yesData,
                                                       int yesTextId)
{
    const Ref<KSScreenDef> definition = ScreenData::getDef(confirmScreenID);
    // An unknown id ends here too, because the cast of a null pointer gives null.
    auto* question = dynamic_cast<IConfirmDefinition*>(definition.get());
    if (!question) {
        trace("AppStateManager:", confirmScreenID, "asks nothing");
        return nullptr;
    }
    // -1 leaves the text that the definition already has.
    if (yesTextId != -1)
        question->setYesText(yesTextId);
    question->setYesActions(yesActions);
    definition->mData = yesData;
    return definition;
}

Ref<KSScreenDef> AppStateManager::getNotice(std::string_view popupId)
{
    return getConfirmDefinition(popupId, {std::string(Actions::GOTO_PREVIOUS_POP_CURRENT)}, {}, TextIds::ALL_CONTINUE);
}

void AppStateManager::doFlashOverlay(double seconds)
{
    const auto overlay = create<Quad>(GameSettings::sGameWidthScreen, GameSettings::sGameHeightScreen);
    // Undoes the offset of mMainSprite: with an offset of 50, -50 lands on the canvas's left edge.
    overlay->setPosition(-GameSettings::sStageOffsetX, -GameSettings::sStageOffsetY);
    // Taps go through to the screens while it fades.
    overlay->touchable = false;
    mMainSprite->addChild(overlay);
    AppManager::getInstance().getJuggler().tween(overlay, seconds, {{"alpha", 0}}, "easeOutBack")->onComplete =
        [overlay] { overlay->removeFromParent(true); };
}

void AppStateManager::comeOutOfErrorState()
{
    ErrorHandler::getInstance().leaveErrorState();
    mStack.comeOutOfErrorState();
    // Allowed right away; from the next frame on, onFrame asks mStack again.
    ActionsManager::getInstance().allowHandleActions(true);
    AppManager::getInstance().getJuggler().unpause();
}

void AppStateManager::endError(std::string_view screenId)
{
    const auto isIt = [&](const StackedScreen& each) { return each.isError && each.definition->mId == screenId; };
    // When the pop-up has gone already, a late call neither leaves the error state nor repeats the
    // server call.
    if (std::ranges::none_of(mStack.screens(), isIt))
        return;
    comeOutOfErrorState();
    popScreen(screenId);
    GameServer::getInstance().retryLastCall(); // what has failed behind the pop-up wasn't told
}

void AppStateManager::setPreviousScreenData()
{
    const Ref<KSScreen> current = getCurrentScreen();
    // Without a screen the old values stay.
    if (!current)
        return;
    PreviousScreensData& data = *mPreviousScreenData;
    data.mLastScreen = current->mDefinition->mClass.name;
    data.mLastThreeScreens.clear();
    for (const std::string& name : mLastScreens)
        data.mLastThreeScreens.append(data.mLastThreeScreens.empty() ? "" : "_").append(name);
    const std::int64_t now = AppManager::getInstance().getStage()->clock().milliseconds();
    // Milliseconds since the last action; before the first action, the clock's full reading.
    data.mLastScreenTime = static_cast<double>(now - ActionsManager::getInstance().mLastActionsTime.value_or(0));
    data.mLastScreenFPS = current->mScreenAverageFPS;
}

void AppStateManager::onSuspend()
{
    // Must come before the action, which carries this data.
    setPreviousScreenData();
    sendAction(Actions::SWRVE_EXIT_GAME_EVENT, mPreviousScreenData);
    // A copy, in case a screen closes another while it is told.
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
