#include "Game.h"

#include "framework/assets/TextIds.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/progression/AchievementsConfig.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/CurlHttpClient.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/level/CoreGameScreen.h"
#include "server/AnalyticsServer.h"
#include "server/GameServices.h"

namespace {

// The names are those the managers go by, and the contents change values that state() reads. food1
// gives only a price, so its amount has to survive, while food9 and ID_BONUS are entries the game
// doesn't have by itself. The CONFIG_FRAMEWORK part tries to send the game elsewhere for its
// index; if that took hold, the next start could not fetch anything better.
const Value BAD_DOCUMENTS = *readJson(R"({
    "config": {"DEFAULT": {
        "CONFIG": {"SHOW_ADS": false, "PET_FEED_AMOUNT_0": 1},
        "TEXT_IDS": {"ALL_PLAY": "Plya"},
        "OBJECTIVES_CONFIG": {"REWARD_AMOUNT_FOOD_1": 1},
        "CONFIG_FRAMEWORK": {"CONFIG_INDEX_URL_OVERWRITE": "http://127.0.0.1:1/nobody", "CONFIG_DEFAULT_KEY": "X",
                             "APP_VERSION": "0"}}},
    "screens": {"SHOP": {"mAlphaBg": 0.9}},
    "callouts": {"ID_CORE_WELCOME": {"mInputDelay": 7}},
    "objectives": {"ID_LEVEL_5": {"mNumTurns": 1}, "ID_BONUS": {"mNumTurns": 3}},
    "store": {"food1": {"priceInGold": 999}, "food9": {"type": "food", "amount": 1}},
    "dailyrewards": {"day_1": {"amount": 999}},
    "invite_rewards": {"reward_9": {"type": "food", "requirement": 1}},
    "fblikes": {"another": {"url": "https://127.0.0.1/page"}},
    "achievements": {"ID_3_STARS_AREA_1": {"mLevelEnd": "ID_LEVEL_1"}}
})");

// The game with its stand-in servers: the same player starts it again and again.
class OnlineDocuments : public Game {
protected:
    OnlineDocuments()
    {
        server = &curl;
        switches.read("--server", servers.address());
        // A maker's switch would hold it; for players it is a setting.
        std::erase_if(switches.settings, [](const auto& each) { return each.place.ends_with("INDEX_URL_OVERWRITE"); });
        ConfigFramework::CONFIG_INDEX_URL_OVERWRITE = servers.address("/config/config_urls.json");
    }
    ~OnlineDocuments() override
    {
        // The game has to end here, in the body, while the client and the servers are still there;
        // members are destroyed only afterwards.
        end();
        // The setting is static and would outlive this fixture, with the address of a server that
        // is gone.
        ConfigFramework::CONFIG_INDEX_URL_OVERWRITE.clear();
    }

    // Gives each document an address and a version in the index.
    void publish(const Value& documents, int version)
    {
        Value index = Value::Record();
        for (const auto& [name, document] : *documents.record()) {
            services.setDocument(name, document);
            // With version 1 the document "store" gets an entry whose DATA is the server's address
            // for /config/store and whose CONFIG_VERSION is 1.
            index.set(name, Value::Record{{"DATA", servers.address("/config/" + name)}, {"CONFIG_VERSION", version}});
        }
        services.setDocument("config_urls.json", index);
    }

    // Publishes an empty record under the same names. The managers still find a document, but one
    // that changes nothing, and that is how earlier changes are taken back.
    void publishNothing(int version)
    {
        Value documents = Value::Record();
        for (const auto& [name, document] : *BAD_DOCUMENTS.record())
            documents.set(name, Value::Record());
        publish(documents, version);
    }

    void begin()
    {
        start();
        // Counted and not just noted, so that logIn() can wait for one more answer however many
        // came before.
        AppManager::getInstance().addEventListener(Events::GAME_INFO_RETURN, Listener([this](Event&) { ++numLogIns; }));
        constexpr std::pair<int, const char*> TABLE_FILES[] = {
            {Ids::DATA_STORE_JSON_ID, TABLES "store.json"},
            {Ids::DATA_DAILY_REWARDS_JSON_ID, TABLES "daily_rewards.json"},
            {Ids::DATA_INVITE_REWARDS_JSON_ID, TABLES "invite_rewards.json"},
            {Ids::DATA_FB_LIKE_ITEMS_JSON_ID, TABLES "fb_like_items.json"},
        };
        // The tables must be in AssetManager before the managers are told to read them below.
        for (const auto& [id, file] : TABLE_FILES)
            AssetManager::addData(id, *readJson(*readFile(file)));
        for (KSConfigManager* manager : KSConfigManager::getManagers())
            manager->initFromJsonFile();
    }
    void beginAndWait()
    {
        begin();
        ASSERT_TRUE(playUntil([] {
            // The qualified name asks the base class itself, even where a derived manager has an
            // isLoaded of its own.
            return std::ranges::all_of(KSConfigManager::getManagers(),
                                       [](const auto* each) { return each->KSConfigManager::isLoaded(true); });
        }));
    }
    void logIn()
    {
        // Taken before going online, so that an answer that comes at once is counted too.
        const int before = numLogIns;
        GameServer::getInstance().goOnline();
        ASSERT_TRUE(playUntil([&] { return numLogIns > before; }));
    }

    // Declared first because services and analytics are built on it; it is also destroyed after
    // them.
    StandInServer servers;
    GameServices services{servers};
    AnalyticsServer analytics{servers};
    CurlHttpClient curl;
    int numLogIns = 0;
};

// What each kind of document has to do with.
Value state()
{
    const auto level = [](const char* id) { return ObjectivesConfig::getInstance().getObjectives(id); };
    const auto item = [](const char* id) { return ShopConfigManager::getInstance().getShopItemById(id); };
    const auto day = DailyRewardsConfigManager::getInstance().getItemById("day_1");
    const auto page = FBLikeConfigManager::getInstance().getItemsToLike();
    const auto achievement = AchievementsConfig::getInstance().getAchievementDef("ID_3_STARS_AREA_1");
    Value::List invitations;
    // One text for id, requirement and type, so an invitation added, dropped or changed shows up
    // in the comparison.
    for (const auto& each : InviteRewardsConfigManager::getInstance().getItems())
        invitations.emplace_back(each->mId + " " + std::to_string(each->mReq) + " " + each->mType);
    // The entries called new only tell whether something exists. The others read a field straight
    // away, so their level, item or achievement must be there whatever was downloaded.
    return Value::Record{
        {"setting", Config::SHOW_ADS},
        {"text", AssetManager::getTextFromId(TextIds::ALL_PLAY)},
        {"feed", PetConfig::getInstance().getPetLevel("ID_PET_1_LEVEL_1")->mFeedAmount},
        {"screen", ScreenData::getDef(ScreenData::ID_SHOP)->mAlphaBg},
        {"callout", CalloutConfig::getDef("ID_CORE_WELCOME")->mInputDelay},
        {"level", level("ID_LEVEL_5")->mNumTurns},
        {"new level", level("ID_BONUS") != nullptr},
        {"item", item("food1")->mPriceInHardCurrency},
        {"its rest", item("food1")->mAmount},
        {"new item", item("food9") != nullptr},
        {"day", std::to_string(day->mAmount) + day->mType},
        {"invitations", invitations},
        {"pages", static_cast<int>(page.size())},
        {"achievement", achievement->mLevelEnd},
    };
}

} // namespace

TEST_F(OnlineDocuments, ABadOneIsGoneWhenTheNextStartBringsABetterOne)
{
    begin();
    // Nothing has been published yet, so these are the game's built-in values, the measure for
    // what follows.
    const Value own = state();
    end();
    publish(BAD_DOCUMENTS, 1);
    beginAndWait();
    const Value bad = state();
    for (const auto& [name, value] : *own.record())
        EXPECT_EQ(name != "its rest" && bad[name] == value, false) << name;
    EXPECT_EQ(bad["its rest"], own["its rest"]);
    end();

    publishNothing(2);
    beginAndWait();
    EXPECT_EQ(writeJson(state(), 1), writeJson(own, 1));
    const auto builtIn = ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_9");
    // state() doesn't look at this: the reward of a level no document names is derived from a
    // setting the bad config had put to 1. It has to follow the setting back.
    EXPECT_EQ(builtIn->mStarRewardAmounts[0], ObjectivesConfig::REWARD_AMOUNT_FOOD_1);
}

TEST_F(OnlineDocuments, ATestBringsItsOwnAndTakesThemAway)
{
    publishNothing(1);
    beginAndWait();
    const std::string own = writeJson(state(), 1);

    Value::List tests;
    for (const auto& [name, manager] : KSConfigManager::CONFIG_MGRS) {
        const auto [section, setting] = manager().getUrlSetting();
        // A manager without an address setting can't be given a document by a test, and the second
        // name would count the store twice.
        if (setting.empty() || name == "offer") // which is the store's other name
            continue;
        services.setDocument("test_" + name, BAD_DOCUMENTS[name]);
        // A test doesn't carry the document itself but a new value for the setting that holds its
        // address.
        const Value diff = Value::Record{{"new", servers.address("/config/test_" + name)}, {"old", ""}};
        tests.emplace_back(Value::Record{{"uid", "FRONTEND." + std::string(section)},
                                         {"diff", Value::Record{{std::string(setting), diff}}}});
    }
    EXPECT_EQ(tests.size(), 8u);
    analytics.setDiffs(tests);
    logIn();
    const Value tested = state(), before = *readJson(own);
    for (const auto& [name, value] : *before.record()) {
        // Setting, text and feed come from the config document, which these tests don't replace,
        // and the amount of food1 isn't named in the store's. The other ten values must have
        // changed.
        const bool isOfAllPlayers = name == "setting" || name == "text" || name == "feed" || name == "its rest";
        EXPECT_EQ(tested[name] == value, isOfAllPlayers) << name;
    }
    // The same test arriving again must change nothing.
    logIn();
    EXPECT_EQ(writeJson(state(), 1), writeJson(tested, 1));
    end();

    beginAndWait(); // with what the test has left here
    // Compared before logging in, so the test's documents have to come from what was kept on this
    // side.
    EXPECT_EQ(writeJson(state(), 1), writeJson(tested, 1));
    for (int i = 0; i < 2; ++i) {
        logIn();
        EXPECT_EQ(writeJson(state(), 1), writeJson(tested, 1));
    }
    end();

    analytics.setDiffs(Value::List());
    beginAndWait();
    // The first answer without tests must already bring the player's own values back, and the
    // second must not disturb them.
    for (int i = 0; i < 2; ++i) {
        logIn();
        EXPECT_EQ(writeJson(state(), 1), own);
    }
}

TEST_F(OnlineDocuments, TestsWriteTextsAndWhatPetsEat)
{
    publishNothing(1);
    beginAndWait();
    const Value own = state();
    analytics.obey("test TEXT_IDS.ALL_PLAY=12");
    analytics.obey("test CONFIG.PET_FEED_AMOUNT_0=7");
    logIn();
    // The text stays text though it looks like a number, while the amount below becomes a number.
    EXPECT_EQ(state()["text"], Value("12"));
    EXPECT_EQ(state()["feed"], Value(7));
    analytics.obey("test TEXT_IDS.ALL_PLAY=null");
    logIn();
    // A null empties the text and doesn't bring back the built-in one.
    EXPECT_EQ(state()["text"], Value(""));
    // Without an assignment the command drops all that was set before, as the comparison with own
    // shows.
    analytics.obey("test");
    logIn();
    EXPECT_EQ(state(), own);
}

TEST_F(OnlineDocuments, TheShopsTableReachesAPlayerInALevel)
{
    servers.spoil("status 500", "config_urls"); // as without a connection
    begin();
    // Waits until the game has asked for something, so that the level starts after the failed
    // attempt has begun.
    playUntil([&] { return !servers.requests().empty(); });
    const auto level = std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
    level->mObjectivesId = "ID_LEVEL_5";
    ActionsManager::getInstance().handleAction(Actions::START_LEVEL, level);
    pass(30);
    ASSERT_EQ(stack().screens().back()->mDefinition->mId, ScreenData::ID_CORE_GAME);
    const Value own = state();
    publish(BAD_DOCUMENTS, 1);
    ActionsManager::getInstance().handleAction(Actions::RELOAD_PREV_OFFLINE_CONFIGS);
    EXPECT_TRUE(playUntil([&] { return state()["item"] != own["item"]; }));
    // The new objectives were published as well, but the level being played must keep the moves it
    // started with.
    EXPECT_EQ(state()["level"], own["level"]);
}
