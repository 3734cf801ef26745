/*
 * Picks callouts for one screen and takes each through its life. Definitions move from
 * mCalloutDefQueue to mToShowQueue when their event comes, then one at a time into
 * mCurrentCallout, which waits out its start delay, comes in, stands and leaves. mDelayedCall is
 * set only during that delay, and mLeaving only on the way out; the methods tell the stages apart
 * by these two. The view reports the end of its transitions back here, and the end of one callout
 * brings up the next that waits.
 */
#include "framework/stack/CalloutManager.h"

#include "base/Log.h"
#include "framework/services/SwrveHelper.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/KSScreen.h"
#include "scene/Stage.h"

#include <algorithm>

namespace {

void traceCallout(std::string_view what, std::string_view id)
{
    if (ConfigFramework::TRACE_CALLOUTS)
        trace("[CALLOUT]", std::string(what).append(id));
}

} // namespace

// An id without a definition is passed over, and so is every id while no Game has been set. The
// callout now on show is in neither queue, so its id can be queued again.
void CalloutManager::setCalloutQueue(std::span<const std::string> calloutIds)
{
    for (const std::string& id : calloutIds)
        if (const auto definition = sGame.getDef ? sGame.getDef(id) : nullptr; definition && !isQueued(definition))
            mCalloutDefQueue.push_back(definition);
}

bool CalloutManager::isQueued(const Ref<CalloutDefinition>& definition) const
{
    return std::ranges::find(mCalloutDefQueue, definition) != mCalloutDefQueue.end()
        || std::ranges::find(mToShowQueue, definition, &Waiting::definition) != mToShowQueue.end();
}

// The removal comes first. If the old callout ends within that call, one that was already waiting
// takes its place before those this event adds.
void CalloutManager::calloutEvent(std::string_view eventId, const KSCallout::Target& target)
{
    traceCallout("calloutEvent::", eventId);
    if (mCurrentCallout && mCurrentCallout->definition().mRemoveOnEvent == eventId)
        removeCallout();
    for (auto each = mCalloutDefQueue.begin(); each != mCalloutDefQueue.end();)
        if (isWanted(**each, eventId)) {
            // The definition is copied before the erase below, which invalidates the iterator it
            // is read through.
            mToShowQueue.push_back({*each, target});
            each = mCalloutDefQueue.erase(each);
        } else
            ++each;
    showNextCalloutInQueue();
}

// A definition turned down here stays queued for a later event. With mShowAfterLevelIndex 10 and
// mAppearOnLevelIndex -1, level 12 passes and level 9 doesn't; with mAppearOnLevelIndex 11, only
// level 11 does.
bool CalloutManager::isWanted(const CalloutDefinition& definition, std::string_view eventId)
{
    if (definition.mEvent != eventId || !definition.mAllowBeQueued || ConfigFramework::SKIP_TUTORIALS)
        return false;
    const int level = sGame.getHighestLevelIndex();
    return level >= definition.mShowAfterLevelIndex
        && (definition.mAppearOnLevelIndex == -1 || definition.mAppearOnLevelIndex == level)
        && (definition.mAlwaysShow || !sGame.calloutShown(definition.mId));
}

std::string CalloutManager::getCurrentCalloutID() const
{
    return mCurrentCallout ? mCurrentCallout->definition().mId : std::string(ID_NONE);
}

// Coming.

void CalloutManager::showNextCalloutInQueue()
{
    if (mCurrentCallout || mToShowQueue.empty() || !mSceneScreen.mIsBuilt) // the next event comes when the view has
        return;
    // This must be a copy, since pop_front destroys the entry.
    const auto [definition, target] = mToShowQueue.front();
    mToShowQueue.pop_front();
    traceCallout("createCallout::", definition->mType);
    mCurrentCallout = sGame.createView(*this, definition, target ? target : findTarget(*definition));
    // Without a view the entry is gone from both queues, and the others wait for the next call.
    if (!mCurrentCallout)
        return;
    setIgnoreScreenInput(true);
    mDelayedCall = AppManager::getInstance().getJuggler().delayCall(Callback<>(this, &CalloutManager::addToStage),
                                                                    definition->mDelayStartSecs);
}

KSCallout::Target CalloutManager::findTarget(const CalloutDefinition& definition) const
{
    // The target may be an object, measured in the space of the view container, or a ready
    // rectangle. A null object or anything else gives no target.
    const KSView::CalloutTarget target =
        mSceneScreen.mView->getCalloutTarget(definition.mTargetID, definition.mTargetBlockPos);
    if (const auto* object = std::get_if<Ref<DisplayObject>>(&target); object && *object)
        return (*object)->bounds(mSceneScreen.mViewContainer.get());
    const auto* area = std::get_if<Rectangle>(&target);
    return area ? KSCallout::Target(*area) : std::nullopt;
}

void CalloutManager::addToStage()
{
    // Cleared first, because a set mDelayedCall means that the callout hasn't been seen: a removal
    // during the calls below would otherwise skip the way out.
    mDelayedCall = nullptr;
    // The actions below can end the callout at once. This reference keeps it, and the definition
    // read from it, alive until the method is done.
    const Ref<KSCallout> callout = mCurrentCallout;
    const CalloutDefinition& definition = callout->definition();
    mSceneScreen.addChild(callout);
    callout->doTransitionOn();
    if (definition.mPauseScreen)
        mSceneScreen.pauseForCallout();
    ActionsManager::getInstance().handleActions(definition.mOnViewActions, definition.mOnViewActionData);
    SwrveHelper::doCalloutEvent(definition.mId);
}

void CalloutManager::onTransitionOnComplete()
{
    // If the input delay still runs, the view lifts the block itself when it is over.
    if (mCurrentCallout->isInputDelayComplete())
        setIgnoreScreenInput(false);
}

// Going.

void CalloutManager::removeCallout()
{
    // mLeaving also holds while CALLOUT_EVENT is being sent, so a listener that asks for a removal
    // can't end the same callout twice.
    if (!mCurrentCallout || mLeaving)
        return;
    if (mDelayedCall) { // nobody has seen it yet
        endCurrentCallout();
        setIgnoreScreenInput(false);
        return showNextCalloutInQueue();
    }
    // Set before the transition, which by default ends within the call. Set afterwards, it would
    // stay true for good and block every later removal.
    mLeaving = true;
    setIgnoreScreenInput(true);
    mCurrentCallout->doTransitionOff();
}

void CalloutManager::onTransitionOffComplete()
{
    const Ref<KSCallout> callout = mCurrentCallout;
    sGame.setCalloutShown(callout->definition().mId);
    // Otherwise the screen stays untouchable after the callout has gone, until something else
    // calls setIgnoreScreenInput(false).
    if (callout->definition().mSetTouchableAtEnd || callout->givesWay())
        setIgnoreScreenInput(false);
    endCurrentCallout();
    if (!isDisposed())
        showNextCalloutInQueue();
}

// Shows no successor; that is left to the callers, so that onDispose can use it too.
void CalloutManager::endCurrentCallout()
{
    // It stays the current one until all have heard of its end: what they report meanwhile shows no other.
    const Ref<KSCallout> callout = mCurrentCallout;
    // Left in the juggler, the call would reach addToStage with no current callout.
    if (mDelayedCall)
        AppManager::getInstance().getJuggler().remove(std::exchange(mDelayedCall, nullptr));
    mSceneScreen.unpauseAfterCallout();
    mLeaving = true;
    dispatchEventWith(CALLOUT_EVENT, false, callout->definition().mId);
    mLeaving = false;
    mCurrentCallout = nullptr;
    callout->removeFromParent(true);
    callout->dispose();
}

void CalloutManager::setIgnoreScreenInput(bool ignoreInput)
{
    // Noted even when the screen itself is left alone below, since holdsTouches goes by it.
    mIgnoresInput = ignoreInput;
    // While the screen moves or lies beneath another, it stays untouchable without a callout's help.
    if (ignoreInput || (!mSceneScreen.isTransitioning() && mSceneScreen.mHasFocus))
        mSceneScreen.setTouchable(!ignoreInput);
}

void CalloutManager::onDispose()
{
    // Emptied before the current callout ends, so that a listener's event finds nothing more to
    // show.
    mToShowQueue.clear();
    mCalloutDefQueue.clear();
    if (mCurrentCallout) {
        if (!mDelayedCall && !mCurrentCallout->isTransitioning()) // the player has gone on with it in sight
            sGame.setCalloutShown(mCurrentCallout->definition().mId);
        endCurrentCallout();
    }
    EventDispatcher::onDispose();
}
