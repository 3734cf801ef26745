/*
 * Asks the game's server for things through a running online game and checks which requests leave,
 * in which order and form, and what comes back. Asking only lines a call up behind those before
 * it; settle() or playUntil() lets the game run until the answers are in. Replies gather in heard
 * and popups in errors, while sent() shows the requests that the test itself caused.
 */
#include "OnlineGame.h"

namespace {

class CallsTest : public OnlineGame {
protected:
    // Going online sends requests of its own. Their number is kept in before, so that sent()[0] is
    // the first request of the test.
    void SetUp() override
    {
        startOnline(phone);
        before = server.requests().size();
    }
    std::vector<StandInServer::Request> sent() const // by the test
    {
        const auto all = server.requests();
        return {all.begin() + static_cast<std::ptrdiff_t>(before), all.end()};
    }
    // Appends the name and the reply as JSON, so that one string shows both order and content: "a"
    // with an empty record becomes "a{}; ", and a reply without a document becomes "null".
    GameServer::Answer hear(const std::string& name)
    {
        return GameServer::Answer([this, name](const Value& reply) { heard += name + writeJson(reply) + "; "; });
    }

    std::size_t before = 0;
    std::string heard;
};

} // namespace

TEST_F(CallsTest, GoOutOneByOneWithWhatIsTrueThen)
{
    int number = 1;
    // Reads number when it is called, not when the call is lined up. That is how the test sees at
    // which moment a body is made.
    const auto content = [&] { return Value(Value::Record{{"number", number}}); };
    client->pushUserInfoToServer(content, true, hear("a"));
    client->pushUserInfoToServer(content, true, GameServer::Answer([&](const Value&) {
                                     client->getUids("facebook", {"7"}, hear("from inside"));
                                     heard += "b; ";
                                 }));
    client->pushPublicInfoToServer([] { return Value(); }, false, hear("nothing to send"));
    client->pushUserInfoToServer(content, false, hear("c"));
    number = 2;
    settle();
    // Content without a value is answered with null in its turn and sends nothing, so five calls
    // make four requests. The call made from inside an answer goes to the end of the line, behind
    // c.
    EXPECT_EQ(heard, "a{}; b; nothing to sendnull; c{}; from inside{}; ");
    ASSERT_EQ(sent().size(), 4u);
    // The first call leaves at once with 1. The third request is c, whose body is made only after
    // number has become 2.
    EXPECT_EQ(sent()[0].body, R"({"number":1})");
    EXPECT_EQ(sent()[2].body, R"({"number":2})");
    EXPECT_EQ(services.record(profile().mUid)["number"].integer(), 2);
}

TEST_F(CallsTest, TravelInTheFormThatTheServerKnows)
{
    client->pushUserInfoToServer([] { return Value(Value::Record()); }, true);
    client->getFriendsData("sd", {"a b", "c"}, hear(""));
    settle();
    const auto put = sent()[0], get = sent()[1];
    // A PUT travels as a POST that names its real method, while a GET stays as it is and has
    // neither a content type nor a body.
    EXPECT_EQ(put.sentAs + put.method + put.header("Content-Type"), "POSTPUTapplication/json");
    EXPECT_EQ(get.sentAs + get.method + get.header("Content-Type") + get.body, "GETGET");
    EXPECT_EQ(get.variable("uids"), R"(["a b","c"])");
    EXPECT_EQ(textNumber(get.variable("ts")) > 1e9, true);
    EXPECT_EQ(put.header("Cookie"), "sid=session1");

    // Each service is asked for its version once in a run.
    const auto start = server.requests();
    // The first service is asked in the body and the second in the address. The third request and
    // the later one don't ask again.
    EXPECT_TRUE(start[0].data()["getVersion"].truth());
    EXPECT_EQ(start[1].variable("getVersion"), "true");
    EXPECT_EQ(start[2].variable("getVersion") + get.variable("getVersion"), "");
}

TEST_F(CallsTest, KnowEveryPlaceOfTheServer)
{
    // Keeps pings out of the list, which is compared as a whole.
    Config::SERVER_PING_SECONDS = 0;
    const std::string uid = profile().mUid, user = "game/mossbud1/user/" + uid;
    const struct {
        std::function<void()> ask;
        std::string request;
    } CASES[] = {
        {[&] { client->getUids("facebook", {"1"}, {}); }, "PUT user/facebook/friends"},
        {[&] { client->getFbids({"1"}); }, "POST user/kestrune/users"},
        {[&] { client->getUid("facebook", "1/2", {}); }, "GET user/facebook/1%2F2"},
        {[&] { client->getUser("x", {}, true); }, "GET user/user/x"},
        {[&] { client->getUsersBy({"1"}, "email", {}); }, "POST user/users/email"},
        {[&] {
             client->updateUser(Value::Record{{"shoe", 43}});
         },
         "POST user/user/" + uid + "/update"},
        {[&] { client->sendRequest("x", "hello", {}); }, "POST user/notification/" + uid + "/to/x/apprequests"},
        {[&] { client->sendNotification("x", "hello", Value::Record()); },
         "POST user/notification/" + uid + "/to/x/notifications"},
        {[&] { client->getPublicInfo(); }, "GET " + user + "/key/sd"},
        {[&] { client->getFriendData("sd", "x", {}); }, "GET " + user + "/key/sd/friends"},
        {[&] {
             client->handleMessages(Value::Record{{"a", 1}});
         },
         "PUT " + user},
        {[&] { client->getLeaderboard("ID_LEVEL_1", {}); }, "GET leaderboard/mossbud1/user/" + uid + "/ID_LEVEL_1"},
        {[&] {
             client->postToLeaderboard(Value::Record{{"leaderboard", "L"}, {"score", 5}});
         },
         "POST leaderboard/mossbud1/user/" + uid + "/L"},
        {[&] { client->postBatchToLeaderboard({}); }, "POST leaderboard/mossbud1/user/" + uid + "/batch"},
        {[&] { client->getServerStatus({}); }, "GET game/mossbud1/status/" + uid},
    };
    std::string expected, asked;
    // All calls are lined up before the game runs, so the comparison covers their order as well.
    // The paths are compared without their first four characters.
    for (const auto& each : CASES) {
        each.ask();
        expected += each.request + "; ";
    }
    settle();
    for (const auto& request : sent())
        asked += request.method + " " + request.path.substr(4) + "; ";
    EXPECT_EQ(asked, expected);
    // An empty part becomes "null" in the address, and a question mark is escaped so that it can't
    // begin the query.
    EXPECT_EQ(BackendGameService::Create_URL("https://a", std::string(), std::string("b?c")), "https://a/null/b%3Fc");
}

TEST_F(CallsTest, GetTheirAnswersWhateverGoesWrong)
{
    // A broken or unreadable reply is heard as null, a late one as if nothing had happened, and an
    // error document is passed on as it came.
    const std::pair<const char*, const char*> CASES[] = {
        {"cut", "null"},
        {"status 500", "null"},
        {"no document", "null"},
        {"late", "{}"},
        {"UNAUTHORISED", R"({"error_message":"UNAUTHORISED"})"},
    };
    for (const auto& [fault, answer] : CASES) {
        SCOPED_TRACE(fault);
        // Each fault gets a fresh start, and is set only afterwards so that it hits the call of
        // the test and not the ones for going online.
        startOnline(phone);
        heard.clear();
        server.spoil(fault);
        client->pushUserInfoToServer([] { return Value(Value::Record()); }, true, hear(""));
        client->getUids("facebook", {"1"}, hear("next"));
        settle();
        // The call behind must be answered in each case: a fault may not block the line, and none
        // of these calls shows a popup.
        EXPECT_EQ(heard, answer + std::string("; next{}; "));
        EXPECT_TRUE(errors.empty());
    }
}

TEST_F(CallsTest, ThatMatterAreRepeatedAndThenShown)
{
    // Two faults, one for the first try and one for its repetition.
    for (const char* fault : {"cut", "status 500"})
        server.spoil(fault);
    client->getUser(profile().mUid, hear("user"));
    client->getUids("facebook", {"1"}, hear("next"));
    playUntil([&] { return !errors.empty(); }); // seconds pass until the second try
    // Both requests are tries of getUser. getUids is still held back behind it.
    EXPECT_EQ(sent().size(), 2u);
    EXPECT_EQ(errors, std::vector<std::string>{"ERROR_POPUP_SERVER"});
    settle(50);
    EXPECT_EQ(heard, ""); // everybody waits for the player

    client->retryLastCall();
    playUntil([&] { return errors.size() > 1; }); // the stand-in doesn't know the place
    // The retry fails twice as well, so 2 + 2 requests have left and a second popup has come up.
    EXPECT_EQ(sent().size(), 4u);
}

TEST_F(CallsTest, OfOneKindGiveWayToTheLast)
{
    for (const char* level : {"L1", "L2", "L3"})
        client->getLeaderboard(level, hear(level));
    settle();
    // A newer call of the same kind replaces the older ones, whose callbacks are dropped without a
    // word, not even null.
    EXPECT_EQ(heard, "L3[]; ");
}

TEST_F(CallsTest, ABrokenFriendSpoilsNoOther)
{
    services.setSlot("good", R"({"PROFILE":{"VERSION_KEY":4}})");
    // Cut off in the middle. Each friend's text is read by itself, so this one becomes null, just
    // like a friend without a slot, and the good one survives.
    services.setSlot("bad", R"({"PROFILE":)");
    client->getFriendsData("sd", {"good", "bad", "none"}, hear(""));
    settle();
    EXPECT_EQ(heard, R"({"good":{"PROFILE":{"VERSION_KEY":4}},"bad":null,"none":null}; )");
}

TEST_F(CallsTest, AnOldGameIsToldToUpdate)
{
    server.spoil("OUTOFDATE_CLIENT");
    client->getUids("facebook", {"1"}, hear("never"));
    client->getUids("facebook", {"2"}, hear("never"));
    playUntil([&] { return !errors.empty(); });
    // One popup for two calls, and neither callback runs, since the line stands still until the
    // player decides.
    EXPECT_EQ(errors.size(), 1u);
    EXPECT_EQ(heard, "");
    client->goOffline(); // "Update" finds no store and loads the game anew
    client->goOnline();
    settle();
    EXPECT_TRUE(events.ends_with("GAME_INFO_RETURN_OFFLINE "));
    EXPECT_TRUE(client->isIdle());
}
