// Where the player was lately, for analytics.
#pragma once

#include "base/Field.h"

class PreviousScreensData : public Object {
public:
    std::string mLastScreen;       // name of its class
    std::string mLastThreeScreens; // the oldest first, joined by "_"
    double mLastScreenFPS = -1;
    double mLastScreenTime = -1; // milliseconds since the last action

    HAS_FIELDS(PreviousScreensData)
};
