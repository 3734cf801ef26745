// What one step of a turn has done to the board. By then it has happened: a view shows it and asks for the next step
// when it likes; a game without a screen asks at once. All that a view shows of the cells comes from here.
#pragma once

#include "game/rules/BoardLogic.h"
#include "game/rules/Match.h"

#include <vector>

struct Pop { // a cell is empty now
    std::int8_t position;
    std::int8_t color; // of what stood there
    Cause cause;
    bool takesOil; // one layer
    int charge;    // of the pet: so many sparks
    int points;
};

struct Change { // another content, in the same place
    enum Reason : std::int8_t { Hit, Marked, Painted, Spread, Recoloured };
    Reason reason;
    std::int8_t position;
    std::int8_t from; // the claw that spreads; else the cell itself
    Cell now;
};

struct Fall {         // down, sideways, or through a portal
    std::int8_t from; // -1: a new block
    std::int8_t to;
    std::int8_t above = 0; // a new one starts so many cells above the top of its column
    std::int8_t exit = -1; // it leaves its column by the entry of this exit, and comes out here
    Cell block;
};

struct Step {
    std::vector<Pop> pops; // one after the other
    std::vector<Change> changes;
    std::vector<Fall> falls;    // all at once, the lowest first
    double scoreMultiplier = 1; // of the pops
    bool usesPower = false;     // the pet's
    bool isPowerReady = false;  // the next match sets it off

    bool empty() const { return pops.empty() && changes.empty() && falls.empty() && !isPowerReady; }
    void clear()
    {
        pops.clear(), changes.clear(), falls.clear();
        scoreMultiplier = 1;
        usesPower = isPowerReady = false;
    }
};
