#include "metagame/progression/ObjectivesManager.h"

#include "base/Log.h"
#include "configs/CalloutConstants.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSUtils.h"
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
    mTotalGoalRange = def->mRequirementsGoal.sum();
    updateCurrentProgress();
    if (def->mSeed != ObjectivesConfig::UNDEFINED_INT)
        KSUtils::SEEDED_RAND.resetSeed(def->mSeed);
}

void ObjectivesManager::initObjectives(const Ref<ObjectivesDef>& def)
{
    mObjectivesDef = def;
    mObjectiveProfileObj = create<ObjectiveProfileObject>(def->mId);
    for (const auto& [key, goal] : def->mRequirementsGoal)
        mObjectiveProfileObj->addRequirementGoal(key, goal);
    mObjectiveProfileObj->mStatus = ObjectiveProfileObject::ACTIVE_NOT_ACHIEVED;
    init();
}

void ObjectivesManager::init()
{
    mTotalCurrentRange = 0;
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
    setObjectiveReq(ObjectivesConfig::REQ_SCORE, mGame.getScore());
    mGame.updateGameSpecificMissionLogic(mObjectivesDef->mId);
    updateCurrentProgress();
    if (!mObjectivesEnded)
        updateObjectivesComplete(mObjectiveProfileObj->isAchieved());
}

void ObjectivesManager::updateCurrentProgress()
{
    mTotalCurrentRange = mObjectiveProfileObj->mRequirementsCurrent.sum();
}

void ObjectivesManager::setObjectiveReq(std::string_view key, double value)
{
    if (mObjectiveProfileObj)
        mObjectiveProfileObj->setRequirementCurrent(key, value, false);
}

void ObjectivesManager::onGameEnded(bool noMoreTime, bool noMoreTurns)
{
    mGame.updateEndGameQualifyingMissionLogic(mObjectivesDef->mId);
    mNoMoreTime = noMoreTime;
    mNoMoreTurns = noMoreTurns;
}

bool ObjectivesManager::hasNextObjective() const
{
    return ObjectivesConfig::getInstance().getObjectives(mObjectivesDef->mNextObjectiveId) != nullptr;
}

void ObjectivesManager::updateObjectivesComplete(bool success, bool forceEndOnSuccess)
{
    const bool endsOnSuccess = forceEndOnSuccess || mObjectivesDef->mEndGameOnSuccess || hasNextObjective();
    if (!(success && endsOnSuccess) && !mNoMoreTime && !mNoMoreTurns)
        return;
    mEndType = success ? EndGameData::END_TYPE_COMPLETED
        : mNoMoreTime  ? EndGameData::END_TYPE_OUT_OF_TIME
                       : EndGameData::END_TYPE_OUT_OF_TURNS;
    if (!success)
        SessionData::getInstance().incLevelsFailed(1);
    if (hasNextObjective()) {
        sendAction(Actions::START_NEXT_MISSION_NO_TRANSITION, mGame.getScreen());
    } else {
        mObjectivesEnded = true;
        mGame.onObjectivesEnded(mEndType);
    }
}

void ObjectivesManager::resetAfterMoreTurns()
{
    mObjectivesEnded = false;
    mNoMoreTime = false;
    mNoMoreTurns = false;
}
