// The pop-ups over the map that give something.
#include "Game.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "screens/rewards/DailyRewardScreen.h"
#include "screens/rewards/GateLockedScreenDefinition.h"
#include "screens/rewards/GateRewardScreenDefinition.h"
#include "screens/rewards/RateGameScreen.h"

namespace {

// Checks rewards by starting over: a test collects the states the save goes through, starts the
// game from each of them, and expects the player to end up with the same.
class RewardScreens : public Game {
protected:
    // The tutorials are switched off before the start. Each table has to be added before its
    // manager reads it.
    void begin()
    {
        ConfigFramework::SKIP_TUTORIALS = true;
        start();
        AssetManager::addData(Ids::DATA_LEVELS_JSON_ID, *readJson(*readFile(TABLES "levels.json")));
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        AssetManager::addData(Ids::DATA_DAILY_REWARDS_JSON_ID, *readJson(*readFile(TABLES "daily_rewards.json")));
        LevelController::getInstance().initLevelsFromJsonFile();
        ShopConfigManager::getInstance().initFromJsonFile();
        DailyRewardsConfigManager::getInstance().initFromJsonFile();
        GameServer::getInstance().goOnline(); // there is none: the device's clock counts
        pass(10);
    }
    // Both switches are static and would otherwise hold for the tests that follow.
    ~RewardScreens() override
    {
        ConfigFramework::SKIP_TUTORIALS = false;
        Config::SKIP_DAILY_REWARD = false;
    }

    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    LocalStore& save() { return storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME); }

    // Once more, with what the disk had at some moment.
    void beginWith(const Value& saved)
    {
        // The old game ends before the save is cleared, so it can't write over what is put there,
        // and the new one starts only when all of it is in place.
        end();
        save().clear();
        for (const auto& [key, value] : *saved.record())
            save().put(key, value);
        begin();
    }
    // Goes frame by frame and keeps the save whenever it differs from the last one kept, so the
    // list holds the states in which a death could leave it. The copy is needed because the store
    // goes on changing.
    void passAndKeep(int frames, std::vector<Value>& saves)
    {
        while (frames-- > 0) {
            pass(1);
            if (Value now = save().all().copy(); saves.empty() || saves.back() != now)
                saves.push_back(std::move(now));
        }
    }
    // Presses without letting a frame pass, so two calls in a row are a double press before the
    // game can react. A button that isn't there makes at() throw.
    static void trigger(std::string_view button)
    {
        dialog().mButtons.at(std::string(button))->dispatchEventWith(PushButton::TRIGGERED);
    }

    // In front of the first gate, with few stars and this behind it.
    static void reachGate(std::string_view reward, int amount)
    {
        // Changes the gate's definition in memory. That isn't part of the save, so it has to be
        // repeated after each start.
        const Ref<ObjectivesDef> gate = ObjectivesConfig::getInstance().getObjectives("ID_GATE_1");
        gate->mGateReward = reward;
        gate->mGateRewardAmount = amount;
    }
    static void winUntilGate()
    {
        for (int level = 1; level <= 12; ++level) {
            const auto end = create<EndGameData>();
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mLevelId = ObjectivesConfig::levelId(level);
            // The score of the first tier is just enough to win. Twelve such levels don't bring
            // the stars for the gate, which therefore has to be bought.
            end->mScore = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers().front();
            LevelController::getInstance().levelComplete(end->mLevelId, end);
        }
    }
    static void openGateLocked()
    {
        const auto popup =
            std::static_pointer_cast<GateLockedScreenDefinition>(ScreenData::getDef(ScreenData::ID_GATE_LOCKED));
        // The pop-up learns from its definition which gate it is for, so the id is set before it
        // opens.
        popup->mObjectiveId = "ID_GATE_1";
        ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION, popup);
    }
    // All that a gate can change, in one string: two states are compared at once, and a failure
    // shows both.
    static std::string possessions()
    {
        return std::to_string(profile().getCurrentGateIndex()) + " gates, " + std::to_string(profile().getFoodUnits())
            + " food, " + std::to_string(profile().getGold()) + " gold, " + profile().getHighestLevelId();
    }
};

} // namespace

TEST_F(RewardScreens, AGateForGoldOpensAndPaysOnceWheneverTheGameEnds)
{
    constexpr std::pair<std::string_view, int> REWARDS[] = {{ObjectivesConfig::REWARD_TYPE_FOOD, 250},
                                                            {ObjectivesConfig::REWARD_TYPE_GOLD, 7},
                                                            {ObjectivesConfig::REWARD_TYPE_NONE, 0},
                                                            {PetConfig::ID_PET_FAMILY_2, 0}};
    // Keeps the daily reward from opening over the map in front of the gate's pop-up.
    Config::SKIP_DAILY_REWARD = true;
    for (const auto& [reward, amount] : REWARDS) {
        SCOPED_TRACE(reward);
        end();
        save().clear();
        begin();
        reachGate(reward, amount);
        winUntilGate();
        // Exactly the price of the gate. Afterwards there is 0 left, or 7 where the reward is
        // gold: 5 - 5 + 7.
        profile().setGold(5, false);
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        pass(60);
        openGateLocked();
        pass(60);
        ASSERT_EQ(top(), ScreenData::ID_GATE_LOCKED);
        const int food = profile().getFoodUnits();

        std::vector<Value> saves;
        trigger(GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_UNLOCK);
        // The second press comes before any frame has passed and must neither pay nor open again.
        trigger(GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_UNLOCK);
        passAndKeep(60 * 10, saves);
        ASSERT_EQ(top(), ScreenData::ID_GATE_REWARD) << possessions() << profile().getSave().mGatePaid;
        const std::string after = possessions();
        EXPECT_EQ(profile().getFoodUnits() - food, reward == ObjectivesConfig::REWARD_TYPE_FOOD ? amount : 0);
        EXPECT_EQ(profile().getGold(), reward == ObjectivesConfig::REWARD_TYPE_GOLD ? amount : 0);
        EXPECT_EQ(profile().getCurrentGateIndex(), 1);
        press(GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE);
        pass(60 * 4);
        EXPECT_EQ(top(), ScreenData::ID_PREGAME); // of the level behind it

        // With fewer states the loop below would hardly test a death in between.
        EXPECT_GE(saves.size(), 2U);
        // All these states date from after the press, so the gate is paid for in each. Going to
        // the map must complete whatever was left undone, and give nothing twice.
        for (const Value& each : saves) {
            beginWith(each);
            reachGate(reward, amount);
            ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
            pass(60 * 10);
            EXPECT_EQ(possessions(), after);
        }
    }
}

TEST_F(RewardScreens, AGateThatIsTooDearLeadsToTheShop)
{
    begin();
    winUntilGate();
    // One less than the gate costs: the shop opens and the gold stays as it was.
    profile().setGold(4, false);
    openGateLocked();
    pass(60);
    press(GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_UNLOCK);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    EXPECT_EQ(profile().getGold(), 4);
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    press(GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_FRIEND_REQUEST);
    EXPECT_EQ(top(), ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK);
}

TEST_F(RewardScreens, ADailyRewardIsCollectedOnceWheneverTheGameEnds)
{
    begin();
    profile().setHighestLevelId("ID_LEVEL_8");
    // Day index 0 and a last reward of yesterday make day_2 today's.
    profile().setDailyRewardDayIndex(0);
    profile().setDailyRewardDayCount(profile().getServerDayCount() - 1);
    ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
    pass(120);
    ASSERT_EQ(top(), ScreenData::ID_DAILY_REWARD);
    const int gold = profile().getGold();
    std::vector<Value> saves;
    // Keeps one state from before the press, in which the reward is still due.
    passAndKeep(1, saves);
    // Of these three presses only the first on day_2 may count, so the gold rises by 2 once.
    trigger("day_3"); // only today's
    trigger("day_2");
    trigger("day_2");
    passAndKeep(60 * 8, saves);
    EXPECT_EQ(profile().getGold(), gold + 2);
    press(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE);
    EXPECT_EQ(top(), ScreenData::ID_MAP);

    for (const Value& each : saves) {
        beginWith(each);
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        pass(120);
        // Depending on the moment, the reward is still offered or has been collected already.
        // Either way the player must end with the same 2 gold more.
        if (top() == ScreenData::ID_DAILY_REWARD) {
            trigger("day_2");
            pass(60 * 8);
        }
        EXPECT_EQ(profile().getGold(), gold + 2);
    }
}

// A phone's connection may go while the player walks across the map to it.
TEST_F(RewardScreens, ADailyRewardStaysDueWhileNobodyKnowsTheDay)
{
    begin();
    profile().setHighestLevelId("ID_LEVEL_8");
    profile().setDailyRewardDayCount(profile().getServerDayCount() - 1);
    // Without a connection the day is unknown and the pop-up must not open. Nor may the attempt
    // use the reward up: once online again, it is still due.
    GameSettings::OFFLINE_MODE = true;
    open(ScreenData::ID_DAILY_REWARD);
    EXPECT_NE(top(), ScreenData::ID_DAILY_REWARD);
    GameSettings::OFFLINE_MODE = false;
    EXPECT_TRUE(DailyRewardsConfigManager::getInstance().checkShowDailyRewardScreen());
}

// Both come with the server's copy, while their pop-up is open.
TEST_F(RewardScreens, WhatAnotherDeviceHasDoneIsNeitherPaidNorSoldAgain)
{
    begin();
    profile().setHighestLevelId("ID_LEVEL_8");
    const int today = profile().getServerDayCount(), gold = profile().getGold();
    // The news comes either before the player has pressed or 60 frames after it, while the reward
    // is on its way.
    for (const int framesAfterThePress : {0, 60}) {
        profile().setDailyRewardDayCount(today - 1);
        open(ScreenData::ID_DAILY_REWARD);
        if (framesAfterThePress > 0)
            trigger("day_2");
        pass(framesAfterThePress);
        // What the server's copy would bring: another device has collected today's reward.
        // tellNews() then has the open screens look at the profile again.
        profile().setDailyRewardDayCount(today);
        AppStateManager::getInstance().tellNews();
        pass(60 * 8);
        EXPECT_EQ(profile().getGold(), gold);
        // Where nothing was pressed, the pop-up has to go by itself; after a press it stays and
        // must still have its way out.
        if (framesAfterThePress > 0)
            press(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE);
        EXPECT_NE(top(), ScreenData::ID_DAILY_REWARD);
    }

    // Once the stars arrive while the gate's pop-up is open, once just before it opens. Both must
    // end with the reward and not with an offer to pay.
    for (const bool isOpening : {false, true}) { // the press has come before the map was made anew
        SCOPED_TRACE(isOpening);
        end();
        save().clear();
        begin();
        winUntilGate();
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        pass(60);
        if (!isOpening)
            openGateLocked(), pass(60);
        // Three stars in every saved level are enough to open the gate without gold.
        profile().change([](GameSave& save) {
            for (auto& [id, level] : save.mLevelsSaveData)
                level.mStars = 3;
        });
        AppStateManager::getInstance().tellNews();
        if (isOpening)
            openGateLocked();
        pass(60 * 10);
        EXPECT_EQ(top(), ScreenData::ID_GATE_REWARD);
        // Looks through all the screens, since the old offer could still lie beneath the reward
        // and turn up when that is closed.
        EXPECT_TRUE(std::ranges::none_of(AppStateManager::getInstance().screens(), [](const Ref<KSScreen>& screen) {
            return screen->mDefinition->mId == ScreenData::ID_GATE_LOCKED;
        }));
    }
}

// Whatever opens over it, and whenever.
TEST_F(RewardScreens, ACollectedRewardComesBackWithItsButton)
{
    // Interrupts at four moments, from just after the press to 5 seconds later, so the other
    // screen comes at different stages of the collecting.
    for (const int frames : {5, 40, 100, 300}) {
        SCOPED_TRACE(frames);
        end();
        begin();
        // A day count of -1 lies before any day, which makes the first reward due.
        profile().setDailyRewardDayCount(-1);
        open(ScreenData::ID_DAILY_REWARD);
        const int food = profile().getFoodUnits();
        trigger("day_1");
        pass(frames);
        open(ScreenData::ID_NO_CONNECTION);
        ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
        pass(60 * 6);
        const std::string id(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE);
        ASSERT_TRUE(dialog().mButtons.contains(id));
        // It isn't enough that the button exists: its middle must lie within 2 of x = 320, in its
        // place and not somewhere on the way there.
        const Rectangle button = dialog().mButtons.at(id)->bounds(&dialog());
        EXPECT_NEAR(button.x + button.width / 2, 320, 2);
        // The 50 food are there once, however the collecting was interrupted.
        EXPECT_EQ(profile().getFoodUnits(), food + 50);
        press(id);
        EXPECT_NE(top(), ScreenData::ID_DAILY_REWARD);
        save().clear();
    }
}

// Whatever documents say.
TEST_F(RewardScreens, EveryPopupCanBeLeft)
{
    begin();
    // A reward of nothing and one of a type the game doesn't know. Neither may leave the player in
    // a pop-up without a way out.
    for (const char* table : {R"({"day_1": {"type": "food", "amount": 0}})", R"({"day_1": {"type": "moon"}})"}) {
        DailyRewardsConfigManager::getInstance().onConfigLoaded(*readJson(table));
        open(ScreenData::ID_DAILY_REWARD);
        // With such a table the button may be there from the start; if not, the day has to be
        // collected first.
        if (!dialog().mButtons.contains(std::string(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE))) {
            trigger("day_1");
            pass(60 * 4);
        }
        press(DailyRewardScreen::BTN_ID_DAILY_REWARD_CONTINUE);
        EXPECT_NE(top(), ScreenData::ID_DAILY_REWARD) << table;
    }
    open(ScreenData::ID_GATE_LOCKED); // of no gate
    press(GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_BACK);
    EXPECT_NE(top(), ScreenData::ID_GATE_LOCKED);
    open(ScreenData::ID_UPDATE_REWARD);
    press(GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE);
    EXPECT_NE(top(), ScreenData::ID_UPDATE_REWARD);
}

TEST_F(RewardScreens, OnlyAnOpenStoreCountsAsRated)
{
    begin();
    // Only the last of these is opened, and only it gives status 1; the empty one and the one that
    // names a file give 2. The pop-up closes in each case.
    for (const char* store : {"", "file:///etc/passwd", "itms-apps://example.com/app/1"}) {
        Config::APP_STORE_URL = store;
        open(ScreenData::ID_RATE_GAME);
        press(RateGameScreen::BTN_ID_RATE_YES);
        EXPECT_NE(top(), ScreenData::ID_RATE_GAME);
        EXPECT_EQ(profile().getRateGameStatus(), *store == 'i' ? 1 : 2) << store;
    }
    // Counted over all three rounds, so neither of the first two has reached the device.
    EXPECT_EQ(device.opened.size(), 1U);
}
