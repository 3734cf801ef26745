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
    mTransition = definition.mTransitionManagerClass.make(*this, mSceneScreen.mScreenJuggler, mAlphaLayer);
    const bool off = ConfigFramework::SCREEN_TRANSITIONS_OFF || definition.mDisableTransition;
    if (off && mTransition->canBeSwitchedOff())
        mTransition = create<Transition>(*this, mSceneScreen.mScreenJuggler, mAlphaLayer);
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

void KSView::startTransitionOn()
{
    mIsOffScreen = false;
    mIsComing = true;
    mSceneScreen.setTransitioning(true);
    mIsGoing = false;
    mTransition->animateOnScreen(Callback<>(this, [this] {
        if (mIsComing)
            onTransitionOnComplete();
    }));
}

void KSView::onTransitionOnComplete()
{
    mIsComing = false;
    mSceneScreen.setTransitioning(false);
    mSceneScreen.mCalloutManager->calloutEvent("EVENT_SCREEN_TRANSITION_COMPLETE");
    mSceneScreen.mIsOnScreen = true;
    if (GameSettings::TRACE_SCREEN_STACK)
        trace("Ready:", mSceneScreen.mDefinition->mId);
}

void KSView::startTransitionOff(const Callback<>& onComplete)
{
    mIsOffScreen = mIsGoing = true;
    if (std::exchange(mIsComing, false))
        mSceneScreen.mScreenJuggler->removeTweens(this);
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
    std::exchange(mTransitionOffCallback, {})();
}

void KSView::settle()
{
    if (mIsGoing)
        return onTransitionOffComplete();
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

std::string KSView::getTargetId(EventDispatcher* target) const
{
    const auto* control = dynamic_cast<const ButtonId*>(target);
    return control ? control->getId() : std::string(TARGET_NOT_FOUND);
}

void KSView::onDispose()
{
    mTransitionOffCallback = nullptr; // it may hold the screen
    if (mAlphaLayer)
        mAlphaLayer->dispose();
    if (mTransition)
        mTransition->dispose();
    Container::onDispose();
}
