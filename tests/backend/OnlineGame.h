// A game without screens that talks to a real server on this device. Its devices are told apart by what they store:
// each can start again where it ended, or was killed.
#pragma once

#include "backend/gameserver/BackendGameService.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/KSScreenDef.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "platform/CurlHttpClient.h"
#include "screens/dialogs/Popups.h"
#include "server/GameServices.h"

#include <gtest/gtest.h>

// The server, the HTTP client, the clock and both storages live as long as the test, while the
// window, the client and the singletons are built anew by start(). A second start() with the same
// storage is therefore a restart of that device, against a server that remembers the first one.
class OnlineGame : public testing::Test {
protected:
    // The body runs when the members are already built, so the server can tell its address here.
    // The addresses are static settings and must be in place before a client is made.
    OnlineGame()
    {
        const auto at = [this](const char* path) { return server.address(path); };
        ConfigFramework::USER_SERVER = at("/v1/user");
        ConfigFramework::GAME_SERVER = at("/v1/game");
        ConfigFramework::SOCIAL_SERVER = at("/v1/social");
        ConfigFramework::LEADERBOARD_SERVER = at("/v1/leaderboard");
        ConfigFramework::DISABLE_BACKEND_WARNINGS = true;
    }
    void TearDown() override { kill(); }

    // Leaves the game offline, so that a test can still change something before goOnline().
    void start(LocalStorage& device)
    {
        kill();
        clock.advance(1000);
        window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ActionsManager::getInstance().addActionHandler(std::make_shared<Ear>(actions));
        AppManager::getInstance().init(window);
        Popups::addToScreenData();
        client = create<BackendGameService>(http, window);
        // Pop-ups are noted by their id, or by the plain text where the error carries no screen
        // definition. What an error adds for a report is collected over the whole test, as reports
        // isn't cleared below.
        client->onError = [this](const ErrorInfo& error) {
            const auto popup = error.mScreenDefOrId.object<KSScreenDef>();
            errors.push_back(popup ? popup->mId : error.mScreenDefOrId.text());
            reports += error.mExtra;
        };
        GameServer::use(client);
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(device, clock, machineId));
        LivesController::use(std::make_shared<LivesController>(AppManager::getInstance().getRealTimeObjMgr()));
        for (const std::string_view event : {Events::GAME_INFO_RETURN, Events::GAME_INFO_RETURN_OFFLINE})
            AppManager::getInstance().addEventListener(event, Listener([this](Event& heard) {
                                                           events += heard.type();
                                                           events += ' ';
                                                       }));
        actions.clear();
        events.clear();
        errors.clear();
    }
    void startOnline(LocalStorage& device)
    {
        start(device);
        client->goOnline();
        settle();
    }
    // Nothing more of it is written or sent.
    void kill()
    {
        // The window goes last, because the client and the AppManager were built on it.
        client = nullptr;
        Singletons::clear();
        window = nullptr;
    }
    // As the window's end does.
    void close()
    {
        SessionData::getInstance().onSuspend();
        settle();
        kill();
    }
    void frame()
    {
        // Time moves first, then answers are fetched, then the game reacts to both in one step.
        clock.advance(frameTime);
        http.update();
        window->step();
    }
    template <class Condition>
    void playUntil(Condition condition)
    {
        // Gives up without a failure after 50,000 frames, which are 850 seconds of game time at 17
        // ms, so a test has to check afterwards what it waited for.
        for (int i = 0; i < 50'000 && !condition(); ++i) { // no time: a busy machine may need more of it
            frame();
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    // Until nobody waits any more; a moment longer, so that late answers would show.
    void settle(int frames = 3)
    {
        // The count goes down just on checks that find the client idle: with 3, three such checks
        // fail and the fourth ends the wait. A busy frame stops the count but doesn't reset it.
        playUntil([&] { return client->isIdle() && frames-- <= 0; });
    }

    std::string requests() const // "POST user/user; GET game/mossbud1/user/player1; "
    {
        std::string all;
        // The 4 skips "/v1/" itself, so "/v1/user/user" becomes "user/user".
        for (const auto& request : server.requests())
            all += request.method + " " + request.path.substr(request.path.find("/v1/") + 4) + "; ";
        return all;
    }

    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    static void win(const std::string& level, double score)
    {
        const auto data = create<EndGameData>();
        data->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        data->mLevelId = level;
        data->mScore = score;
        LevelController::getInstance().levelComplete(level, data);
    }

    // The server is declared first, as the services are built on it and have to go before it.
    StandInServer server;
    GameServices services{server};
    CurlHttpClient http;
    ManualClock clock;
    int frameTime = 17; // milliseconds
    Ref<Window> window;
    Ref<BackendGameService> client;
    LocalStorage phone, tablet;
    // start() hands it to the profile, so it has to be set before.
    std::string machineId; // that the game starts on
    std::string actions, events, reports;
    std::vector<std::string> errors; // pop-ups that the player would see

private:
    class Ear : public IActionHandler {
    public:
        explicit Ear(std::string& heard) : mHeard(heard) {}
        bool handleAction(std::string_view action, const Value&) override
        {
            mHeard.append(action).append(" ");
            return false;
        }

    private:
        std::string& mHeard;
    };
};
