// Asks the player now and then to rate the game in the store, and remembers what he said.
#pragma once

#include "base/Field.h"
#include "base/Singleton.h"

class RateGameController : public Object, public Singleton<RateGameController> {
public:
    static constexpr int RATE_STATUS_NONE = 0;
    static constexpr int RATE_STATUS_RATED = 1;
    static constexpr int RATE_STATUS_DISMISSED = 2;

    // He is asked first at this level, counted from 0; after a no so many levels, sessions and milliseconds later.
    static inline int RATE_GAME_LEVEL_INDEX_CHECK_START = 10;
    static inline int RATE_GAME_LEVEL_INDEX_CHECK_INC = 3;
    static inline double RATE_GAME_SESSIONS_NUM_FREQ_CHECK = 10;
    static inline double RATE_GAME_SESSION_TIME_MIN_CHECK = 3 * 3600 * 1000;

    bool checkForceRateGameScreen() const; // never where there is no store
    void gotoRateGameScreen() const;

    void setRateGameShown(bool accepted); // his answer
    bool haveRatedGame() const;

    HAS_FIELDS(RateGameController)

private:
    bool isLevelReached() const;
};
