/*
 * Takes the bar's style from one currency's record, and asks that currency's controller for the
 * amount and the shop at each call.
 */
#include "screens/components/CurrencyBar.h"

#include "framework/utils/KSString.h"
#include "metagame/currencies/CurrencyController.h"

// The bar keeps a reference to the currency, which therefore has to outlive it.
CurrencyBar::CurrencyBar(const Currency& currency, bool touchable)
    : CounterBar({.icon = currency.icon,
                  .iconSize = currency.iconSize,
                  .width = currency.counterWidth,
                  .addButton = currency.addButton},
                 touchable),
      mCurrency(currency)
{
}

std::string CurrencyBar::text() const
{
    return KSString::format("%n", CurrencyController::of(mCurrency).getDisplayUnits());
}

void CurrencyBar::openShop() { CurrencyController::of(mCurrency).openShop(); }
