// What the level asks for: the score to reach, or how many of its targets are left.
#pragma once

#include "game/hud/HudCompController.h"

class GoalHudController : public HudCompController {
public:
    using HudCompController::HudCompController;
    void init() override;

    // One of the kinds of ObjectivesConfig, with its icon.
    void setTargetType(double value, std::string_view type);
    bool isTargetType(std::string_view type) const { return mTargetType == type; }

    void setValueGoal(double value);
    double getValueGoal() const { return mValueGoal; }
    const std::string& getValueGoalText() const { return mValueGoalText; } // "OIL", and the number below

private:
    void updateText();

    std::string mTargetType;
    double mValueGoal = 0;
    std::string mValueGoalText;
};
