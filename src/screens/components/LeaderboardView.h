// The strip of friends and their scores at the bottom edge of a menu. As it stands it is empty.
#pragma once

#include "scene/Container.h"

class KSScreen;

class LeaderboardView : public Container {
public:
    static constexpr double WIDTH = 576;

    explicit LeaderboardView(KSScreen& screen) : mScreen(screen) {}

    virtual double onScreenHeight() const { return 0; } // the rest of it lies below the edge

protected:
    KSScreen& mScreen;
};
