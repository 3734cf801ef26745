// The pop-ups that follow a purchase. When it is done it rains gold, food or hearts.
#pragma once

#include "metagame/shop/ShopItemData.h"
#include "screens/shop/ShopScreenDefinition.h"

class ShopPurchaseScreenDefinition : public KSScreenDef {
public:
    static constexpr std::string_view BTN_ID_SHOP_PURCHASE_CONTINUE = "BTN_ID_SHOP_PURCHASE_CONTINUE";

    int mPurchasedItemType = 0; // one of ShopScreenDefinition's

    // Takes the place of the current screen, which sold it; a late one, whose screen has gone, opens over whatever is
    // there.
    static void show(int purchasedItemType, bool isLate = false);
    // An empty error says nothing: somebody else gets the answer.
    static void showFailure(const Ref<ShopItemData>& item, const std::string& error);

    HAS_FIELDS(ShopPurchaseScreenDefinition)
};
