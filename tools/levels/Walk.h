// The whole road walked by players who play as the trials went: every level until it is won, and at a gate the levels
// that still have stars to give.
#pragma once

#include "Trial.h"

struct Walk {
    struct Gate {
        std::string id;
        int level = 0;        // behind it
        int stars = 0;        // that it asks for
        double meanPlays = 0; // that it costs on top
        int mostPlays = 0;    // nine players in ten need no more
        double starsOnArrival = 0;
    };

    std::vector<double> tries; // of each level until it was won, on average
    std::vector<Gate> gates;
    double numGames = 0; // from the first level to the last
};

Walk walkTheRoad(const std::vector<Trial>& trials);
