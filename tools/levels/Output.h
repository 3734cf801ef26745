// What the maker leaves behind.
#pragma once

#include "Walk.h"

// The table that the game reads: an entry a line, its layout as a text.
std::string levelTable(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials);

// A line a level, then the gates. Levels that miss what their plan asks for are marked.
std::string report(const std::vector<LevelPlan>& road, const std::vector<PetPower>& pets,
                   const std::vector<Trial>& trials, const Walk& walk);

// All boards side by side as an SVG picture.
std::string contactSheet(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials);
