// What a frame costs while every server answers with 30 MB.
#include "CpuTime.h"
#include "Figure.h"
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
#include "platform/CurlHttpClient.h"
#include "platform/SilentDevice.h"
#include "platform/SilentSoundDevice.h"
#include "server/AnalyticsServer.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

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
    Switches switches;
    switches.read("--server", server.address());
    switches.read("--as", "android");
    switches.read("--press", "BTN_ID_LOADING_PLAY_GUEST");
    const auto game =
        create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, sound, ASSETS_DIR, {}, switches});
    const auto play = [&](double seconds) { // the longest frame
        double longest = 0;
        for (double played = 0; played < seconds; played += 0.016) {
            const double start = cpuTime();
            window->step();
            longest = std::max(longest, cpuTime() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
        return longest;
    };
    const auto ask = [&] {
        IFBInteraction::getInstance().setAccessToken(FacebookServer::tokenOf(FacebookServer::idOf(0)));
        sendAction(Actions::LOGIN_TO_FB, Value::Record{{"showErrorPopup", false}}, true);
        GameServer::getInstance().getGameInfo();
        GameServer::getInstance().getLeaderboard("ID_LEVEL_1", {});
        ConfigIndexManager::getInstance().getConfig({}, true);
        EcommerceService::getInstance().purchase("gold1", [](bool, const std::string&) {});
        SwrveService::getInstance().applyDiffs({});
    };
    play(15);
    ask();
    noGoal("a frame while servers answer: worst", play(10), "ms");
    for (int answer = 0; answer < 1000; ++answer)
        server.spoil("huge");
    const std::size_t before = server.requests().size();
    ask();
    atMost("the same with answers of 30 MB each", play(10), "ms", 16);
    noGoal("of these", static_cast<double>(server.requests().size() - before), "answers");
    game->dispose();
}
