/*
 * Reports the end of both transitions through the juggler without moving the view, and lends
 * derived transitions the fade of the backdrop.
 */
#include "framework/stack/Transition.h"

#include "framework/stack/KSTransitionHelper.h"

namespace {

constexpr double NEXT_FRAME = 0.00001;

} // namespace

void Transition::animateOnScreen(const Callback<>& onComplete) { mJuggler->delayCall(onComplete, NEXT_FRAME); }

void Transition::animateOffScreen(const Callback<>& onComplete) { mJuggler->delayCall(onComplete, NEXT_FRAME); }

void Transition::fadeAlphaLayerOn()
{
    // An empty layer has no backdrop to show, so no tween is started.
    if (mAlphaLayer->numChildren() > 0)
        KSTransitionHelper::doAlphaTweenOn(mAlphaLayer, *mJuggler);
}

void Transition::fadeAlphaLayerOff()
{
    if (mAlphaLayer->numChildren() > 0)
        KSTransitionHelper::doAlphaTweenOff(mAlphaLayer, *mJuggler);
}
