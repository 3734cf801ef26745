/*
 * Runs a hint through three states: nothing, a delayed call waiting, then a bubble with two
 * endless pulses on button and inset. The handles mDelayCall and mCallout tell which state it is
 * in, and removal leads back to the first from either of the others.
 */
#include "screens/components/FoodBar.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "screens/components/ControlCalloutFactory.h"

namespace {

constexpr double BUY_FOOD_DELAY = 2;  // seconds
constexpr double PULSE_SECONDS = 0.5; // one way
constexpr double PULSE_HEIGHT = 10;

} // namespace

FoodBar::FoodBar(bool touchable, Ref<KSJuggler> juggler)
    : CurrencyBar(Currency::FOOD, touchable), mJuggler(std::move(juggler))
{
}

void FoodBar::doBuyFoodHightlight()
{
    // Repeated requests neither restart the delay nor add a second bubble.
    if (!mDelayCall && !mCallout)
        mDelayCall = mJuggler->delayCall(Callback<>(this, &FoodBar::showBuyFood), BUY_FOOD_DELAY);
}

void FoodBar::showBuyFood()
{
    // The call has fired, so its handle is dropped before anything else; otherwise later requests
    // would be taken for duplicates.
    mDelayCall = nullptr;
    if (mHasTransitionedOff)
        return;
    // The quad is made once and kept for later hints. It is invisible and lets touches through to
    // the button, serving just as the bubble's anchor.
    if (!mQuad) {
        mQuad = create<Quad>(mAddButton->width(), mAddButton->height());
        mQuad->alpha = 0;
        mQuad->touchable = false;
        mQuad->setPosition(mAddButton->x, mAddButton->y);
        addChild(mQuad);
    }
    mCallout = ControlCalloutFactory::createDetaultTextCallout(
        AssetManager::getTextFromId(TextIds::MB_TOPBAR_FOOD_CALLOUT), mQuad);
    const auto pulse = [this](const Ref<DisplayObject>& object, Juggler::To to) {
        const Ref<Tween> tween = mJuggler->tween(object, PULSE_SECONDS, {to}, "easeIn");
        tween->repeatCount = 0;
        tween->reverse = true;
        return tween;
    };
    // The growth is given in units of height: on a button 42 high the scale goes to 1 + 10 / 42,
    // about 1.24, which makes the quad 52 high.
    mCalloutQuadTween = pulse(mQuad, {"scaleY", 1 + PULSE_HEIGHT / mQuad->height()});
    mColorTween = pulse(mInset, {"color", 0xFFFFFF});
}

void FoodBar::removeBuyFoodHighlight()
{
    if (const Ref<IAnimatable> delay = std::exchange(mDelayCall, nullptr))
        mJuggler->remove(delay);
    if (const Ref<CalloutBubble> callout = std::exchange(mCallout, nullptr))
        callout->dispose();
    stopTweens();
}

void FoodBar::stopTweens()
{
    for (Ref<Tween>* tween : {&mCalloutQuadTween, &mColorTween})
        if (const Ref<Tween> running = std::exchange(*tween, nullptr))
            mJuggler->remove(running);
    // A pulse can stop at any point of its swing, so size and colour are put back for the next one
    // to start from.
    if (mQuad)
        mQuad->setHeight(mAddButton->height());
    mInset->color = INSET_COLOR;
}

void FoodBar::animateOffScreen()
{
    mHasTransitionedOff = true;
    removeBuyFoodHighlight();
}

void FoodBar::onDispose()
{
    // This comes before the base class's disposal because it still uses the button and the inset.
    removeBuyFoodHighlight();
    CurrencyBar::onDispose();
}
