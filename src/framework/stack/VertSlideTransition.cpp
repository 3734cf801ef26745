/*
 * Slides the whole view and fades the backdrop alongside; onComplete hangs on the slide alone.
 * Each derived class replaces just one direction: VertSlideDownTransition keeps the entry from the
 * top, VertSlideUpTransition keeps the exit to the bottom it inherits from that.
 */
#include "framework/stack/VertSlideTransition.h"

#include "framework/stack/KSTransitionHelper.h"

using namespace KSTransitionHelper;

void VertSlideTransition::animateOnScreen(const Callback<>& onComplete)
{
    slideOnComponantFromTop(mScreenLayer, *mJuggler, onComplete);
    fadeAlphaLayerOn();
}

void VertSlideTransition::animateOffScreen(const Callback<>& onComplete)
{
    slideOffComponantToTop(mScreenLayer, *mJuggler, onComplete);
    fadeAlphaLayerOff();
}

void VertSlideDownTransition::animateOffScreen(const Callback<>& onComplete)
{
    slideOffComponantToBottom(mScreenLayer, *mJuggler, onComplete, TWEEN_OFF_SPEED_SCREEN, "easeIn");
    fadeAlphaLayerOff();
}

void VertSlideUpTransition::animateOnScreen(const Callback<>& onComplete)
{
    slideOnComponantFromBottom(mScreenLayer, *mJuggler, onComplete, 0.4, "easeOut");
    fadeAlphaLayerOn();
}
