// The strip at the top edge of menus and map: the player's lives and currencies, each with a way to its shop. Its owner
// calls update() once a frame.
#pragma once

#include "scene/controls/LayoutGroup.h"
#include "screens/components/FoodBar.h"
#include "screens/components/LivesBar.h"

class TopBar : public LayoutGroup {
public:
    static constexpr double OFFSCREEN_HEIGHT = 100; // so much of it lies above the edge

    struct Counters {
        bool lives;
        std::vector<const Currency*> currencies;
    };
    // Shows what the player's progress has brought into use, and what is always to be there.
    TopBar(bool touchable, const Ref<KSJuggler>& juggler, const Counters& always = {});
    void init() override;

    bool update(); // whether a text has changed
    // Hidden once the screen has gone.
    void animateOffScreen(Juggler& juggler);

    // None for a counter that it doesn't have.
    const Ref<LivesBar>& getLivesBar() const { return mLivesBar; }
    Ref<CurrencyBar> getBar(const Currency& currency) const;
    const Ref<FoodBar>& getFoodBar() const { return mFoodBar; }

private:
    Ref<LivesBar> mLivesBar;
    std::vector<Ref<CurrencyBar>> mCurrencyBars;
    Ref<FoodBar> mFoodBar; // one of them
};
