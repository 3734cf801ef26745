/*
 * Supplies the words and the one button of the dialog that follows a successful purchase. The body
 * depends on the purchased type kept in the definition, and for gold also on whether the disk can
 * be reached.
 */
#include "screens/shop/ShopPurchaseScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "metagame/profile/ProfileMossbud.h"

std::string ShopPurchaseScreen::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::ALL_CONGRATULATIONS);
}

std::string ShopPurchaseScreen::getBodyText() const
{
    // The store keeps what is paid with money until the disk has it.
    if (definition().mPurchasedItemType == ShopScreenDefinition::TYPE_GOLD && !profile().isDiskReachable())
        return AssetManager::getTextFromId(TextIds::MB_SHOP_PURCHASE_UNSAVED);
    // Gold gets its usual thanks from here too, once the check above has let it through.
    constexpr struct {
        int type, text;
    } TEXTS[] = {
        {ShopScreenDefinition::TYPE_GOLD, TextIds::MB_SHOP_PURCHASE_GOLD},
        {ShopScreenDefinition::TYPE_LIVES, TextIds::MB_SHOP_PURCHASE_LIVES},
        {ShopScreenDefinition::TYPE_FOOD, TextIds::MB_SHOP_PURCHASE_FOOD},
        {ShopScreenDefinition::TYPE_MOVES, TextIds::MB_SHOP_PURCHASE_TURNS},
    };
    for (const auto& each : TEXTS)
        if (each.type == definition().mPurchasedItemType)
            return AssetManager::getTextFromId(each.text);
    // A type without a row in the table gives an empty body, not an error.
    return {};
}

std::vector<MenuButton> ShopPurchaseScreen::getButtons() const
{
    return {{ShopPurchaseScreenDefinition::BTN_ID_SHOP_PURCHASE_CONTINUE, TextIds::ALL_CONTINUE,
             Actions::GOTO_PREVIOUS_POP_CURRENT}};
}
