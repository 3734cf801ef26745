/*
 * Builds the whole catalogue of pets from constant tables. init goes through the families in
 * order; each gets three stages, each stage three levels, and the first family also an egg in
 * front. Pets and levels are entered in mPets and mLevels as they are made, families in mFamilies
 * once they are filled. Numbers of families, stages and levels count from 1 in ids and parameters,
 * but from 0 in the tables.
 */
#include "metagame/pets/PetConfig.h"

#include "configs/Config.h"
#include "framework/assetSystem/Ids.h"
#include "metagame/TextIds.h"
#include "metagame/friends/InviteRewards.h"
#include "metagame/levels/ObjectivesConfig.h"

#include <algorithm>

namespace {

constexpr int NUM_STAGES = 3;
constexpr int LEVELS_PER_STAGE = 3;

using Levels = std::array<int, NUM_STAGES * LEVELS_PER_STAGE>;
using Stages = std::array<int, NUM_STAGES>;

// The balance of one family. Arrays of nine run through all its levels, so places 0 to 2 belong to
// the first stage, 3 to 5 to the second and 6 to 8 to the third.
struct Family {
    double foodProgression, baseFoodDiff;
    std::string_view unlockType;
    std::string_view minAvailLevelId;
    std::string_view boltColor;
    int firstPower;     // the board has three strengths of each, one for each stage
    Levels food;        // to pass each level
    Levels feedSetting; // which of the PET_FEED_AMOUNT settings a press gives
    Levels blocksToActivate;
    std::array<Point, NUM_STAGES> boltStart;
};

constexpr std::array<Point, NUM_STAGES> USUAL_BOLT_START = {{{54, -50}, {52, -63}, {52, -74}}};

// A row's place is its family's number less one, and must agree with LOOKS_OF_FAMILIES and
// SEQ_PET_FAMILIES. The food values follow the progression but are written out: in the first row
// 50 times 1.35 is 67.5, so 68, and times 1.35 again 91.1, so 91. Changing a progression therefore
// means changing its food by hand. The ninth value is -1, as no level follows.
constexpr Family FAMILIES[] = {
    {1.35,
     0.05,
     PetConfig::PET_UNLOCK_GATE,
     "ID_LEVEL_1",
     "TEAL",
     0,
     {50, 68, 91, 123, 166, 224, 303, 409, -1},
     {0, 0, 0, 1, 1, 1, 2, 2, 2},
     {30, 27, 25, 30, 25, 22, 30, 25, 20},
     {{{53, -46}, {51, -57}, {53, -67}}}},
    {1.53,
     0.18,
     PetConfig::PET_UNLOCK_GATE,
     "ID_LEVEL_1",
     "GREEN",
     3,
     {60, 92, 140, 215, 329, 503, 770, 1178, -1},
     {1, 1, 2, 2, 2, 2, 3, 3, 3},
     {34, 32, 30, 33, 31, 29, 32, 30, 28},
     {{{55, -52}, {53, -64}, {52, -76}}}},
    {1.6,
     0.1,
     PetConfig::PET_UNLOCK_GATE,
     "ID_LEVEL_1",
     "ORANGE",
     6,
     {80, 128, 205, 328, 524, 839, 1342, 2147, -1},
     {1, 1, 2, 3, 3, 3, 4, 4, 4},
     {30, 27, 25, 30, 25, 22, 30, 25, 20},
     {{{65, -44}, {65, -56}, {61, -60}}}},
    {1.6,
     0.1,
     PetConfig::PET_UNLOCK_GATE,
     "ID_LEVEL_1",
     "PINK",
     9,
     {100, 160, 256, 410, 655, 1049, 1678, 2684, -1},
     {2, 2, 2, 3, 3, 3, 4, 4, 4},
     {34, 32, 30, 34, 32, 30, 34, 32, 30},
     USUAL_BOLT_START},
    {1.55,
     0.1,
     PetConfig::PET_UNLOCK_GATE,
     "ID_LEVEL_1",
     "PURPLE",
     18,
     {100, 155, 240, 372, 577, 895, 1387, 2149, -1},
     {2, 2, 2, 3, 3, 4, 4, 4, 4},
     {34, 32, 30, 32, 30, 28, 32, 30, 28},
     USUAL_BOLT_START},
    {1.4,
     0,
     PetConfig::PET_UNLOCK_PREMIUM,
     "ID_LEVEL_13",
     "YELLOW",
     21,
     {175, 245, 343, 480, 672, 941, 1318, 1845, -1},
     {2, 2, 2, 3, 3, 3, 4, 4, 4},
     {34, 32, 30, 34, 32, 30, 34, 32, 30},
     USUAL_BOLT_START},
    {1.4,
     0,
     PetConfig::PET_UNLOCK_INVITE_REWARD,
     {},
     "TEAL",
     24,
     {150, 210, 294, 412, 576, 807, 1129, 1581, -1},
     {2, 2, 2, 3, 3, 3, 4, 4, 4},
     {34, 32, 30, 34, 32, 30, 34, 32, 30},
     USUAL_BOLT_START},
};

// What a family shows: one animation, description, set of icons and power title for all its
// stages, but names and power descriptions for each.
struct Looks {
    int animId;
    int descTextId;
    int iconId, iconBigId, iconBigGlowId;
    int powerTextId;
    Stages nameTextIds;
    Stages powerDescTextIds;
};

// The number is pasted into the names of the constants, so a family needs its full set of texts
// and images before it can be added here. It also gives the animation: 3 + 1 makes 4 for the first
// family.
#define LOOKS(family)                                                                                                  \
    {                                                                                                                  \
        3 + family, TextIds::MB_PET_##family##_DESC, Ids::IMG_ALWAYS_LOADED_PET_##family##_ICON_ID,                    \
            Ids::IMG_ALWAYS_LOADED_ICON_PET_##family##_ID, Ids::IMG_ALWAYS_LOADED_ICON_PET_##family##_GLOW_ID,         \
            TextIds::MB_PET_##family##_POWER,                                                                          \
            {TextIds::MB_PET_##family##_1_NAME, TextIds::MB_PET_##family##_2_NAME, TextIds::MB_PET_##family##_3_NAME}, \
        {                                                                                                              \
            TextIds::MB_PET_##family##_1_POWER_DESC, TextIds::MB_PET_##family##_2_POWER_DESC,                          \
                TextIds::MB_PET_##family##_3_POWER_DESC                                                                \
        }                                                                                                              \
    }
constexpr Looks LOOKS_OF_FAMILIES[] = {LOOKS(1), LOOKS(2), LOOKS(3), LOOKS(4), LOOKS(5), LOOKS(6), LOOKS(7)};
#undef LOOKS

constexpr double SCALES[NUM_STAGES] = {0.8, 0.9, 1};

std::string petId(int family, int stage) { return "ID_PET_" + std::to_string(family) + "_" + std::to_string(stage); }

int feedAmount(int setting)
{
    // The setting is used as an index without a check, so the tables must keep to 0 to 4. An
    // amount of 0 or less in the Config becomes 1, or a press would bring no progress.
    const int amounts[] = {Config::PET_FEED_AMOUNT_0, Config::PET_FEED_AMOUNT_1, Config::PET_FEED_AMOUNT_2,
                           Config::PET_FEED_AMOUNT_3, Config::PET_FEED_AMOUNT_4};
    return std::max(amounts[setting], 1);
}

std::string firstLevelForInvites()
{
    // An index outside the sequence is moved to its nearest end: with 40 levels, 100 becomes 39
    // and -5 becomes 0. The sequence must hold at least one level.
    const auto& levels = ObjectivesConfig::SEQUENCE_LEVELS;
    return levels[static_cast<std::size_t>(
        std::clamp(InviteRewards::MIN_LEVEL_INDEX, 0, static_cast<int>(levels.size()) - 1))];
}

} // namespace

void PetConfig::init()
{
    // Emptied first, so that init can run again. Feed amounts and the invitation level are read
    // from their settings here, and later changes to those need another run.
    mLevels.clear();
    mPets.clear();
    mFamilies.clear();
    for (int number = 1; const Family& row : FAMILIES) {
        const auto family = create<PetFamily>();
        family->mId = SEQ_PET_FAMILIES[static_cast<std::size_t>(number - 1)];
        family->mVersion = 1;
        family->mFoodProgressionComponent = row.foodProgression;
        family->mBaseFoodDiff = row.baseFoodDiff;
        family->mUnlockType = row.unlockType;
        // Only the family for invitations leaves its level empty in the table; its level comes
        // from the rewards' setting.
        family->mMinAvailLevelId =
            row.minAvailLevelId.empty() ? firstLevelForInvites() : std::string(row.minAvailLevelId);
        family->mBoltColorStr = row.boltColor;
        // The egg must go in before the stages, since it is the first pet of its family.
        if (number == 1) {
            family->mStatus = PET_FAMILY_STATUS_ACTIVE;
            family->mPets.push_back(makeEgg());
        }
        for (int stage = 1; stage <= NUM_STAGES; ++stage)
            family->mPets.push_back(makeStage(number, stage));
        // Comes after the pets are in place, as it has to choose among them.
        family->setCurPetAndLevel();
        mFamilies[family->mId] = family;
        ++number;
    }
}

bool PetConfig::isPetFamily(std::string_view id)
{
    // Looks only at the fixed list of ids, so it doesn't depend on init.
    return std::ranges::find(SEQ_PET_FAMILIES, id) != SEQ_PET_FAMILIES.end();
}

Ref<Pet> PetConfig::makeEgg()
{
    const auto level = create<PetLevel>();
    level->mId = ID_PET_0_LEVEL_1;
    // Needed food and feed amount are equal, so a single press fills the egg's only level.
    level->mFoodNeededToLevelUp = level->mFeedAmount = 15;
    level->mPowerTextId = TextIds::MB_PET_1_POWER;
    level->mPowerDescTextId = TextIds::MB_PET_1_1_POWER_DESC;
    mLevels[level->mId] = level;

    const auto egg = create<Pet>();
    egg->mId = ID_PET_0;
    // The egg shares the first family's animation and is told apart by the suffix.
    egg->mAnimId = LOOKS_OF_FAMILIES[0].animId;
    egg->mAnimSuffix = "_0";
    egg->mNameTextId = TextIds::MB_PET_1_0_NAME;
    egg->mDescTextId = TextIds::MB_PET_0_DESC;
    egg->mNextPetEvolveId = petId(1, 1);
    egg->mPetLevels = {level};
    return mPets[egg->mId] = egg;
}

Ref<Pet> PetConfig::makeStage(int family, int stage)
{
    const Looks& looks = LOOKS_OF_FAMILIES[family - 1];
    const auto index = static_cast<std::size_t>(stage - 1);
    const auto pet = create<Pet>();
    pet->mId = petId(family, stage);
    pet->mAnimId = looks.animId;
    pet->mAnimSuffix = "_" + std::to_string(stage);
    pet->mIconId = looks.iconId;
    pet->mIconBigId = looks.iconBigId;
    pet->mIconBigGlowId = looks.iconBigGlowId;
    pet->mNameTextId = looks.nameTextIds[index];
    pet->mDescTextId = looks.descTextId;
    pet->mScale = SCALES[index];
    pet->mPowerActivateCenter = FAMILIES[family - 1].boltStart[index];
    // The id is put together from the numbers, so the next stage needn't exist yet. The last stage
    // gets none.
    if (stage < NUM_STAGES)
        pet->mNextPetEvolveId = petId(family, stage + 1);
    // Levels are numbered through the family, not the stage: the second stage has 4, 5 and 6.
    for (int level = 1; level <= LEVELS_PER_STAGE; ++level)
        pet->mPetLevels.push_back(makeLevel(family, (stage - 1) * LEVELS_PER_STAGE + level));
    return mPets[pet->mId] = pet;
}

Ref<PetLevel> PetConfig::makeLevel(int family, int number)
{
    const Family& row = FAMILIES[family - 1];
    const Looks& looks = LOOKS_OF_FAMILIES[family - 1];
    const auto index = static_cast<std::size_t>(number - 1);
    // Here the stage counts from 0. Level 5 of the first family has index 4 and stage 1, so it
    // needs 166 food and 25 blocks, uses feed setting 1 and power 0 + 1, and shows the image
    // power_1_2.
    const std::size_t stage = index / LEVELS_PER_STAGE;
    const auto level = create<PetLevel>();
    level->mId = "ID_PET_" + std::to_string(family) + "_LEVEL_" + std::to_string(number);
    level->mLevel = number;
    level->mFoodNeededToLevelUp = row.food[index];
    level->mFeedAmount = feedAmount(row.feedSetting[index]);
    level->mPowerId = row.firstPower + static_cast<int>(stage);
    level->mPowerTextId = looks.powerTextId;
    level->mPowerDescTextId = looks.powerDescTextIds[stage];
    level->mPowerDescImgId = "power_" + std::to_string(family) + "_" + std::to_string(stage + 1);
    level->mBlocksToActivatePower = row.blocksToActivate[index];
    return mLevels[level->mId] = level;
}
