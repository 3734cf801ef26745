#include "Output.h"

#include "base/Json.h"
#include "metagame/catalogue/ObjectivesConfig.h"

namespace {

using Goal = BoardGame::Goal;

std::string_view requirement(Goal goal)
{
    switch (goal) {
    case Goal::Oil:
        return ObjectivesConfig::REQ_OIL;
    case Goal::Crabs:
        return ObjectivesConfig::REQ_CRABS;
    case Goal::Destructable:
        return ObjectivesConfig::REQ_DESTRUCTABLE;
    case Goal::TrappedBerrys:
        return ObjectivesConfig::REQ_TRAPPED_BERRYS;
    case Goal::Eggs:
        return ObjectivesConfig::REQ_EGGS;
    default:
        return ObjectivesConfig::REQ_SCORE;
    }
}

// Those of the other goals belong to their levels.
std::string_view introduction(Goal goal)
{
    return goal == Goal::Destructable ? "ID_CORE_BLOCKER_INTRO"
        : goal == Goal::TrappedBerrys ? "ID_CORE_FREE_TRAPPED_BERRY"
                                      : "";
}

Value entry(const LevelPlan& level, const Trial& trial, bool isFirstOfItsGoal)
{
    Value::Record fields;
    if (trial.turns != BoardGame::NO_LIMIT)
        fields.emplace_back("mNumTurns", std::to_string(trial.turns));
    const int goal = level.goal == Goal::Score ? trial.points : 1; // 1: nothing left
    fields.emplace_back("mRequirementsGoal",
                        Value::Record{{std::string(requirement(level.goal)), std::to_string(goal)}});
    fields.emplace_back("mScoreTiers", Value::List(trial.tiers.begin(), trial.tiers.end()));
    if (level.numEggs > 0) {
        fields.emplace_back("mEggsTotal", level.eggsTotal());
        fields.emplace_back("mEggsMaxOnBoard", level.eggsAtOnce);
    }
    if (isFirstOfItsGoal) // nobody knows yet how they go
        if (const std::string_view callout = introduction(level.goal); !callout.empty())
            fields.emplace_back("mCallouts", Value::List{callout});
    fields.emplace_back("mLevelConfigOverwrite", writeJson(level.layout()) + "\n");
    return fields;
}

} // namespace

std::string levelTable(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials)
{
    std::string text = "{\n";
    for (std::size_t i = 0; i < road.size(); ++i) {
        const bool isFirstOfItsGoal = &road[i] == &*std::ranges::find(road, road[i].goal, &LevelPlan::goal);
        text += "\"" + ObjectivesConfig::levelId(road[i].number)
            + "\": " + writeJson(entry(road[i], trials[i], isFirstOfItsGoal)) + (i + 1 < road.size() ? ",\n" : "\n");
    }
    return text + "}\n";
}
