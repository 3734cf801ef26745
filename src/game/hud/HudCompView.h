// What the player sees of one component of a HUD.
#pragma once

#include "scene/Container.h"

class HudCompView : public Container {
public:
    virtual void update(double /*seconds*/) {} // every frame, after all controllers
    // The component's juggler is new or has been emptied: what always moves goes on it.
    virtual void startMoving() {}
    virtual double getStartingPositionW() const { return width(); } // from the screen's right edge
};
