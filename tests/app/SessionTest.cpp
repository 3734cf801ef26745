// One session as the analytics service hears of it, over real HTTP.
#include "Game.h"

#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/CurlHttpClient.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/loading/LoadingScreen.h"
#include "screens/shop/ShopScreenDefinition.h"
#include "server/AnalyticsServer.h"

#include <thread>

namespace {

class Session : public Game {
protected:
    Session()
    {
        server = &network;
        ConfigFramework::SKIP_TUTORIALS = true;
        ConfigFramework::SWRVE_ENABLED = true;
        mLiveDomain = std::exchange(ConfigFramework::SWRVE_LIVE_DOMAIN, standIn.address("/analytics/{app_id}"));
    }
    ~Session() override
    {
        // Comes first because the game may still use the network and the settings. The members are
        // destroyed after this body, and the base class after them, which would be too late to end
        // the game.
        end();
        ConfigFramework::SKIP_TUTORIALS = ConfigFramework::SWRVE_ENABLED = false;
        ConfigFramework::SWRVE_LIVE_DOMAIN = mLiveDomain;
    }
    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static Ref<CoreGameScreen> game()
    {
        // Null when there is no such screen or it is of another type. play() tests for that, while
        // win() and runOutOfTurns() dereference the result directly and so need a level on screen.
        return std::dynamic_pointer_cast<CoreGameScreen>(stack().getScreenType<CoreGameView>());
    }
    void wait(int frames) // for the network, which has a time of its own
    {
        // One frame for each millisecond of real sleep, so that answers can arrive between frames.
        for (; frames > 0; --frames) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            pass(1);
        }
    }
    void play(const std::string& level)
    {
        // The level and the skipped menu have to be set on the definition before START_LEVEL is
        // handled with it.
        const auto definition =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        definition->mObjectivesId = level;
        definition->mSkipPetsMenu = true;
        send(Actions::START_LEVEL, definition);
        pass(120);
        ASSERT_TRUE(game() && game()->levelId() == level);
    }
    void win(double score)
    {
        // The score is written straight into the board's logic and the end type set by hand, both
        // before onLevelComplete(), so no turns need to be played.
        static_cast<CoreGameView&>(*game()->mView).mBoard->game().mScoreLogic.mScore = score;
        game()->mEndGameData->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        game()->onLevelComplete();
        pass(60);
    }
    void runOutOfTurns()
    {
        game()->onGameEnded(EndGameData::END_TYPE_OUT_OF_TURNS);
        game()->mObjectivesManager->updateObjectivesComplete(false, false);
        pass(300);
    }
    // The names of what has arrived since the last question; the player leaves for it, and comes back.
    std::string told()
    {
        // Leaving adds the game_exit and session end events to this answer. The ACTIVATE below
        // starts a new session, whose first events show up in the next answer.
        window->dispatchEventWith(Window::DEACTIVATE);
        const std::size_t numBefore = standIn.requests().size();
        // Waits for one new request, for 2000 rounds of at least a millisecond. Only the network
        // is updated, so no game frames pass until wait(30) collects what follows.
        for (int i = 0; i < 2000 && standIn.requests().size() == numBefore; ++i) {
            network.update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        wait(30);
        window->dispatchEventWith(Window::ACTIVATE);
        std::string names;
        // The service keeps all names since the start, and mNumRead marks how far earlier calls
        // have read. After a first answer of 31 names, the next one begins at index 31.
        const std::vector<std::string> all = service.names();
        for (; mNumRead < all.size(); ++mNumRead)
            names += all[mNumRead] + " ";
        return names;
    }
    std::string payload(const std::string& name) const // of the last event that is called so
    {
        // The loop runs to the end so that a later event replaces an earlier one. It looks at all
        // sessions, not just the latest, and gives an empty string when no event has the name.
        std::string found;
        for (const Value& event : service.events())
            if (event["name"].text() == name)
                found = writeJson(event["payload"]);
        return found;
    }

    CurlHttpClient network;
    // Has to stay above service, which is constructed from it; members are built in order of
    // declaration.
    StandInServer standIn;
    AnalyticsServer service{standIn};

private:
    std::string mLiveDomain;
    std::size_t mNumRead = 0;
};

} // namespace

TEST_F(Session, IsToldAsItWas)
{
    // These three parts recur in every later session. Each ends in a space because told() puts one
    // after every name, so they can be joined directly.
    const std::string back = "session_start session.start session.app_version ";
    const std::string away =
        "game_exit.last_screen_time game_exit.last_screen game_exit.last_3_screens game_exit.highest_level "
        "game_exit.last_level game_exit.last_screen_fps ";
    const std::string end = "session.end session.return_user_end session_end ";
    start();
    AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
    ShopConfigManager::getInstance().initFromJsonFile();
    LevelController::getInstance().initLevelsFromJsonFile();
    wait(200); // nobody answers the game's other questions
    stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
    wait(300);
    play("ID_LEVEL_1");
    // The first session differs from later ones: it has the first_launch, new_user and first_end
    // events, and no session.return_user_end.
    EXPECT_EQ(told(),
              "session_start first_launch.load_started session.start session.app_version "
              "loading.loading_time loading.less_than_10_secs first_launch.load_completed "
              "first_launch.guest_login_pressed user currency_given lives.given "
              "currency_given gold.given gold.given_flurry loading.loading_time loading.less_than_10_secs "
              "core.start core.ID_LEVEL_1.start core.level_first_attempt_flurry "
                  + away
                  + "game_exit.new_user_last_screen_time game_exit.new_user_last_screen "
                    "game_exit.new_user_last_3_screens game_exit.new_user_highest_level "
                    "game_exit.new_user_last_level session.daily_retention session.end session.first_end session_end ");
    EXPECT_EQ(payload("session.start"), R"({"numSessions":0})");
    EXPECT_EQ(payload("gold.given_flurry"), R"({"eventId":"gold.given","amount":5,"balance":5})");
    EXPECT_EQ(payload("core.ID_LEVEL_1.start"),
              R"({"petId":"ID_PET_FAMILY_1","petLevel":"ID_PET_0_LEVEL_1","levelStars":0})");

    win(12'499);
    EXPECT_EQ(told(),
              back
                  + "core.pass core.ID_LEVEL_1.pass core.ID_LEVEL_1.first_pass core.level_first_attempt_passed "
                    "flurry.core.ID_LEVEL_1.pass "
                  + away + end);
    // The board had 12499 points and the event says 12000. The comma in the pattern ends the
    // number, so 120001 would not match.
    EXPECT_NE(payload("flurry.core.ID_LEVEL_1.pass").find(R"("endType":"MISSION_END_COMPLETED","score":12000,)"),
              std::string::npos);

    play("ID_LEVEL_2");
    runOutOfTurns();
    EXPECT_EQ(told(),
              back
                  + "core.start core.ID_LEVEL_2.start core.level_first_attempt_flurry purchase lives.consume core.fail "
                    "core.ID_LEVEL_2.fail core.level_first_attempt_failed flurry.core.ID_LEVEL_2.pass "
                  + away + end);
    EXPECT_EQ(payload("lives.consume"), R"({"lastLevelId":"ID_LEVEL_2","livesRemaining":5})");
    EXPECT_NE(payload("session.end").find(R"("livesUsed":1,)"), std::string::npos);
    EXPECT_NE(payload("session.end").find(R"("levelsPassed":0,"levelsFailed":1,)"), std::string::npos);

    ProfileMossbud::getInstance().setGold(50, false);
    send(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_FOOD);
    pass(60);
    press("BTN_ID_SHOP_FOOD_food1");
    PetController& pets = PetController::getInstance();
    pets.incPetFamilyFeedLevel(pets.getSelectedPetFamilyId(), 10);
    send(Actions::SWRVE_GATE_NOTIFY, ObjectivesConfig::getInstance().getGate(0));
    ProfileMossbud::getInstance().setLivesRemaining(1);
    // One life less one leaves none, hence lives.empty after lives.consume.
    LivesController::getInstance().incLivesRemaining(-1);
    AppManager::getInstance().setSuspendedForIAP(ShopConfigManager::getInstance().getShopItemById("gold1"));
    AppManager::getInstance().fireIAPTimeout();
    EXPECT_EQ(told(),
              back
                  + "food.visit_shop food.buy_item_init purchase food.buy_item_success gold.buy_item_with_gold_flurry "
                    "purchase food.consume gate.notify purchase lives.consume lives.empty gold.buy_item_timeout "
                  + away + end);
    EXPECT_EQ(payload("lives.consume"), R"({"lastLevelId":"ID_LEVEL_2","livesRemaining":1})"); // before the change
    EXPECT_EQ(payload("food.visit_shop"), R"({"prevScreen":"PostgameMenu","foodRemaining":0})");

    send(Actions::SWRVE_RATE_GAME_SHOWN);
    // Qualified because the local string called end hides the method.
    Game::end(); // of the game, and not for its session
    start();
    pass(60 * 60);
    // Only this name is looked for, since the restart adds events of its own.
    EXPECT_NE(told().find("rate_game.shown"), std::string::npos);
}
