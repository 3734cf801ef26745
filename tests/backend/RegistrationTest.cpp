#include "OnlineGame.h"

#include "framework/services/NotificationService.h"

namespace {

class RegistrationTest : public OnlineGame {
protected:
    // A player who has logged in to Facebook.
    class Facebook : public IFBInteraction {
    public:
        // An empty id stands for a player who is logged out. The token is made from the id, so
        // that a test can find it again in requests and logs.
        explicit Facebook(std::string id) : mId(std::move(id)) {}
        bool isFacebookLogin() const override { return !mId.empty(); }
        std::string id() const override { return mId; }
        std::string getAccessToken() const override { return "token-of-" + mId; }

    private:
        std::string mId;
    };
    class Friends : public FacebookUsers {
    public:
        explicit Friends(std::string id) : mId(std::move(id)) {}
        std::optional<Me> me() const override { return Me{{mId, "Ann", {}}, {}, {}, false}; }

    private:
        std::string mId;
    };
    void startWithFacebook(LocalStorage& device, const std::string& id)
    {
        start(device);
        logIn(id);
    }
    // Changes the player within the running game. Both fakes get the same id, since one tells who
    // is logged in and the other who "me" is.
    void logIn(const std::string& id)
    {
        IFBInteraction::use(std::make_shared<Facebook>(id));
        FacebookUsers::use(std::make_shared<Friends>(id));
        client->goOnline();
        settle();
    }
    // Held by pointer, so that a storage that a game was started on stays in place while the list
    // grows.
    std::vector<std::unique_ptr<LocalStorage>> devices;
    // The number counts the server's requests of every kind from 0, and must be below their count.
    Value registration(std::size_t number) const { return server.requests()[number].data(); }
};

} // namespace

TEST_F(RegistrationTest, AGuestKeepsHisNameAndHisId)
{
    startOnline(phone);
    EXPECT_EQ(requests(), "POST user/user; GET game/mossbud1/user/player1; GET game/mossbud1/status/player1; ");
    const std::string name = registration(0)["username"].text();
    EXPECT_TRUE(name.starts_with("guest_") && name.size() > 18) << name;
    EXPECT_TRUE(registration(0)["uid"].isNull());
    EXPECT_EQ(events, "GAME_INFO_RETURN ");
    EXPECT_TRUE(client->isLoggedIn());
    EXPECT_GT(*client->getServerTime(), 1e9);

    services.setAccount("player1", Value::Record{{"username", "Ann"}, {"gender", "female"}});
    // The next start kills this game, which writes nothing more, so the id has to be stored now.
    profile().writeClientData(false);
    startOnline(phone);
    // Requests 0 to 2 belong to the first start, so 3 is the second registration. It still carries
    // the guest's name, as the new one comes with the answer.
    EXPECT_EQ(registration(3)["uid"].text() + registration(3)["username"].text(), "player1" + name);
    EXPECT_EQ(profile().mUsername + profile().getGender() + profile().getLocation(), "Annfemale");

    services.setTime(1e300); // nobody could count its days
    client->getServerTimestamp({});
    settle();
    EXPECT_LT(*client->getServerTime(), 1e11);
}

TEST_F(RegistrationTest, WithoutTheServerTheNameIsNoId)
{
    // The fault hits one request, the registration; the later getGameInfo() finds a working server
    // again.
    server.spoil("cut");
    startOnline(phone);
    EXPECT_EQ(events, "GAME_INFO_RETURN_OFFLINE ");
    // The name fills in for the id on the device, but isn't taken for one that the server gave.
    EXPECT_EQ(profile().mUid, profile().mUsername);
    EXPECT_EQ(profile().getServerUid(), "");
    EXPECT_EQ(client->getServerTime(), std::nullopt);

    // Nothing goes to a place that nobody gave.
    profile().setGold(9, false);
    profile().writeClientData();
    settle();
    EXPECT_EQ(requests(), "POST user/user; ");
    // The change stays marked as unsent, so that it can still go once the player has an id.
    EXPECT_TRUE(profile().haveDirtyClientData());

    client->getGameInfo(); // as the map does
    settle();
    EXPECT_TRUE(registration(1)["uid"].isNull());
    EXPECT_EQ(profile().getServerUid(), "player2"); // the first one's id never arrived
    EXPECT_EQ(events, "GAME_INFO_RETURN_OFFLINE GAME_INFO_RETURN ");
    profile().writeClientData();
    settle();
    EXPECT_EQ(services.record("player2")["PROFILE"]["GOLD"].integer(), 9);
}

TEST_F(RegistrationTest, ASessionThatIsOverBeginsAnew)
{
    startOnline(phone);
    // The next request meets a server that doesn't know the session. Registering again must lead
    // to the same player, not to a new one.
    services.forgetSessions();
    client->getGameInfo();
    settle();
    client->getGameInfo();
    settle();
    EXPECT_TRUE(client->isRegistered());
    EXPECT_EQ(profile().mUid, "player1");
}

TEST_F(RegistrationTest, WhoIsRefusedPlaysOffline)
{
    server.spoil("ACCESS_TOKEN_INVALID");
    start(phone);
    client->goOnline();
    // Waits for the pop-up, not for an event: until the player answers it, the game has neither an
    // event nor an id.
    playUntil([&] { return !errors.empty(); });
    EXPECT_EQ(errors, std::vector<std::string>{"ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID"});
    EXPECT_EQ(events + profile().mUid, "");

    client->goOffline(); // "Reload Game"
    client->goOnline();
    settle();
    client->getGameInfo();
    settle();
    // Neither going online again nor asking for the game brings a second pop-up: both end in the
    // offline event.
    EXPECT_EQ(errors.size(), 1u);
    EXPECT_EQ(events, "GAME_INFO_RETURN_OFFLINE GAME_INFO_RETURN_OFFLINE ");

    // Who was refused at Facebook's log-in may play as somebody else.
    server.spoil("ACCESS_TOKEN_INVALID");
    startWithFacebook(phone, "100");
    EXPECT_EQ(errors.size(), 1u);
    IFBInteraction::use(std::make_shared<Facebook>(""));
    client->goOffline();
    client->goOnline();
    settle();
    EXPECT_EQ(events, "GAME_INFO_RETURN ");

    // "Retry" sends it again.
    server.spoil("ACCESS_TOKEN_INVALID");
    start(phone);
    client->goOnline();
    playUntil([&] { return !errors.empty(); });
    client->retryLastCall();
    settle();
    EXPECT_EQ(events, "GAME_INFO_RETURN ");
}

// He may log in to Facebook, or be logged out again, while an answer is on its way.
TEST_F(RegistrationTest, OnlyTheLatestAnswerTellsWhoIsThere)
{
    start(phone);
    // Answers are held back and the next log-in goes out meanwhile, so that registrations overlap.
    // The first answer for 100 is outdated too, although the last player has the same id.
    for (const std::string id : {"", "100", "200", "100"}) {
        server.spoil("late");
        const std::size_t sent = server.requests().size();
        IFBInteraction::use(std::make_shared<Facebook>(id));
        FacebookUsers::use(std::make_shared<Friends>(id));
        client->goOnline();
        playUntil([&] { return server.requests().size() > sent; });
    }
    settle();
    EXPECT_TRUE(errors.empty());
    EXPECT_EQ(profile().mFBid, "100");
}

TEST_F(RegistrationTest, WhoHasLeftAgainGetsNoGame)
{
    startWithFacebook(phone, "100");
    IFBInteraction::use(std::make_shared<Facebook>("200"));
    server.forget();
    client->goOnline();
    playUntil([&] { return requests().ends_with("POST user/facebook; "); });
    for (int i = 0; i < 50; ++i) { // the answer comes, but waits for the next frame
        // Without a window step the client can't act on what has arrived, so the log-out below
        // still comes before the answer is read.
        http.update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    IFBInteraction::use(std::make_shared<Facebook>(""));
    client->comeBack();
    settle();
    EXPECT_EQ(profile().mFBid, "100");
}

TEST_F(RegistrationTest, AnotherFacebookUserBeginsAnew)
{
    startWithFacebook(phone, "100");
    EXPECT_EQ(registration(0)["fbid"].text() + registration(0)["access_token"].text(), "100token-of-100");
    EXPECT_EQ(profile().mFBid, "100");
    profile().setGold(50, false); // not sent yet
    profile().writeClientData(false);

    logIn("200");
    EXPECT_EQ(profile().mFBid, "200");
    EXPECT_EQ(profile().getGold(), Config::GOLD_PLAYER_START_AMOUNT);
    EXPECT_EQ(services.record("player1")["PROFILE"]["GOLD"].integer(), 50); // it waits for its owner

    Value copy = services.record("player1")["PROFILE"].copy();
    copy.set("fbid", {}); // it began as a guest's
    services.setRecord("player1", Value::Record{{"PROFILE", copy}});
    startWithFacebook(tablet, "100");
    EXPECT_EQ(profile().getGold(), 50);
    EXPECT_EQ(profile().mFBid, "100");
}

TEST_F(RegistrationTest, WhatAFacebookUserCouldNotSendWaitsOnTheDevice)
{
    startWithFacebook(phone, "100");
    // With pushing barred, the 50 and 70 gold can come back just from the device, each under its
    // own player.
    profile().setCanPushDataToServer(false); // as after a start without the server
    profile().setGold(50, false);

    logIn("200");
    EXPECT_EQ(profile().getGold(), Config::GOLD_PLAYER_START_AMOUNT);
    profile().setGold(70, false);

    logIn("100");
    EXPECT_EQ(profile().getGold(), 50);
    logIn("200");
    EXPECT_EQ(profile().getGold(), 70);
}

TEST_F(RegistrationTest, NoFaultAtAnyRequestHoldsTheStartUp)
{
    // Player 0 is new, 1 has his id on the device, and 2 has a save there as well, with 30 gold
    // against the server's 40.
    const auto prepare = [this](int who) {
        LocalStorage& device = *devices.emplace_back(std::make_unique<LocalStorage>());
        if (who > 0) // known to the server, and perhaps to the device
            services.setRecord("known", Value::Record{{"PROFILE", Value::Record{{"VERSION_KEY", 4}, {"GOLD", 40}}}});
        if (who > 0)
            device.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put("uid", "known");
        if (who > 1)
            device.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put("GOLD", 30);
        return &device;
    };
    // Parts of the paths of the three start-up requests; the fault is meant for a request whose
    // path contains the part.
    for (const char* place : {"/v1/user/user", "/v1/game/mossbud1/user/", "/status/"})
        for (const std::string& fault : StandInServer::faults())
            for (int who = 0; who < 3; ++who) {
                if (fault == "silent" || fault == "late") // those wait for the screen's patience, or the client's
                    continue;
                SCOPED_TRACE(place + std::string(": ") + fault + " for player " + std::to_string(who));
                server.spoil(fault, place);
                start(*prepare(who));
                client->goOnline();
                playUntil([&] { return !events.empty() || !errors.empty(); });
                if (errors.empty())
                    settle();
                if (!errors.empty()) { // the pop-up leads past it
                    client->goOffline();
                    client->goOnline();
                    settle();
                }
                EXPECT_FALSE(events.empty());
                bool isAnswered = false;
                // An ordinary call must still get its answer, which shows that the fault hasn't
                // left the queue blocked.
                client->getUids("facebook", {"1"}, GameServer::Answer([&](const Value&) { isAnswered = true; }));
                settle();
                EXPECT_TRUE(isAnswered);
            }
}

TEST_F(RegistrationTest, SecretsStayWhereTheyBelong)
{
    StandInServer other;
    other.add({{"GET", "/config/x", [](const auto&) { return StandInServer::Answer(Value::Record()); }}});
    CaughtLog log;
    // Both make the log say more. They are static and would outlive the test, so they are switched
    // off before the checks.
    ConfigFramework::DEBUG_PROFILE = ConfigFramework::DEBUG_LOGIN = true;
    services.setAccount("player1", Value::Record{{"fbaccess_token", "SECRET"}});
    startWithFacebook(phone, "100");
    client->getConfigType({}, other.address("/config/x"), "x");
    profile().setGold(50, false);
    profile().writeClientData();
    settle();
    // The pop-up for this fault adds to reports, which is searched below.
    server.spoil("OUTOFDATE_CLIENT");
    profile().setGold(51, false);
    profile().writeClientData();
    playUntil([&] { return !errors.empty(); });
    ConfigFramework::DEBUG_PROFILE = ConfigFramework::DEBUG_LOGIN = false;

    for (const auto& request : other.requests())
        EXPECT_EQ(request.header("Cookie"), "");
    EXPECT_EQ(other.requests().size(), 1u);
    for (const auto& request : server.requests()) {
        // Registrations and saves may carry the token in their body; other requests may not, and
        // the session id belongs in no body at all.
        const bool holdsToken = request.path == "/v1/user/facebook" || request.method == "POST";
        EXPECT_TRUE(holdsToken || request.text().find("SECRET") == std::string::npos) << request.text();
        EXPECT_EQ(request.body.find("sid="), std::string::npos);
    }
    std::string told = reports + BackendQueue::getCallHistory();
    for (const std::string& line : log.lines)
        told += line;
    for (const char* secret : {"SECRET", "token-of", "sid="})
        EXPECT_EQ(told.find(secret), std::string::npos) << secret << told.substr(0, 3000);
}
