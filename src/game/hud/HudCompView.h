// What the player sees of one component of a HUD.
#pragma once

#include "scene/Container.h"

class HudCompView : public Container {
public:
    virtual void update(double /*seconds*/) {}                      // every frame, after all controllers
    virtual double getStartingPositionW() const { return width(); } // from the screen's right edge
};
