// What the logic of all menus and pop-ups of the game has in common.
#pragma once

#include "framework/stack/KSScreen.h"

class MBScreen : public KSScreen {
public:
    // Which counters the player's progress has brought into use.
    virtual bool isFoodActive() const;
    virtual bool isGoldActive() const;
    virtual bool isLivesActive() const;

    void handleKeyUp(const KeyboardEvent& event) override;

    // For views to call when they have come in: offers help to a player who keeps failing the present level.
    virtual void onTransitionOnComplete();
};
