/*
 * Brings a saved record of an older format up to date by renaming its keys and ids and
 * recalculating its stars and pet food. The conversion of the whole save goes through levels
 * first, then pets, and each part decides by a version number which steps it still needs. Levels
 * go by the save's version, while food goes by a version kept with each pet. The steps build on
 * one another, since later ones read the keys that earlier ones have written.
 */
#include "metagame/profile/SaveMigrations.h"

#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"

namespace SaveMigrations {

namespace {

constexpr std::pair<std::string_view, std::string_view> LEVEL_KEYS[] = {
    {"mStatus", "S"}, {"mHighScore", "HS"}, {"mNumAttempts", "NA"}, {"mNumTimesCompleted", "NC"}, {"mPetId", "P"},
};

constexpr std::pair<std::string_view, std::string_view> PET_IDS[] = {
    {PetConfig::ID_PET_EGG_OLD, "ID_PET_0"},
    {PetConfig::ID_PET_1_OLD, "ID_PET_1_1"},
    {PetConfig::ID_PET_2_OLD, "ID_PET_2_1"},
};

// The egg and the first pet share a family, so a selected egg becomes that family too.
constexpr std::pair<std::string_view, std::string_view> FAMILIES_OF_PETS[] = {
    {PetConfig::ID_PET_EGG_OLD, PetConfig::ID_PET_FAMILY_1},
    {PetConfig::ID_PET_1_OLD, PetConfig::ID_PET_FAMILY_1},
    {PetConfig::ID_PET_2_OLD, PetConfig::ID_PET_FAMILY_2},
};

// An id that isn't in the table comes back unchanged, so ids already converted pass through.
std::string converted(std::string_view id, std::span<const std::pair<std::string_view, std::string_view>> names)
{
    for (const auto& [before, after] : names)
        if (id == before)
            return std::string(after);
    return std::string(id);
}

// The value must hold a record, as the pointer isn't checked here; a key that is absent changes
// nothing.
void remove(Value& record, std::string_view key)
{
    std::erase_if(*record.record(), [&](const auto& member) { return member.first == key; });
}

void move(Value& record, std::string_view from, std::string_view to)
{
    if (!record.has(from))
        return;
    // Taken out before the removal, which destroys the member it is read from.
    const Value value = record[from];
    remove(record, from);
    record.set(to, value);
}

// The oldest saves count the food of the first family lower than it was worth.
int correctedFirstFamilyFood(int food)
{
    // Tested from the top down: 700 goes through the sum with 120, 300 becomes 360, 215 becomes
    // 214, and 222 stays as it is.
    return food >= 644 ? KSUtils::sum(food, 120) : food >= 223 ? food + 60 : food == 215 ? 214 : food;
}

} // namespace

void convertOldSave(int version, Value& save)
{
    // Stars of old levels are to be counted again until the level table is complete, whatever was saved meanwhile.
    const int levelsVersion = save["STARS_TO_COUNT_KEY"].truth() ? std::min(version, 2) : version;
    Value levels = save["LEVELS_DATA_KEY2"];
    convertOldLevelSaveData(levelsVersion, levels);
    // With version 4 and the flag set, levelsVersion is 2, so the stars alone are counted again
    // and the flag stays set.
    save.set("STARS_TO_COUNT_KEY", levelsVersion < 3);

    Value pets = save["PETS_DATA_KEY"];
    if (version == 0) {
        std::string selected = save["PET_SELECTED_ID_KEY"].text();
        convertOldPetSaveData(pets, selected);
        save.set("PET_FAMILY_SELECTED_ID_KEY", selected);
        constexpr std::string_view OWED = "RETRO_PET_FAMILY_ID_TO_UNLOCK_KEY"; // the second gate gave no pet then
        if (save[OWED].text().empty() && save["GATE_KEY"].integer() >= 2)
            save.set(OWED, PetConfig::ID_PET_FAMILY_3);
    }
    // Comes after the pets' ids were turned into family ids, because the families are looked up by
    // these keys.
    if (pets.record())
        for (auto& [id, pet] : *pets.record())
            if (const auto family = PetConfig::getInstance().getPetFamily(id); family && pet.record()) {
                pet.set("mTotalFood",
                        convertOldFood(*family, std::max(pet["mTotalFood"].integer(), 0), pet["mVersion"].integer()));
                // Set after the food, whose conversion needs the old version; from then on the
                // food is returned unchanged until the family's version differs.
                pet.set("mVersion", family->mVersion);
            }
}

int countStars(std::string_view levelId, int highScore, int otherwise)
{
    // A level that the table lacks keeps the stars passed in. Otherwise the old score tiers count
    // where there are any, else the present ones.
    const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(levelId);
    if (!def)
        return otherwise;
    return ObjectivesDef::numStars(highScore, def->mScoreTiersOld.empty() ? def->getScoreTiers() : def->mScoreTiersOld);
}

void convertOldLevelSaveData(int version, Value& levels)
{
    if (!levels.record())
        return;
    // The steps run from oldest to newest: the pet's id is converted under its long key before the
    // renaming, and the stars need the score under its short one.
    for (auto& [levelId, level] : *levels.record()) {
        if (!level.record())
            continue;
        if (version < 1) {
            if (level.has("mPetId"))
                level.set("mPetId", convertOldPetId(level["mPetId"].text()));
            remove(level, "mPetLevel");
        }
        if (version < 2)
            for (const auto& [before, after] : LEVEL_KEYS)
                move(level, before, after);
        if (version < 3)
            level.set("ST", countStars(levelId, level["HS"].integer(), level["ST"].integer()));
    }
}

void convertOldPetSaveData(Value& pets, std::string& selected)
{
    // The egg has no record moved here, only its selection is converted.
    for (const std::string_view pet : {PetConfig::ID_PET_1_OLD, PetConfig::ID_PET_2_OLD})
        move(pets, pet, converted(pet, FAMILIES_OF_PETS));
    selected = converted(selected, FAMILIES_OF_PETS);
}

std::string convertOldPetId(std::string_view petId) { return converted(petId, PET_IDS); }

// Keeps the level and the share of progress within it, not the amount. If levels cost 10, 20 and
// 30 by the old reckoning and 10, 20 and 40 by the table, 45 food is halfway from 30 to 60 and
// becomes 30 + 40 * 15 / 30 = 50.
int convertOldFood(const PetFamily& family, int food, int version)
{
    if (version == family.mVersion)
        return food;
    if (version == 0 && family.mId == PetConfig::ID_PET_FAMILY_1)
        food = correctedFirstFamilyFood(food);

    // What the family had to eat up to the present level and up to the next one, by both tables.
    double oldReached = 0, oldNext = 0, oldCost = 0;
    int reached = 0, next = 0;
    bool grows = false; // from the level after the first of the first real pet
    for (const Ref<Pet>& pet : family.mPets)
        for (const Ref<PetLevel>& level : pet->mPetLevels) {
            // Food beyond the last step is cut to the table's total up to here.
            if (level->isMaxLevel())
                return next;
            // The old cost starts from the table's and then grows by a constant factor, each level
            // from the one before.
            oldCost = grows ? oldCost * (family.mFoodProgressionComponent - family.mBaseFoodDiff)
                            : level->mFoodNeededToLevelUp;
            grows |= pet->mId != PetConfig::ID_PET_0;
            oldReached = std::exchange(oldNext, oldNext + oldCost);
            reached = std::exchange(next, next + level->mFoodNeededToLevelUp);
            // Earlier levels have returned for less food, so food is at least oldReached and the
            // divisor is above zero. This needs food that isn't negative, which convertOldSave
            // ensures.
            if (food < oldNext)
                return reached + static_cast<int>((next - reached) * (food - oldReached) / (oldNext - oldReached));
        }
    return next;
}

} // namespace SaveMigrations
