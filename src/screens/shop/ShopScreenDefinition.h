// The shop's dialog, and which of the shops it is.
#pragma once

#include "framework/stack/KSScreenDef.h"
#include "metagame/catalogue/ShopItems.h"

class ShopScreenDefinition : public KSScreenDef, public ShopTypes {
public:
    static constexpr Within TYPES{TYPE_DEFAULT, TYPE_GOLD};

    static constexpr std::string_view BTN_ID_SHOP_CLOSE = "BTN_ID_SHOP_CLOSE";
    static constexpr std::string_view BTN_ID_SHOP_LIVES_ASK = "BTN_ID_SHOP_LIVES_ASK";
    static constexpr std::string_view BTN_ID_SHOP_LIVES_VID = "BTN_ID_SHOP_LIVES_VID";
    static constexpr std::string_view BTN_ID_SHOP_FOOD_VID = "BTN_ID_SHOP_FOOD_VID";
    // Rows of items are called so, with the item's id behind it.
    static constexpr std::string_view GOLD_ITEM_BTN_PREFIX = "BTN_ID_SHOP_GOLD_";
    static constexpr std::string_view FOOD_ITEM_BTN_PREFIX = "BTN_ID_SHOP_FOOD_";
    static constexpr std::string_view LIFE_ITEM_BTN_PREFIX = "BTN_ID_SHOP_LIVES_";

    int mType = TYPE_DEFAULT;

    HAS_FIELDS(ShopScreenDefinition)
};
