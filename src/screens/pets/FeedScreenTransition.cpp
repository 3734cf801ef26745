/*
 * Runs the pet's entrance and exit beside the slides of the view's controls, over a layer that
 * fades on and off.
 */
#include "screens/pets/FeedScreenTransition.h"

#include "screens/pets/FeedScreenView.h"

void FeedScreenTransition::animateOnScreen(const Callback<>& onComplete)
{
    constexpr double PET_DELAY = 0.5;
    auto& view = dynamic_cast<FeedScreenView&>(mScreenLayer);
    fadeAlphaLayerOn();
    view.mPetAnim->visible = false;
    mJuggler->delayCall(Callback<>(view.mPetAnim.get(), &PetAnim::doEnterAnim, Callback<>()), PET_DELAY);
    // slideOn gives max(0.7, 0.9) plus the slide's duration, so completion does not wait for the
    // text.
    mJuggler->delayCall(onComplete, view.slideOn({.feed = 0.7, .goOn = 0.9, .text = 1}));
}

void FeedScreenTransition::animateOffScreen(const Callback<>& onComplete)
{
    auto& view = dynamic_cast<FeedScreenView&>(mScreenLayer);
    fadeAlphaLayerOff();
    view.slideOff();
    view.mPetAnim->doExitAnim(onComplete);
}
