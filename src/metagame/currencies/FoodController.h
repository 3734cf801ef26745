// The player's food, which pets eat.
#pragma once

#include "base/Singleton.h"
#include "metagame/currencies/CurrencyController.h"

class FoodController : public CurrencyController, public Singleton<FoodController> {
public:
    static inline double FOOD_INC_SPEED = 0.1;    // seconds that the top bar counts for each unit,
    static inline double FOOD_INC_MAX_TIME = 1.6; // and at most
    static constexpr std::string_view BTN_ID_ADD_FOOD = "BTN_ID_FOOD_CONTROLLER_ADD_FOOD";

    int getFoodUnits() const { return getUnits(); }
    // Saved at once; nothing stops it from falling below 0, so ask first. Without updateDisplay the bar stays as it is
    // until setFoodDisplayUnits() is called.
    void setFoodUnits(int amount, bool inc, bool animate = true, bool updateDisplay = true)
    {
        setUnits(amount, inc, animate, updateDisplay);
    }
    int getFoodDisplayUnits() const { return getDisplayUnits(); }
    // At once, or counted as long as this many units take.
    void setFoodDisplayUnits(int finalAmount, int animateIncAmount = 0)
    {
        setDisplayUnits(finalAmount, animateIncAmount);
    }

    void onAddFoodPressed();
    bool showFoodBar() const; // from the third level on

    HAS_FIELDS(FoodController)

private:
    int getUnits() const override;
    void changeUnits(int amount, bool inc) override;
    double countingTime(int units) const override
    {
        return std::min(FOOD_INC_MAX_TIME, std::abs(FOOD_INC_SPEED * units));
    }
};
