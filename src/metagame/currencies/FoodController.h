// The player's food, which pets eat.
#pragma once

#include "base/Singleton.h"
#include "metagame/currencies/CurrencyController.h"

// Ties the common counting to Currency::FOOD and gives its methods names of their own. The base
// class keeps references to the two settings below, not copies, so a changed value holds from the
// next count on.
class FoodController : public CurrencyController, public Singleton<FoodController> {
public:
    static inline double FOOD_INC_SPEED = 0.1;
    // Seconds; at 0.1 for each unit, 16 units reach it.
    static inline double FOOD_INC_MAX_TIME = 1.6;

    FoodController() : CurrencyController(Currency::FOOD, FOOD_INC_SPEED, FOOD_INC_MAX_TIME) {}

    int getFoodUnits() const { return getUnits(); }
    void setFoodUnits(int amount, bool inc, bool animate = true, bool updateDisplay = true)
    {
        setUnits(amount, inc, animate, updateDisplay);
    }
    int getFoodDisplayUnits() const { return getDisplayUnits(); }
    void setFoodDisplayUnits(int finalAmount, int animateIncAmount = 0)
    {
        setDisplayUnits(finalAmount, animateIncAmount);
    }

    HAS_FIELDS(FoodController)
};
