/*
 * Fills the catalogue from constant tables. init() walks the families, makeStage() builds each
 * stage, and makeLevel() builds the levels of that stage. Every record is found or added by its
 * id, so a second init() refills the same objects and references held elsewhere stay good.
 * Families, stages and levels are numbered from 1 in ids and arguments, but the tables are indexed
 * from 0, so each builder subtracts one first.
 */
#include "metagame/catalogue/PetConfig.h"

#include "configs/Config.h"
#include "configs/PowerTypes.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "metagame/catalogue/InviteRewards.h"
#include "metagame/catalogue/ObjectivesConfig.h"

#include <algorithm>

namespace {

// Must equal the length of PetConfig::SEQ_PET_FAMILIES, as init() indexes both with the same
// number. A table that is given fewer rows than this still compiles, with zeros in the rest.
constexpr int NUM_FAMILIES = 7;
constexpr int NUM_STAGES = 3;
constexpr int LEVELS_PER_STAGE = 3;
// Nine columns in a row: 0 to 2 belong to the first stage, 3 to 5 to the second, 6 to 8 to the
// third.
constexpr int LEVELS_PER_FAMILY = NUM_STAGES * LEVELS_PER_STAGE;

// Each row of these tables is a family.

constexpr struct {
    // Only copied into the family; the costs themselves stand in FOOD_NEEDED and are not
    // calculated from these. They have to agree: in the first row 50 * 1.35 = 67.5, which stands
    // there as 68.
    double foodProgression, baseFoodDiff;
    std::string_view unlockType;
    std::string_view minAvailLevelId; // none: where invitations begin
    std::string_view boltColor;
    // makeLevel() adds 0, 1 or 2 to it, so the three strengths of a power need consecutive numbers
    // in PowerTypes.
    int firstPower; // the board has three strengths of each, one for each stage
} FAMILIES[NUM_FAMILIES] = {
    {1.35, 0.05, PetConfig::PET_UNLOCK_GATE, "ID_LEVEL_1", "TEAL", PowerTypes::TYPE_BOMB_0},
    {1.53, 0.18, PetConfig::PET_UNLOCK_GATE, "ID_LEVEL_1", "GREEN", PowerTypes::TYPE_COLOR_REMOVE_0},
    {1.6, 0.1, PetConfig::PET_UNLOCK_GATE, "ID_LEVEL_1", "ORANGE", PowerTypes::TYPE_LINE_0},
    {1.6, 0.1, PetConfig::PET_UNLOCK_GATE, "ID_LEVEL_1", "PINK", PowerTypes::TYPE_PAINTER_0},
    {1.55, 0.1, PetConfig::PET_UNLOCK_GATE, "ID_LEVEL_1", "PURPLE", PowerTypes::TYPE_HEX_BOMB_0},
    {1.4, 0, PetConfig::PET_UNLOCK_PREMIUM, "ID_LEVEL_13", "YELLOW", PowerTypes::TYPE_CROSS_0},
    {1.4, 0, PetConfig::PET_UNLOCK_INVITE_REWARD, {}, "TEAL", PowerTypes::TYPE_VERTICAL_0},
};

// clang-format off

// Food that passes each level.
constexpr int FOOD_NEEDED[NUM_FAMILIES][LEVELS_PER_FAMILY] = {
    {  50,   68,   91,  123,  166,  224,  303,  409,   -1},
    {  60,   92,  140,  215,  329,  503,  770, 1178,   -1},
    {  80,  128,  205,  328,  524,  839, 1342, 2147,   -1},
    { 100,  160,  256,  410,  655, 1049, 1678, 2684,   -1},
    { 100,  155,  240,  372,  577,  895, 1387, 2149,   -1},
    { 175,  245,  343,  480,  672,  941, 1318, 1845,   -1},
    { 150,  210,  294,  412,  576,  807, 1129, 1581,   -1},
};

// Which of the PET_FEED_AMOUNT settings a press of the feed button gives.
constexpr int FEED_SETTINGS[NUM_FAMILIES][LEVELS_PER_FAMILY] = {
    {0, 0, 0, 1, 1, 1, 2, 2, 2},
    {1, 1, 2, 2, 2, 2, 3, 3, 3},
    {1, 1, 2, 3, 3, 3, 4, 4, 4},
    {2, 2, 2, 3, 3, 3, 4, 4, 4},
    {2, 2, 2, 3, 3, 4, 4, 4, 4},
    {2, 2, 2, 3, 3, 3, 4, 4, 4},
    {2, 2, 2, 3, 3, 3, 4, 4, 4},
};

// Berries that charge the power.
constexpr int BLOCKS_TO_ACTIVATE[NUM_FAMILIES][LEVELS_PER_FAMILY] = {
    {30, 27, 25, 30, 25, 22, 30, 25, 20},
    {34, 32, 30, 33, 31, 29, 32, 30, 28},
    {30, 27, 25, 30, 25, 22, 30, 25, 20},
    {34, 32, 30, 34, 32, 30, 34, 32, 30},
    {34, 32, 30, 32, 30, 28, 32, 30, 28},
    {34, 32, 30, 34, 32, 30, 34, 32, 30},
    {34, 32, 30, 34, 32, 30, 34, 32, 30},
};

// clang-format on

constexpr int DESCRIPTIONS[NUM_FAMILIES] = {
    TextIds::MB_PET_1_DESC, TextIds::MB_PET_2_DESC, TextIds::MB_PET_3_DESC, TextIds::MB_PET_4_DESC,
    TextIds::MB_PET_5_DESC, TextIds::MB_PET_6_DESC, TextIds::MB_PET_7_DESC,
};
// One for each family: the name of a power stays the same through all stages, while its
// description changes with them.
constexpr int POWER_NAMES[NUM_FAMILIES] = {
    TextIds::MB_PET_1_POWER, TextIds::MB_PET_2_POWER, TextIds::MB_PET_3_POWER, TextIds::MB_PET_4_POWER,
    TextIds::MB_PET_5_POWER, TextIds::MB_PET_6_POWER, TextIds::MB_PET_7_POWER,
};
constexpr int NAMES[NUM_FAMILIES][NUM_STAGES] = {
    {TextIds::MB_PET_1_1_NAME, TextIds::MB_PET_1_2_NAME, TextIds::MB_PET_1_3_NAME},
    {TextIds::MB_PET_2_1_NAME, TextIds::MB_PET_2_2_NAME, TextIds::MB_PET_2_3_NAME},
    {TextIds::MB_PET_3_1_NAME, TextIds::MB_PET_3_2_NAME, TextIds::MB_PET_3_3_NAME},
    {TextIds::MB_PET_4_1_NAME, TextIds::MB_PET_4_2_NAME, TextIds::MB_PET_4_3_NAME},
    {TextIds::MB_PET_5_1_NAME, TextIds::MB_PET_5_2_NAME, TextIds::MB_PET_5_3_NAME},
    {TextIds::MB_PET_6_1_NAME, TextIds::MB_PET_6_2_NAME, TextIds::MB_PET_6_3_NAME},
    {TextIds::MB_PET_7_1_NAME, TextIds::MB_PET_7_2_NAME, TextIds::MB_PET_7_3_NAME},
};
// Chosen by stage, so three levels in a row share a description.
constexpr int POWER_DESCRIPTIONS[NUM_FAMILIES][NUM_STAGES] = {
    {TextIds::MB_PET_1_1_POWER_DESC, TextIds::MB_PET_1_2_POWER_DESC, TextIds::MB_PET_1_3_POWER_DESC},
    {TextIds::MB_PET_2_1_POWER_DESC, TextIds::MB_PET_2_2_POWER_DESC, TextIds::MB_PET_2_3_POWER_DESC},
    {TextIds::MB_PET_3_1_POWER_DESC, TextIds::MB_PET_3_2_POWER_DESC, TextIds::MB_PET_3_3_POWER_DESC},
    {TextIds::MB_PET_4_1_POWER_DESC, TextIds::MB_PET_4_2_POWER_DESC, TextIds::MB_PET_4_3_POWER_DESC},
    {TextIds::MB_PET_5_1_POWER_DESC, TextIds::MB_PET_5_2_POWER_DESC, TextIds::MB_PET_5_3_POWER_DESC},
    {TextIds::MB_PET_6_1_POWER_DESC, TextIds::MB_PET_6_2_POWER_DESC, TextIds::MB_PET_6_3_POWER_DESC},
    {TextIds::MB_PET_7_1_POWER_DESC, TextIds::MB_PET_7_2_POWER_DESC, TextIds::MB_PET_7_3_POWER_DESC},
};

// The egg is not in here and keeps the default of Pet, which is 1.
constexpr double SCALES[NUM_STAGES] = {0.8, 0.9, 1};
// The egg and the first family share this one. The others follow in order, so the seventh family
// has 4 + 6 = 10.
constexpr int FIRST_SKELETON = 4;

// petId(1, 2) gives "ID_PET_1_2". Both the keys of mPets and the links to the next stage are made
// here, so that they match.
std::string petId(int family, int stage) { return "ID_PET_" + std::to_string(family) + "_" + std::to_string(stage); }

// "PET_1_ICON" becomes "IMG_ALWAYS_LOADED_PET_1_ICON_ID". There is no fallback, so each family
// needs its pictures under exactly these names.
int pictureId(const std::string& name) { return Ids::find("IMG_ALWAYS_LOADED_" + name + "_ID").value(); }

// The setting is an index from 0 to 4, as FEED_SETTINGS has it; it is not checked.
int feedAmount(int setting)
{
    // Read anew on each call, so that another init() takes up changed settings.
    const int amounts[] = {Config::PET_FEED_AMOUNT_0, Config::PET_FEED_AMOUNT_1, Config::PET_FEED_AMOUNT_2,
                           Config::PET_FEED_AMOUNT_3, Config::PET_FEED_AMOUNT_4};
    // A setting of 0 or less would let the player press the button without the pet ever growing.
    return std::max(amounts[setting], 1);
}

// An index outside the list is moved to its nearest end: below 0 gives the first level, too high
// gives the last. The list must not be empty, or the upper bound would be -1.
std::string firstLevelForInvites()
{
    const auto& levels = ObjectivesConfig::SEQUENCE_LEVELS;
    return levels[static_cast<std::size_t>(
        std::clamp(InviteRewards::MIN_LEVEL_INDEX, 0, static_cast<int>(levels.size()) - 1))];
}

} // namespace

// Safe to repeat only because lists are emptied before they are filled; plain fields are simply
// written over.
void PetConfig::init()
{
    for (int number = 1; number <= NUM_FAMILIES; ++number) {
        const auto& row = FAMILIES[number - 1];
        const auto family = findOrAdd(mFamilies, std::string(SEQ_PET_FAMILIES[static_cast<std::size_t>(number - 1)]));
        family->mVersion = 1;
        family->mFoodProgressionComponent = row.foodProgression;
        family->mBaseFoodDiff = row.baseFoodDiff;
        family->mUnlockType = row.unlockType;
        // An empty id in the table is a marker and must not reach the family, since isUnlockable()
        // looks up the index of what stands here.
        family->mMinAvailLevelId =
            row.minAvailLevelId.empty() ? firstLevelForInvites() : std::string(row.minAvailLevelId);
        family->mBoltColorStr = row.boltColor;
        // The family may be left from an earlier init(); without this its stages would stand in
        // the list twice.
        family->mPets.clear();
        // Only the first family is active for a new player; the others keep the locked status that
        // PetFamily starts with. The egg goes in before the stages because getCurPetAndLevel()
        // spends food in the order of this list.
        if (number == 1) {
            family->mStatus = PET_FAMILY_STATUS_ACTIVE;
            family->mPets.push_back(makeEgg());
        }
        for (int stage = 1; stage <= NUM_STAGES; ++stage)
            family->mPets.push_back(makeStage(number, stage));
    }
}

// Compares the whole id, so an empty one or that of a single pet is no family.
bool PetConfig::isPetFamily(std::string_view id)
{
    return std::ranges::find(SEQ_PET_FAMILIES, id) != SEQ_PET_FAMILIES.end();
}

Ref<Pet> PetConfig::makeEgg()
{
    const auto level = findOrAdd(mLevels, std::string(ID_PET_0_LEVEL_1));
    // Cost and gift are equal, so one press hatches the egg: 15 eaten is no longer less than 15,
    // and the first stage begins with 0.
    level->mFoodNeededToLevelUp = level->mFeedAmount = 15;
    // The texts are those of the first stage to come. The egg itself lends no power: mPowerId and
    // mBlocksToActivatePower stay at -1, and mLevel at 0.
    level->mPowerTextId = TextIds::MB_PET_1_POWER;
    level->mPowerDescTextId = TextIds::MB_PET_1_1_POWER_DESC;

    const auto egg = findOrAdd(mPets, std::string(ID_PET_0));
    egg->mAnimId = FIRST_SKELETON;
    egg->mAnimSuffix = "_0";
    egg->mNameTextId = TextIds::MB_PET_1_0_NAME;
    egg->mDescTextId = TextIds::MB_PET_0_DESC;
    // The egg is no stage of the tables, so its link to the first one is set by hand.
    egg->mNextPetEvolveId = petId(1, 1);
    egg->mPetLevels = {level};
    return egg;
}

// Takes a family from 1 to 7 and a stage from 1 to 3; both go into the tables unchecked.
Ref<Pet> PetConfig::makeStage(int family, int stage)
{
    const int row = family - 1;
    const std::string icon = "PET_" + std::to_string(family);
    const auto pet = findOrAdd(mPets, petId(family, stage));
    pet->mAnimId = FIRST_SKELETON + row;
    pet->mAnimSuffix = "_" + std::to_string(stage);
    // The names hold the family but not the stage, so all three stages show the same icons.
    pet->mIconId = pictureId(icon + "_ICON");
    pet->mIconBigId = pictureId("ICON_" + icon);
    pet->mIconBigGlowId = pictureId("ICON_" + icon + "_GLOW");
    pet->mNameTextId = NAMES[row][stage - 1];
    pet->mDescTextId = DESCRIPTIONS[row];
    pet->mScale = SCALES[stage - 1];
    // The last stage is left alone, and its link stays empty as Pet has it.
    if (stage < NUM_STAGES)
        pet->mNextPetEvolveId = petId(family, stage + 1);
    pet->mPetLevels.clear();
    // Levels are counted through the whole family: the first level of stage 2 is (2 - 1) * 3 + 1 =
    // 4.
    for (int level = 1; level <= LEVELS_PER_STAGE; ++level)
        pet->mPetLevels.push_back(makeLevel(family, (stage - 1) * LEVELS_PER_STAGE + level));
    return pet;
}

Ref<PetLevel> PetConfig::makeLevel(int family, int number)
{
    // The stage counts from 0 here, unlike in makeStage(): level 7 has column 6, and 6 / 3 gives
    // stage 2, the third.
    const int row = family - 1, column = number - 1, stage = column / LEVELS_PER_STAGE;
    const auto level = findOrAdd(mLevels, "ID_PET_" + std::to_string(family) + "_LEVEL_" + std::to_string(number));
    level->mLevel = number;
    // The ninth column holds -1, which is what isMaxLevel() asks for. Any other value there would
    // let food run past the end of the family.
    level->mFoodNeededToLevelUp = FOOD_NEEDED[row][column];
    level->mFeedAmount = feedAmount(FEED_SETTINGS[row][column]);
    // Levels 1 to 3 get the first strength, 4 to 6 the second and 7 to 9 the third.
    level->mPowerId = FAMILIES[row].firstPower + stage;
    level->mPowerTextId = POWER_NAMES[row];
    level->mPowerDescTextId = POWER_DESCRIPTIONS[row][stage];
    // Names count stages from 1 again: level 7 of family 1 has "power_1_3".
    level->mPowerDescImgId = "power_" + std::to_string(family) + "_" + std::to_string(stage + 1);
    level->mBlocksToActivatePower = BLOCKS_TO_ACTIVATE[row][column];
    return level;
}
