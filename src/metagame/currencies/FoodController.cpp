#include "metagame/currencies/FoodController.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"

FIELDS(FoodController, Object, FIELD(FOOD_INC_SPEED, Within{0, 5}), FIELD(FOOD_INC_MAX_TIME, Within{0, 5}))

int FoodController::getUnits() const { return ProfileMossbud::getInstance().getFoodUnits(); }

void FoodController::changeUnits(int amount, bool inc) { ProfileMossbud::getInstance().setFoodUnits(amount, inc); }

void FoodController::onAddFoodPressed()
{
    constexpr int FOOD_SHOP = 2;
    sendAction(Actions::GOTO_SHOP, FOOD_SHOP);
}

bool FoodController::showFoodBar() const
{
    return ProfileMossbud::getInstance().getHighestLevelIndex() > ObjectivesConfig::getLevelIndex("ID_LEVEL_2");
}
