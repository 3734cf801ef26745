// Lives, food and gold: used, given, bought.
#include "app/actions/ActionHandlerSwrve.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/stack/PreviousScreensData.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/EndGameData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/EconomyConfig.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"

using namespace SwrveEvents;

namespace {

// startLevel writes this id when a level begins and nothing here clears it, so an event sent from
// a shop carries the level started last.
const std::string& lastLevelId() { return SessionData::getInstance().mLastLevelId; }
int livesRemaining() { return profile().getLivesRemaining(); }

// Puts more behind payload. The first record comes by value, so the caller's own stays as it is.
// Keys aren't compared: one that is in both records would be in the result twice, so the two have
// to use different names.
Record join(Record payload, Record more)
{
    payload.insert(payload.end(), more.begin(), more.end());
    return payload;
}

// Lives.

Record livesState() { return {{"lastLevelId", lastLevelId()}, {"livesRemaining", livesRemaining()}}; }

// The profile is read when the action arrives. Whether livesRemaining still counts the used life
// therefore depends on whether the sender changes the profile before or after sending.
void doLifeConsume(const Value& lives)
{
    consume("lives.consume", EconomyConfig::CURRENCY_LIVES, lives.integer(), livesState());
}

void doLivesEmpty()
{
    const SessionData& session = SessionData::getInstance();
    event("lives.empty",
          {{"lastLevelId", lastLevelId()},
           {"sessionLength", session.getSessionTimeSeconds()},
           {"sessionLengthBucketed", session.getSessionTimeSecondsBucketed()}});
}

// Given and gifted lives differ only in the event's name. The balance is the profile's at this
// moment, so it includes the new lives only if they were added before the action was sent.
void giveLives(const std::string& name, int lives)
{
    give(name, lives, EconomyConfig::CURRENCY_LIVES, livesRemaining(),
         {{"numLives", lives}, {"livesRemaining", livesRemaining()}});
}

void doLivesGiven(const Value& lives) { giveLives("lives.given", lives.integer()); }
void acceptGiftedLives(const Value& lives) { giveLives("lives.accept_gift", lives.integer()); }

void doAskFriendsForLifeInit() { event("lives.ask_friend_init", livesState()); }
void doAskFriendsForLifeFail(const Value& problem)
{
    event("lives.ask_friend_fail", join(livesState(), {{"errorMsg", problem.text()}}));
}
void doAskFriendsForLifeSuccess(const Value& friends)
{
    event("lives.ask_friend_success", join(livesState(), {{"numFriendsAsked", friends.integer()}}));
}

// Food and gold.

void doFoodGiven(const Value& amount)
{
    // Read once, so that the balance handed to give and the one in the payload are the same
    // number.
    const int balance = profile().getFoodUnits();
    give("food.given_n", amount.integer(), EconomyConfig::CURRENCY_FOOD, balance,
         {{"amountGiven", amount.integer()}, {"balance", balance}});
}

void doGoldGiven(const Value& amount)
{
    const int balance = profile().getGold();
    give("gold.given", amount.integer(), EconomyConfig::CURRENCY_GOLD, balance,
         {{"amountGiven", amount.integer()}, {"balance", balance}});
}

// Adds up a finished level's rewards by currency, so two stars that pay in the same currency make
// one report instead of two. Data that is no EndGameData is ignored.
void doRewardGiven(const Value& data)
{
    const auto end = data.object<EndGameData>();
    if (!end)
        return;
    // Type and amount of a star share an index in two separate lists. The shorter list sets the
    // limit: with three types and two amounts, the third type is left out instead of reading past
    // the end.
    const std::size_t stars = std::min(end->mStarsRewardType.size(), end->mStarsRewardAmount.size());
    // For the types gold, food, gold with the amounts 10, 5, 20, the sum is 30 for gold and 5 for
    // food. A currency without a reward reaches give with 0.
    for (const Currency* currency : Currency::all()) {
        int amount = 0;
        for (std::size_t star = 0; star < stars; ++star)
            if (Currency::find(end->mStarsRewardType[star]) == currency)
                amount += end->mStarsRewardAmount[star];
        give("core.level_reward", amount, std::string(currency->name), profile().getUnits(*currency));
    }
}

// The shop's tabs.

Value previousScreen(const Value& data)
{
    // Other data gives an empty Value, so the visit to the shop is still reported, just without a
    // screen.
    const auto screens = data.object<PreviousScreensData>();
    return screens ? Value(screens->mLastScreen) : Value();
}

// Shared by the visit to the lives shop and the purchase of a life item, so both report the wait
// in the same fields.
Record livesWaited()
{
    return {{"livesRemaining", livesRemaining()},
            {"timeRemainingTillLife", LivesController::getInstance().getLivesTimeRemainingSeconds()}};
}

void doViewGoldShop(const Value& from)
{
    event("gold.visit_shop", {{"prevScreen", previousScreen(from)}, {"goldRemaining", profile().getGold()}});
}
void doViewFoodShop(const Value& from)
{
    event("food.visit_shop", {{"prevScreen", previousScreen(from)}, {"foodRemaining", profile().getFoodUnits()}});
}
void doViewLivesShop(const Value& from)
{
    event("lives.visit_shop", join({{"prevScreen", previousScreen(from)}}, livesWaited()));
}

// Purchases with gold. A begun or failed one is an event, a successful one also a purchase.

enum Step { Init, Fail, Success };

// The item's id is part of the keys: an item f1 with price 30 and amount 5 gives foodItemId f1,
// f1_price 30 and f1_amount 5. Renaming an item thus also renames its fields in the statistics.
Record foodItem(const ShopItemData& item, Step step)
{
    Record payload = {
        {"foodItemId", item.mId}, {item.mId + "_price", item.mPrice}, {item.mId + "_amount", item.mAmount}};
    if (step == Success)
        payload.emplace_back(item.mId + "highestLevelId", highestLevelId());
    return payload;
}
// Lives and waiting time are read anew at each step, so after a successful purchase they can
// differ from those sent at its start.
Record lifeItem(const ShopItemData& item, Step step)
{
    Record payload = livesWaited();
    if (step == Success)
        payload.emplace_back("highestLevelId", highestLevelId());
    return join(payload, {{"price", item.mPrice}});
}
// The level is added for a finished purchase only; a begun or failed one reports nothing but the
// price.
Record moreTurns(const ShopItemData& item, Step step)
{
    const Record payload = {{"price", item.mPrice}};
    return step == Success ? join(payload, {{"levelId", lastLevelId()}, {"highestLevelId", highestLevelId()}})
                           : payload;
}
// The gate comes from the LevelController and not from the item, so the action has to be sent
// while the bought gate is still the current one.
Record gateUnlock(const ShopItemData& item, Step)
{
    return {{"price", item.mPrice}, {"gateId", LevelController::getInstance().getCurrentGateId()}};
}
Record premiumPet(const ShopItemData& item, Step) { return {{"price", item.mPrice}, {"petId", item.mId}}; }

// Describes one kind of goods, so that a single template can report them all. The objects are
// constants at namespace scope because buy takes them by reference as a template argument. Step is
// the index into events, so the names have to stand in the order Init, Fail, Success, which
// differs from the order of the entries in ECONOMY.
struct Sale {
    std::string_view itemId; // none: every item that the action comes with
    const char* events[3];   // of the steps
    Record (*payload)(const ShopItemData& item, Step step);
};
constexpr Sale FOOD = {"", {"food.buy_item_init", "food.buy_item_fail_n", "food.buy_item_success"}, foodItem};
constexpr Sale LIFE_REFILL = {ShopConfig::LIFE_REFILL_ID,
                              {"lives.buy_refresh_init", "lives.buy_refresh_fail", "lives.buy_refresh_success"},
                              lifeItem};
constexpr Sale LIFE_SLOT = {
    ShopConfig::LIFE_SLOT_ID, {"lives.buy_slot_init", "lives.buy_slot_fail", "lives.buy_slot_success"}, lifeItem};
constexpr Sale TURNS = {
    "", {"core.buy_more_turns_init", "core.buy_more_turns_fail", "core.buy_more_turns_success"}, moreTurns};
constexpr Sale GATE = {"", {"gate.buy_unlock_init", "gate.buy_unlock_fail", "gate.buy_unlock_success"}, gateUnlock};
constexpr Sale PET = {
    "", {"pet_n.premium_pet_init", "pet_n.premium_pet_fail", "pet_n.premium_pet_success"}, premiumPet};

// Each pair of goods and step becomes a function of its own that takes just the action's data, as
// the table needs it. Data without an item is ignored, and so is an item with another id where the
// goods name one.
template <const Sale& goods, Step step>
void buy(const Value& data)
{
    const auto item = data.object<ShopItemData>();
    if (!item || (!goods.itemId.empty() && goods.itemId != item->mId))
        return;
    const std::string name = goods.events[step];
    // A begun or failed purchase ends here, so no cost is reported for gold that wasn't spent.
    if (step != Success)
        return event(name, goods.payload(*item, step));
    // The cost is the price in hard currency, while the payload's price fields hold mPrice. The
    // payload is built now and stored in the function, so it shows the state at the purchase even
    // if the service asks for it later.
    service().purchaseEvent(
        name, {.item = item->mId, .cost = item->mPriceInHardCurrency, .currency = EconomyConfig::CURRENCY_GOLD},
        [payload = goods.payload(*item, step)] { return Value(payload); });
}

template <Step step>
void buyLifeItem(const Value& item)
{
    // Refill and slot arrive with the same action. Both are tried, and the check of the id in buy
    // drops the one that doesn't fit, so any other item reports nothing.
    buy<LIFE_REFILL, step>(item);
    buy<LIFE_SLOT, step>(item);
}

// A separate action from the purchase steps above: it takes items of any kind and reports the hard
// currency price alone.
void doBuyItemWithGold(const Value& data)
{
    if (const auto item = data.object<ShopItemData>())
        event("gold.buy_item_with_gold_flurry",
              {{"itemId", item->mId}, {"priceInHardCurrency", item->mPriceInHardCurrency}});
}

// Gold and offers, bought with money.

Record goldItem(const ShopItemData& item)
{
    // The fields that init, cancel, fail and success have in common, with the item's id in the
    // keys as for food.
    return {{"goldItemId", item.mId}, {item.mId + "_price", item.mPrice}, {item.mId + "_amount", item.mAmount}};
}

// Sends the companion event under the same name with _flurry behind it, so gold.buy_item_init is
// followed by gold.buy_item_init_flurry.
void buyGoldItemNew(const std::string& name, const ShopItemData& item)
{
    event(name + "_flurry",
          {{"goldItemId", item.mId},
           {"highestLevel", highestLevelId()},
           {item.mId + "highestLevelId", highestLevelId()}});
}

void buyGoldItemInit(ShopItemData& item) { event("gold.buy_item_init", goldItem(item)); }
void buyGoldItemCancel(ShopItemData& item) { event("gold.buy_item_cancel", goldItem(item)); }
void buyGoldItemFail(ShopItemData& item)
{
    Record payload = goldItem(item);
    // Takes the error out of the item, so that a later failure of the same item can't report this
    // one again. Without an error text the field is left out.
    if (const std::string problem = std::exchange(item.mTempError, {}); !problem.empty())
        payload.emplace_back(item.mId + "_error", problem);
    event("gold.buy_item_fail", payload);
}
// Receipt, signature and transaction id are moved out of the item, so a second report of the same
// item wouldn't carry them again. The payload reads none of these fields, so it doesn't matter
// which argument is evaluated first.
void buyGoldItemSuccess(ShopItemData& item)
{
    service().iapEvent(
        "gold.buy_item_success",
        {.productId = item.mAppStoreId,
         .cost = item.mPrice,
         .localCurrency = EconomyConfig::USD,
         .quantity = item.mAmount,
         .receipt = std::exchange(item.mTempReceipt, {}),
         .receiptSignature = std::exchange(item.mTempReceiptSignature, {}),
         .transactionId = std::exchange(item.mTempTransactionId, {}),
         .appStore = ConfigFramework::APP_STORE_SWRVE,
         .rewards = {{EconomyConfig::CURRENCY_GOLD, SwrveRewardObj::TYPE_CURRENCY, item.mAmount}}},
        [payload = join(goldItem(item), {{item.mId + "highestLevelId", highestLevelId()}})] { return Value(payload); });
}

// With the companion that each of the four has.
template <void (*tell)(ShopItemData&)>
Value::Function ofGold(const char* name)
{
    // The function keeps the bare pointer to the name, which is fine for the string literals in
    // the table but not for a temporary string. The item is passed on as changeable, because
    // telling of a failure or a success empties some of its fields.
    return Value::Function([name](const Value& data) {
        if (const auto item = data.object<ShopItemData>()) {
            tell(*item);
            buyGoldItemNew(name, *item);
        }
    });
}

void buyItemTimeout(const Value& data)
{
    // The action may come with any item of the shop, but only a timeout of a gold item is
    // reported.
    const auto item = data.object<ShopItemData>();
    if (item && ShopConfigManager::getInstance().isGoldItem(item->mId))
        event("gold.buy_item_timeout", {{"itemId", item->mId}});
}

void buyItemHack() { event("shop.item_hack", {{"uid", service().uid()}}); }

void offer(const std::string& name, const Value& data)
{
    const auto item = data.object<ShopItemData>();
    if (!item)
        return;
    // An offer the profile has no record of is still reported, with its id alone. Otherwise the
    // count and both timestamps are added as the profile has them now.
    Record payload = {{"id", item->mId}};
    if (const OfferProfileData* state = profile().getOfferDatabyId(item->mId))
        payload = join(payload,
                       {{"shown_count", state->getKeyVal(OfferProfileData::SHOWN_COUNT_KEY)},
                        {"timestamp_start", state->getKeyVal(OfferProfileData::TIME_STAMP_START_KEY)},
                        {"timestamp_finish", state->getKeyVal(OfferProfileData::TIME_STAMP_FINISH_KEY)}});
    event(name, payload);
}
void doOfferScreenShown(const Value& item) { offer("shop.offer_popup_shown", item); }
void doOfferBtnPressed(const Value& item) { offer("shop.offer_btn_pressed", item); }

} // namespace

// Some entries take the action's data and others take nothing, as doLivesEmpty does. A new kind of
// goods needs a Sale and three entries here, one for each Step.
const ActionTable ActionHandlerSwrve::ECONOMY = {
    {Actions::SWRVE_LIFE_CONSUME, doLifeConsume},
    {Actions::SWRVE_LIVES_EMPTY, doLivesEmpty},
    {Actions::SWRVE_LIVES_GIVEN, doLivesGiven},
    {Actions::SWRVE_ACCEPT_GIFTED_LIVES, acceptGiftedLives},
    {Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_INIT, doAskFriendsForLifeInit},
    {Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_FAIL, doAskFriendsForLifeFail},
    {Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_SUCCESS, doAskFriendsForLifeSuccess},
    {Actions::SWRVE_FOOD_GIVEN, doFoodGiven},
    {Actions::SWRVE_GOLD_GIVEN, doGoldGiven},
    {Actions::SWRVE_REWARD_GIVEN, doRewardGiven},

    {Actions::SWRVE_VIEW_GOLD_SHOP, doViewGoldShop},
    {Actions::SWRVE_VIEW_FOOD_SHOP, doViewFoodShop},
    {Actions::SWRVE_VIEW_LIVES_SHOP, doViewLivesShop},
    {Actions::SWRVE_CLOSE_GOLD_SHOP, [] { event("gold.close_shop"); }},
    {Actions::SWRVE_CLOSE_FOOD_SHOP, [] { event("food.close_shop"); }},
    {Actions::SWRVE_CLOSE_LIVES_SHOP, [] { event("lives.close_shop"); }},

    {Actions::SWRVE_BUY_FOOD_ITEM_INIT, buy<FOOD, Init>},
    {Actions::SWRVE_BUY_FOOD_ITEM_SUCCESS, buy<FOOD, Success>},
    {Actions::SWRVE_BUY_FOOD_ITEM_FAIL, buy<FOOD, Fail>},
    {Actions::SWRVE_BUY_LIFE_ITEM_INIT, buyLifeItem<Init>},
    {Actions::SWRVE_BUY_LIFE_ITEM_SUCCESS, buyLifeItem<Success>},
    {Actions::SWRVE_BUY_LIFE_ITEM_FAIL, buyLifeItem<Fail>},
    {Actions::SWRVE_BUY_MORE_TURNS_INIT, buy<TURNS, Init>},
    {Actions::SWRVE_BUY_MORE_TURNS_SUCCESS, buy<TURNS, Success>},
    {Actions::SWRVE_BUY_MORE_TURNS_FAIL, buy<TURNS, Fail>},
    {Actions::SWRVE_BUY_GATE_UNLOCK_INIT, buy<GATE, Init>},
    {Actions::SWRVE_BUY_GATE_UNLOCK_SUCCESS, buy<GATE, Success>},
    {Actions::SWRVE_BUY_GATE_UNLOCK_FAIL, buy<GATE, Fail>},
    {Actions::SWRVE_BUY_PREMIUM_PET_INIT, buy<PET, Init>},
    {Actions::SWRVE_BUY_PREMIUM_PET_SUCCESS, buy<PET, Success>},
    {Actions::SWRVE_BUY_PREMIUM_PET_FAIL, buy<PET, Fail>},
    {Actions::SWRVE_BUY_ITEM_WITH_GOLD, doBuyItemWithGold},

    {Actions::SWRVE_BUY_GOLD_ITEM_INIT, ofGold<buyGoldItemInit>("gold.buy_item_init")},
    {Actions::SWRVE_BUY_GOLD_ITEM_CANCEL, ofGold<buyGoldItemCancel>("gold.buy_item_cancel")},
    {Actions::SWRVE_BUY_GOLD_ITEM_FAIL, ofGold<buyGoldItemFail>("gold.buy_item_fail")},
    {Actions::SWRVE_BUY_GOLD_ITEM_SUCCESS, ofGold<buyGoldItemSuccess>("gold.buy_item_success")},
    {Actions::SWRVE_BUY_ITEM_TIMEOUT, buyItemTimeout},
    {Actions::SWRVE_BUY_ITEM_HACK, buyItemHack},
    {Actions::SWRVE_OFFER_POPUP_SHOWN, doOfferScreenShown},
    {Actions::SWRVE_OFFER_BTN_PRESSED, doOfferBtnPressed},
};
