#include "metagame/currencies/GoldController.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"

FIELDS(GoldController, Object, FIELD(GOLD_INC_SPEED, Within{0, 5}), FIELD(GOLD_INC_MAX_TIME, Within{0, 5}))

int GoldController::getUnits() const { return ProfileMossbud::getInstance().getGold(); }

void GoldController::changeUnits(int amount, bool inc) { ProfileMossbud::getInstance().setGold(amount, inc); }

void GoldController::onAddGoldPressed()
{
    constexpr int GOLD_SHOP = 5;
    sendAction(Actions::GOTO_SHOP, GOLD_SHOP);
}

bool GoldController::showGoldBar() const
{
    return ProfileMossbud::getInstance().getHighestLevelIndex() > ObjectivesConfig::getLevelIndex("ID_LEVEL_2");
}
