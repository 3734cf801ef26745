// The road of road.txt: what each level shall be before anybody has played it.
#pragma once

#include "BoardPlan.h"
#include "game/rules/BoardGame.h"

struct LevelPlan {
    int number = 0;
    Goal goal = Goal::Score;
    double winRate = 0; // that the automatic player shall have
    int numColors = BoardConstants::NUM_STANDARD_COLORS;
    std::string name; // of the drawings
    BoardPlan board;

    // Chosen by the maker where they are 0.
    int turns = 0;
    int points = 0;
    std::vector<int> tiers;

    int numEggs = 0, eggsAtOnce = 1; // that fall in later
    int eggsTotal() const;           // with those on the board
    std::int32_t seed = 0;           // 0: every game differs

    Value layout() const { return board.layout(name, numColors); }
};

// The levels of all rows. Throws with the line that it can't read.
std::vector<LevelPlan> readRows(std::istream& rows, const Drawings& drawings);
