// The player's gold, which buys things in the shop.
#pragma once

#include "base/Singleton.h"
#include "metagame/currencies/CurrencyController.h"

class GoldController : public CurrencyController, public Singleton<GoldController> {
public:
    static inline double GOLD_INC_SPEED = 0.1;    // seconds that the top bar counts for each unit,
    static inline double GOLD_INC_MAX_TIME = 1.2; // and at most
    static constexpr std::string_view BTN_ID_ADD_GOLD = "BTN_ID_GOLD_CONTROLLER_ADD_GOLD";

    int getGoldUnits() const { return getUnits(); }
    // Saved at once; nothing stops it from falling below 0, so ask first. Without updateDisplay the bar stays as it is
    // until setGoldDisplayUnits() is called.
    void setGoldUnits(int amount, bool inc, bool animate = true, bool updateDisplay = true)
    {
        setUnits(amount, inc, animate, updateDisplay);
    }
    int getGoldDisplayUnits() const { return getDisplayUnits(); }
    // At once, or counted as long as this many units take.
    void setGoldDisplayUnits(int finalAmount, int animateIncAmount = 0)
    {
        setDisplayUnits(finalAmount, animateIncAmount);
    }

    void onAddGoldPressed();
    bool showGoldBar() const; // from the third level on

    HAS_FIELDS(GoldController)

private:
    int getUnits() const override;
    void changeUnits(int amount, bool inc) override;
    double countingTime(int units) const override
    {
        return std::min(GOLD_INC_MAX_TIME, std::abs(GOLD_INC_SPEED * units));
    }
};
