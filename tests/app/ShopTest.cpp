/*
 * Drives the shop through its buttons and actions, and checks what a purchase does to gold, lives
 * and the record of purchases. The fixture starts the game and loads the item table before each
 * test. Tests then set the profile, open a shop by type, press buttons and read the resulting
 * screen from the stack. The profile must be set before the shop opens, except where a change
 * behind an open shop is the point.
 */
#include "Game.h"

#include "base/Json.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"

namespace {

class Shop : public Game {
protected:
    void SetUp() override
    {
        start();
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        catalogue().initFromJsonFile();
    }

    static ShopConfigManager& catalogue() { return ShopConfigManager::getInstance(); }
    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    static int gold() { return GoldController::getInstance().getGoldUnits(); }
    void gotoShop(int type)
    {
        ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, type);
        pass(60);
    }
    static std::string rows() // and which of them can be pressed
    {
        std::string all;
        // Cuts off the 12 characters of "BTN_ID_SHOP_", so "BTN_ID_SHOP_LIVES_life_refill" becomes
        // "LIVES_life_refill". The close button is left out, and an inactive row gets " off".
        for (const std::string& id : stack().getCurrentScreen()->getButtonIds())
            if (id != ShopScreenDefinition::BTN_ID_SHOP_CLOSE)
                all += id.substr(12) + (stack().getCurrentScreen()->isButtonActive(id) ? "; " : " off; ");
        return all;
    }
};

} // namespace

TEST_F(Shop, RefillsLivesForGold)
{
    profile().setGold(5, false);
    profile().setLivesRemaining(0);
    gotoShop(ShopScreenDefinition::TYPE_LIVES);
    EXPECT_EQ(rows(), "LIVES_ASK; LIVES_life_slot; LIVES_life_refill; ");
    press("BTN_ID_SHOP_LIVES_life_refill");
    EXPECT_EQ(top(), ScreenData::ID_SHOP_PURCHASE_SUCCESS);
    EXPECT_EQ(gold(), 0);
    EXPECT_TRUE(LivesController::getInstance().livesFull());
    EXPECT_EQ(profile().getPurchases().get("life_refill"), 1);
    press(ShopPurchaseScreenDefinition::BTN_ID_SHOP_PURCHASE_CONTINUE);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Shop, LeadsToTheGoldShopWhenGoldIsShort)
{
    profile().setGold(4, false);
    gotoShop(ShopScreenDefinition::TYPE_FOOD);
    press("BTN_ID_SHOP_FOOD_food1");
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    EXPECT_EQ(dialog().mTitleLabel->text(), "GOLD");
    EXPECT_EQ(rows(), ""); // there is no server
    EXPECT_EQ(gold(), 4);
    gotoShop(ShopScreenDefinition::TYPE_GOLD); // is open
    // The title screen and one shop: asking for the shop that is already open adds no second one.
    EXPECT_EQ(stack().screens().size(), 2u);
    // The rows appear in the open shop once the catalogue counts as loaded and the screens are
    // told.
    catalogue().setLoaded(true, true, false);
    stack().tellNews();
    pass(2);
    EXPECT_EQ(rows(), "GOLD_gold1; GOLD_gold2; GOLD_gold3; GOLD_gold4; GOLD_gold5; ");
    EXPECT_EQ(dialog().mButtons.size(), 5u);
    press("BTN_ID_SHOP_GOLD_gold1"); // there is no store
    EXPECT_EQ(top(), ScreenData::ID_SHOP_PURCHASE_FAIL);
    press(PopupDefinition::BTN_ID_POPUP_YES);
    press(ShopScreenDefinition::BTN_ID_SHOP_CLOSE);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Shop, SellsNothingThatHasNoUseAnyMore)
{
    profile().setGold(50, false);
    profile().setLivesRemaining(4);
    gotoShop(ShopScreenDefinition::TYPE_LIVES);
    profile().setLivesRemaining(5); // they came back while the shop was open
    press("BTN_ID_SHOP_LIVES_life_refill");
    // The actions are sent directly, since a disabled or absent button would not prove that the
    // purchase itself is refused.
    for (const char* id : {"more_turns", "gate_unlock", "life_refill", "gold1"})
        ActionsManager::getInstance().handleAction(Actions::BUY_ITEM_WITH_GOLD, catalogue().getShopItemById(id));
    // An item that sells gold for gold. If it went through, 50 would become 149.
    const auto goldForGold = create<ShopItemData>("gold9");
    goldForGold->read(*readJson(R"({"type": "gold", "amount": 100, "priceInGold": 1})"));
    ActionsManager::getInstance().handleAction(Actions::BUY_ITEM_WITH_GOLD, goldForGold);
    // A purchase without any item has to be ignored too.
    ActionsManager::getInstance().handleAction(Actions::BUY_ITEM_WITH_GOLD);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    EXPECT_EQ(gold(), 50);
    EXPECT_TRUE(profile().getPurchases().empty());
}
