/*
 * Builds the records of levels, gates and an update reward from constant tables and hands them out
 * by id. init() runs three builders, which put records into mObjectivesData through add() and then
 * lay table rows over the defaults that the ObjectivesDef constructor sets. The number of levels
 * comes from the map table, and the open-ended rows follow it. Built-in records can be found once
 * init() has run; getObjectives() asks the records of ObjectivesConfigManager first, while level()
 * sees the built-in map alone.
 */
#include "metagame/catalogue/ObjectivesConfig.h"

#include "configs/CalloutConstants.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/catalogue/ObjectivesDef.h"

#include <algorithm>
#include <array>

FIELDS(ObjectivesConfig, Object, FIELD(SEQ_GATES), FIELD(REWARD_AMOUNT_FOOD_TUTORIAL, Within{0, 10'000}),
       FIELD(REWARD_AMOUNT_FOOD_1, Within{0, 10'000}), FIELD(REWARD_AMOUNT_GOLD_1, Within{0, 10'000}))

namespace {

using Catalogue = ObjectivesConfig;
using Texts = std::vector<std::string>;
using Callouts = CalloutConstants;

// The include expands to one BUTTON per place on the map, of which just the id is kept here.
constexpr std::string_view PLACES_ON_MAP[] = {
#define BUTTON(id, x, y, tile) id,
#include "MapTable.inc"
#undef BUTTON
};
// Levels are counted, their numbers are not read. The ids are then generated as 1 to NUM_LEVELS,
// so the map table has to number its levels without gaps.
constexpr auto NUM_LEVELS = static_cast<int>(
    std::ranges::count_if(PLACES_ON_MAP, [](std::string_view id) { return id.starts_with("ID_LEVEL_"); }));
constexpr int NONE = Catalogue::UNDEFINED_INT;

// A run of levels, by their numbers.
struct Levels {
    int first, last, step = 1;
    // The step counts from first: {6, 14, 2} has 6, 8, 10, 12 and 14, but not 7, since (7 - 6) % 2
    // is 1. The lower bound is tested before the remainder, which is therefore never taken of a
    // negative number.
    bool has(int number) const { return number >= first && number <= last && (number - first) % step == 0; }
};

// The third star pays gold here, food elsewhere.
constexpr Levels GOLD_LEVELS[] = {{6, 14, 2},  {17, 23, 3},   {27, 33, 3},   {35, 35},
                                  {36, 99, 3}, {102, 130, 4}, {132, 160, 4}, {161, NUM_LEVELS}};

// Levels outside these rows, 1 to 12 and 49 to 100, keep the background that the ObjectivesDef
// constructor sets.
constexpr struct {
    Levels levels;
    int imgId;
} BACKGROUNDS[] = {
    {{13, 48}, Ids::IMG_CORE_BG2_BOARD_BG2_ID},
    {{101, 160}, Ids::IMG_CORE_BG3_BOARD_BG3_ID},
    {{161, NUM_LEVELS}, Ids::IMG_CORE_BG4_BOARD_BG4_ID},
};

// Begins right behind the group of the last gate, 161 to 190. That gate carries the same 1 in
// GATES, so it and the levels behind it are held back together.
constexpr Levels EXTRA_LEVELS = {191, NUM_LEVELS};

// Level 5 and the levels above 40 have no row. They start without any goal, and getScoreTiers()
// gives them zeros until a document writes goals.
constexpr struct {
    Levels levels;
    Goal goal;
    int value;
    int turns;
    // Level 7 leaves them empty and gets 500, 1000 and 1500 from its goal of 500. Rows that ask
    // for 1 need tiers of their own, or the stars would cost 1, 2 and 3 points.
    std::array<double, 3> tiers; // made of the goal where the first is 0
} GOALS[] = {
    {{1, 1}, Goal::Score, 800, NONE, {300, 500, 800}},
    {{2, 2}, Goal::Score, 1000, 15, {500, 750, 1000}},
    {{3, 3}, Goal::Score, 1500, 15, {900, 1200, 1500}},
    {{4, 4}, Goal::Oil, 1, 17, {500, 1500, 2000}},
    {{6, 6}, Goal::Score, 1000, 15, {2000, 2800, 3500}},
    {{7, 7}, Goal::Score, 500, NONE, {}},
    {{8, 8}, Goal::Crabs, 1, 20, {1000, 1500, 2000}},
    {{9, 30}, Goal::Score, 500, NONE, {}},
    {{31, 39}, Goal::Score, 15000, NONE, {}},
    {{40, 40}, Goal::TrappedBerrys, 1, 15, {1000, 1500, 2000}},
};

constexpr struct {
    int level;
    // -1 equals UNDEFINED_STRING_ID: level 8 has a description of its own, but getNameText() shows
    // its number as the title.
    int titleId;
    int descriptionId;
} TEXTS[] = {
    {1, TextIds::MB_LEVEL1_TITLE, TextIds::MB_LEVEL1_DESC}, {2, TextIds::MB_LEVEL2_TITLE, TextIds::MB_LEVEL2_DESC},
    {3, TextIds::MB_LEVEL3_TITLE, TextIds::MB_LEVEL3_DESC}, {4, TextIds::MB_LEVEL4_TITLE, TextIds::MB_LEVEL4_DESC},
    {6, TextIds::MB_LEVEL6_TITLE, TextIds::MB_LEVEL6_DESC}, {8, -1, TextIds::MB_LEVEL8_DESC},
};

// Each level named here must exist, because initLevels() fetches it with level(), which throws for
// an unknown number.
const struct {
    int level;
    std::vector<std::string_view> callouts;
} CALLOUTS[] = {
    {1,
     {Callouts::ID_CORE_WELCOME, Callouts::ID_CORE_FIRST_MATCH_PRE, Callouts::ID_CORE_FIRST_MATCH_POST,
      Callouts::ID_CORE_SECOND_MATCH_POST, Callouts::ID_CORE_EGG_INTRO}},
    {2, {Callouts::ID_CORE_MOVE_LIMIT, Callouts::ID_CORE_EGG_INTRO}},
    {3, {Callouts::ID_CORE_PET_INTRO, Callouts::ID_CORE_PET_POWER_READY_AUTO, Callouts::ID_CORE_PET_POWER_USED}},
    {4, {Callouts::ID_CORE_OIL_MATCH, Callouts::ID_CORE_OIL_GOAL, Callouts::ID_CORE_REMIND_OBJECTIVE_OIL}},
    {5,
     {Callouts::ID_CORE_PET_POWER_OIL_INTRO, Callouts::ID_CORE_PET_POWER_OIL_OUTRO,
      Callouts::ID_CORE_REMIND_OBJECTIVE_OIL}},
    {8, {Callouts::ID_CORE_CLAW_INTRO, Callouts::ID_CORE_CLAW_INTRO_GOAL, Callouts::ID_CORE_REMIND_OBJECTIVE_RUVIV}},
    {13, {Callouts::ID_CORE_VUZOV_TARGET_BLOCK_POWER}},
    {26, {Callouts::ID_CORE_FELINE_TARGET_BLOCK_POWER}},
    {75, {Callouts::ID_CORE_LEVEL_EGG_TYPE}},
};

// The groups join without gaps, and the ids are the ones that SEQ_GATES lists for getGate().
constexpr struct {
    std::string_view id;
    int firstLevel, lastLevel;
    // Stars add up over all groups so far: gate 1 asks for 32 of the 36 that twelve levels can
    // give, gate 2 for 70 of 75. A value above three times lastLevel could not be reached with the
    // levels before the gate.
    int stars;
    std::string_view reward;
    // Stays 0 where the reward is a family of pets.
    int amount;
    int extraLevelsConfig;
} GATES[] = {
    {"ID_GATE_1", 1, 12, 32, "ID_PET_FAMILY_2", 0, 0},
    {"ID_GATE_2", 13, 25, 70, "ID_PET_FAMILY_3", 0, 0},
    {"ID_GATE_3", 26, 40, 112, "ID_PET_FAMILY_4", 0, 0},
    {"ID_GATE_4", 41, 65, 175, "ID_PET_FAMILY_5", 0, 0},
    {"ID_GATE_5", 66, 100, 265, Catalogue::REWARD_TYPE_FOOD, 250, 0},
    {"ID_GATE_6", 101, 130, 350, Catalogue::REWARD_TYPE_FOOD, 250, 0},
    {"ID_GATE_7", 131, 160, 435, Catalogue::REWARD_TYPE_FOOD, 250, 0},
    {"ID_GATE_8", 161, 190, 520, Catalogue::REWARD_TYPE_FOOD, 250, 1},
};

void setStarRewards(ObjectivesDef& def, int number)
{
    // With the default amounts the stars of level 4 pay 5 food each and those of level 5 pay 25.
    const int food = number <= 4 ? Catalogue::REWARD_AMOUNT_FOOD_TUTORIAL : Catalogue::REWARD_AMOUNT_FOOD_1;
    def.mStarRewardAmounts = {food, food, food};
    if (number == 1) {
        // Types and amounts are both cleared, so the two lists agree that level 1 pays nothing.
        def.mStarRewardTypes.assign(Catalogue::NUM_SCORE_TIERS, std::string(Catalogue::REWARD_TYPE_NONE));
        def.mStarRewardAmounts = {0, 0, 0};
    } else if (number == 2)
        def.mStarRewardTypes[0] = Catalogue::REWARD_TYPE_FOOD_AND_UNLOCK_FIRST_PET;
    else if (number == 3)
        def.mStarRewardTypes[0] = Catalogue::REWARD_TYPE_FOOD_AND_LEVEL_UP_FIRST_PET;
    else if (std::ranges::any_of(GOLD_LEVELS, [&](const Levels& levels) { return levels.has(number); })) {
        // The first two stars keep their food; type and amount of the third have to change
        // together, or it would pay gold in the amount meant for food.
        def.mStarRewardTypes[2] = Catalogue::REWARD_TYPE_GOLD;
        def.mStarRewardAmounts[2] = Catalogue::REWARD_AMOUNT_GOLD_1;
    }
}

} // namespace

// Index and number differ by one: ID_LEVEL_1 stands at 0. The list is filled during static
// initialization, so an initializer in another source file may still find it empty.
const std::vector<std::string> ObjectivesConfig::SEQUENCE_LEVELS = [] {
    Texts ids;
    for (int number = 1; number <= NUM_LEVELS; ++number)
        ids.push_back(levelId(number));
    return ids;
}();

void ObjectivesConfig::init()
{
    initLevels();
    initGates();
    initRewards();
}

Ref<ObjectivesDef> ObjectivesConfig::getObjectives(std::string_view id) const
{
    // Both maps compare with std::less<>, so find() takes the string_view without building a
    // string.
    const auto& madeByDocuments = ObjectivesConfigManager::getInstance().getObjectiveDefs();
    if (const auto found = madeByDocuments.find(id); found != madeByDocuments.end())
        return found->second;
    const auto found = mObjectivesData.find(id);
    return found == mObjectivesData.end() ? nullptr : found->second;
}

int ObjectivesConfig::getLevelIndex(std::string_view levelId)
{
    const auto found = std::ranges::find(SEQUENCE_LEVELS, levelId);
    // "ID_LEVEL_13" gives 12. Gates and unknown ids give -1, which getNameText() turns into 0.
    return found == SEQUENCE_LEVELS.end() ? -1 : static_cast<int>(found - SEQUENCE_LEVELS.begin());
}

Ref<ObjectivesDef> ObjectivesConfig::getGate(int index) const
{
    // Checked before the cast to size_t, which would turn a negative index into a huge one.
    if (index < 0 || index >= static_cast<int>(SEQ_GATES.size()))
        return nullptr;
    const Ref<ObjectivesDef> gate = getObjectives(SEQ_GATES[static_cast<std::size_t>(index)]);
    // SEQ_GATES is a field that documents can write, so an id in it may be unknown or name a
    // level. A gate is recognised by its mGateLevel, which initGates() sets and other built-in
    // records leave undefined.
    return gate && gate->mGateLevel != UNDEFINED_STRING ? gate : nullptr;
}

ObjectivesDef& ObjectivesConfig::add(std::string id, int titleId, int descriptionId)
{
    // The id is passed without a move, because the next line still needs it as the key.
    const auto def = create<ObjectivesDef>(id, titleId, descriptionId);
    // An id that is already there gets the new record in place of its old one.
    mObjectivesData[std::move(id)] = def;
    return *def;
}

// Throws std::out_of_range for a number without a record, so it can be used only after the loop in
// initLevels() has added the levels.
ObjectivesDef& ObjectivesConfig::level(int number) const { return *mObjectivesData.at(levelId(number)); }

void ObjectivesConfig::initLevels()
{
    for (int number = 1; number <= NUM_LEVELS; ++number) {
        const auto text = std::ranges::find(TEXTS, number, [](const auto& row) { return row.level; });
        ObjectivesDef& def =
            text == std::end(TEXTS) ? add(levelId(number)) : add(levelId(number), text->titleId, text->descriptionId);
        setStarRewards(def, number);
        for (const auto& row : BACKGROUNDS)
            if (row.levels.has(number))
                def.mImgBg = row.imgId;
        for (const auto& row : GOALS)
            if (row.levels.has(number)) {
                // This already makes tiers from the goal; a row with tiers of its own replaces
                // them below, so the order matters.
                def.setRequirement(GoalKind::of(row.goal).requirement, row.value);
                def.mNumTurns = row.turns;
                if (row.tiers[0] > 0)
                    def.setScoreTiers({row.tiers.begin(), row.tiers.end()});
            }
        def.mExtraLevelsConfig = EXTRA_LEVELS.has(number) ? 1 : 0;
    }
    // Runs after the loop, since level() needs the records to exist.
    for (const auto& row : CALLOUTS)
        level(row.level).mCallouts.assign(row.callouts.begin(), row.callouts.end());

    // These values are separate from GOALS. Whoever changes the goal of level 2, or the goal or
    // turns of level 3, must change them here too, or the description names the old ones.
    level(2).setTextFormats(Value::List{1000});
    level(3).setTextFormats(Value::List{1500, 15});
    level(6).setTextFormats(Value::List{3750, 15});

    for (const int number : {1, 2})
        level(number).mHintEnabled = true;
    for (const int number : {1, 2, 3})
        level(number).mShowRetryButtonInPostGameScreen = false;
    for (const int number : {1, 2, 3, 5})
        level(number).mCanDeactivatePetPowerOnFirstAttempt = false;
    // The two levels whose first star unlocks or levels up the first pet in setStarRewards().
    for (const int number : {2, 3})
        level(number).mRewardTutorialPopup = true;
    level(1).mSeed = 671; // its tutorial points at the groups of this board
    level(1).mTutorialCongrats = true;
    level(1).mShowObjectivesBanner = false;
    level(1).mShowInGamePetSelect = false;
    // Goes with the pet power callouts of level 5 and with the ban on deactivating the power
    // there.
    level(5).mForceChargePetPower = true;
}

void ObjectivesConfig::initGates()
{
    for (const auto& row : GATES) {
        ObjectivesDef& gate = add(std::string(row.id));
        // Also leaves score tiers in the record, 32, 64 and 96 for gate 1, because
        // setRequirement() makes them from whatever goal it gets.
        gate.setRequirement(REQ_STARS, row.stars);
        gate.mGateReward = row.reward;
        gate.mGateRewardAmount = row.amount;
        gate.mGateLevelStart = levelId(row.firstLevel);
        gate.mGateLevel = levelId(row.lastLevel);
        gate.mExtraLevelsConfig = row.extraLevelsConfig;
    }
}

void ObjectivesConfig::initRewards()
{
    // Has neither a goal nor a mGateLevel, so getGate() would not take it for a gate.
    ObjectivesDef& reward = add(std::string(ID_UPDATE_REWARD_1));
    reward.mGateReward = REWARD_TYPE_FOOD;
    reward.mGateRewardAmount = 500;
    reward.mRewardMinProfileVersion = 4;
}
