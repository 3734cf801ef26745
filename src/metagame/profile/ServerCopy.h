// The rules for two copies of one player's save, the device's and the server's.
#pragma once

#include "metagame/profile/GameSave.h"

namespace ServerCopy {

// As the server has it, brought up to date.
GameSave read(const Value& copy);

// Who is further on the road: 1 the first, -1 the second, 0 neither. The first level decides that only one has open.
int compareLevels(const GameSave& a, const GameSave& b);

// Takes over what the other has reached and was given: gates, friends' keys, levels and their stars with the rewards
// that were missing, and all that the table of the save says. True when it took anything that the player has done.
bool takeBetterResults(GameSave& save, const GameSave& other);

// Gives pets what the other has fed them, as far as there is food. True when any ate.
bool feedPets(GameSave& save, const GameSave& other);

} // namespace ServerCopy
