/*
 * Checks the catalogue of levels and gates: what is built in, how a record describes itself, and
 * how loaded documents change it. Documents go in through ObjectivesConfigManager, and the tests
 * read the resulting records back from ObjectivesConfig by their ids. Both are singletons, cleared
 * after each test so that no document reaches the next one.
 */
#include "configs/Config.h"
#include "framework/assets/Ids.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/catalogue/ObjectivesDef.h"

#include <gtest/gtest.h>

namespace {

class CatalogueTest : public testing::Test {
protected:
    void TearDown() override { Singletons::clear(); }

    static Ref<ObjectivesDef> get(std::string_view id) { return ObjectivesConfig::getInstance().getObjectives(id); }
    static void apply(Value::Record document, bool dynamic = false)
    {
        ObjectivesConfigManager::getInstance().onConfigLoaded(document, dynamic);
    }
};

using Tiers = std::vector<double>;

} // namespace

TEST_F(CatalogueTest, HasLevelsGatesAndTheReward)
{
    const auto& records = ObjectivesConfig::getInstance().mObjectivesData;
    const std::size_t numLevels = ObjectivesConfig::SEQUENCE_LEVELS.size();
    EXPECT_GE(numLevels, 220u);
    // Nine records stand beside those of the level sequence.
    EXPECT_EQ(records.size(), numLevels + 9);
    int gold = 0;
    // Counts the levels whose third star is paid in gold: 110 of the first 220, so half of them.
    for (int level = 1; level <= 220; ++level)
        gold += get(ObjectivesConfig::levelId(level))->mStarRewardTypes[2] == ObjectivesConfig::REWARD_TYPE_GOLD;
    EXPECT_EQ(gold, 110);

    EXPECT_EQ(get("ID_LEVEL_1")->getScoreTiers(), (Tiers{300, 500, 800}));
    EXPECT_EQ(get("ID_LEVEL_9")->getScoreTiers(), (Tiers{500, 1000, 1500}));
    EXPECT_EQ(get("ID_LEVEL_31")->getScoreTiers(), (Tiers{15000, 30000, 45000}));
    EXPECT_TRUE(get("ID_LEVEL_41")->mRequirementsGoal.empty());
    EXPECT_EQ(get("ID_LEVEL_4")->mStarRewardAmounts, (std::vector<int>{5, 5, 5}));
    EXPECT_EQ(get("ID_LEVEL_6")->mStarRewardAmounts, (std::vector<int>{25, 25, 1}));
    EXPECT_EQ(get("ID_GATE_8")->getGoal(ObjectivesConfig::REQ_STARS), 520);
    EXPECT_EQ(get("ID_GATE_1")->getNameText(), "0");
    // An unknown id gives null; asking for it makes no record.
    EXPECT_EQ(get("ID_LEVEL_0"), nullptr);
}

TEST_F(CatalogueTest, DescribesALevelByItsWeightiestGoal)
{
    EXPECT_EQ(get("ID_LEVEL_3")->getDescrptionText(), "Reach 1500 points in 15 moves!");
    EXPECT_EQ(get("ID_LEVEL_3")->getDescrptionText(true), "Reach 1,500 points!");
    EXPECT_EQ(get("ID_LEVEL_12")->getNameText(), "12");

    // A record of its own, outside the catalogue. Each goal added here takes over from the one
    // before: the score from the berries, then the oil from the score. The tiers don't follow,
    // they stay at one, two and three times the first goal of 1.
    ObjectivesDef def("ID_LEVEL_50");
    def.setRequirement("REQ_TRAPPED_BERRYS", 1);
    EXPECT_EQ(def.getObjectiveType(), "REQ_TRAPPED_BERRYS");
    def.setRequirement(ObjectivesConfig::REQ_SCORE, 900);
    EXPECT_EQ(def.getObjectiveType(), ObjectivesConfig::REQ_SCORE);
    def.setRequirement("REQ_OIL", 1);
    EXPECT_EQ(def.getGoalIconId(), Ids::IMG_ALWAYS_LOADED_OIL_ID);
    EXPECT_EQ(def.getScoreTiers(), (Tiers{1, 2, 3})); // made with the first goal
}

TEST_F(CatalogueTest, DocumentsWriteFieldByField)
{
    // Texts that hold numbers are read as numbers, so "22" gives 22 turns, while the goal "x" is
    // dropped. Refused fields leave the rest of the record to be written.
    apply({{"ID_LEVEL_45",
            Value::Record{{"mNumTurns", "22"},
                          {"mHighlightOils", "false"}, // a text is something, so it is true
                          {"mScoreTiers", 5000},       // refused
                          {"mTitleId", 7},             // refused
                          {"mRequirementsGoal", Value::Record{{"REQ_OIL", "1"}, {"REQ_CRABS", "2"}, {"REQ_EGGS", "x"}}},
                          {"mLevelConfigOverwrite", "{}"}}},
           {"CONFIG_VERSION", 3},
           {"ID_LEVEL_9", nullptr},
           {"ID_BONUS", Value::Record{{"mNumTurns", 9.9}}}});
    const Ref<ObjectivesDef> def = get("ID_LEVEL_45");
    EXPECT_EQ(def->mNumTurns, 22);
    EXPECT_TRUE(def->mHighlightOils);
    EXPECT_EQ(def->mRequirementsGoal, (Goals{{"REQ_CRABS", 2}, {"REQ_OIL", 1}}));
    // One, two and three times 3, which is the sum of the goals that were kept, 1 + 2.
    EXPECT_EQ(def->getScoreTiers(), (Tiers{3, 6, 9}));
    EXPECT_EQ(def->getNameText(), "45");
    EXPECT_EQ(get("CONFIG_VERSION"), nullptr);
    // The fraction is cut off, not rounded: 9.9 gives 9. The record wasn't in the game before, and
    // without goals or tiers of its own it gets 500, 1000 and 1500.
    EXPECT_EQ(get("ID_BONUS")->mNumTurns, 9);
    EXPECT_EQ(get("ID_BONUS")->getScoreTiers(), (Tiers{500, 1000, 1500}));

    // What the next one doesn't name is as the game has it, whichever came first.
    ObjectivesConfigManager::getInstance().setOwnLevels(
        Value::Record{{"ID_LEVEL_45", Value::Record{{"mNumTurns", 30}, {"mLevelConfigOverwrite", "{1}"}}},
                      {"ID_LEVEL_46", Value::Record{{"mNumTurns", 31}, {"mStarRewardAmounts", Value::List{1, 2, 3}}}}});
    // The game's own levels don't override what the last document has named; their 30 turns show
    // once a document leaves the field out.
    EXPECT_EQ(def->mNumTurns, 22);
    // Null is not the same as leaving a field out: it empties the text, while the turns, not named
    // at all, fall back to 30. The record is changed in place, so def sees it.
    apply({{"ID_LEVEL_45", Value::Record{{"mLevelConfigOverwrite", nullptr}, {"mRequirementsGoal", 4}}}});
    EXPECT_EQ(def->mNumTurns, 30);
    EXPECT_EQ(def->mLevelConfigOverwrite, "");
    EXPECT_TRUE(def->mRequirementsGoal.empty()); // a number is none
    // Came only from the earlier document, and goes when the next one doesn't name it.
    EXPECT_EQ(get("ID_BONUS"), nullptr);
    // Names nothing, so the game's own values are back in all the fields checked below.
    apply({});
    EXPECT_EQ(def->mLevelConfigOverwrite, "{1}");
    EXPECT_EQ(get("ID_LEVEL_46")->mNumTurns, 31);
    EXPECT_EQ(get("ID_LEVEL_46")->mStarRewardAmounts, (std::vector{1, 2, 3}));

    apply({{"ID_LEVEL_45", nullptr}}, true); // hides the built-in one
    // Asked for anew, as def may not be the record that is found now. There still is one, with a
    // score goal of 500.
    EXPECT_EQ(get("ID_LEVEL_45")->getGoal("REQ_SCORE"), 500);
}

TEST_F(CatalogueTest, AnythingMayBeNamedAsAGate)
{
    // The sequence is static and outlives the singletons, so the test puts it back itself. The
    // checks in between must be EXPECT, as a failed ASSERT would return before that.
    const auto gates = ObjectivesConfig::SEQ_GATES;
    ObjectivesConfig::SEQ_GATES = {"ID_GATE_2", "ID_LEVEL_3", "nothing"};
    const ObjectivesConfig& catalogue = ObjectivesConfig::getInstance();
    EXPECT_EQ(catalogue.getGate(0), get("ID_GATE_2"));
    // Outside the sequence at both ends (-1 and 3), the id of a level (1) and an id without a
    // record (2): each gives null.
    for (const int index : {-1, 1, 2, 3})
        EXPECT_EQ(catalogue.getGate(index), nullptr) << index;
    ObjectivesConfig::SEQ_GATES = gates;
}
