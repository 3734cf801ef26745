/*
 * Keeps the goal's number and turns it into the text that the view polls. The type chooses both
 * wording and icon, so setTargetType() needs the view that the base init() makes.
 */
#include "game/hud/GoalHudController.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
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
    // The first call from init() sets 0 over 0, so the empty text is what gets it written.
    if (std::exchange(mValueGoal, value) != value || mValueGoalText.empty())
        updateText();
}

void GoalHudController::updateText()
{
    const GoalKind& kind = GoalKind::of(mTargetType);
    const int text = kind.icon < 0 ? TextIds::MB_HUD_GOAL : kind.hud; // a number alone would tell nothing
    mValueGoalText = KSString::format(text < 0 ? "%n" : AssetManager::getTextFromId(text), mValueGoal);
}
