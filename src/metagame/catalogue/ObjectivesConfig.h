// The catalogue of everything that is played or paid out between levels: all levels in their order, the gates between
// groups of them, and a reward for players of an older version. Its rows are a skeleton; documents write goals, turns
// and layouts onto the same records later.
#pragma once

#include "base/Field.h"
#include "base/Singleton.h"

#include <map>
#include <span>

class ObjectivesDef;

class ObjectivesConfig : public Object, public Singleton<ObjectivesConfig> {
public:
    void init() override;

    // None for an id that nobody knows. A record that a document made comes before the built-in one.
    Ref<ObjectivesDef> getObjectives(std::string_view id) const;
    bool exists(std::string_view id) const { return mObjectivesData.contains(id); } // built in

    // The place in the order of play, from 0; -1 for what is no level.
    static int getLevelIndex(std::string_view levelId);
    static std::string levelId(int number) { return "ID_LEVEL_" + std::to_string(number); } // from 1
    // The gate at a place of SEQ_GATES; none behind the last, and for an id that is no gate.
    Ref<ObjectivesDef> getGate(int index) const;

    std::map<std::string, Ref<ObjectivesDef>, std::less<>> mObjectivesData;

    static const std::vector<std::string> SEQUENCE_LEVELS;
    static inline std::vector<std::string> SEQ_GATES = {"ID_GATE_1", "ID_GATE_2", "ID_GATE_3", "ID_GATE_4",
                                                        "ID_GATE_5", "ID_GATE_6", "ID_GATE_7", "ID_GATE_8"};
    static constexpr std::string_view ID_GATE_NO_MORE_AVAILABLE = "ID_GATE_NO_MORE_AVAILABLE";
    static constexpr std::string_view ID_UPDATE_REWARD_1 = "ID_UPDATE_REWARD_1";

    // What stands in a record's field that is not set.
    static constexpr int UNDEFINED_INT = -123456789;
    static constexpr std::string_view UNDEFINED_STRING = "UNDEFINED";
    static constexpr int UNDEFINED_STRING_ID = -1;

    // The goals that are asked for by name. GoalKind has those that clear the board of something; they ask for 1:
    // nothing left.
    static constexpr std::string_view REQ_SCORE = "REQ_SCORE";
    static constexpr std::string_view REQ_MATCHES = "REQ_MATCHES";
    static constexpr std::string_view REQ_NO_MISSES = "REQ_NO_MISSES"; // no invalid match
    static constexpr std::string_view REQ_STARS = "REQ_STARS";         // of gates: stars of all levels together

    // What a star or a gate pays.
    static constexpr int NUM_SCORE_TIERS = 3;
    static constexpr std::string_view REWARD_TYPE_NONE = "REWARD_TYPE_NONE";
    static constexpr std::string_view REWARD_TYPE_FOOD = "REWARD_TYPE_FOOD";
    static constexpr std::string_view REWARD_TYPE_GOLD = "REWARD_TYPE_GOLD";
    static constexpr std::string_view REWARD_TYPE_FOOD_AND_UNLOCK_FIRST_PET = "REWARD_TYPE_FOOD_AND_UNLOCK_FIRST_PET";
    static constexpr std::string_view REWARD_TYPE_FOOD_AND_LEVEL_UP_FIRST_PET =
        "REWARD_TYPE_FOOD_AND_LEVEL_UP_FIRST_PET";
    // What documents say here holds for records that are made afterwards. The built-in ones keep theirs.
    static inline int REWARD_AMOUNT_FOOD_TUTORIAL = 5;
    static inline int REWARD_AMOUNT_FOOD_1 = 25;
    static inline int REWARD_AMOUNT_GOLD_1 = 1;

    HAS_FIELDS(ObjectivesConfig)

private:
    void initLevels();
    void initGates();
    void initRewards();
    ObjectivesDef& add(std::string id, int titleId = UNDEFINED_STRING_ID, int descriptionId = UNDEFINED_STRING_ID);
    ObjectivesDef& level(int number) const;
};
