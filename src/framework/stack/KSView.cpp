/*
 * Builds a screen's layers and runs the transitions that bring them in and take them away. Both
 * directions share one juggler, and two flags say which of them is under way; a transition's end
 * counts only while its flag is still set. During either the screen is marked as transitioning,
 * and input from controls is dropped. init has to come first, since it makes the backdrop and the
 * transition that the rest relies on.
 */
#include "framework/stack/KSView.h"

#include "base/Log.h"
#include "framework/graphics/ButtonId.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/stack/KSScreen.h"

void KSView::init()
{
    for (Ref<Container>* layer : {&mLayerGame, &mLayerTouch, &mLayerHUD, &mLayerOverlay})
        *layer = addChild(create<Container>());
    mAlphaLayer = create<Container>();
    createTransition();
}

void KSView::createTransition()
{
    const KSScreenDef& definition = *mSceneScreen.mDefinition;
    mTransition = definition.mTransitionManagerClass.make(*this, mMoves, mAlphaLayer);
    const bool off = ConfigFramework::SCREEN_TRANSITIONS_OFF || definition.mDisableTransition;
    // Only the transition itself knows whether it can be left out, so it is made first and then
    // replaced by the plain one.
    if (off && mTransition->canBeSwitchedOff())
        mTransition = create<Transition>(*this, mMoves, mAlphaLayer);
}

void KSView::enableTransitions()
{
    mSceneScreen.mDefinition->mDisableTransition = false;
    createTransition();
}

void KSView::disableTransitions(KSScreenDef& nextScreen)
{
    nextScreen.mDisableTransition = mSceneScreen.mDefinition->mDisableTransition = true;
    createTransition();
}

void KSView::stopMoving()
{
    // Drops what is left of an earlier transition, so that two don't pull at the same objects.
    mMoves->purge();
    mSceneScreen.mScreenJuggler->add(mMoves);
}

void KSView::startTransitionOn()
{
    stopMoving();
    mIsOffScreen = false;
    mIsComing = true;
    mSceneScreen.setTransitioning(true);
    mIsGoing = false;
    // The flags are set by now, as the callback checks mIsComing. If the view has been sent off or
    // settled meanwhile, a late end does nothing.
    mTransition->animateOnScreen(Callback<>(this, [this] {
        if (mIsComing)
            onTransitionOnComplete();
    }));
}

void KSView::onTransitionOnComplete()
{
    mIsComing = false;
    mSceneScreen.setTransitioning(false);
    mSceneScreen.mCalloutManager->calloutEvent(CalloutDefinition::SCREEN_HAS_COME);
    mSceneScreen.mIsOnScreen = true;
    if (GameSettings::TRACE_SCREEN_STACK)
        trace("Ready:", mSceneScreen.mDefinition->mId);
}

void KSView::startTransitionOff(const Callback<>& onComplete)
{
    stopMoving();
    mIsOffScreen = mIsGoing = true;
    mIsComing = false;
    mTransitionOffCallback = onComplete;
    mSceneScreen.setTransitioning(true);
    mTransition->animateOffScreen(Callback<>(this, [this] {
        if (mIsGoing)
            onTransitionOffComplete();
    }));
}

void KSView::onTransitionOffComplete()
{
    mIsGoing = mSceneScreen.mIsOnScreen = false;
    mSceneScreen.setTransitioning(false);
    // The member is emptied before the call, so a callback that starts another transition off can
    // store a new one without losing it.
    std::exchange(mTransitionOffCallback, {})();
}

void KSView::settle()
{
    constexpr double LONGER_THAN_ANY = 10;
    if (mIsGoing) {
        // Plays the way out to its end, which normally clears mIsGoing through the callback. If it
        // is still set, the end is declared here, so the stored callback runs once either way.
        mMoves->advanceTime(LONGER_THAN_ANY);
        return mIsGoing ? onTransitionOffComplete() : void();
    }
    mMoves->purge();
    positionObjectsToFinalPosition();
    onTransitionOnComplete();
}

void KSView::positionObjectsToFinalPosition()
{
    mAlphaLayer->alpha = mSceneScreen.mDefinition->mAlphaBg;
    setPosition(0, 0);
}

void KSView::addAlphaQuad()
{
    constexpr std::uint32_t BLACK = 0;
    mAlphaLayer->addChild(KSUtils::createVeil(BLACK));
    mAlphaLayer->alpha = mSceneScreen.mDefinition->mAlphaBg;
}

void KSView::handleInputEvent(Event& event) { handleInput(event.target()); }

void KSView::handleInput(EventDispatcher* target)
{
    if (!mSceneScreen.isTransitioning())
        mSceneScreen.handleViewInput(getTargetId(target));
}

// Climbs from the target through its parents to the first id that isn't empty. A null target, or
// one that is no display object, gives TARGET_NOT_FOUND.
std::string KSView::getTargetId(EventDispatcher* target) const
{
    // A row answers for what it holds.
    for (const auto* each = dynamic_cast<const DisplayObject*>(target); each; each = each->parent())
        if (const auto* control = dynamic_cast<const ButtonId*>(each); control && !control->getId().empty())
            return control->getId();
    return std::string(TARGET_NOT_FOUND);
}

void KSView::onDispose()
{
    mTransitionOffCallback = nullptr; // it may hold the screen
    // Not a child of the view, so it must be disposed of here; it is null if init never ran.
    if (mAlphaLayer)
        mAlphaLayer->dispose();
    if (mTransition)
        mTransition->dispose();
    mMoves->dispose();
    Container::onDispose();
}
