// A run of the automatic player: one test after the other, until a test leads to none or somebody leaves the game. What
// it changes for its own sake is as before when it ends.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"
#include "game/autotest/AutoTestConfig.h"

class AutoTestRun : public Object, public IActionHandler {
public:
    void init() override;
    bool handleAction(std::string_view action, const Value& data) override;

protected:
    void onDispose() override;

private:
    void start(const Value& testId);
    void play(std::string_view action);               // the first time of a test it counts as an attempt
    bool handleGameComplete(const EndGameData& play); // whether another play has begun
    void end();

    struct Before { // the run
        bool suspends, skipsTutorials;
        std::string petFamilyId;
    };
    std::optional<Before> mBefore;
    ActionTable mActions;
};
