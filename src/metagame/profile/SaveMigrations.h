// Brings what older versions of the game saved up to date. Saves carry their version, from 0 to 4.
#pragma once

#include "base/Value.h"

struct PetFamily;

namespace SaveMigrations {

// The copy of a whole save, as plain data: the device's or the server's.
void convertOldSave(int version, Value& save);

// Levels as the save has them, by their ids. Stars are counted from the best scores where a save has none.
void convertOldLevelSaveData(int version, Value& levels);
int countStars(std::string_view levelId, int highScore, int otherwise); // for a level that is in no table

// Pets that were saved before there were families, and the name of the one selected.
void convertOldPetSaveData(Value& pets, std::string& selected);
std::string convertOldPetId(std::string_view petId);

// Food that a family ate at older costs, as what takes it just as far at the present ones.
int convertOldFood(const PetFamily& family, int food, int version);

} // namespace SaveMigrations
