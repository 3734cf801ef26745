// The ways to the shop, and buying with gold and with money.
#include "app/actions/ActionHandlerMossbud.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/EcommerceService.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "metagame/shop/ShopDelivery.h"
#include "screens/components/LoadingAnim.h"
#include "screens/dialogs/MBScreenView.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"
#include "screens/shop/ShopScreen.h"

#include <algorithm>

namespace {

// Not every item has an event of its own; an empty name would otherwise be sent as an action.
void sendIfAny(const std::string& action, const Ref<ShopItemData>& item)
{
    if (!action.empty())
        sendAction(action, item);
}

void gotoShop(const Value& data)
{
    const int type = data.integer();
    const auto shop = std::static_pointer_cast<ShopScreenDefinition>(ScreenData::getDef(ScreenData::ID_SHOP));
    shop->mType = type;
    AppStateManager& screens = AppStateManager::getInstance();
    // If this very shop is on top already, nothing happens, and no view is counted. A shop of
    // another type is replaced instead of being covered, so shops don't pile up.
    if (const auto open = std::dynamic_pointer_cast<ShopScreen>(screens.getCurrentScreen())) {
        if (open->isShopType(type))
            return;
        shop->mRemoveCurrent = true;
    }
    // Goes along with the view events, to tell where the player came from.
    const Ref<PreviousScreensData>& from = screens.getPreviousScreenData();
    // A type other than these three opens as well, just without an event.
    if (type == ShopScreenDefinition::TYPE_GOLD) {
        sendAction(Actions::RELOAD_PREV_OFFLINE_CONFIGS); // the server's table may be missing
        sendAction(Actions::SWRVE_VIEW_GOLD_SHOP, from);
    } else if (type == ShopScreenDefinition::TYPE_LIVES)
        sendAction(Actions::SWRVE_VIEW_LIVES_SHOP, from);
    else if (type == ShopScreenDefinition::TYPE_FOOD)
        sendAction(Actions::SWRVE_VIEW_FOOD_SHOP, from);
    sendAction(Actions::GOTO_SCREEN_DEFINITION, shop);
}

void openPaidGate() { sendAction(ScreenData::ID_MAP); } // the map finds it in the save

// Whoever sends this asks for no payment.
void openGate()
{
    const std::string gate = levels().getCurrentGateId();
    // The map opens either way, but it hears of the gate only if the player's way ends at that
    // gate now.
    const bool isReached = levels().getHighestLevelOrGateId() == gate;
    ActionHandlerMossbud::open(ScreenData::ID_MAP, {{"mGateUnlockedId", isReached ? gate : ""}});
}

void buyItemWithGold(const Value& data)
{
    const auto item = data.object<ShopItemData>();
    if (!item)
        return trace("SHOP: this is no item:", data.text());
    // Sent before the checks, so it counts the wish to buy, even where gold is short or the item
    // isn't sold for gold.
    sendIfAny(item->mPurchaseSwrveInitId, item);
    const ShopDelivery& delivery = ShopDelivery::getInstance();
    if (!delivery.isForGold(*item))
        return trace("SHOP: for gold there is no", item->mId);
    // The exact price is enough: for 10 gold, 10 buys and 9 leads to the gold shop. In that case
    // nothing is delivered or counted.
    if (GoldController::getInstance().getGoldUnits() < item->mPriceInHardCurrency)
        return gotoShop(ShopScreenDefinition::TYPE_GOLD);
    // From here on the sale is certain; count, events and callback follow the delivery.
    delivery.sellForGold(*item);
    profile().countBoughtWithGold(item->mId);
    // An item that names no success event doesn't send the general one either.
    if (!item->mPurchaseSwrveSuccessId.empty()) {
        sendAction(item->mPurchaseSwrveSuccessId, item);
        sendAction(Actions::SWRVE_BUY_ITEM_WITH_GOLD, item);
    }
    if (item->mId == ShopConfig::GATE_UNLOCK_ID)
        openPaidGate();
    // Copied first, so the function lives through its own call even if that call changes the item.
    const Callback<> bought = item->mPurchaseCallback;
    bought();
}

// -- With money --

// A purchase may be late: then nobody waits for it, and it must not disturb a level.
void showSuccess(const Value& isLate)
{
    const Ref<KSScreen> screen = AppStateManager::getInstance().getCurrentScreen();
    constexpr std::string_view BUSY[] = {ScreenData::ID_PRELOADER, ScreenData::ID_TITLE_SCREEN,
                                         ScreenData::ID_CORE_GAME};
    // No screen, an error, the start of the game and a running level all count as busy.
    const bool isBusy = !screen || AppStateManager::getInstance().isInErrorState()
        || std::ranges::count(BUSY, screen->mDefinition->mId) > 0;
    // A late purchase asks again every second until the player is free. One that is on time is
    // shown at once, whatever the screen.
    if (isLate.truth() && isBusy)
        AppManager::getInstance().getTimer().setTimeout(Callback<>([isLate] { showSuccess(isLate); }), 1000);
    else
        ShopPurchaseScreenDefinition::show(ShopScreenDefinition::TYPE_GOLD, isLate.truth());
}

void answer(const Value& buyer, const std::string& itemId, bool success, const std::string& error)
{
    const auto* callback = buyer["callback"].get<Value::Function>();
    const bool isLate = callback && callback->isOver(); // he has reloaded the game meanwhile
    // Only a late success opens a screen by itself. Otherwise the callback hears the result, and
    // without a callback nothing is told.
    if (isLate && success)
        showSuccess(isLate);
    else if (callback)
        (*callback)(Value::Record{{"itemId", itemId}, {"success", success}, {"error", error}});
}

// In builds for makers gold may cost nothing.
bool isFree() { return Config::CHEAT && !Config::CHEAT_FORCE_REAL_PURCHASE; }

void buyWithMoney(const Value& buyer)
{
    const std::string itemId = buyer["itemId"].text();
    const Ref<ShopItemData> item = ShopConfigManager::getInstance().getShopItemById(itemId);
    // Refuses an unknown id, an item that isn't sold for money, and goods that would be of no use,
    // before anything is charged. The buyer hears of it.
    if (!item || !item->isRealMoneyIAP() || !ShopDelivery::getInstance().isUseful(item->getGoods()))
        return answer(buyer, itemId, false, "it isn't for sale");
    // The free way needs no store, so it gives the goods and answers at once, without overlay or
    // time-out.
    if (isFree()) {
        MBInAppPurchase::give(itemId, item->getGoods());
        sendAction(Actions::SWRVE_BUY_GOLD_ITEM_SUCCESS, item);
        return answer(buyer, itemId, true, "");
    }
    if (AppManager::getInstance().isSuspendedForIAP())
        return answer(buyer, itemId, false, ""); // a second finger; the first one's purchase keeps overlay and time-out
    // Kept in a variable because adding and removing must name the same type of overlay.
    const int overlay = ConfigFramework::IAP_PAUSE_SCENE ? LoadingAnim::TYPE_STATIC_STRING : LoadingAnim::TYPE_DEFAULT;
    sendAction(Actions::ADD_LOADING_ANIM, overlay);
    // Suspension and time-out are set before the store is asked, so an answer that comes at once
    // finds them there to be ended.
    AppManager::getInstance().setSuspendedForIAP(item);
    AppManager::getInstance().setIAPTimeout();
    // Everything is captured by value, as the answer may come long after this function has
    // returned.
    EcommerceService::getInstance().purchase(itemId, [=](bool success, const std::string& error) {
        ActionsManager::getInstance().whenHandled([=] {
            sendAction(Actions::REMOVE_LOADING_ANIM, overlay);
            // Cleared before the answer, so that a callback which buys again isn't turned away as
            // a second finger.
            AppManager::getInstance().setSuspendedForIAP({});
            answer(buyer, itemId, success, error);
        });
    });
}

// For a hint that points at it.
void highlightTopBar()
{
    const Ref<KSScreen> screen = AppStateManager::getInstance().getCurrentScreen();
    // A missing screen or a view of another kind has no such bar, and the hint is passed over.
    if (auto* view = screen ? dynamic_cast<MBScreenView*>(screen->mView.get()) : nullptr)
        view->highlightTopBar();
}

} // namespace

// GATE_UNLOCK_ID is an item's id and an action as well: bought with gold it ends in openPaidGate,
// sent as an action it calls openGate.
const ActionTable ActionHandlerMossbud::SHOP = {
    {Actions::GOTO_SHOP, gotoShop},
    {Actions::BUY_ITEM_WITH_GOLD, buyItemWithGold},
    {ShopConfig::GATE_UNLOCK_ID, openGate},
    {Actions::IN_APP_PURCHASE, buyWithMoney},
    {Actions::SWRVE_BUY_ITEM_TIMEOUT, [] { EcommerceService::getInstance().IPurchase->onTimeout(); }},
    {Actions::SPECIAL_OFFER_PURCHASE_SUCCESS_SCREEN, showSuccess},
    {Actions::ADD_FOOD_BAR_POSTGAME, highlightTopBar},
};
