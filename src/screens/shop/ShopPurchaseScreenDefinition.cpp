/*
 * Opens the dialog that answers a purchase: thanks when it went through, or one of two notices
 * when it was cancelled or failed. A failure is also reported to analytics, after its notice has
 * been sent.
 */
#include "screens/shop/ShopPurchaseScreenDefinition.h"

#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/shop/KSInAppPurchase.h"
#include "screens/dialogs/MBScreen.h"

FIELDS(ShopPurchaseScreenDefinition, KSScreenDef, FIELD(mPurchasedItemType, ShopScreenDefinition::TYPES))

void ShopPurchaseScreenDefinition::show(int purchasedItemType, bool isLate)
{
    MBScreen::open(ScreenData::ID_SHOP_PURCHASE_SUCCESS,
                   {{"mPurchasedItemType", purchasedItemType}, {"mRemoveCurrent", !isLate}});
}

void ShopPurchaseScreenDefinition::showFailure(const Ref<ShopItemData>& item, const std::string& error)
{
    if (error.empty())
        return;
    const bool isCancelled = error == KSInAppPurchase::CANCELED;
    MBScreen::send(Actions::GOTO_SCREEN_DEFINITION,
                   AppStateManager::getNotice(isCancelled ? ScreenData::ID_SHOP_PURCHASE_CANCELLED
                                                          : ScreenData::ID_SHOP_PURCHASE_FAIL));
    // Set before the item goes out with the action below, so that its handlers can read the error.
    // A cancelled purchase leaves the item's error as it was.
    if (item && !isCancelled)
        item->mTempError = error;
    MBScreen::send(isCancelled ? Actions::SWRVE_BUY_GOLD_ITEM_CANCEL : Actions::SWRVE_BUY_GOLD_ITEM_FAIL, item);
}
