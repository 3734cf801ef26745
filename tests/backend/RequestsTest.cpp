#include "OnlineGame.h"

#include "backend/facebook/WebFBInteraction.h"
#include "metagame/friends/FacebookUsersService.h"
#include "metagame/friends/MessagesController.h"
#include "platform/SilentDevice.h"
#include "server/FacebookServer.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// Requests of friends, on their way from Facebook into a save on the disk.
class RequestsTest : public OnlineGame {
protected:
    RequestsTest()
    {
        fs::create_directories(mFolder);
        FacebookInteraction::APP_ID = "mossbud";
        FacebookInteraction::GRAPH_URL = server.address("/graph");
        facebook.mPageSize = 4;
    }
    ~RequestsTest() override { fs::remove_all(mFolder); }

    // Returns before friends and messages are there, so the caller has to run frames until they
    // are.
    void logIn(LocalStorage& device)
    {
        start(device);
        IFBInteraction::use(create<WebFBInteraction>(http, browser, window->timer()));
        FacebookUsers::use(create<FacebookUsersService>());
        IFBInteraction::getInstance().setAccessToken(FacebookServer::tokenOf(me));
        IFBInteraction::getInstance().login([](const Value& user, const std::string& reason) {
            ASSERT_FALSE(user.isNull()) << reason;
            FacebookUsers::getInstance().setMe();
            FacebookUsers::getInstance().goOnline();
            MessagesController::getInstance().loadMessageItems();
        });
    }
    void loadAgain() // when the server has them, and no other device replaces its copy unasked any more
    {
        constexpr int HALF_AN_HOUR = 30 * 60 * 1000;
        for (int turn = 0; turn < 2; ++turn) {
            clock.advance(HALF_AN_HOUR);
            client->goOnline();
            settle();
            MessagesController::getInstance().loadMessageItems();
            playUntil([] { return MessagesController::getInstance().isLoaded(); });
            settle();
        }
    }
    // Looks for the plain text in the raw bytes of the files. The folder has to be there still, as
    // the iterator throws otherwise.
    bool isOnDisk(const std::string& text) const
    {
        for (const auto& file : fs::directory_iterator(mFolder)) {
            std::ifstream stream(file.path(), std::ios::binary);
            if (std::string(std::istreambuf_iterator<char>(stream), {}).find(text) != std::string::npos)
                return true;
        }
        return false;
    }
    static std::size_t numMessages() { return MessagesController::getInstance().getMessageItems().size(); }

    // The process id keeps test runs at the same time out of each other's folder.
    const fs::path mFolder = fs::temp_directory_path() / ("requests." + std::to_string(getpid()));
    const std::string me = FacebookServer::idOf(0);
    FacebookServer facebook{server, 11};
    SilentDevice browser;
};

} // namespace

// Wherever the game is killed, and whichever save goes on, each request is in it, at Facebook, or at both.
TEST_F(RequestsTest, FacebookForgetsOnlyWhatDiskAndServerHave)
{
    for (int i = 1; i <= 10; ++i)
        facebook.ask(FacebookServer::idOf(i), me, "GIFT_LIVES");
    // Atomic, as the server may answer on a thread of its own.
    std::atomic<int> deletions = 0, lost = 0;
    server.onAnswer = [&](const StandInServer::Request& request, const StandInServer::Answer&) {
        if (request.method == "DELETE") {
            ++deletions;
            // Checked at the moment of the deletion, since a look at the disk afterwards couldn't
            // tell which came first. gaps[0] is the request's id in the path.
            lost += !isOnDisk(request.gaps[0]);
        }
    };
    {
        // In a block of its own, so that this storage is closed before the next one opens the same
        // folder.
        LocalStorage disk(mFolder);
        logIn(disk);
        playUntil([] { return numMessages() == 10; });
        EXPECT_EQ(deletions, 0);
        loadAgain();
        playUntil([&] { return deletions == 10 && numMessages() == 10; });
        EXPECT_EQ(numMessages(), 10u);
        kill();
    }
    EXPECT_EQ(deletions, 10);
    EXPECT_EQ(lost, 0);
    // Where nothing can be written, nothing is deleted.
    const std::string late = facebook.ask(FacebookServer::idOf(1), me, "ASK_LIVES");
    LocalStorage disk(mFolder);
    logIn(disk);
    fs::remove_all(mFolder);
    // A file in the folder's place makes writing fail, while the ten messages read at the log-in
    // stay in memory.
    std::ofstream(mFolder).put('x');
    playUntil([] { return numMessages() == 11; });
    loadAgain();
    settle(50);
    EXPECT_EQ(facebook.waiting(me), std::vector{late});
}

TEST_F(RequestsTest, OnlyFriendsReachTheInboxAndOnlyUnderTheirNames)
{
    // FBID is who the request claims to come from; "from", where given, is who sent it.
    const auto payload = [](const char* fbid, const char* type) {
        return writeJson(Value::Record{{"UID", "u"}, {"FBID", fbid}, {"TYPE", type}});
    };
    const Value sender = Value::Record{{"id", "1002"}};
    // left is the id where the save keeps the request, or empty where it is dropped. The order
    // matters: "same again" is dropped as "good" came before with the same sender and kind. An
    // unknown kind or unreadable data stays in the save without showing in the inbox, which ends
    // with 2 messages.
    const struct {
        const char* id;
        Value request;
        const char* left; // in the save
    } CASES[] = {
        {"good", Value::Record{{"data", payload("1001", "ASK_LIVES")}}, "good"},
        {"same again", Value::Record{{"data", payload("1001", "ASK_LIVES")}}, ""},
        {"another kind", Value::Record{{"data", payload("1001", "GIFT_LIVES")}}, "another kind"},
        {"disguised", Value::Record{{"data", payload("1003", "ASK_LIVES")}, {"from", sender}}, ""},
        {"stranger", Value::Record{{"data", payload("77", "ASK_LIVES")}}, ""},
        {"nobody", Value::Record{{"data", payload("-1", "ASK_LIVES")}}, ""},
        {"myself", Value::Record{{"data", payload("1000", "ASK_LIVES")}}, ""},
        {"of the future", Value::Record{{"data", payload("1001", "DANCE")}}, "of the future"},
        {"torn", Value::Record{{"data", "{\"UID"}}, "torn"},
    };
    logIn(phone);
    // Before the list is complete, a friend couldn't be told from a stranger.
    playUntil([] { return FacebookUsers::getInstance().areAllFriendsKnown(); });
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.id);
        Value request = each.request.copy();
        request.set("id", each.id);
        MessagesController::getInstance().onMessageItemsLoaded(Value::Record{{each.id, request}});
        const bool isLeft = profile().getLocalFBRequestsData().get(each.id).has("data");
        EXPECT_EQ(isLeft, *each.left != '\0');
    }
    EXPECT_EQ(numMessages(), 2u);
}

TEST_F(RequestsTest, AFriendWhoPlaysCountsAsOneHoweverTheGameHasMetHim)
{
    LocalStorage disk(mFolder);
    logIn(disk);
    const FacebookUsers& users = FacebookUsers::getInstance();
    playUntil([&] { return users.isLoggedIn(); });
    const std::string last = FacebookServer::idOf(10); // of the last page, which comes after a leaderboard with him
    // Makes him known by his id before the page with him arrives, so he is met twice but must
    // count once.
    FacebookUsers::getInstance().getFBUser(last);
    playUntil([&] { return users.isValidFriend(last); });
    playUntil([&] { return !users.getNonInstalledFriends().empty(); });
    settle();
    EXPECT_EQ(users.getInstalledFriends().size(), 10u);

    // Whoever is only invited doesn't.
    const std::size_t others = users.getNonInstalledFriends().size();
    FacebookUsers::getInstance().markFriendsStringInvited(users.getNonInstalledFriends().front().id);
    EXPECT_EQ(users.getInstalledFriends().size(), 10u);
    // An invited friend leaves the list of those to invite without joining the players.
    EXPECT_EQ(users.getNonInstalledFriends().size(), others - 1);
}
