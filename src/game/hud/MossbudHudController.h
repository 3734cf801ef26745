// The HUD of a level: takes the board's numbers to the components, and tells what the player and the pet do there.
#pragma once

#include "game/hud/HudController.h"
#include "game/hud/MossbudHudDefinition.h"
#include "game/view/BoardHud.h"

#include <optional>

class GoalHudController;
class MossbudHudView;
class MovesHudController;
class ObjectivesDef;
class PetHudController;
class ProgressBarHudController;
class TimerHudController;

class MossbudHudController : public HudController, public BoardHud {
public:
    struct Listeners {
        Callback<> onPause;      // the button
        Callback<> onPetCharged; // the stand has filled up
        Callback<> onPetEntered;
        Callback<> onOutOfTime;
    };
    explicit MossbudHudController(MossbudHudDefinition definition) : HudController(std::move(definition)) {}

    void initLevel(ObjectivesDef& level, Listeners listeners); // its start, with an empty stand
    void showObjective(const ObjectivesDef& objective);        // another goal, and its time

    // The clock, if the level has one. It runs on after a stop, and begins anew when it has run out.
    void startGame();
    void stopClock();
    std::optional<int> getSecondsLeft() const;

    // The components; the timer may be missing.
    GoalHudController& getGoalHud() const;
    ProgressBarHudController& getProgressBarHud() const;
    MovesHudController& getMovesHud() const;
    PetHudController& getPetHud() const;
    TimerHudController* getTimerHud() const;
    MossbudHudView& getHudView() const;

    // The board's side.
    void setGoal(int left) override;
    void setScore(double score) override;
    void setMoves(int turnsLeft, bool isInBlitz) override;
    void setPetProgress(double charge) override;
    void update(double seconds) override { HudController::update(seconds); }
    void showFinalScore() override;
    void setGameOver(bool win) override;
    void doMoreTurns() override;

    void setPet() override;
    void showPet() override;
    void showFullPetProgress() override;
    void doPowerActivatePreAnim() override;
    void doPowerActivate(Callback<> onJump, Callback<> onComplete) override;
    bool isPet(const DisplayObject* touched) const override;

    Rectangle getPetBounds() const override;
    Point getPetPowerCenter() const override;
    Rectangle getMovesBounds() const override;
    Ref<DisplayObject> getCalloutTarget(std::string_view target) const override;

protected:
    Ref<HudView> initHudView() override;

private:
    template <class Controller>
    Controller* component(std::string_view id) const
    {
        return static_cast<Controller*>(getCompControllerById(id).get());
    }

    Listeners mListeners;
    double mSeconds = 0; // on the clock at its start
};
