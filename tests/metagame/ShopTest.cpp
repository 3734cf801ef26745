/*
 * Checks what shop items would give, what delivery changes and when an offer is shown, using the
 * real store table. The fixture puts the table into AssetManager before the shop reads it, and
 * installs a store that claims to be supported. Tests then alter the profile, the clock or a held
 * item through change(), and read the outcome as short text from now() and offer(). Since the shop
 * hands out its own items, a change to one is seen by the next question.
 */
#include "Player.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/StoreIAP.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "metagame/shop/ShopDelivery.h"
#include "platform/Files.h"

namespace {

// Times are in milliseconds, as the clock counts them.
constexpr std::int64_t MINUTE = 60 * 1000, HOUR = 60 * MINUTE;

class ShopTest : public Player {
protected:
    // Offers appear only where the store is supported, so this one says yes; the plain StoreIAP is
    // used later to show the opposite.
    struct Store : StoreIAP {
        bool isSupported() const override { return true; }
    };
    void SetUp() override
    {
        start();
        StoreIAP::use(create<Store>());
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        shop().initFromJsonFile();
        // Starting the game may already have noted actions; the tests look only at later ones.
        actions.clear();
    }
    void TearDown() override
    {
        Player::TearDown();
        AssetManager::deinit();
    }

    static ShopConfigManager& shop() { return ShopConfigManager::getInstance(); }
    // The id must be in the table, since the result is dereferenced unchecked.
    static ShopItemData& item(std::string_view id) { return *shop().getShopItemById(id); }
    static std::string text(const Goods& goods)
    {
        std::string all;
        for (const Good& good : goods)
            all += good.type + " " + std::to_string(good.amount) + "; ";
        return all;
    }
    static std::string now(std::string_view id) { return text(ShopDelivery::getInstance().getGoodsNow(item(id))); }
    static std::string offer()
    {
        const Ref<ShopItemData> offer = shop().getCurrentActiveOffer();
        return offer ? offer->mId : "";
    }
    // A document as the server sends it.
    static void change(const std::string& id, const std::string& entry)
    {
        Ref<ShopItemData> held = shop().getShopItemById(id);
        if (!held)
            return;
        // The entry is read into the item the shop already holds, so it replaces that item's
        // values; an id the shop doesn't know is ignored.
        held->read(*readJson(entry));
    }
};

} // namespace

TEST_F(ShopTest, TellsWhatEachItemWouldGiveNow)
{
    // An empty last column means that there is nothing to give at this moment, such as a refill
    // when lives are full.
    const struct {
        const char *id, *price, *now;
    } items[] = {
        {"gold1", "$1.99", "gold 10; "},
        {"food4", "100", "food 7000; "},
        {"life_refill", "5", ""},
        {"life_slot", "25", "lives_slot 1; "},
        {"pet_6_unlock", "50", "pet_6_unlock 1; "},
        {"gate_unlock", "5", ""},
        {"more_turns", "5", ""},
        {"offer1", "$7.99", "food 7000; lives_slot 1; gold 50; "},
    };
    for (const auto& each : items) {
        EXPECT_EQ(item(each.id).getPriceText(), each.price);
        EXPECT_EQ(now(each.id), each.now) << each.id;
    }
    // Five lives are full here, so with 3 left the refill gives 2.
    profile().setLivesRemaining(3);
    EXPECT_EQ(now("life_refill"), "lives 2; ");
    // A slot or pet family that is already owned can't be given twice, which empties both items.
    lives().buyLifeSlot();
    pets().unlockPetFamily("ID_PET_FAMILY_6");
    EXPECT_EQ(now("life_slot") + now("pet_6_unlock"), "");
    // What is paid with money isn't lost.
    EXPECT_EQ(text(ShopDelivery::getInstance().getPaidGoodsNow(item("offer1").getGoods())),
              "food 7000; gold 25; gold 50; ");
    // A good that can't be used turns into gold at its own price: the slot in offer1 became 25,
    // what life_slot costs, and here the last 5 equals the price of life_refill.
    EXPECT_EQ(text(ShopDelivery::getInstance().getPaidGoodsNow(item("offer2").getGoods())),
              "food 500; gold 50; gold 5; ");
}

TEST_F(ShopTest, DeliversAndTheSaveKnowsTheItems)
{
    profile().setLivesRemaining(0);
    const int gold = profile().getGold();
    ShopDelivery::getInstance().deliver(ShopDelivery::getInstance().getGoodsNow(item("offer2")), false);
    EXPECT_EQ(profile().getGold(), gold + 50);
    EXPECT_EQ(lives().getLivesRemaining(), 5);
    EXPECT_EQ(actions, "");
    // Delivering gold doesn't count as buying it. The save learns of that from incPurchases, which
    // recognises offer2 as an item containing gold.
    EXPECT_FALSE(profile().hasPurchasedGold());
    profile().incPurchases("offer2", 1);
    EXPECT_TRUE(profile().hasPurchasedGold());
    EXPECT_EQ(profile().getOfferData().size(), 3u);
}

TEST_F(ShopTest, NoTableMakesTheShopPayOrSellWhatItHasnt)
{
    // Negative numbers become 0 and huge ones stop at 2147483647. Unknown types and entries that
    // aren't objects give nothing. The rows are read one after another into the same food1, so the
    // price of 0 after a row with 1 also shows that a missing field is reset instead of keeping
    // its old value.
    const struct {
        const char *entry, *now;
        int price;
    } tables[] = {
        {R"({"type": "food", "amount": -5, "priceInGold": -10})", "", 0},
        {R"({"type": "food", "amount": 1e99, "priceInGold": 1e99})", "food 2147483647; ", 2147483647},
        {R"({"type": "house", "amount": 1, "priceInGold": 1})", "", 1},
        {R"({"type": "food", "amount": "many", "price": "free"})", "", 0},
        {R"({"type": "offer", "price": 1, "items": [null, 3, {"type": "house", "amount": 1}]})", "", 0},
        {R"({})", "", 0},
    };
    profile().setFoodUnits(0, false);
    for (const auto& each : tables) {
        change("food1", each.entry);
        EXPECT_EQ(now("food1"), each.now) << each.entry;
        EXPECT_EQ(item("food1").mPriceInHardCurrency, each.price) << each.entry;
        EXPECT_FALSE(item("food1").mPrice < 0);
    }
}

TEST_F(ShopTest, AnOfferRunsPausesAndComesBack)
{
    constexpr const char* OFFER = "offer2"; // an hour, then 12 of pause
    profile().setHighestLevelId("ID_LEVEL_22");
    const auto begin = [&] {
        // The start is written straight into the save, so the offer's hour begins at a known
        // moment.
        profile().change([&](GameSave& save) { save.mOfferSaveData.at(OFFER).setStarted(profile().now()); });
    };
    begin();
    // The steps add up from the start. The second ends 1 ms after the hour, the third exactly at
    // the end of the 12 hours of pause, the fourth 1 ms later. Going back 5 hours lands about 8
    // hours after the start, within that pause, and going back 20 more lands about 12 hours before
    // the start.
    const struct {
        std::int64_t later;
        const char* offer;
    } times[] = {
        {HOUR, OFFER},                        // to its last moment
        {1, ""},                              // over; the pause begins
        {12 * HOUR, ""}, {1, OFFER},          // as new
        {-5 * HOUR, ""}, {-20 * HOUR, OFFER}, // a clock that was set back keeps nobody waiting,
    };
    for (const auto& each : times) {
        // setDeviceTime is used because these steps also go backwards.
        clock.setDeviceTime(clock.deviceTime() + each.later);
        EXPECT_EQ(offer(), each.offer) << each.later;
    }
    StoreIAP::use(create<StoreIAP>()); // none, where nobody could buy it
    EXPECT_EQ(offer(), "");
    StoreIAP::use(create<Store>());
    begin();
    clock.setDeviceTime(clock.deviceTime() - 48 * HOUR); // and ends nothing
    EXPECT_EQ(offer(), OFFER);
    // The running offer is now of another type and so vanishes; reading an offer into it again
    // brings it back.
    change(OFFER, R"({"type": "food", "amount": 1})"); // a table that drops it
    EXPECT_EQ(offer(), "");
    change(OFFER, R"({"type": "offer", "price": 1, "time_total_hrs": 1, "cooldown_hrs": 1,
                      "items": [{"type": "gold", "amount": 1}]})");
    EXPECT_EQ(offer(), OFFER);
    profile().setOfferFinished(OFFER); // bought
    EXPECT_EQ(offer(), "");
}

TEST_F(ShopTest, OffersAskForWhatThePlayerIsLike)
{
    profile().setHighestLevelId("ID_LEVEL_8");
    profile().setLivesRemaining(3);
    profile().setFoodUnits(40, false);
    profile().incPurchases("gold1", 2);
    // Ranges include both ends, as food "40|40" shows for 40. Level 8 is compared as 7: "7|15"
    // holds and "8|15" doesn't. With purchase_id each listed item must have been bought, with
    // purchase_ex none of them may have been. Unknown triggers, or a value that isn't an object,
    // don't hold an offer back.
    const struct {
        const char* triggers;
        bool holds;
    } cases[] = {
        {R"({"lives": "1|5", "level": "7|15"})", true},
        {R"({"lives": "4|5"})", false},
        {R"({"level": "8|15"})", false},
        {R"({"food": "40|40", "num_purchases": "2|2"})", true},
        {R"({"food": "40"})", false}, // up to 0
        {R"({"purchase_id": "gold1"})", true},
        {R"({"purchase_id": "gold1|gold2"})", false},
        {R"({"purchase_ex": "gold2"})", true},
        {R"({"purchase_ex": "gold2|gold1"})", false},
        {R"({"fails_current_level": 1})", false},
        {R"({"weather": "sun"})", true},
        {R"("nonsense")", true},
    };
    for (const auto& each : cases) {
        change("offer3",
               std::string(R"({"type": "offer", "price": 1, "items": [{"type": "gold", "amount": 5}],
                                          "triggers": )")
                   + each.triggers + "}");
        // Only offer3 is compared, because another offer may be showing when its triggers fail.
        EXPECT_EQ(offer() == "offer3", each.holds) << each.triggers;
    }
    // One with something that he can never use isn't offered.
    const std::string slot = R"({"type": "offer", "price": 1, "items": [{"type": "lives_slot", "amount": 1}]})";
    change("offer3", slot);
    EXPECT_EQ(offer(), "offer3");
    lives().buyLifeSlot();
    EXPECT_EQ(offer(), "");
}
