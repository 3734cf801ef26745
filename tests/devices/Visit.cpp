/*
 * Plays one visit to a device from a seeded plan and reports what the save holds afterwards.
 * make() starts the game or brings it back, does one to six random deeds through the game's own
 * controllers and profile, and then puts it away, ends it or leaves it open. findProblem() works
 * out the gold and food anew from the other records in the save and compares. listThings() turns a
 * save into a set of strings, so that the saves of devices and server can be compared by set
 * difference.
 */
#include "Visit.h"

#include "app/actions/ActionHandlerMossbud.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/EcommerceService.h"
#include "metagame/shop/ScriptedStore.h"
#include "metagame/shop/ShopConfigManager.h"

namespace {

// Facebook keeps the requests of friends until it is told to forget them.
class Messages : public IFBInteraction {
public:
    // Holds a reference to the caller's set, which must outlive it. A request deleted here is
    // therefore gone from Visit::mGifts as well, and from the report.
    explicit Messages(std::set<std::string>& ids) : mIds(ids) {}
    Value getLocalRequestsData() const override
    {
        Value all = Value::Record();
        for (const std::string& id : mIds)
            all.set(id, Value::Record{{"id", id}, {"data", "a life"}});
        return all;
    }
    void deleteLocalRequestsData(const std::vector<std::string>& ids, Callback<const std::string&> onDeleted) override
    {
        // The callback gets the caller's string, not the one just erased from the set.
        for (const std::string& id : ids) {
            mIds.erase(id);
            onDeleted(id);
        }
    }

private:
    std::set<std::string>& mIds;
};

} // namespace

std::set<std::string> listThings(const Value& save)
{
    // Amounts become numbered pieces: a count of 3 gives three entries ending in 1, 2 and 3, so if
    // another save has 2, the difference names the third.
    std::set<std::string> things;
    // A key that holds no record adds nothing.
    const auto each = [&](std::string_view key, const auto& list) {
        if (const Value::Record* all = save[key].record())
            for (const auto& [id, value] : *all)
                list(id, value);
    };
    each("LEVELS_DATA_KEY2", [&](const std::string& id, const Value& level) {
        if (level["S"].integer() == LevelProfileData::LEVEL_STATUS_UNLOCKED)
            things.insert("open " + id);
        for (int star = level["ST"].integer(); star > 0; --star)
            things.insert("star " + std::to_string(star) + " of " + id);
    });
    each("PURCHASES_KEY", [&](const std::string& id, const Value& count) {
        // Other purchases, such as a gate_unlock or a life_refill, are not listed; findProblem()
        // still takes their price into account.
        if (id.starts_with("food") || id.starts_with("pet") || id == "life_slot")
            for (int piece = count.integer(); piece > 0; --piece)
                things.insert("good " + id + " " + std::to_string(piece));
    });
    for (int gate = save["GATE_KEY"].integer(); gate > 0; --gate)
        things.insert("gate " + std::to_string(gate));
    each("DELIVERED_PURCHASES_KEY", [&](const std::string& id, const Value&) { things.insert("order " + id); });
    // readMessages() marks a taken gift as a flag under its id. The prefix keeps the other flags
    // out.
    each("SWRVE_AB_TESTS_KEY", [&](const std::string& id, const Value&) {
        if (id.starts_with("gift "))
            things.insert(id);
    });
    // The key is a type and a device with a space between them: "gold 77" with an amount of 2
    // gives "reward gold 77 1" and "reward gold 77 2".
    each("REWARDS_KEY", [&](const std::string& typeAndDevice, const Value& amount) {
        for (int piece = amount.integer(); piece > 0; --piece)
            things.insert("reward " + typeAndDevice + " " + std::to_string(piece));
    });
    if (const Value::List* keys = save["CUR_GATE_FBIDS"].list())
        for (const Value& key : *keys)
            things.insert(key.text());
    // A gift that still waits in the save goes by the same id as one that has been taken, so
    // taking it doesn't make it look lost.
    each("fbRequests", [&](const std::string& id, const Value& request) {
        if (request.has("data"))
            things.insert(id);
    });
    return things;
}

Visit::Visit(int device) : mDevice(device)
{
    // Device 2 counts on from 2'000'000. make() subtracts the same amount to report how many
    // orders there were, so the two must change together.
    mHand.storage.open("scripted_store").put("ORDERS", device * 1'000'000); // no two of them have the same number
    // mFaults is read at the time of the request, so the share follows the plan of the current
    // visit. The draws come from the same mChance as the deeds: one request more or less changes
    // what he does next.
    mNetwork.onRequest = [this] {
        constexpr const char* FAULTS[] = {"gone", "silent", "unheard", "late"};
        if (mChance.chance(mFaults))
            mNetwork.spoil(FAULTS[mChance.below(std::size(FAULTS))]);
    };
}

Value Visit::make(const Value& plan)
{
    // Seeded anew for this visit, so its draws don't depend on how many the visits before it made.
    mChance.seed(static_cast<std::uint64_t>(plan["seed"].integer()));
    mFaults = plan["faults"].number();
    // The same set is refilled, because the Messages of a game that is still running refers to it.
    mGifts.clear();
    for (const Value& gift : *plan["gifts"].list())
        mGifts.insert(gift.text());
    // Done before the clock is set, so the game ends at the time of the last visit.
    if (plan["isEnded"].truth())
        end();
    mClock.advance(1000);
    // Read as a floating-point number: 1'800'000'000 seconds are 1'800'000'000'000 milliseconds,
    // far beyond 32 bits.
    mClock.setDeviceTime(static_cast<std::int64_t>(plan["time"].number()));
    mSeen.clear();
    mTouched.clear();
    std::string problem;
    const CaughtLog log;
    try {
        mHand.isPlaying() ? comeBack() : start(plan["server"].text());
        for (int deeds = 1 + mChance.below(6); deeds > 0; --deeds) {
            plan["isIdle"].truth() ? look() : act();
            // Listed right after the deed, before more frames pass. What a later answer from the
            // server takes away stays in mSeen.
            mSeen.merge(listThings(save()));
            mHand.pass(mChance.below(60));
        }
        if (plan["isLong"].truth())
            mHand.pass(300);
        // Asked before the game may be ended below, as it reads the profile of the running game.
        if (problem = findProblem(); !problem.empty())
            problem += ", touched:" + mTouched;
        // About one in five of the visits that aren't long ends without DEACTIVATE. mIsLeftOpen
        // keeps its old value then, which doesn't matter: the next visit goes through start(),
        // which doesn't read it.
        if (!plan["isLong"].truth() && mChance.chance(0.2))
            end(); // in the middle of whatever happens
        else if (mIsLeftOpen = plan["isLeftOpen"].truth(); !mIsLeftOpen) {
            mHand.window->dispatchEventWith(Window::DEACTIVATE);
            mHand.pass(1 + mChance.below(60)); // the system gives it some more time
        }
    } catch (const std::exception& error) {
        // An exception also skips the putting away, and the report is still made, with the save as
        // it is then.
        problem = error.what();
    }
    // The save comes from the storage, not from the game's memory, so it shows what has really
    // been written. With ORDERS at 2'000'003, device 2 reports 3 orders.
    return Value::Record{{"save", save()},
                         {"seen", Value::List(mSeen.begin(), mSeen.end())},
                         {"orders", mHand.storage.open("scripted_store").get("ORDERS").integer() - mDevice * 1'000'000},
                         {"gifts", Value::List(mGifts.begin(), mGifts.end())},
                         {"problem", problem}};
}

void Visit::start(const std::string& server)
{
    // While there are settings, a further start leaves them alone, so the server address of a
    // later plan isn't read.
    if (mHand.switches.settings.empty())
        for (const auto& [name, value] : std::initializer_list<std::pair<std::string, std::string>>{
                 {"--server", server},
                 {"--as", "android"},
                 {"--press", "BTN_ID_LOADING_PLAY_GUEST"},
                 {"--set", "CONFIG.FB_BONUS_SCREEN_NUM_LAUNCHES=1000"},
                 {"--set", "CONFIG_FRAMEWORK.SKIP_TUTORIALS=true"},
                 {"--set", "SCRIPTED_STORE.OUTCOMES=paid"}})
            if (const std::string problem = mHand.switches.read(name, value); !problem.empty())
                throw std::logic_error(problem);
    mHand.start();
    // Looks once a frame and gives up after 3000 frames. The order of the conditions matters:
    // there may be no manager yet, and then no current screen.
    for (int patience = 3000; !AppStateManager::hasInstance() || !AppStateManager::getInstance().getCurrentScreen()
         || AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId != ScreenData::ID_MAP;
         mHand.pass(1))
        if (--patience < 0)
            throw std::runtime_error("the map doesn't come");
    // Every start makes a new Messages over the same set, so requests deleted in an earlier game
    // don't come back.
    IFBInteraction::use(create<Messages>(mGifts));
}

void Visit::end()
{
    mHand.end();
    mNetwork.forget();
}

void Visit::comeBack()
{
    mNetwork.wakeUp();
    // ACTIVATE answers the DEACTIVATE at the end of make(). A game left open got none, so it gets
    // neither.
    if (!mIsLeftOpen)
        mHand.window->dispatchEventWith(Window::ACTIVATE);
    mHand.pass(1 + mChance.below(10));
}

// -- What he does --

void Visit::act()
{
    // Of twelve equal chances, winning has three; the other deeds have one each, and looking
    // around is the twelfth.
    switch (mChance.below(12)) {
    case 0:
    case 1:
    case 2:
        return win();
    case 3:
        return buy();
    case 4:
        return readMessages();
    case 5:
        return getReward();
    case 6:
        return LivesController::getInstance().startLevelRemoveLife();
    case 7:
        return buyWithGold();
    case 8:
        return getKey();
    case 9:
        return touch();
    case 10:
        return invite();
    default:
        return look();
    }
}

void Visit::look()
{
    // An idle visit does nothing but this. seeOffer() does write to the save, but only about
    // offers, which listThings() leaves out.
    switch (mChance.below(5)) {
    case 0:
        return ActionHandlerMossbud::open(ScreenData::ID_CORE_GAME, {{"mObjectivesId", profile().getHighestLevelId()}});
    case 1:
        return seeOffer();
    case 2:
        return sendAction(ScreenData::ID_PETS);
    default:
        return sendAction(ScreenData::ID_MAP);
    }
}

// The newest level mostly, or one of those before it; and the gate behind it.
void Visit::win()
{
    const int highest = profile().getHighestLevelIndex();
    // The second draw can hit the newest level too: with a highest index of 3 it comes up in 0.5 +
    // 0.5 / 4 = 62.5% of the cases.
    const auto index = static_cast<std::size_t>(mChance.chance(0.5) ? highest : mChance.below(highest + 1));
    const std::string& level = ObjectivesConfig::SEQUENCE_LEVELS[index];
    const std::vector<double>& tiers = ObjectivesConfig::getInstance().getObjectives(level)->getScoreTiers();
    const auto data = create<EndGameData>();
    data->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
    data->mLevelId = level;
    // Exactly one of the tiers, each equally likely, so playing a level again can bring a lower
    // score than before.
    data->mScore = tiers[static_cast<std::size_t>(mChance.below(static_cast<int>(tiers.size())))];
    LevelController& levels = LevelController::getInstance();
    levels.levelComplete(level, data);
    // An empty name means that no gate is ready. The gate is unlocked before its reward is paid;
    // findProblem() leaves a reward out while mGateRewardOwed names its gate.
    if (const std::string gate = levels.checkNextGateUnlocked(); !gate.empty()) {
        levels.unlockNextGate(gate);
        levels.payGateReward();
    }
    // What leaves the food units goes to the pet in full: with 20 units, 0 remain and the pet has
    // eaten 20 more. findProblem() adds both up, so feeding doesn't change the sum.
    if (const int food = profile().getFoodUnits(); food > 0 && mChance.chance(0.3)) {
        FoodController::getInstance().setFoodUnits(-food, true, false);
        PetController::getInstance().incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, food);
    }
}

void Visit::buy()
{
    constexpr const char* OUTCOMES[] = {"paid", "twice", "late", "owned"};
    // Set for the whole store, so it holds until the next call of buy(). The callback ignores the
    // result, because findProblem() judges by the purchases recorded in the save.
    ScriptedStore::OUTCOMES = OUTCOMES[mChance.below(std::size(OUTCOMES))];
    EcommerceService::getInstance().purchase("gold1", [](bool, const std::string&) {});
}

void Visit::buyWithGold()
{
    constexpr const char* ITEMS[] = {"food1", "life_slot", "pet_7_unlock", "gate_unlock", "life_refill"};
    const auto item = ShopConfigManager::getInstance().getShopItemById(ITEMS[mChance.below(std::size(ITEMS))]);
    // With too little gold, or without such an item, this deed does nothing.
    if (item && profile().getGold() >= item->mPriceInHardCurrency)
        sendAction(Actions::BUY_ITEM_WITH_GOLD, item);
}

void Visit::invite()
{
    // One to five friends: when more is 2, the text is "a,b,b".
    std::string friends = "a";
    for (int more = mChance.below(5); more > 0; --more)
        friends += ",b";
    InviteRewardsConfigManager::getInstance().onInvited(friends);
}

void Visit::getReward()
{
    // The count and the gold belong together. findProblem() expects as much gold as has been
    // counted, so one without the other would be reported.
    profile().countReward("gold", 1);
    profile().setGold(1, true);
}

// For the gate that comes next; when it opens, the keys are gone.
void Visit::getKey()
{
    // The number of the gate must stay right after "key ", with a space behind it: main.cpp
    // compares that beginning to tell old keys from current ones.
    profile().addCurGateFriendReqFbid("key " + std::to_string(profile().getCurrentGateIndex()) + " of friend "
                                      + std::to_string(mChance.below(1000)));
}

// Whatever is on the screen.
void Visit::touch()
{
    for (int touches = 1 + mChance.below(8); touches > 0; --touches) {
        // Searched again for each touch, since the last one may have led to another screen.
        const std::vector<Hand::Thing> things = mHand.findThings();
        if (things.empty())
            return;
        const Hand::Thing& thing = things[static_cast<std::size_t>(mChance.below(static_cast<int>(things.size())))];
        if (thing.id.starts_with("BTN_ID_OFFER")) // it pays in gold for what he has no use for
            continue;
        // Noted before the tap; make() adds the list to what findProblem() reports.
        mTouched += " " + thing.id;
        mHand.tap(thing.where);
        mHand.pass(20);
    }
}

void Visit::readMessages()
{
    profile().processFBRequestsData(IFBInteraction::getInstance().getLocalRequestsData());
    // The loop goes over an object of its own, as the requests in the profile are deleted
    // meanwhile.
    const SavedMap<Value> messages = profile().getLocalFBRequestsData();
    for (const auto& [id, message] : messages)
        if (message.has("data") && mChance.chance(0.5)) {
            // Flag and gold go into one change, so a save can't hold one without the other. A gift
            // paid twice sets the same flag again but adds 2 gold, where findProblem() expects 1.
            profile().change([&id = id](GameSave& save) { // what is lost or paid twice shows in the sum
                save.mSwrveABTestFlags[id] = true;
                ++save.mGold;
            });
            profile().deleteLocalFBRequest(id);
        }
}

void Visit::seeOffer()
{
    for (const ShopItems::Offer& offer : ShopItems::getInstance().getOffers())
        if (mChance.chance(0.5)) {
            profile().change([&](GameSave& save) {
                // An offer that has begun keeps its first start time; only the count of showings
                // goes on rising.
                if (!save.mOfferSaveData.at(offer.id).isStarted())
                    save.mOfferSaveData.at(offer.id).setStarted(profile().now());
            });
            profile().incOfferScreenShownCount(profile().now(), offer.id);
        }
}

// -- What he owns --

// Gold and food must be what his stars, purchases, gifts and rewards have paid; what pets have eaten counts.
std::string Visit::findProblem() const
{
    const GameSave& save = profile().getSave();
    int gold = Config::GOLD_PLAYER_START_AMOUNT, food = Config::FOOD_PLAYER_START_AMOUNT;
    // Whatever is neither gold, nothing nor a pet family counts as food, so a new type of reward
    // needs a case here.
    const auto add = [&](const std::string& type, int amount) {
        if (type == ObjectivesConfig::REWARD_TYPE_GOLD || type == "gold")
            gold += amount;
        else if (type != ObjectivesConfig::REWARD_TYPE_NONE && !PetConfig::isPetFamily(type))
            food += amount;
    };
    // A level with 2 stars has paid entries 0 and 1 of its rewards.
    for (const auto& [id, level] : save.mLevelsSaveData)
        for (std::size_t star = 0; star < static_cast<std::size_t>(level.mStars); ++star) {
            const ObjectivesDef& def = *ObjectivesConfig::getInstance().getObjectives(id);
            add(def.mStarRewardTypes[star], def.mStarRewardAmounts[star]);
        }
    for (int gate = 0; gate < save.mCurrentGate; ++gate) {
        const ObjectivesDef& def = *ObjectivesConfig::getInstance().getGate(gate);
        if (def.mId != save.mGateRewardOwed)
            add(def.mGateReward, def.mGateRewardAmount);
        if (PetConfig::isPetFamily(def.mGateReward) && profile().getPetSaveData(def.mGateReward).isLocked())
            return "the pet behind " + def.mId + " is missing";
    }
    for (const auto& [id, purchase] : save.mDeliveredPurchases.all())
        for (const Good& good : purchase.goods)
            add(good.type, good.amount);
    // Adds 1 for a gift and 0 for any other flag.
    for (const auto& [name, isTaken] : save.mSwrveABTestFlags)
        gold += name.starts_with("gift ");
    // Adds up over what follows the space: "gold 1" with 3 and "gold 2" with 2 make 5 for "gold".
    std::map<std::string, int> rewards;
    for (const auto& [typeAndWho, amount] : save.mRewards)
        rewards[typeAndWho.substr(0, typeAndWho.find(' '))] += amount;
    gold += rewards["gold"];
    food += rewards["food"];
    for (const auto& [id, count] : save.mPurchases) {
        const Value item = Hand::table("store.json")[id];
        gold -= count * item["priceInGold"].integer();
        food += item["type"].text() == "food" ? count * item["amount"].integer() : 0;
    }
    // The key is again a type and an id, so an invite reward in gold or food is already in the
    // sums above. Here its amount must be exact: nothing before the requirement is met, and not
    // twice the amount after it.
    for (const auto& [id, reward] : *Hand::table("invite_rewards.json").record()) {
        const bool isEarned = rewards["invitations"] >= reward["requirement"].integer();
        const std::string what = reward[reward.has("awardId") ? "awardId" : "type"].text() + " " + id;
        if (save.mRewards.get(what) != (isEarned ? reward["amount"].integer() : 0)
            || isEarned != (save.mInviteRewardsSaveData.get(id) == ProfileMossbud::INVITE_REWARD_COLLECTED))
            return std::to_string(rewards["invitations"]) + " friends invited, " + what;
        if (isEarned && reward.has("awardId") && profile().getPetSaveData(reward["awardId"].text()).isLocked())
            return "the pet of " + id + " is missing";
    }
    // Food that has been fed to a pet is still counted as his.
    int owned = save.mFoodUnits;
    for (const auto& [family, pet] : save.mPetsSaveData)
        owned += pet.mTotalFood;
    // Empty if both agree, otherwise for example "12 gold instead of 10 ", with a space at the end
    // so that the food can follow.
    const auto compare = [](int has, int earned, const char* what) {
        return has == earned ? "" : std::to_string(has) + what + " instead of " + std::to_string(earned) + " ";
    };
    constexpr int FIRST_MEAL = 15; // the game gives it to the egg of a player who hasn't
    // Both are right for the food: if 30 have been earned, he may own 30 or 45. Gold has no such
    // allowance.
    return compare(save.mGold, gold, " gold") + (owned == food + FIRST_MEAL ? "" : compare(owned, food, " food"));
}
