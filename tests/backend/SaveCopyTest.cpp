/*
 * Lets a player change between devices and checks which copy of the save goes on, and that what
 * the other one earned isn't lost or paid twice. A test writes a record to the server or plays on
 * one storage, then starts the other device or calls comeBack(), which fetch the record; after the
 * frames have run, device and server are compared. A gain is counted in two places, the total and
 * REWARDS_KEY, where an entry such as "gold tablet" tells whose it is. Faults, kills and sleeps
 * are put in between, and the last test mixes faults and kills over 150 sessions.
 */
#include "OnlineGame.h"

#include "framework/utils/Rand.h"
#include "metagame/profile/ServerCopy.h"

#include <set>

namespace {

class SaveCopyTest : public OnlineGame {
protected:
    static Value levels(int open)
    {
        Value all = Value::Record();
        for (int i = 1; i <= open; ++i)
            all.set("ID_LEVEL_" + std::to_string(i), Value::Record{{"S", 2}});
        return all;
    }
    // As another device has left it.
    void setServerCopy(int openLevels, int launches, double saveTimestamp, int gold)
    {
        // It has no COPIES_KEY, so it doesn't say which saves it came from. The token marks this
        // copy: when the profile holds it, the server's copy was taken.
        services.setRecord("player1",
                           Value::Record{{"PROFILE",
                                          Value::Record{{"VERSION_KEY", 4},
                                                        {"LEVELS_DATA_KEY2", levels(openLevels)},
                                                        {"launches", launches},
                                                        {"saveTimestamp", saveTimestamp},
                                                        {"GOLD", gold},
                                                        {"fbAccessToken", "from the server"}}}});
    }
    // From what the server has.
    void goOnWithTablet(const std::string& uid, int gold)
    {
        // Changes a copy of the record that is there, so the phone's earlier saves stay listed in
        // COPIES_KEY and the new entry comes after them. The phone must have pushed before, or
        // there is no list to add to.
        Value copy = services.record(uid)["PROFILE"].copy();
        copy.set("GOLD", copy["GOLD"].integer() + gold);
        copy.set("REWARDS_KEY", Value::Record{{"gold tablet", gold}});
        copy.set("saveTimestamp", 5);
        copy["COPIES_KEY"].list()->push_back("5");
        services.setRecord(uid, Value::Record{{"PROFILE", copy}});
    }
    int serverGold(const std::string& uid = "player1") const
    {
        return services.record(uid)["PROFILE"]["GOLD"].integer();
    }
};

// All that a player has, with a mark for everything that he ever did.
struct Wealth {
    std::set<std::string> marks;
    std::map<std::string, int> stars;
};

} // namespace

TEST_F(SaveCopyTest, TheFurtherOneGoesOnThenTheBusierThenTheLater)
{
    const double now = static_cast<double>(clock.deviceTime());
    // The device has 12 levels, 6 launches and the time now. Starting it counts one more launch,
    // so 7 on the server is a tie and the time decides. In the other cases the weaker measures
    // speak for the loser: 20 levels win with 0 launches at time 0, and 10 levels lose with 99
    // launches and a later time.
    const struct {
        const char* what;
        int serverLevels, launches;
        double time;
        bool serverWins;
    } CASES[] = {
        {"the server is further", 20, 0, 0, true},        {"the device is further", 10, 99, now * 2, false},
        {"the server has more launches", 12, 9, 0, true}, {"the device has more launches", 12, 1, now * 2, false},
        {"the server is later", 12, 7, now * 2, true},    {"the device is later", 12, 7, 0, false},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.what);
        LocalStorage device;
        LocalStore& save = device.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME);
        save.put("VERSION_KEY", 4);
        save.put("LEVELS_DATA_KEY2", levels(12));
        save.put("launches", 6);
        save.put("saveTimestamp", now);
        save.put("GOLD", 30);
        save.put("uid", "player1");
        setServerCopy(each.serverLevels, each.launches, each.time, 40);
        server.forget();
        startOnline(device);
        const auto requests = server.requests();
        // When the device's copy wins, the friends' view on the server is out of date and has to
        // be sent once.
        EXPECT_EQ(std::ranges::count_if(requests, [](const auto& each) { return each.path.ends_with("/key/sd"); }),
                  each.serverWins ? 0 : 1); // what friends see
        EXPECT_EQ(profile().getGold(), each.serverWins ? 40 : 30);
        EXPECT_EQ(serverGold(), each.serverWins ? 40 : 30);
        EXPECT_EQ(profile().mFBAccessToken, each.serverWins ? "from the server" : "");
        EXPECT_EQ(profile().mUid, "player1");
    }
}

// What was paid with money is in the copy that goes on, once, whichever that is.
TEST_F(SaveCopyTest, NoPurchaseIsLostOrCountedTwice)
{
    const Value bought = Value::Record{{"order-1", Value::List{"gold1", "gold", 10}}};
    // The device has 30 gold, the server 40, and 20 or 10 levels there against 12 here decide who
    // goes on. A purchase that just the loser has is given once more: 40 + 10 = 50, or 30 + 10 =
    // 40. Where the winner has the order itself, its gold already includes it and stays 40 or 30.
    const struct {
        int serverLevels;
        bool onDevice, onServer;
        int gold;
    } CASES[] = {{20, true, false, 50}, {20, false, true, 40}, {20, true, true, 40},
                 {10, true, false, 30}, {10, false, true, 40}, {10, true, true, 30}};
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.serverLevels * 100 + each.onDevice * 10 + each.onServer);
        LocalStorage device;
        LocalStore& save = device.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME);
        save.put("VERSION_KEY", 4);
        save.put("LEVELS_DATA_KEY2", levels(12));
        save.put("GOLD", 30);
        save.put("uid", "player1");
        save.put("DELIVERED_PURCHASES_KEY", each.onDevice ? bought : Value());
        setServerCopy(each.serverLevels, 5, 1, 40);
        Value record = services.record("player1");
        if (each.onServer) // earlier versions don't have the key
            record["PROFILE"].record()->emplace_back("DELIVERED_PURCHASES_KEY", bought);
        services.setRecord("player1", record);
        // Stands in for the delivery of a purchase; setGold() adds the amount to what is there. It
        // is static and would outlive the test, so it is emptied at the end.
        ProfileMossbud::sGivePurchase = [](const Goods& goods) { profile().setGold(goods.front().amount, true); };
        startOnline(device);
        EXPECT_EQ(profile().getGold(), each.gold);
        EXPECT_EQ(serverGold(), each.gold);
        EXPECT_TRUE(profile().getSave().mDeliveredPurchases.has("order-1"));
    }
    ProfileMossbud::sGivePurchase = {};
}

TEST_F(SaveCopyTest, AFailedAnswerIsNoEmptyOne)
{
    setServerCopy(20, 5, 1, 40);
    LocalStore& save = phone.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME);
    for (const std::string& fault : StandInServer::faults()) {
        if (fault == "silent" || fault == "OUTOFDATE_CLIENT")
            continue;
        SCOPED_TRACE(fault);
        frameTime = fault == "huge" ? 1 : 17; // it takes its time, and an old answer is asked for again
        // The device knows its player but has no game. Were a failed answer taken for an empty
        // record, this new game would replace the 40 gold on the server.
        save.clear();
        save.put("uid", "player1");
        server.spoil(fault, "/game/mossbud1/user/player1");
        startOnline(phone);
        EXPECT_EQ(events, "GAME_INFO_RETURN ");
        if (fault != "late") {
            EXPECT_FALSE(profile().isPrivateServerDataLoaded());
            // A change gives the game a reason to push, which it must not do before it has seen
            // the server's copy.
            profile().unlockLevel("ID_LEVEL_2");
        }
        settle();
        EXPECT_EQ(serverGold(), 40);
    }
}

// What the second device does without opening a level reaches the first one, although that has more launches.
TEST_F(SaveCopyTest, TheDeviceThatWasUsedHandsOver)
{
    // Gives the phone a lead in launches, which mustn't decide here.
    for (int launch = 0; launch < 5; ++launch) {
        startOnline(phone);
        close();
    }
    startOnline(phone);
    win("ID_LEVEL_1", 900);
    win("ID_LEVEL_2", 800);
    close();
    const std::string save = writeJson(services.record("player1")["PROFILE"]["LEVELS_DATA_KEY2"]);

    const auto pushMoreThanASaveRemembers = [this] {
        // Each change is settled on its own, so that 70 pushes go out and not one. A copy must
        // still be known as later than the phone's when its list no longer reaches back that far.
        for (int push = 0; push < 70; ++push) {
            profile().change([](GameSave& data) { ++data.mGold; }, true);
            settle();
        }
        close();
    };
    tablet.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put("uid", "player1");
    startOnline(tablet);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_3");
    EXPECT_EQ(profile().getNumStarsHighscore("ID_LEVEL_2"), 2);
    PetController::getInstance().incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, 25);
    pushMoreThanASaveRemembers();
    EXPECT_EQ(writeJson(services.record("player1")["PROFILE"]["LEVELS_DATA_KEY2"]), save);

    start(phone);
    profile().setLivesRemaining(4); // what the clock has done counts for nothing
    client->goOnline();
    settle();
    // The phone had 5 gold, and the tablet's 70 pushes add one each; the second round makes it
    // 145.
    EXPECT_EQ(profile().getGold(), 75);
    EXPECT_EQ(PetController::getInstance().getPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1), 25);
    close();

    startOnline(tablet);
    pushMoreThanASaveRemembers();
    start(phone);
    profile().unlockLevel("ID_LEVEL_4", true); // further now, but nothing that the tablet has got may go
    client->goOnline();
    settle();
    EXPECT_EQ(profile().getGold(), 145);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_4");
}

TEST_F(SaveCopyTest, AnIdleDeviceReplacesNothing)
{
    startOnline(phone);
    profile().setGold(30, false);
    close();
    const std::size_t sent = server.requests().size();
    startOnline(phone);
    close();
    EXPECT_EQ(server.requests().size() - sent, 3u); // registration, record, status
}

TEST_F(SaveCopyTest, WhatTheServerLacksIsSentAgain)
{
    startOnline(phone);
    const std::string uid = profile().mUid;
    // Two losses at once: what friends see fails on its way, and the record itself is emptied
    // below. The device has to notice both at the next start, without a new change by the player.
    server.spoil("status 500", "/key/sd"); // what friends see
    win("ID_LEVEL_1", 900);
    close();
    services.setRecord(uid, Value::Record());
    server.forget();
    startOnline(phone);
    close();
    EXPECT_EQ(services.record(uid)["PROFILE"]["HIGHEST_LEVEL_ID_KEY"].text(), "ID_LEVEL_2");
    EXPECT_NE(requests().find("/key/sd"), std::string::npos);
}

// The phone was put away with a push on its way. The tablet has gone on since, and the player is quicker than the
// answer.
TEST_F(SaveCopyTest, NothingGoesWhileADeviceComesBack)
{
    startOnline(phone);
    profile().change([](GameSave& save) { ++save.mGold; }, true);
    settle();
    const std::string uid = profile().mUid;
    const int gold = profile().getGold(), food = profile().getFoodUnits();
    // The next push reaches the server but gets no answer, so the phone is put away without
    // knowing whether it counted.
    server.spoil("silent");
    const std::size_t sent = server.requests().size();
    profile().change([](GameSave& save) { ++save.mInvitesSent; }, true);
    playUntil([&] { return server.requests().size() > sent; });

    goOnWithTablet(uid, 100);
    client->comeBack();
    // No frame has run since comeBack(), so these gains come before the tablet's copy is known and
    // must be added to it: gold + 100 + 10. Each is entered in the ledger and then in the total.
    profile().countReward("gold", 10);
    profile().setGold(10, true);
    profile().countReward("food", 7);
    profile().setFoodUnits(7, true);
    profile().addCurGateFriendReqFbid("a friend");
    settle();
    for (const int now : {profile().getGold(), serverGold(uid)})
        EXPECT_EQ(now, gold + 110);
    EXPECT_EQ(profile().getFoodUnits(), food + 7);
    EXPECT_EQ(profile().getCurGateFriendReqFbids(), std::vector<std::string>{"a friend"});
    constexpr double NEXT_DAY = 2e9;
    services.setTime(NEXT_DAY); // which may bring a daily reward
    client->comeBack();
    settle();
    EXPECT_EQ(profile().getGold(), gold + 110);
    EXPECT_EQ(client->getServerTime(), NEXT_DAY);
}

// The phone slept without a word of the system, just when it had the server's copy but hadn't read it.
TEST_F(SaveCopyTest, ACopyFromBeforeTheSleepIsAskedForAgain)
{
    startOnline(phone);
    profile().change([](GameSave& save) { ++save.mGold; }, true);
    settle();
    const std::string uid = profile().mUid;
    const int gold = profile().getGold();
    const std::size_t sent = server.requests().size();
    client->getGameInfo();
    playUntil([&] { return server.requests().size() > sent; });
    // The HTTP client takes the answer in, but without a window step the game doesn't read it. So
    // it is already old when the tablet goes on.
    for (int i = 0; i < 50; ++i) {
        http.update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    goOnWithTablet(uid, 100);
    // Five days are 432,000,000 ms, which still fits an int. The jump shows in the next frame,
    // where the old answer is waiting; using it would miss the tablet's 100.
    clock.advance(5 * 24 * 3600 * 1000);
    frame();
    profile().countReward("gold", 10);
    profile().setGold(10, true);
    profile().writeClientData();
    settle();
    for (const int now : {profile().getGold(), serverGold(uid)})
        EXPECT_EQ(now, gold + 110);
}

// From the same copy, so that the tablet doesn't know the phone's latest.
TEST_F(SaveCopyTest, TwoDevicesMaySaveInTheSameMillisecond)
{
    startOnline(phone);
    for (int changes = 0; changes < 2; ++changes) {
        profile().change([](GameSave& save) { ++save.mGold; }, true);
        settle();
    }
    const std::string uid = profile().mUid;
    const int gold = profile().getGold();
    Value copy = services.record(uid)["PROFILE"].copy();
    copy.set("GOLD", gold + 100);
    copy.set("REWARDS_KEY", Value::Record{{"gold tablet", 100}});
    // Takes the place of the phone's last entry, with the same timestamp and a suffix. By time
    // alone the copies would look the same; just the entry tells that the phone's latest save
    // isn't behind this one.
    copy["COPIES_KEY"].list()->back() = Value(copy["saveTimestamp"].text() + " tablet");
    services.setRecord(uid, Value::Record{{"PROFILE", copy}});
    client->comeBack();
    settle();
    EXPECT_EQ(profile().getGold(), gold + 100);
    EXPECT_EQ(serverGold(uid), gold + 100);
}

// By itself, and whether the server was silent or has forgotten who is there.
TEST_F(SaveCopyTest, WhoComesBackIsToldAlsoWhenTheFirstAnswerFails)
{
    for (const bool isForgotten : {false, true}) {
        SCOPED_TRACE(isForgotten);
        startOnline(phone);
        profile().change([](GameSave& save) { ++save.mGold; }, true);
        settle();
        const std::string uid = profile().mUid;
        const int gold = profile().getGold();
        goOnWithTablet(uid, 100);
        if (isForgotten)
            services.forgetSessions();
        else
            server.spoil("cut", uid);
        client->comeBack();
        profile().countReward("gold", 10);
        profile().setGold(10, true);
        // Nothing in the test asks again from here: the game has to repeat the question by itself
        // until the server has 100 + 10 more.
        playUntil([&] { return serverGold(uid) == gold + 110; });
        EXPECT_EQ(profile().getGold(), gold + 110);
        EXPECT_EQ(serverGold(uid), gold + 110);
        // Without its save the phone begins the second round as a new player.
        phone.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).clear();
    }
}

// Nobody reads an answer any more when the phone is put away.
TEST_F(SaveCopyTest, TheSaveLeavesAtOnceAfterALongLevel)
{
    startOnline(phone);
    frameTime = 250;
    // At 250 ms a frame there are 240 frames a minute, so 12 * 60 * 4 = 2,880 idle frames make 12
    // minutes.
    settle(12 * 60 * 4); // minutes
    server.forget();
    profile().setFoodUnits(7, true);
    SessionData::getInstance().onSuspend();
    playUntil([this] { return !server.requests().empty(); });
    // The very first request since forget() has to carry the food; a registration or a question
    // sent ahead would wait for an answer that nobody reads.
    EXPECT_EQ(server.requests().front().data()["PROFILE"]["FOOD_UNITS_KEY"].integer(), 7);
}

// The folder was copied to another machine, or a phone's backup restored on a new one.
TEST_F(SaveCopyTest, ACopiedSaveCountsForItselfFromThenOn)
{
    // A new name is due just where both machine ids are known and differ. An empty id proves
    // nothing, so "a" to "" and "" to "b" keep the name.
    const struct {
        const char *from, *to;
        bool keepsName;
    } CASES[] = {{"a", "b", false}, {"a", "a", true}, {"a", "", true}, {"", "b", true}};
    for (const auto& each : CASES) {
        SCOPED_TRACE(std::string(each.from) + " to " + each.to);
        LocalStorage old, copy;
        const auto reward = [](int gold) {
            profile().countReward("gold", gold);
            profile().setGold(gold, true);
        };
        machineId = each.from;
        startOnline(old);
        const std::string name = profile().mDeviceName;
        reward(1);
        close();
        for (const char* store : {"", ".account"}) {
            const std::string path = std::string(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME) + store;
            for (const auto& [key, value] : *old.open(path).all().record())
                copy.open(path).put(key, value.copy());
        }
        machineId = each.to;
        start(copy);
        EXPECT_EQ(profile().mDeviceName == name, each.keepsName);
        reward(10);
        kill();
        if (each.keepsName)
            continue;
        machineId = each.from;
        startOnline(old);
        reward(100);
        close();
        machineId = each.to;
        startOnline(copy);
        // 1 before the copying, 10 on the new machine and 100 on the old one make 111. With one
        // name for both, their gains would be counted under the same entry and couldn't be told
        // apart.
        EXPECT_EQ(profile().getGold(), Config::GOLD_PLAYER_START_AMOUNT + 111);
        close();
    }
}

// What a player gets only once is his, whichever copy goes on, and isn't paid again when both have it.
TEST_F(SaveCopyTest, InvitationsAndPagesPayOnce)
{
    start(phone);
    // Makes a save with default fields and enters gains beside their cause. Invitations are
    // counted by device, while a reward is named for what it was paid for, so it has the same
    // entry on both devices.
    const auto with = [](int invitations, const std::string& device, bool isPaid) {
        GameSave save;
        for (const GameField& field : save.fields())
            field.reset();
        save.mInvitesSent = save.mRewards["invitations " + device] = invitations;
        save.mInviteRewardsSaveData["invite_1"] =
            isPaid ? ProfileMossbud::INVITE_REWARD_COLLECTED : ProfileMossbud::INVITE_REWARD_ACTIVE;
        save.mPrevLoggedInWithFB = isPaid;
        if (isPaid) {
            save.mFBLikedIds = {"a page"};
            save.mFoodUnits = save.mRewards["food invite_1"] = 250;
            // Adds the page's 1 gold to its entry and the total together, but the log-in reward to
            // the total alone, with mPrevLoggedInWithFB to show that it was paid.
            save.mGold += (save.mRewards["gold a page"] = 1) + Config::FB_LOGIN_GOLD_AMOUNT;
            save.mPetsSaveData["ID_PET_FAMILY_7"].mStatus = PetConfig::PET_FAMILY_STATUS_ACTIVE;
            save.mRewards["ID_PET_FAMILY_7 invite_3"] = 1;
        }
        return save;
    };
    for (const auto& [isPaidHere, isPaidThere] : {std::pair(false, true), {true, false}, {true, true}}) {
        GameSave save = with(12, "phone", isPaidHere);
        EXPECT_TRUE(ServerCopy::takeBetterResults(save, with(20, "tablet", isPaidThere)));
        // The same copy once more must change nothing, so that repeated merging doesn't add up.
        EXPECT_FALSE(ServerCopy::takeBetterResults(save, with(20, "tablet", isPaidThere)));
        // 12 by the phone and 20 by the tablet add up, whereas the 250 food below stays 250 even
        // where both copies were paid.
        EXPECT_EQ(save.mInvitesSent, 32);
        EXPECT_EQ(save.mInviteRewardsSaveData.get("invite_1"), ProfileMossbud::INVITE_REWARD_COLLECTED);
        EXPECT_EQ(save.mFoodUnits, 250);
        EXPECT_EQ(save.mGold, Config::GOLD_PLAYER_START_AMOUNT + 1 + Config::FB_LOGIN_GOLD_AMOUNT);
        EXPECT_EQ(save.mFBLikedIds, std::vector<std::string>{"a page"});
        EXPECT_FALSE(save.mPetsSaveData["ID_PET_FAMILY_7"].isLocked());
    }
}

TEST_F(SaveCopyTest, BetterResultsAreTakenOverWithTheirReward)
{
    const auto with = [](int highScore, int stars, int completed) {
        GameSave save;
        for (const SavedField& field : save.fields())
            field.reset();
        LevelProfileData& level = save.mLevelsSaveData["ID_LEVEL_6"];
        level.mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
        level.mHighScore = highScore;
        level.mStars = stars;
        level.mNumTimesCompleted = completed;
        return save;
    };
    GameSave save = with(1000, 1, 1);
    // More completions alone, 5 against 1, aren't a better result when the score is lower and the
    // stars are equal.
    EXPECT_FALSE(ServerCopy::takeBetterResults(save, with(900, 1, 5)));
    EXPECT_TRUE(ServerCopy::takeBetterResults(save, with(2000, 3, 5)));
    EXPECT_EQ(save.mLevelsSaveData["ID_LEVEL_6"].mHighScore, 2000);
    EXPECT_EQ(save.mLevelsSaveData["ID_LEVEL_6"].mStars, 3);
    EXPECT_EQ(save.mFoodUnits, ObjectivesConfig::REWARD_AMOUNT_FOOD_1); // the second star; the third one pays gold
    EXPECT_EQ(save.mGold, Config::GOLD_PLAYER_START_AMOUNT + ObjectivesConfig::REWARD_AMOUNT_GOLD_1);
    EXPECT_FALSE(ServerCopy::takeBetterResults(save, with(2000, 3, 5)));
}

// Two devices in turn, often offline, killed, or with answers that get lost.
TEST_F(SaveCopyTest, NothingIsLostThatOnlyOneDeviceHasChanged)
{
    const auto wealthOf = [](const Value& save) {
        Wealth wealth;
        if (const Value::Record* marks = save["ACHIEVEMENTS_KEY"].record())
            for (const auto& [mark, version] : *marks)
                wealth.marks.insert(mark);
        if (const Value::Record* levels = save["LEVELS_DATA_KEY2"].record())
            for (const auto& [level, data] : *levels)
                wealth.stars[level] = data["ST"].integer();
        return wealth;
    };
    struct Device {
        LocalStorage& storage;
        std::set<std::string> agreed; // with the server
    } devices[] = {{phone, {}}, {tablet, {}}};
    for (const Device& device : devices)
        device.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put("uid", "player1");
    Rand chance(7);
    // Gives 0 to count - 1, as its use for indices needs; oneOf(4) == 0 is thus a chance of one in
    // four.
    const auto oneOf = [&](int count) { return chance.nextMax(count); };
    std::map<std::string, int> best; // stars that were ever earned
    const std::vector<std::string> faults = {"cut", "status 500", "no document", "UNAUTHORISED"};
    int conflicts = 0, handedOver = 0;

    for (int session = 0; session < 150; ++session) {
        Device& device = devices[oneOf(2)];
        const Wealth here = wealthOf(device.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all().copy());
        const Wealth there = wealthOf(services.record("player1")["PROFILE"]);
        const bool isOffline = oneOf(4) == 0;
        // Cuts off the registration, so this session plays from the device's save.
        if (isOffline)
            server.spoil("cut");
        startOnline(device.storage);
        const auto now = [&] {
            profile().writeClientData(false);
            return wealthOf(device.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all());
        };
        if (!isOffline) {
            const bool changedHere = here.marks != device.agreed, changedThere = there.marks != device.agreed;
            // A conflict is a change on both sides since they last agreed, with different marks; a
            // handover is one on the server's side alone. The counts are checked at the end, so
            // that the run is known to have met both.
            conflicts += changedHere && changedThere && here.marks != there.marks;
            handedOver += changedThere && !changedHere;
            std::set<std::string> all = here.marks;
            all.insert(there.marks.begin(), there.marks.end());
            ASSERT_EQ(now().marks, all) << "session " << session;
            device.agreed = wealthOf(services.record("player1")["PROFILE"]).marks;
        }

        // Whatever is done leaves a mark.
        if (oneOf(3) > 0) {
            profile().setAchievementAwarded("done in session " + std::to_string(session));
            if (const int open = profile().getHighestLevelIndex(); oneOf(2) == 0 && open < 11) {
                const std::string level = ObjectivesConfig::SEQUENCE_LEVELS[static_cast<std::size_t>(oneOf(open + 1))];
                win(level, 300 * (1 + oneOf(10)));
                best[level] = std::max(best[level], profile().getNumStarsHighscore(level));
            }
            if (const int food = profile().getFoodUnits(); food > 0 && oneOf(3) == 0) {
                FoodController::getInstance().setFoodUnits(-food, true, false);
                PetController::getInstance().incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, food);
            }
        }

        // Strikes one of the requests still to come, if there is one; mend() below takes an unused
        // fault away.
        if (oneOf(4) == 0)
            server.spoil(faults[static_cast<std::size_t>(oneOf(4))]);
        // Taken before the end, because a killed game can't be asked any more.
        const auto last = now();
        if (oneOf(5) == 0)
            kill();
        else
            close();
        server.mend();
        // After a kill or a fault it isn't known whether the last push arrived, so agreement is
        // read from the server's record.
        if (wealthOf(services.record("player1")["PROFILE"]).marks == last.marks)
            device.agreed = last.marks;

        // Every star pays once.
        GameSave save = ServerCopy::read(device.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all());
        // Adds up the food that the stars in this save pay, leaving gold rewards out. Food in
        // stock and food already fed may not exceed it together; a star paid twice by a merge
        // could break this.
        int earned = 0;
        for (const auto& [level, data] : save.mLevelsSaveData)
            if (const auto def = ObjectivesConfig::getInstance().getObjectives(level))
                for (int star = 0; star < data.mStars; ++star)
                    if (def->mStarRewardTypes[static_cast<std::size_t>(star)] != ObjectivesConfig::REWARD_TYPE_GOLD)
                        earned += def->mStarRewardAmounts[static_cast<std::size_t>(star)];
        ASSERT_LE(save.mFoodUnits + save.mPetsSaveData[std::string(PetConfig::ID_PET_FAMILY_1)].mTotalFood, earned);
    }
    // One turn isn't enough: the phone starts first and can't have what the tablet brings after
    // it. In the second turn it gets that.
    for (int turn = 0; turn < 2; ++turn)
        for (const Device& device : devices) {
            startOnline(device.storage);
            close();
        }
    for (const Device& device : devices)
        for (const auto& [level, stars] :
             wealthOf(device.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all()).stars)
            EXPECT_EQ(stars, best[level]) << level;
    EXPECT_GT(handedOver, 10);
    EXPECT_GT(conflicts, 2);
}
