/*
 * Keeps two maps with the same keys, what each goal asks for and how far the game has come, and a
 * status that turns to achieved once all are met. Progress comes in through
 * setRequirementCurrent(), which checks the goals after each change; adding or changing a goal
 * checks nothing.
 */
#include "metagame/progression/ObjectiveProfileObject.h"

#include "base/Log.h"
#include "configs/Config.h"

#include <algorithm>

void ObjectiveProfileObject::addRequirementGoal(std::string_view key, double goal, double current)
{
    mRequirementsGoal[std::string(key)] = goal;
    mRequirementsCurrent[std::string(key)] = current;
}

void ObjectiveProfileObject::setRequirementGoal(std::string_view key, double goal)
{
    // An unknown key is not added, since it would have a goal but no progress.
    if (const auto found = mRequirementsGoal.find(key); found != mRequirementsGoal.end())
        found->second = goal;
}

void ObjectiveProfileObject::removeRequirementGoal(std::string_view key)
{
    mRequirementsGoal.erase(std::string(key));
    mRequirementsCurrent.erase(std::string(key));
}

double ObjectiveProfileObject::getRequirementGoal(std::string_view key) const
{
    const auto found = mRequirementsGoal.find(key);
    return found == mRequirementsGoal.end() ? ObjectivesConfig::UNDEFINED_INT : found->second;
}

void ObjectiveProfileObject::setRequirementCurrent(std::string_view key, double value, bool increment)
{
    const auto found = mRequirementsCurrent.find(key);
    if (found == mRequirementsCurrent.end())
        return;
    // With 3 so far and a value of 2, this gives 5 when incrementing and 2 otherwise.
    found->second = increment ? found->second + value : value;
    checkIsAchieved();
}

void ObjectiveProfileObject::resetRequirementsCurrent()
{
    // The status stays, so an objective that was achieved remains so.
    for (auto& [key, current] : mRequirementsCurrent)
        current = 0;
}

bool ObjectiveProfileObject::checkIsAchieved(bool ignoreStatus)
{
    // After the first success this returns false although the goals are still met, unless the
    // status is ignored.
    if (mStatus != ACTIVE_NOT_ACHIEVED && !ignoreStatus)
        return false;
    // Without any goals the loop finds nothing missing, and the objective counts as achieved.
    for (const auto& [key, goal] : mRequirementsGoal)
        if (mRequirementsCurrent[key] < goal)
            return false;
    mStatus = ACTIVE_ACHIEVED_NOT_AWARDED;
    if (Config::DEBUG_OBJECTIVES)
        trace("OBJECTIVES:", "every goal is met of", mId);
    return true;
}

Value ObjectiveProfileObject::toJSON() const
{
    return Value::Record{{"id", mId},
                         {"status", mStatus},
                         {"requirementsCurrent", toValue(mRequirementsCurrent)},
                         {"requirementsGoal", toValue(mRequirementsGoal)}};
}

void ObjectiveProfileObject::fromObj(const Value& obj)
{
    mId = obj["id"].text();
    // Taken as stored, not worked out again from the goals.
    mStatus = obj["status"].integer();
    fromValue(obj["requirementsCurrent"], mRequirementsCurrent, Convert::Lenient);
    fromValue(obj["requirementsGoal"], mRequirementsGoal, Convert::Lenient);
}
