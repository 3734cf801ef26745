// Gives the player his achievements: each is kept once, and told whenever a check finds it.
#pragma once

#include "metagame/progression/AchievementDef.h"

namespace AchievementsManager {

void checkLevel(std::string_view levelId); // that has ended: the area around it
void checkPetLevel(std::string_view petLevelId);
void checkAll();

} // namespace AchievementsManager
