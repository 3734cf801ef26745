// Counts the goals of one game, and decides when and how it ends.
#pragma once

#include "metagame/progression/ObjectiveProfileObject.h"

// What it asks of the game that it counts for.
class ObjectivesGame {
public:
    virtual ~ObjectivesGame() = default;

    virtual double getScore() const = 0;
    // Tell the manager how things stand on the board: each frame, and what only the end can tell.
    virtual void updateGameSpecificMissionLogic(std::string_view levelId) = 0;
    virtual void updateEndGameQualifyingMissionLogic(std::string_view levelId) = 0;
    virtual void initGameSpecificMissionLogic() {}

    virtual void setCalloutQueue(const std::vector<std::string>& calloutIds) = 0;
    virtual void calloutEvent(std::string_view event) = 0;

    virtual void onObjectivesEnded(int endType) = 0; // one of EndGameData's
    virtual Value getScreen() = 0;                   // itself, as the data of an action
};

class ObjectivesManager : public Object {
public:
    explicit ObjectivesManager(ObjectivesGame& game) : mGame(game) {}
    void init() override; // clears how the game ended; once more when one objective follows another

    // Sets a level up. One that nobody knows leaves the manager idle.
    void setDefinition(std::string_view levelId);
    void update(); // once a frame

    // Ignored for what the level doesn't ask for.
    void setObjectiveReq(std::string_view key, double value);
    // The board or the clock tells that it is over; the next frame decides how.
    void onGameEnded(bool noMoreTime, bool noMoreTurns);
    void updateObjectivesComplete(bool success, bool forceEndOnSuccess = false);
    void resetAfterMoreTurns(); // the player bought some

    Ref<ObjectivesDef> mObjectivesDef = create<ObjectivesDef>(std::string(ObjectivesConfig::UNDEFINED_STRING));
    Ref<ObjectiveProfileObject> mObjectiveProfileObj; // none without a level
    int mEndType = 0;
    bool mObjectivesEnded = false;
    bool mNoMoreTime = false;
    bool mNoMoreTurns = false;
    double mTotalGoalRange = 0; // all goals together
    double mTotalCurrentRange = 0;

private:
    void initObjectives(const Ref<ObjectivesDef>& def);
    void updateCurrentProgress();
    bool hasNextObjective() const;

    ObjectivesGame& mGame;
};
