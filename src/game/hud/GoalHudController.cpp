#include "game/hud/GoalHudController.h"

#include "framework/assets/AssetManager.h"
#include "framework/utils/KSString.h"
#include "game/hud/GoalHudView.h"
#include "metagame/catalogue/GoalKind.h"

void GoalHudController::init()
{
    HudCompController::init();
    setValueGoal(0);
}

void GoalHudController::setTargetType(double value, std::string_view type)
{
    mTargetType = type;
    mValueGoal = value;
    updateText();
    static_cast<GoalHudView&>(*getView()).addIconImg(GoalKind::of(type).icon);
}

void GoalHudController::setValueGoal(double value)
{
    if (std::exchange(mValueGoal, value) != value || mValueGoalText.empty())
        updateText();
}

void GoalHudController::updateText()
{
    const int text = GoalKind::of(mTargetType).hud;
    mValueGoalText = KSString::format(text < 0 ? "%n" : AssetManager::getTextFromId(text), mValueGoal);
}
