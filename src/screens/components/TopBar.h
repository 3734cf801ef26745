// The counters of lives, food and gold at the top edge of a menu. As it stands it shows none.
#pragma once

#include "scene/Container.h"
#include "scene/motion/KSJuggler.h"

class TopBar : public Container {
public:
    static constexpr double OFF_SCREEN_HEIGHT = 100; // so much of it lies above the edge

    struct Shown {
        bool touchable, lives, food, gold;
    };
    TopBar(Shown shown, const Ref<KSJuggler>& juggler) : mShown(shown), mJuggler(juggler) {}

    virtual void update() {}
    virtual void animateOffScreen() {}

    // None for a counter that it doesn't have. Callouts point at them.
    virtual Ref<DisplayObject> livesCounter() const { return nullptr; }
    virtual Ref<DisplayObject> foodCounter() const { return nullptr; }
    virtual Ref<DisplayObject> goldCounter() const { return nullptr; }

protected:
    Shown mShown;
    Ref<KSJuggler> mJuggler;
};
