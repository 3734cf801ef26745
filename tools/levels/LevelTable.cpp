/*
 * Joins each planned level with the limits that its trial settled on and writes them as JSON.
 * levelTable walks the road and keys each entry by its level id, while entry collects the fields.
 * Eggs and layout come from the plan, turns, points and tiers from the trial, because the plan may
 * have left those open.
 */
#include "Output.h"

#include "base/Json.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/catalogue/ObjectivesConfig.h"

namespace {

Value entry(const LevelPlan& level, const Trial& trial, bool isFirstOfItsGoal)
{
    Value::Record fields;
    // A level without a limit has no such field at all.
    if (trial.turns != BoardGame::NO_LIMIT)
        fields.emplace_back("mNumTurns", std::to_string(trial.turns));
    const int goal = level.goal == Goal::Score ? trial.points : 1; // 1: nothing left
    fields.emplace_back("mRequirementsGoal",
                        Value::Record{{std::string(GoalKind::of(level.goal).requirement), std::to_string(goal)}});
    fields.emplace_back("mScoreTiers", Value::List(trial.tiers.begin(), trial.tiers.end()));
    if (level.numEggs > 0) {
        fields.emplace_back("mEggsTotal", level.eggsTotal());
        fields.emplace_back("mEggsMaxOnBoard", level.eggsAtOnce);
    }
    if (isFirstOfItsGoal) // nobody knows yet how they go
        if (const std::string_view callout = GoalKind::of(level.goal).callout; !callout.empty())
            fields.emplace_back("mCallouts", Value::List{callout});
    fields.emplace_back("mLevelConfigOverwrite", writeJson(level.layout()) + "\n");
    return fields;
}

} // namespace

std::string levelTable(const std::vector<LevelPlan>& road, const std::vector<Trial>& trials)
{
    std::string text = "{\n";
    for (std::size_t i = 0; i < road.size(); ++i) {
        // find stops at the first level with this goal, so the addresses agree for that one alone.
        // Goals A, A, B give true, false, true.
        const bool isFirstOfItsGoal = &road[i] == &*std::ranges::find(road, road[i].goal, &LevelPlan::goal);
        // JSON allows no comma behind the last entry.
        text += "\"" + ObjectivesConfig::levelId(road[i].number)
            + "\": " + writeJson(entry(road[i], trials[i], isFirstOfItsGoal)) + (i + 1 < road.size() ? ",\n" : "\n");
    }
    return text + "}\n";
}
