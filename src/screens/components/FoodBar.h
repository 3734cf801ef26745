// The counter of food can draw attention to its button, for a player who has run out.
#pragma once

#include "scene/Quad.h"
#include "scene/controls/CalloutBubble.h"
#include "scene/motion/KSJuggler.h"
#include "screens/components/CurrencyBar.h"

class FoodBar : public CurrencyBar {
public:
    FoodBar(bool touchable, Ref<KSJuggler> juggler);

    // "Buy Food" appears under the button after a while, unless the bar leaves the screen meanwhile.
    void doBuyFoodHightlight();
    void removeBuyFoodHighlight();
    void animateOffScreen();

protected:
    void onDispose() override;

private:
    void showBuyFood();
    void stopTweens();

    const Ref<KSJuggler> mJuggler;
    Ref<IAnimatable> mDelayCall;
    Ref<CalloutBubble> mCallout;
    Ref<Quad> mQuad; // grows in the button and back, and moves the bubble along
    Ref<Tween> mColorTween, mCalloutQuadTween;
    bool mHasTransitionedOff = false;
};
