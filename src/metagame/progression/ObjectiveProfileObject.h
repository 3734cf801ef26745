// How far one game has come with each goal of its level.
#pragma once

#include "metagame/catalogue/ObjectivesDef.h"

class ObjectiveProfileObject : public Object {
public:
    static constexpr int INACTIVE_NOT_ACHIEVED = 0;
    static constexpr int ACTIVE_NOT_ACHIEVED = 1;         // the game runs
    static constexpr int ACTIVE_ACHIEVED_NOT_AWARDED = 2; // every goal was met; it stays so
    static constexpr int ACTIVE_AWARDED = 3;
    static constexpr int INACTIVE_AWARDED = 4;

    explicit ObjectiveProfileObject(std::string id) : mId(std::move(id)) {}

    std::string mId;
    int mStatus = INACTIVE_NOT_ACHIEVED;
    Goals mRequirementsCurrent; // has the same keys as the goals
    Goals mRequirementsGoal;

    void addRequirementGoal(std::string_view key, double goal, double current = 0);
    void setRequirementGoal(std::string_view key, double goal); // of a key that is there
    void removeRequirementGoal(std::string_view key);
    double getRequirementGoal(std::string_view key) const; // undefined without the key
    // Leaves out what the level doesn't ask for.
    void setRequirementCurrent(std::string_view key, double value, bool increment);
    void resetRequirementsCurrent();

    // True when this call found that every goal is met.
    bool checkIsAchieved(bool ignoreStatus = false);
    bool isAchieved() const { return mStatus >= ACTIVE_ACHIEVED_NOT_AWARDED; }
    bool isActive() const { return mStatus >= ACTIVE_NOT_ACHIEVED && mStatus <= ACTIVE_AWARDED; }
    bool isAwarded() const { return mStatus == ACTIVE_AWARDED || mStatus == INACTIVE_AWARDED; }
    bool isNewlyAwarded() const { return mStatus == ACTIVE_ACHIEVED_NOT_AWARDED; }

    Ref<ObjectivesDef> getDef() const { return ObjectivesConfig::getInstance().getObjectives(mId); }
    Value toJSON() const;
    void fromObj(const Value& obj);
};
