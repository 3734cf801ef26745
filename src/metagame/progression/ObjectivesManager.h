// Counts the goals of one game, and decides when and how it ends. Nobody else does: the board and the clock only tell
// that nothing can go on.
#pragma once

#include "metagame/progression/ObjectiveProfileObject.h"

#include <optional>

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

    // Sets a level up, or the objective that follows. One that nobody knows leaves the manager idle.
    void setDefinition(std::string_view levelId);
    void update(); // once a frame

    // Ignored for what the level doesn't ask for.
    void setObjectiveReq(std::string_view key, double value);
    // Nothing can go on, for the reason that one of EndGameData's types says; the next frame decides whether it is won.
    void onGameEnded(int endType);
    void updateObjectivesComplete(bool success, bool forceEndOnSuccess = false);
    void resetAfterMoreTurns(); // the player bought some
    double getMissing() const;  // to all goals together

    Ref<ObjectivesDef> mObjectivesDef = create<ObjectivesDef>(std::string(ObjectivesConfig::UNDEFINED_STRING));
    Ref<ObjectiveProfileObject> mObjectiveProfileObj; // none without a level
    int mEndType = 0;
    bool mObjectivesEnded = false;

private:
    void initObjectives(const Ref<ObjectivesDef>& def);
    bool hasNextObjective() const;

    ObjectivesGame& mGame;
    std::optional<int> mStandstill;    // why nothing can go on
    std::vector<std::string> mStarted; // each objective comes once, also in a ring
};
