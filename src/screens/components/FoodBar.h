// The food, as far as it has been counted up. It can draw attention to its button, for a player who has run out.
#pragma once

#include "scene/Quad.h"
#include "scene/controls/CalloutBubble.h"
#include "scene/motion/KSJuggler.h"
#include "screens/components/CounterBar.h"

class FoodBar : public CounterBar {
public:
    FoodBar(bool touchable, Ref<KSJuggler> juggler);

    // "Buy Food" appears under the button after a while, unless the bar leaves the screen meanwhile.
    void doBuyFoodHightlight();
    void removeBuyFoodHighlight();
    void animateOffScreen();

protected:
    std::string text() const override;
    void openShop() override;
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
