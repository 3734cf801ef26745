// Remembers what the player said to rating the game.
#pragma once

#include "base/Singleton.h"

class RateGameController : public Object, public Singleton<RateGameController> {
public:
    static constexpr int RATE_STATUS_NONE = 0;
    static constexpr int RATE_STATUS_RATED = 1;
    static constexpr int RATE_STATUS_DISMISSED = 2;

    void setRateGameShown(bool accepted);
    bool haveRatedGame() const;
};
