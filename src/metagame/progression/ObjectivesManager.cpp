/*
 * Runs the goals of one game from setup to its end. setDefinition() builds the progress record,
 * update() collects the values each frame and then decides, and onGameEnded() leaves a reason that
 * the next update() picks up. An objective that has a successor hands over to it instead of ending
 * the game.
 */
#include "metagame/progression/ObjectivesManager.h"

#include "base/Log.h"
#include "configs/CalloutConstants.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/EndGameData.h"

void ObjectivesManager::setDefinition(std::string_view levelId)
{
    if (levelId == ObjectivesConfig::UNDEFINED_STRING)
        return;
    const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(levelId);
    if (!def)
        return trace("OBJECTIVES:", "there is no level", levelId);
    initObjectives(def);
    // Remembered for hasNextObjective(), or a ring of objectives would never end.
    mStarted.emplace_back(levelId);
    if (def->mSeed != ObjectivesConfig::UNDEFINED_INT)
        KSUtils::SEEDED_RAND.resetSeed(def->mSeed);
}

void ObjectivesManager::initObjectives(const Ref<ObjectivesDef>& def)
{
    mObjectivesDef = def;
    mObjectiveProfileObj = create<ObjectiveProfileObject>(def->mId);
    // Goals of a clearing kind count as met at 1, whatever number the level gives: 20 becomes 1
    // here.
    for (const auto& [key, goal] : def->mRequirementsGoal)
        mObjectiveProfileObj->addRequirementGoal(key, GoalKind::of(key).clears() ? 1 : goal);
    // Without this status checkIsAchieved() would turn down every check.
    mObjectiveProfileObj->mStatus = ObjectiveProfileObject::ACTIVE_NOT_ACHIEVED;
    init();
}

void ObjectivesManager::init()
{
    resetAfterMoreTurns();
    if (!mObjectiveProfileObj)
        return;
    mGame.setCalloutQueue(mObjectivesDef->mCallouts);
    mGame.calloutEvent(CalloutConstants::EVENT_CORE_PRE_HUD_TRANSITION);
    mGame.initGameSpecificMissionLogic();
}

void ObjectivesManager::update()
{
    if (!mObjectiveProfileObj)
        return;
    // All values are brought in before the decision below, so a goal met in this frame counts in
    // it.
    setObjectiveReq(ObjectivesConfig::REQ_SCORE, mGame.getScore());
    mGame.updateGameSpecificMissionLogic(mObjectivesDef->mId);
    if (!mObjectivesEnded)
        updateObjectivesComplete(mObjectiveProfileObj->isAchieved());
}

double ObjectivesManager::getMissing() const
{
    double missing = 0;
    // A surplus in one goal doesn't make up for another: goals of 10 and 5 with 12 and 3 reached
    // leave 0 + 2 = 2. Needs a level that is set up.
    for (const auto& [key, goal] : mObjectiveProfileObj->mRequirementsGoal)
        missing += std::max(goal - mObjectiveProfileObj->mRequirementsCurrent.at(key), 0.0);
    return missing;
}

void ObjectivesManager::setObjectiveReq(std::string_view key, double value)
{
    if (mObjectiveProfileObj)
        mObjectiveProfileObj->setRequirementCurrent(key, value, false);
}

void ObjectivesManager::onGameEnded(int endType)
{
    // May still meet a last goal, so a game that has come to a standstill can be won.
    mGame.updateEndGameQualifyingMissionLogic(mObjectivesDef->mId);
    mStandstill = endType;
}

bool ObjectivesManager::hasNextObjective() const
{
    const Ref<ObjectivesDef> next = ObjectivesConfig::getInstance().getObjectives(mObjectivesDef->mNextObjectiveId);
    return next && next->isPlayable() && std::ranges::count(mStarted, mObjectivesDef->mNextObjectiveId) == 0;
}

void ObjectivesManager::updateObjectivesComplete(bool success, bool forceEndOnSuccess)
{
    const bool endsOnSuccess = forceEndOnSuccess || mObjectivesDef->endsOnSuccess() || hasNextObjective();
    // Tests whether a reason is there, not its value: END_TYPE_FAIL is 0 and ends the game too. A
    // success that doesn't end the level waits for the standstill.
    if (!(success && endsOnSuccess) && !mStandstill)
        return;
    if (hasNextObjective())
        return sendAction(Actions::START_NEXT_MISSION_NO_TRANSITION, mGame.getScreen());
    // Without success the test above let through just a standstill, so there is a reason to read.
    mEndType = success ? EndGameData::END_TYPE_COMPLETED : *mStandstill;
    mObjectivesEnded = true;
    if (!success)
        SessionData::getInstance().incLevelsFailed(1);
    // Comes last, so the game finds the type and the flag already set.
    mGame.onObjectivesEnded(mEndType);
}

void ObjectivesManager::resetAfterMoreTurns()
{
    mObjectivesEnded = false;
    // Otherwise the next update() would end the game again for the old reason.
    mStandstill.reset();
}
