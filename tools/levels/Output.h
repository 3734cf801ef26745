// What the maker leaves behind.
#pragma once

#include "Walk.h"

// The table that the game reads: an entry a line, its layout as a text.
std::string levelTable(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials);

// How a level played, in the columns of the heading. What its plan misses is marked.
std::string reportHeading();
std::string reportLine(const LevelPlan& level, const PetPower& pet, const Trial& trial, double tries);
std::string report(const Walk& walk);

// All boards side by side as an SVG picture.
std::string contactSheet(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials);
