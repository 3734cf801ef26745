// One session as the analytics service hears of it, over real HTTP.
#include "Game.h"

#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/currencies/FoodController.h"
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
        return std::dynamic_pointer_cast<CoreGameScreen>(stack().getScreenType<CoreGameView>());
    }
    void play(const std::string& level)
    {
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
        static_cast<CoreGameView&>(*game()->mView).mBoard->game().mScoreLogic.mScore = score;
        game()->mEndGameData->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        game()->onLevelComplete();
        pass(60);
    }
    void runOutOfTurns()
    {
        game()->onGameEnded(false, true);
        game()->mObjectivesManager->updateObjectivesComplete(false, false);
        pass(300);
    }
    // What has arrived since the last question: a line each, with its payload.
    std::string told()
    {
        window->dispatchEventWith(Window::DEACTIVATE);
        for (int i = 0; i < 100; ++i) {
            network.update();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        window->dispatchEventWith(Window::ACTIVATE);
        std::string lines;
        const std::vector<Value> events = service.events();
        for (; mNumRead < events.size(); ++mNumRead) {
            const Value& event = events[mNumRead];
            lines += (event["name"].isNull() ? "(" + event["type"].text() + ")" : event["name"].text())
                + (event["payload"].isNull() ? "" : " " + writeJson(event["payload"])) + "\n";
        }
        return lines;
    }

    CurlHttpClient network;
    StandInServer standIn;
    AnalyticsServer service{standIn};

private:
    std::string mLiveDomain;
    std::size_t mNumRead = 0;
};

} // namespace

TEST_F(Session, IsToldAsItWas)
{
    start();
    AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
    ShopConfigManager::getInstance().initFromJsonFile();
    LevelController::getInstance().initLevelsFromJsonFile();
    stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
    for (int i = 0; i < 500 && !game(); ++i) { // until nobody has answered
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        pass(1);
    }
    pass(120);
    std::cout << told() << "-----\n";
    win(1e6);
    std::cout << told() << "-----\n";
    play("ID_LEVEL_2");
    runOutOfTurns();
    std::cout << told() << "-----\n";
    ProfileMossbud::getInstance().setGold(50, false);
    send(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_FOOD);
    pass(60);
    press("BTN_ID_SHOP_FOOD_food1");
    PetController::getInstance().incPetFamilyFeedLevel(PetController::getInstance().getSelectedPetFamilyId(), 10);
    send(Actions::SWRVE_GATE_NOTIFY, ObjectivesConfig::getInstance().getGate(0));
    ProfileMossbud::getInstance().setLivesRemaining(1);
    LivesController::getInstance().incLivesRemaining(-1);
    std::cout << told() << "-----\n";
    window->close();
    window->step();
    std::cout << told() << "-----\n";
}
