// What a frame costs while every server answers with 30 MB.
#include "CpuTime.h"
#include "Figure.h"
#include "Steps.h"
#include "app/Mossbud.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/ConfigIndexManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/shop/EcommerceService.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/CurlHttpClient.h"
#include "platform/SilentDevice.h"
#include "platform/SilentSoundDevice.h"
#include "server/AnalyticsServer.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <algorithm>
#include <chrono>

int main()
{
    StandInServer server;
    GameServices services(server);
    FacebookServer facebook(server);
    AnalyticsServer analytics(server);
    SilentDevice device;
    LocalStorage storage;
    CurlHttpClient http;
    Worker worker(2);
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent});
    SilentSoundDevice sound(window->clock());
    // Filled before the game is created, because the Machine passes them on to it: they name the
    // local server and the button to press at the start.
    Switches switches;
    switches.read("--server", server.address());
    switches.read("--as", "android");
    switches.read("--press", "BTN_ID_LOADING_PLAY_GUEST");
    switches.read("--set", "SCRIPTED_STORE.OUTCOMES=paid");
    const auto game =
        create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, sound, assets(), {}, switches});
    const auto play = [&](double seconds) { // the longest frame
        double longest = 0;
        // Counts steps of 16 ms, not real time: 5 seconds are 313 frames and last somewhat longer,
        // as the work of each step comes on top. The sleep is outside the measured part.
        for (double played = 0; played < seconds; played += 0.016) {
            const double start = cpuTime();
            step(*window);
            longest = std::max(longest, cpuTime() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
        return longest;
    };
    // The token is set before the log-in is sent. The other calls do not wait for the log-in, so
    // several answers may be under way at once.
    const auto ask = [&] {
        IFBInteraction::getInstance().setAccessToken(FacebookServer::tokenOf(FacebookServer::idOf(0)));
        sendAction(Actions::LOGIN_TO_FB, Value::Record{{"showErrorPopup", false}}, true);
        GameServer::getInstance().getGameInfo();
        GameServer::getInstance().getLeaderboard("ID_LEVEL_1", {});
        ConfigIndexManager::getInstance().getConfig({}, true);
        EcommerceService::getInstance().purchase("gold1", [](bool, const std::string&) {});
        SwrveService::getInstance().applyDiffs({});
    };
    play(10);
    ShopConfigManager::getInstance().initFromJsonFile(); // there is something to buy
    ask();
    noGoal("a frame while servers answer: worst", play(5), "ms");
    for (const char* service : {"/v1/user", "/v1/game", "/v1/leaderboard", "validate_transaction", "/config", "/graph",
                                "user_resources_diff"}) {
        for (int answer = 0; answer < 100; ++answer)
            server.spoil("huge", service);
        ask();
        // At sixty frames a second a frame has about 16.7 ms, so a single step above this limit
        // would be seen as a stutter.
        atMost((std::string("the same with 30 MB from ") + service).c_str(), play(5), "ms", 16);
        // Without a request to the service the figure above says nothing about its answers,
        // however good it looks; so that case is printed.
        const auto requests = server.requests();
        if (std::ranges::none_of(requests,
                                 [&](const auto& each) { return each.path.find(service) != std::string::npos; }))
            std::printf("Nobody has asked %s\n", service);
        server.mend();
        server.forget();
    }
    // The game is disposed while the server, storage, HTTP client and worker it was given still
    // exist.
    game->dispose();
}
