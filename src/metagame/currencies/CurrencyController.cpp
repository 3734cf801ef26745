#include "metagame/currencies/CurrencyController.h"

#include "scene/motion/KSJuggler.h"

void CurrencyController::init()
{
    stopCounting();
    mDisplay.set("units", getUnits());
}

void CurrencyController::setUnits(int amount, bool inc, bool animate, bool updateDisplay)
{
    const int previous = getUnits();
    changeUnits(amount, inc);
    if (!updateDisplay)
        return;
    if (animate)
        setDisplayUnits(previous, 0);
    setDisplayUnits(getUnits(), getUnits() - previous);
}

void CurrencyController::setDisplayUnits(int finalAmount, int animateIncAmount)
{
    stopCounting();
    const Ref<KSJuggler> juggler = KSJuggler::getCurrent(); // counting goes on from screen to screen
    if (animateIncAmount == 0 || !juggler) {
        mDisplay.set("units", finalAmount);
        return;
    }
    mDisplayTween = juggler->tween(mDisplay, countingTime(std::abs(animateIncAmount)),
                                   {{"units", static_cast<double>(finalAmount)}});
}

void CurrencyController::stopCounting()
{
    if (const Ref<KSJuggler> juggler = KSJuggler::getCurrent(); juggler && mDisplayTween)
        juggler->remove(mDisplayTween.get());
    mDisplayTween = nullptr;
}
