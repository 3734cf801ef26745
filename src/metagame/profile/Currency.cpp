#include "metagame/profile/Currency.h"

#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/ShopItems.h"

#include <algorithm>

const Currency Currency::FOOD = {
    .name = "food",
    .reward = ObjectivesConfig::REWARD_TYPE_FOOD,
    .units = &GameSave::mFoodUnits,
    .given = Actions::SWRVE_FOOD_GIVEN,
    .icon = Ids::IMG_ALWAYS_LOADED_FOOD_ICON_ID,
    .iconSize = 54,
    .counterWidth = 174,
    .addButton = "BTN_ID_FOOD_CONTROLLER_ADD_FOOD",
    .shop = ShopTypes::TYPE_FOOD,
    .piece = Ids::IMG_ALWAYS_LOADED_FOOD_SMALL_ID,
    .unitsInPiece = 5,
    .chest = "food",
    .can = "",
    .light = 0xFFFFFF,
    .title = TextIds::MB_SHOP_FOOD_TITLE,
    .plus = TextIds::MB_FOOD_REWARD,
    .behindGate = TextIds::MB_GATE_BODY_FOOD_UNLOCKED,
};

const Currency Currency::GOLD = {
    .name = "gold",
    .reward = ObjectivesConfig::REWARD_TYPE_GOLD,
    .units = &GameSave::mGold,
    .given = Actions::SWRVE_GOLD_GIVEN,
    .icon = Ids::IMG_ALWAYS_LOADED_GOLD_ICON_ID,
    .iconSize = 52,
    .counterWidth = 185,
    .addButton = "BTN_ID_GOLD_CONTROLLER_ADD_GOLD",
    .shop = ShopTypes::TYPE_GOLD,
    .piece = Ids::IMG_ALWAYS_LOADED_GOLD_PARTICLE_ID,
    .unitsInPiece = 1,
    .chest = "gold",
    .can = "_gold",
    .light = 0xFFFF00,
    .title = TextIds::MB_SHOP_GOLD_TITLE,
    .plus = TextIds::MB_GOLD_REWARD,
    .behindGate = TextIds::MB_GATE_BODY_GOLD_UNLOCKED,
};

std::span<const Currency* const> Currency::all()
{
    static constexpr const Currency* ALL[] = {&FOOD, &GOLD};
    return ALL;
}

const Currency* Currency::find(std::string_view type)
{
    const auto found = std::ranges::find_if(all(), [&](const Currency* each) {
        return type == each->name || type == each->reward || type.starts_with(std::string(each->reward) + "_AND_");
    });
    return found == all().end() ? nullptr : *found;
}
