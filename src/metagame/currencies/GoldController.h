// The player's gold, which buys things in the shop.
#pragma once

#include "base/Singleton.h"
#include "metagame/currencies/CurrencyController.h"

// Ties the common counting to Currency::GOLD and gives its methods names of their own. The base
// class keeps references to the two settings below, not copies, so a changed value holds from the
// next count on.
class GoldController : public CurrencyController, public Singleton<GoldController> {
public:
    static inline double GOLD_INC_SPEED = 0.1;
    // Seconds; at 0.1 for each unit, 12 units reach it.
    static inline double GOLD_INC_MAX_TIME = 1.2;

    GoldController() : CurrencyController(Currency::GOLD, GOLD_INC_SPEED, GOLD_INC_MAX_TIME) {}

    int getGoldUnits() const { return getUnits(); }
    void setGoldUnits(int amount, bool inc, bool animate = true, bool updateDisplay = true)
    {
        setUnits(amount, inc, animate, updateDisplay);
    }
    int getGoldDisplayUnits() const { return getDisplayUnits(); }
    void setGoldDisplayUnits(int finalAmount, int animateIncAmount = 0)
    {
        setDisplayUnits(finalAmount, animateIncAmount);
    }

    HAS_FIELDS(GoldController)
};
