// What all currencies have in common: an amount in the player's save, and what the top bar shows of it. The bar may lag
// behind, so that a reward is saved at once and counted up when its animation arrives.
#pragma once

#include "base/Field.h"
#include "metagame/profile/Currency.h"
#include "scene/motion/Tween.h"

class CurrencyController : public Object {
public:
    static CurrencyController& of(const Currency& currency);
    // Gives the player a reward and says which currency it was. None: the type is none, and nothing was given. With
    // countLater the bar goes on once it is told to catch up.
    static const Currency* pay(std::string_view type, int amount, bool countLater = false);
    // The same for what nothing else in the save tells of. One that a player gets only once has a name.
    static const Currency* payReward(std::string_view type, int amount, std::string_view name = {});

    // The bar shows the amount from here on.
    void init() override;

    int getUnits() const;
    // Saved at once; nothing stops it from falling below 0, so ask first. Without updateDisplay the bar stays as it is
    // until it is told to go on.
    void setUnits(int amount, bool inc, bool animate = true, bool updateDisplay = true);

    int getDisplayUnits() const { return mDisplay["units"].integer(); }
    // At once, or counted as long as this many units take.
    void setDisplayUnits(int finalAmount, int animateIncAmount = 0);
    void catchUp() { setDisplayUnits(getUnits(), getUnits() - getDisplayUnits()); }
    static void catchUpAll();
    static void showAll(); // at once

    void openShop() const;
    bool showBar() const; // from the third level on

protected:
    // The settings say how many seconds the bar counts for each unit, and at most.
    CurrencyController(const Currency& currency, const double& speed, const double& maxTime)
        : mCurrency(currency), mSpeed(speed), mMaxTime(maxTime)
    {
    }
    void onDispose() override { stopCounting(); }

private:
    void stopCounting();

    const Currency& mCurrency;
    const double &mSpeed, &mMaxTime;
    Value mDisplay = Value::Record{{"units", 0}};
    Ref<Tween> mDisplayTween;
};
