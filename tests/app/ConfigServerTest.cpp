/*
 * Starts the game against a real HTTP server on the same device and checks how long a player waits
 * when documents come whole, cut off, late or not at all. The fixture points the index address at
 * the loopback server, whose handler looks at the shared behaviour whenever it has a request; the
 * tests change behaviour and read the first level's turns, where 77 tells that the served document
 * is in use. Waiting is measured by the game's clock, while each frame also sleeps a little so
 * that the server gets its time.
 */
#include "../platform/LoopbackServer.h"
#include "Game.h"

#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/CurlHttpClient.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/loading/LoadingScreen.h"

namespace {

// The game, and on the same device the server of its documents.
class ConfigServerTest : public Game {
protected:
    enum class Server { Well, Cut, Late, Silent };

    ConfigServerTest()
    {
        server = &curl;
        // The address is static and outlives the fixture, so the destructor has to empty it again.
        ConfigFramework::CONFIG_INDEX_URL_OVERWRITE = loopback.address("/config_urls.json");
    }
    ~ConfigServerTest() override
    {
        // The game ends here, while curl and loopback still exist: members are destroyed only
        // after this body.
        end();
        ConfigFramework::CONFIG_INDEX_URL_OVERWRITE.clear();
    }

    std::string answer(const std::string& request)
    {
        // A silent or late server holds the request here until behaviour changes or the fixture
        // goes. Once it turns to Well, the held request gets its whole answer, which is how a late
        // document is made.
        while (behaviour == Server::Silent || behaviour == Server::Late)
            if (isOver)
                return "";
            else
                loopback.wait(5);
        std::string body = R"({"ID_LEVEL_1": {"mNumTurns": 77}})";
        if (request.find("config_urls") != request.npos)
            body = R"({"objectives": {"DATA": ")" + loopback.address("/objectives") + R"(", "CONFIG_VERSION": 2}})";
        const std::string head = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n";
        // Cut announces the full length but sends 9 characters, so the client can tell that the
        // rest is lacking.
        return head + (behaviour == Server::Cut ? body.substr(0, 9) : body);
    }

    // Gives the seconds until the player can start.
    double waitForButtons()
    {
        start();
        const auto isReady = [] {
            const auto loading = std::dynamic_pointer_cast<LoadingScreen>(stack().getCurrentScreen());
            return loading && loading->hasCompleted();
        };
        // The limit of frames makes a title that is never ready fail the test instead of hanging
        // it.
        for (int frame = 0; frame < 2000 && !isReady(); ++frame)
            passSlowly(1);
        // The clock counts on through end and start, so whoever measures again has to reset it
        // first.
        return static_cast<double>(clock.milliseconds()) / 1000;
    }
    void passSlowly(int frames) // the server takes real time
    {
        while (frames-- > 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            pass(1);
        }
    }
    static int turnsOfFirstLevel() { return ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_1")->mNumTurns; }

    std::atomic<Server> behaviour = Server::Well;
    std::atomic<bool> isOver = false;
    CurlHttpClient curl;
    LoopbackServer loopback{[this](const std::string& request) { return answer(request); }};
    // Declared last and therefore destroyed first: isOver is set before loopback's destructor
    // runs, and a request still held in answer can return.
    struct End { // before the server waits for its guests
        std::atomic<bool>& isOver;
        ~End() { isOver = true; }
    } atEnd{isOver};
};

} // namespace

TEST_F(ConfigServerTest, NeverKeepsThePlayerWaitingForLong)
{
    // Well comes last because its document is kept on the device; before the others it would give
    // them 77 turns, too.
    for (const auto& [how, longest] : {std::pair(Server::Cut, 5), {Server::Silent, 12}, {Server::Well, 5}}) {
        SCOPED_TRACE(static_cast<int>(how));
        behaviour = how;
        EXPECT_LT(waitForButtons(), longest);
        EXPECT_EQ(turnsOfFirstLevel() == 77, how == Server::Well);
        end();
        clock = {};
    }
    behaviour = Server::Silent; // but the device has kept the document
    start();
    EXPECT_EQ(turnsOfFirstLevel(), 77);

    // A player who has an account waits for that, too.
    ProfileMossbud::getInstance().setServerUid("7");
    ProfileMossbud::getInstance().writeClientData();
    pass(1);
    end();
    clock = {};
    const std::string userServer = std::exchange(ConfigFramework::USER_SERVER, loopback.address("/v1/user"));
    const double seconds = waitForButtons();
    ConfigFramework::USER_SERVER = userServer;
    // Silent documents alone take less than 12 seconds, as the loop has shown, so more than 14
    // means that the account was waited for as well.
    EXPECT_GT(seconds, 14);
    EXPECT_LT(seconds, 17);
}

TEST_F(ConfigServerTest, ALateDocumentShowsWithTheNextLevel)
{
    behaviour = Server::Late;
    waitForButtons();
    const auto openLevel = [this] {
        const auto game =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        game->mObjectivesId = "ID_LEVEL_1";
        ActionsManager::getInstance().handleAction(Actions::START_LEVEL, game);
        passSlowly(10);
    };
    openLevel();
    const int turns = turnsOfFirstLevel();
    ASSERT_NE(turns, 77);
    behaviour = Server::Well;
    passSlowly(300);
    // The document has arrived during these 300 frames, but a level that is being played keeps its
    // turns; the next opening takes the new ones.
    EXPECT_EQ(turnsOfFirstLevel(), turns);
    openLevel();
    EXPECT_EQ(turnsOfFirstLevel(), 77);
}
