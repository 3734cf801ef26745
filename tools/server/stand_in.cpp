// The stand-in server as a program: see run.
#include "base/Json.h"
#include "base/Log.h"
#include "server/AnalyticsServer.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <csignal>
#include <cstring>
#include <fstream>
#include <iostream>
#include <unistd.h>

int main(int count, char** arguments)
{
    int port = 8080;
    int friends = 12, notPlaying = 3;
    bool isOnePlayer = false;
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(arguments[i], "--one-player"))
            isOnePlayer = true;
        else if (!std::strcmp(arguments[i], "--port") && i + 1 < count)
            port = std::atoi(arguments[++i]);
        else if (!std::strcmp(arguments[i], "--friends") && i + 1 < count)
            friends = notPlaying = std::atoi(arguments[++i]);
        else {
            std::cerr << "usage: run [--one-player] [--friends NUMBER] [--port NUMBER]\n";
            return 2;
        }

    StandInServer server(port);
    GameServices game(server, isOnePlayer);
    FacebookServer facebook(server, friends + 1, notPlaying);
    AnalyticsServer analytics(server);
    analytics.onEvent = [](const Value& event) {
        Value::Record rest; // of purchases and the like; whoever holds a receipt could use it
        for (const auto& [name, value] : *event.record())
            if (name != "type" && name != "name" && name != "payload" && name != "time" && !name.starts_with("receipt"))
                rest.emplace_back(name, value);
        trace("event", event["type"].text(), event["name"].text(), writeJson(event["payload"]),
              rest.empty() ? "" : writeJson(rest));
    };
    // With the shop's table from here, the game sells gold for money.
    std::ifstream table("data/store.json");
    if (const auto store = readJson(std::string(std::istreambuf_iterator<char>(table), {}))) {
        game.setDocument("store.json", *store);
        const Value entry = Value::Record{{"DATA", server.address("/config/store.json")}, {"CONFIG_VERSION", 1}};
        game.setDocument("config_urls.json", Value::Record{{"store", entry}});
    }
    // Paths hold ids only: what is secret travels in headers, variables and bodies.
    server.onAnswer = [](const StandInServer::Request& request, const StandInServer::Answer& answer) {
        trace(request.method, request.path, "got", request.body.size(), "bytes, gave", answer.status,
              answer.body.size());
    };

    std::cout << "./play --server " << server.address() << "\nSpoil the next answer by typing:";
    for (const std::string& fault : StandInServer::faults())
        std::cout << " \"" << fault << '"';
    std::cout << "\nAnalytics: \"refuse core.start\" \"refuse *\" \"accept\" \"test CONFIG.SHOW_ADS=false\""
              << std::endl;
    for (std::string line; std::getline(std::cin, line);)
        if (!line.empty())
            std::cout << (server.spoil(line)         ? "The next answer is spoilt."
                              : analytics.obey(line) ? "So it will be."
                                                     : "Nobody knows that.")
                      << std::endl;
    if (!isatty(STDIN_FILENO)) // started without anybody who could type
        pause();
}
