#include "game/hud/GoalHudController.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "game/hud/GoalHudView.h"
#include "metagame/catalogue/ObjectivesConfig.h"

#include <algorithm>

namespace {

constexpr int NONE = -1;
struct Kind {
    std::string_view type;
    int text, icon;
};
constexpr Kind KINDS[] = {
    {ObjectivesConfig::REQ_SCORE, TextIds::MB_HUD_GOAL, Ids::IMG_ALWAYS_LOADED_STAR_ID},
    {ObjectivesConfig::REQ_OIL, TextIds::MB_HUD_OIL, Ids::IMG_ALWAYS_LOADED_OIL_ID},
    {ObjectivesConfig::REQ_CRABS, TextIds::MB_HUD_RUVIV, Ids::IMG_ALWAYS_LOADED_CRAB_ID},
    {ObjectivesConfig::REQ_TRAPPED_BERRYS, TextIds::MB_HUD_TRAPPED_BERRYS, Ids::IMG_ALWAYS_LOADED_TRAPPED_BERRY_ID},
    {ObjectivesConfig::REQ_EGGS, TextIds::MB_HUD_EGGS, Ids::IMG_ALWAYS_LOADED_EGG_ID},
    {ObjectivesConfig::REQ_DESTRUCTABLE, NONE, Ids::IMG_ALWAYS_LOADED_DESTRUCTABLE_ID},
};
constexpr Kind OTHER = {"", NONE, NONE};

const Kind& kindOf(std::string_view type)
{
    const auto found = std::ranges::find(KINDS, type, &Kind::type);
    return found == std::end(KINDS) ? OTHER : *found;
}

} // namespace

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
    static_cast<GoalHudView&>(*getView()).addIconImg(kindOf(type).icon);
}

void GoalHudController::setValueGoal(double value)
{
    if (std::exchange(mValueGoal, value) != value || mValueGoalText.empty())
        updateText();
}

void GoalHudController::updateText()
{
    const int text = kindOf(mTargetType).text;
    mValueGoalText = KSString::format(text == NONE ? "%n" : AssetManager::getTextFromId(text), mValueGoal);
}
