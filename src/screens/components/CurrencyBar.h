// How much the player has of a currency, as far as it has been counted up.
#pragma once

#include "metagame/profile/Currency.h"
#include "screens/components/CounterBar.h"

class CurrencyBar : public CounterBar {
public:
    CurrencyBar(const Currency& currency, bool touchable);

    const Currency& mCurrency;

protected:
    std::string text() const override;
    void openShop() override;
};
