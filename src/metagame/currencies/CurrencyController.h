// What food and gold have in common: an amount in the player's save, and what the top bar shows of it. The bar may lag
// behind, so that a reward is saved at once and counted up when its animation arrives.
#pragma once

#include "base/Field.h"
#include "scene/motion/Tween.h"

class CurrencyController : public Object {
public:
    // The bar shows the amount from here on.
    void init() override;

protected:
    void onDispose() override { stopCounting(); }

    virtual int getUnits() const = 0;
    virtual void changeUnits(int amount, bool inc) = 0;
    virtual double countingTime(int units) const = 0; // seconds

    void setUnits(int amount, bool inc, bool animate, bool updateDisplay);
    int getDisplayUnits() const { return mDisplay["units"].integer(); }
    void setDisplayUnits(int finalAmount, int animateIncAmount);

private:
    void stopCounting();

    Value mDisplay = Value::Record{{"units", 0}};
    Ref<Tween> mDisplayTween;
};
