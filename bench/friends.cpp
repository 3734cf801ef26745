// What a log-in costs a player with 500 friends and 300 requests: questions to servers, and a frame's part of it.
#include "CpuTime.h"
#include "Figure.h"
#include "Steps.h"
#include "app/Mossbud.h"
#include "framework/assets/AssetManager.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/friends/MessagesController.h"
#include "platform/CurlHttpClient.h"
#include "platform/SilentDevice.h"
#include "platform/SilentSoundDevice.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <algorithm>
#include <chrono>

int main()
{
    constexpr int FRIENDS = 500, REQUESTS = 300;
    StandInServer server;
    GameServices services(server);
    // One more than the friends, because number 0 is the player.
    FacebookServer facebook(server, FRIENDS + 1);
    const std::string me = FacebookServer::idOf(0);
    // Senders 1 to 300 each ask once. Odd i asks for lives and even i gives them, 150 of each.
    for (int i = 0; i < REQUESTS; ++i)
        facebook.ask(FacebookServer::idOf(1 + i), me, i % 2 ? "ASK_LIVES" : "GIFT_LIVES");

    SilentDevice device;
    LocalStorage storage;
    CurlHttpClient http;
    Worker worker(2);
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent});
    SilentSoundDevice sound(window->clock());
    Switches switches;
    switches.read("--server", server.address());
    const auto game =
        create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, sound, assets(), {}, switches});
    std::vector<double> times;
    // Gives up after 60 seconds without a message, so a condition that is never met shows only in
    // the figures.
    const auto playUntil = [&](auto condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            const double start = cpuTime();
            step(*window);
            times.push_back(cpuTime() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    };
    // True after more than 60 checks in a row without a new request, about a second. playUntil
    // takes it by value, so each use counts from zero again; it also means that at least 60 frames
    // are timed before the list is sorted and read.
    const auto isQuiet = [&, calm = 0, seen = std::size_t(0)]() mutable {
        const std::size_t now = server.requests().size();
        calm = now == std::exchange(seen, now) ? calm + 1 : 0;
        return calm > 60;
    };
    playUntil([] { return AppStateManager::hasInstance() && AppStateManager::getInstance().getCurrentScreen(); });
    playUntil(isQuiet);
    std::ranges::sort(times);
    noGoal("a frame before the log-in: worst", times.back(), "ms");

    const std::size_t before = server.requests().size();
    times.clear();
    IFBInteraction::getInstance().setAccessToken(FacebookServer::tokenOf(me));
    ActionsManager::getInstance().handleAction(Actions::LOGIN_TO_FB, Value::Record{{"showErrorPopup", false}}, true);
    // A full inbox is not the end: the second wait lets requests that come after it be counted
    // too.
    playUntil([] { return MessagesController::getInstance().getMessageItems().size() == REQUESTS; });
    playUntil(isQuiet);
    // The limit grows with the pages needed, not with the friends: at 100 entries a page it would
    // be 8 pages and 15 other requests, 23 in all.
    const int pages = (FRIENDS + REQUESTS) / facebook.mPageSize;
    atMost("requests from log-in to loaded inbox", static_cast<double>(server.requests().size() - before), "requests",
           pages + 15);
    noGoal("messages in the inbox", static_cast<double>(MessagesController::getInstance().getMessageItems().size()),
           "messages");
    std::ranges::sort(times);
    atMost("a frame meanwhile: median", times[times.size() / 2], "ms", 1);
    atMost("the same: worst", times.back(), "ms", 8);
    game->dispose();
}
