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

namespace {

// The remote configuration: documents by their names, and the index that leads the game to them. Without a version it
// asks for them at every start.
class Documents {
public:
    Documents(const StandInServer& server, GameServices& game) : mServer(server), mGame(game) {}

    void set(const std::string& name, const Value& document)
    {
        mGame.setDocument(name, document);
        if (name != INDEX)
            list(name, name);
    }
    void list(const std::string& name, const std::string& path)
    {
        mIndex.set(name, Value::Record{{"DATA", mServer.address("/config/" + path)}});
        mGame.setDocument(INDEX, mIndex);
    }

private:
    static constexpr const char* INDEX = "config_urls.json";
    const StandInServer& mServer;
    GameServices& mGame;
    Value mIndex = Value::Record();
};

// What makers try out: "ID_LEVEL_7" and a board as the game's editor prints it, or fields of the level's record; or
// the name of a document and all of it.
std::string take(const std::string& line, Documents& documents, Value& levels)
{
    const std::size_t gap = line.find(' ');
    const std::string name = line.substr(0, gap);
    const auto data = gap == std::string::npos ? std::nullopt : readJson(line.substr(gap));
    if (!data || !data->record())
        return "Nobody knows that.";
    if (!name.starts_with("ID_LEVEL_")) {
        documents.set(name, *data);
        return "The game gets the document " + name + " when it asks again.";
    }
    Value level = levels[name].record() ? levels[name] : Value::Record();
    if (data->has("tiles"))
        level.set("mLevelConfigOverwrite", writeJson(*data));
    else
        for (const auto& [field, value] : *data->record())
            level.set(field, value);
    levels.set(name, level);
    documents.set("objectives", levels);
    return "The game gets " + name + " when it asks again: press Enter on its map.";
}

// As it is now: whoever changes it sees that in the game's next start.
StandInServer::Answer readShop(const StandInServer::Request&)
{
    constexpr const char* TABLE = "data/store.json";
    std::ifstream file(TABLE);
    std::string error = "it can't be read";
    if (const auto table = readJson(std::string(std::istreambuf_iterator<char>(file), {}), &error))
        return *table;
    trace(TABLE, "is no document:", error);
    return {404, ""};
}

} // namespace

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
    server.add({{"GET", "/config/store.json", readShop}});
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
    Documents documents(server, game);
    for (const char* name : {"config", "callouts", "screens", "objectives", "dailyrewards", "invite_rewards", "fblikes",
                             "achievements"}) // what earlier servers sent doesn't stay
        documents.set(name, Value::Record());
    documents.list("store", "store.json"); // with it the game sells gold for money
    // Paths hold ids only: what is secret travels in headers, variables and bodies.
    server.onAnswer = [](const StandInServer::Request& request, const StandInServer::Answer& answer) {
        trace(request.method, request.path, "got", request.body.size(), "bytes, gave", answer.status,
              answer.body.size());
    };

    std::cout << "./play --server " << server.address() << "\nSpoil the next answer by typing:";
    for (const std::string& fault : StandInServer::faults())
        std::cout << " \"" << fault << '"';
    std::cout << "\nAnalytics: \"refuse core.start\" \"refuse *\" \"accept\" \"test CONFIG.SHOW_ADS=false\" \"test\""
              << "\nPut a level into the game by typing its id and its board: docs/makers.md tells more." << std::endl;
    Value levels = Value::Record();
    for (std::string line; std::getline(std::cin, line);)
        if (!line.empty())
            std::cout << (server.spoil(line)         ? "The next answer is spoilt."
                              : analytics.obey(line) ? "So it will be."
                                                     : take(line, documents, levels))
                      << std::endl;
    if (!isatty(STDIN_FILENO)) // started without anybody who could type
        pause();
}
