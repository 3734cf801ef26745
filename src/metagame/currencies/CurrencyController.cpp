/*
 * Keeps two numbers for each currency: the amount in the profile, and the one in mDisplay that the
 * bar shows. setUnits() writes the profile first and then moves the display, at once or with a
 * tween; catchUp() closes a gap that was left on purpose. The static methods reach the right
 * controller through of().
 */
#include "metagame/currencies/CurrencyController.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "scene/motion/KSJuggler.h"

#include <stdexcept>

CurrencyController& CurrencyController::of(const Currency& currency)
{
    if (&currency == &Currency::FOOD)
        return FoodController::getInstance();
    if (&currency == &Currency::GOLD)
        return GoldController::getInstance();
    // A new currency needs a branch above, since catchUpAll() and showAll() come here with every
    // one in the list.
    throw std::logic_error("nobody counts up " + std::string(currency.name));
}

const Currency* CurrencyController::pay(std::string_view type, int amount, bool countLater)
{
    const Currency* currency = Currency::find(type);
    // countLater holds back only the display; the profile has the reward in either case.
    if (currency)
        of(*currency).setUnits(amount, true, !countLater, !countLater);
    return currency;
}

const Currency* CurrencyController::payReward(std::string_view type, int amount, std::string_view name)
{
    if (const Currency* currency = Currency::find(type))
        profile().countReward(currency->name, amount, name);
    return pay(type, amount);
}

void CurrencyController::init()
{
    stopCounting();
    mDisplay.set("units", getUnits());
}

int CurrencyController::getUnits() const { return profile().getUnits(mCurrency); }

void CurrencyController::setUnits(int amount, bool inc, bool animate, bool updateDisplay)
{
    const int previous = getUnits();
    profile().setUnits(mCurrency, amount, inc);
    if (!updateDisplay)
        return;
    // Puts the display back to the amount before this change, so that the count covers just the
    // change: 100 and 20 more shows 100, then runs to 120.
    if (animate)
        setDisplayUnits(previous);
    setDisplayUnits(getUnits(), getUnits() - previous);
}

void CurrencyController::setDisplayUnits(int finalAmount, int animateIncAmount)
{
    // An older tween would go on writing its own target into the same field.
    stopCounting();
    const Ref<KSJuggler> juggler = KSJuggler::getCurrent(); // counting goes on from screen to screen
    if (animateIncAmount == 0 || !juggler) {
        mDisplay.set("units", finalAmount);
        return;
    }
    // With food's defaults 5 units take 0.5 seconds, while 100 would take 10 and are cut to 1.6.
    // The absolute value lets a loss count down in the same way.
    const double seconds = std::min(mMaxTime, std::abs(mSpeed * animateIncAmount));
    mDisplayTween = juggler->tween(mDisplay, seconds, {{"units", static_cast<double>(finalAmount)}});
}

void CurrencyController::catchUpAll()
{
    for (const Currency* currency : Currency::all())
        of(*currency).catchUp();
}

void CurrencyController::showAll()
{
    for (const Currency* currency : Currency::all())
        of(*currency).init();
}

void CurrencyController::stopCounting()
{
    if (const Ref<KSJuggler> juggler = KSJuggler::getCurrent(); juggler && mDisplayTween)
        juggler->remove(mDisplayTween.get());
    mDisplayTween = nullptr;
}

void CurrencyController::openShop() const { sendAction(Actions::GOTO_SHOP, mCurrency.shop); }

bool CurrencyController::showBar() const
{
    return profile().getHighestLevelIndex() > ObjectivesConfig::getLevelIndex("ID_LEVEL_2");
}
