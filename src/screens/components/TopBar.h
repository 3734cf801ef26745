// The strip at the top edge of menus and map: the player's lives, food and gold, each with a way to its shop. Its owner
// calls update() once a frame.
#pragma once

#include "scene/controls/LayoutGroup.h"
#include "screens/components/FoodBar.h"
#include "screens/components/GoldBar.h"
#include "screens/components/LivesBar.h"

class TopBar : public LayoutGroup {
public:
    static constexpr double OFFSCREEN_HEIGHT = 100; // so much of it lies above the edge

    struct Shown {
        bool touchable, lives, food, gold;
    };
    TopBar(const Shown& shown, const Ref<KSJuggler>& juggler);
    void init() override;

    bool update(); // whether a text has changed
    // Hidden once the screen has gone.
    void animateOffScreen(Juggler& juggler);

    // None for a counter that it doesn't have.
    const Ref<LivesBar>& getLivesBar() const { return mLivesBar; }
    const Ref<FoodBar>& getFoodBar() const { return mFoodBar; }
    const Ref<GoldBar>& getGoldBar() const { return mGoldBar; }

private:
    Ref<LivesBar> mLivesBar;
    Ref<FoodBar> mFoodBar;
    Ref<GoldBar> mGoldBar;
};
