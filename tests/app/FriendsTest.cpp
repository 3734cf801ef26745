/*
 * Plays the whole game over real connections against servers on this device that act as Facebook
 * and as the game's own. The test is the browser: it fetches the address that the game has opened,
 * follows a link there and posts the result back to the game, which then goes on to the server for
 * the player's record. Since answers take real time, playUntil waits for a state and not for a
 * number of frames. Each call of spoil prepares a single fault for a path, mend takes back those
 * not yet used, and saves outlive end and start, so a test can look at several launches.
 */
#include "Game.h"

#include "base/Log.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/Actions.h"
#include "framework/shell/SceneManager.h"
#include "metagame/friends/LeaderboardController.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/CurlHttpClient.h"
#include "platform/KeyCodeUtils.h"
#include "screens/components/LoadingAnim.h"
#include "screens/loading/LoadingScreen.h"
#include "screens/shop/ShopScreenDefinition.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

namespace {

// The whole game with servers on this device. The test is the player at his browser.
class FriendsTest : public Game {
protected:
    void SetUp() override
    {
        // The client and the servers' address have to be in place before the start, which already
        // sends requests.
        server = &net;
        ASSERT_EQ(switches.read("--server", servers.address()), "");
        start();
        playUntil([this] { return stack().getCurrentScreen() != nullptr; });
    }

    void logIn()
    {
        // Results are added up in one text, so a test sees their number and order: "no no " means
        // that two log-ins have ended without success.
        const Value::Function heard([this](const Value& success) { answers += success.truth() ? "yes " : "no "; });
        ActionsManager::getInstance().handleAction(Actions::LOGIN_TO_FB,
                                                   Value::Record{{"callback", heard}, {"showErrorPopup", false}}, true);
    }
    // What the browser gets, or its status when that is no success.
    std::string browse(const std::string& address, const std::string& form = {})
    {
        std::optional<std::string> page;
        // A browser keeps what follows the # to itself, so it isn't sent here either.
        HttpRequest request{.address = address.substr(0, address.find('#'))};
        if (!form.empty()) {
            request.method = "POST";
            request.headers.add("Content-Type", "application/x-www-form-urlencoded;charset=UTF-8");
            request.body = form;
        }
        browser.send(request, HttpClient::Answered([&](const HttpAnswer& answer) {
                         page = answer.status == 200 ? answer.body : std::to_string(answer.status);
                     }));
        // The browser's client isn't the game's and has to be updated here. The game plays on
        // meanwhile, since its own part in the log-in needs frames, too.
        playUntil([&] {
            browser.update();
            return page.has_value();
        });
        // When playUntil gives up there is no page, and this text matches none of the answers that
        // the tests expect.
        return page.value_or("nothing");
    }
    // Follows the page's link of this name, as its script does.
    std::string choose(const std::string& name)
    {
        const std::string page = browse(device.opened.back());
        // Finds the link's text first and then looks backwards for the href that belongs to it; 6
        // is the length of href and its opening sign.
        const std::size_t end = page.find("\">" + name), begin = page.rfind("href=\"", end) + 6;
        const std::string link = page.substr(begin, end - begin);
        // What stands before the first ? or # is the address that leads back to the game, and the
        // rest are the variables. They stay in members so that a test can send the same answer
        // again.
        const std::size_t variables = link.find_first_of("?#");
        mForm = link.substr(variables + 1);
        mBack = link.substr(0, variables);
        EXPECT_NE(browse(mBack).find("<script>"), std::string::npos);
        // The first visit gets a page whose script would post the variables; this second one does
        // it in the script's place.
        return browse(mBack, mForm);
    }
    static bool canBegin()
    {
        const auto title = std::dynamic_pointer_cast<LoadingScreen>(stack().getCurrentScreen());
        return title && title->hasCompleted();
    }
    static std::size_t numFriends() { return FacebookUsers::getInstance().getInstalledFriends().size(); }
    static std::size_t numMessages() { return MessagesController::getInstance().getMessageItems().size(); }
    static std::string me() { return IFBInteraction::getInstance().id(); }

    // Stands before services and facebook, which are built on it: it is made first and destroyed
    // after both.
    StandInServer servers;
    GameServices services{servers};
    FacebookServer facebook{servers};
    CurlHttpClient net, browser;
    std::string answers, mBack, mForm;
};

} // namespace

TEST_F(FriendsTest, LogInByTheBrowserAndFindThem)
{
    // Caught from before the log-in, because the token could turn up in any line from then on.
    CaughtLog log;
    logIn();
    ASSERT_EQ(device.opened.size(), 1u);
    EXPECT_TRUE(IFBInteraction::getInstance().isPlayerAtLogin());
    EXPECT_EQ(choose("Ada Fern"), "");
    ASSERT_TRUE(playUntil([this] { return answers == "yes "; })) << answers;
    EXPECT_EQ(me(), FacebookServer::idOf(0));
    // Friends and requests come after the log-in has been answered, each with its own requests, so
    // they are waited for separately.
    ASSERT_TRUE(playUntil([] { return numFriends() == 12 && numMessages() == 3; })) << numFriends() << numMessages();
    EXPECT_EQ(FacebookUsers::getInstance().getNonInstalledFriends().size(), 3u);
    EXPECT_EQ(ProfileMossbud::getInstance().getLocalFBRequestsData().size(), 3u);
    for (const std::string& line : log.lines)
        EXPECT_EQ(line.find("token-of"), line.npos) << line;

    // The next start asks nobody.
    ASSERT_EQ(ProfileMossbud::getInstance().mFBAccessToken, FacebookServer::tokenOf(me()));
    // The token in the save is enough for this start: the friends are there again and the number
    // of opened pages is still 1.
    end();
    start();
    EXPECT_TRUE(playUntil([] { return numFriends() == 12 && numMessages() == 3; }));
    EXPECT_EQ(device.opened.size(), 1u);

    // Nor does one that can't reach Facebook: he is logged in again as soon as he wants to.
    end();
    servers.spoil("cut", "/graph/me");
    start();
    EXPECT_TRUE(playUntil(canBegin));
    EXPECT_FALSE(FacebookUsers::getInstance().isLoggedIn());
    // Only the connection had failed, and the kept token is still good. This log-in therefore ends
    // without the browser, and no second page is opened.
    logIn();
    EXPECT_TRUE(playUntil([] { return numFriends() == 12; }));
    EXPECT_EQ(device.opened.size(), 1u);
}

TEST_F(FriendsTest, AGuestWhoAsksThemLogsInAndGoesOnWhereHeWas)
{
    constexpr int LIVES_SHOP = 1;
    ASSERT_TRUE(playUntil(canBegin));
    // Without lives the shop offers to ask friends for some, which a guest can't do before he has
    // logged in.
    ProfileMossbud::getInstance().setLivesRemaining(0);
    ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, LIVES_SHOP);
    pass(60);
    press(ShopScreenDefinition::BTN_ID_SHOP_LIVES_ASK);
    ASSERT_EQ(top(), ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK);
    EXPECT_EQ(buttons(), "CONNECT; ");
    press("BTN_ID_POPUP_YES");
    choose("Ada Fern");
    // Being logged in isn't the end of it: the overlay has to be gone before the screen on top is
    // the one to which he returns.
    EXPECT_TRUE(playUntil([] { return FacebookUsers::getInstance().isLoggedIn() && !LoadingAnim::hasInstance(); }));
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
}

// Two players on their own devices: each sees at once when the other has been better.
TEST_F(FriendsTest, FriendsBeatEachOthersScores)
{
    const std::string save(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME);
    // What the other device has saved, at first nothing. The two players take turns on one storage
    // by exchanging its contents for these.
    std::map<std::string, Value> other = {{save, Value::Record()}, {save + ".account", Value::Record()}};
    // Called between end and start, so that no running game holds or writes the save that is being
    // exchanged.
    const auto changeDevices = [&] {
        for (auto& [name, rests] : other) {
            LocalStore& store = storage.open(name);
            // Copied before the store is cleared, so that the other device's values don't go with
            // it.
            const Value values = std::exchange(rests, store.all().copy());
            store.clear();
            for (const auto& [key, value] : *values.record())
                store.put(key, value);
        }
    };
    const std::string level = "ID_LEVEL_1";
    const auto play = [&](const std::string& name, int score, std::size_t players) {
        // A device that knows its player needs no log-in, as when the first one has his turn
        // again.
        if (me().empty()) {
            logIn();
            choose(name);
        }
        // The player himself is among these uids: one who is alone counts 1, and both together 2.
        EXPECT_TRUE(playUntil([&] { return FacebookUsers::getInstance().getFriendUids().size() == players; })) << name;
        ProfileMossbud::getInstance().change([&](GameSave& mine) { mine.mLevelsSaveData[level].mHighScore = score; });
        LeaderboardController& scores = LeaderboardController::getInstance();
        const auto isFirst = [&] { return scores.getLeaderboardIndex(ProfileMossbud::getInstance().mUid) == 0; };
        scores.setupLeaderboard(level, true); // posts the better score by itself
        EXPECT_TRUE(playUntil(isFirst)) << name;
        EXPECT_EQ(scores.getLeaderboardEntries().list()->size(), players);
    };
    // The scores rise from turn to turn, 500, 700 and 900, so whoever has just played must be at
    // index 0.
    play("Ada Fern", 500, 1);
    for (const auto& [name, score] : {std::pair("Ben Alder", 700), std::pair("Ada Fern", 900)}) {
        end();
        changeDevices();
        start();
        play(name, score, 2);
    }
}

TEST_F(FriendsTest, ScoresComeAlsoWhenTheServerHasEndedTheSession)
{
    logIn();
    choose("Ada Fern");
    ASSERT_TRUE(playUntil([this] { return answers == "yes "; }));
    const LeaderboardController& scores = LeaderboardController::getInstance();
    for (const bool isKnown : {false, true}) { // another question has told before
        SCOPED_TRACE(isKnown);
        pass(60);
        // The server forgets the session while the game still believes in it, so its next question
        // is refused and has to be asked again with a new one.
        services.forgetSessions();
        // True from the start in the first round, where no other question is asked and the wait
        // below has to end at once.
        bool isTold = !isKnown;
        if (isKnown)
            GameServer::getInstance().getFriendsData("sd", {"someone"},
                                                     GameServer::Answer([&](const Value&) { isTold = true; }));
        ASSERT_TRUE(playUntil([&] { return isTold; }));
        ActionsManager::getInstance().handleAction(Actions::GOTO_LEVEL, "ID_LEVEL_1");
        // isLoaded alone isn't enough, as scores count as loaded after an error, too; hasAnswer
        // tells that the server has really replied.
        EXPECT_TRUE(playUntil([&] {
            return top() == ScreenData::ID_PREGAME && stack().getCurrentScreen()->mIsBuilt && scores.isLoaded()
                && scores.hasAnswer();
        }));
        // Removes the level's dialog, so that the next round opens it anew and asks again.
        stack().popScreen(ScreenData::ID_PREGAME);
    }
}

TEST_F(FriendsTest, OnlyTheRightAnswerCountsAndOnlyOnce)
{
    logIn();
    const std::string page = browse(device.opened.back());
    const std::size_t at = page.find("http://127.0.0.1"), end = page.find('#', at);
    const std::string back = page.substr(at, end - at);
    // An answer whose state isn't the one that the game gave out is refused. It must not end the
    // log-in either, since the right one still has to count below.
    EXPECT_EQ(browse(back, "access_token=token-of-1000&state=guess"), "403");
    window->dispatchEventWith(Window::DEACTIVATE); // he goes to his browser, has a look at the game, and takes his time
    pass(10);
    window->dispatchEventWith(Window::ACTIVATE);
    pass(1000);
    EXPECT_TRUE(IFBInteraction::getInstance().isPlayerAtLogin());
    choose("Ada Fern");
    // The same answer as before, sent once more: the log-in that it belonged to is over, and it
    // gets no second use.
    EXPECT_EQ(browse(mBack, mForm), "403");
    EXPECT_TRUE(playUntil([this] { return answers == "yes "; }));
}

TEST_F(FriendsTest, EveryLogInEndsAndCanBeTriedAgain)
{
    logIn();
    choose("I'd rather not say.");
    EXPECT_TRUE(playUntil([this] { return answers == "no "; }));
    logIn();
    IFBInteraction::getInstance().cancelLogin();
    // Compared without a frame between: giving up answers at once, here and with the Back key
    // below.
    EXPECT_EQ(answers, "no no ");
    logIn();
    KeyboardEvent back(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
    window->dispatchEvent(back);
    EXPECT_EQ(answers, "no no no ");
    for (const std::string fault : {"cut", "status 500", "no document"}) {
        SCOPED_TRACE(fault);
        answers.clear();
        logIn();
        // Prepared after the log-in has begun and before the choice, so that it hits the question
        // of who the player is, which follows the answer from the browser.
        servers.spoil(fault, "/graph/me");
        choose("Ada Fern");
        EXPECT_TRUE(playUntil([this] { return answers == "no "; }));
    }
    // After all these failures a log-in without faults must still work, so none of them may have
    // left something open.
    answers.clear();
    logIn();
    choose("Ada Fern");
    EXPECT_TRUE(playUntil([this] { return answers == "yes "; }));
}

// Whatever he won there would be the first player's.
TEST_F(FriendsTest, NobodyGetsIntoAnotherPlayersGameWhileTheServerIsSilent)
{
    const auto chooseElsewhere = [this](const std::string& name) { // who comes back asks for the first one's record
        window->dispatchEventWith(Window::DEACTIVATE);
        pass(1);
        choose(name);
        window->dispatchEventWith(Window::ACTIVATE);
    };
    const auto logInAs = [&](const std::string& name) {
        answers.clear();
        logIn();
        chooseElsewhere(name);
        EXPECT_TRUE(playUntil([this] { return !answers.empty(); }));
        return answers;
    };
    // A pointer, because each start makes a new profile and this has to be set again.
    ProfileMossbud* profile = &ProfileMossbud::getInstance();
    // Counts the requests that still have their data. Handled ones stay in the record without it
    // and are no messages any more.
    const auto messages = [&] {
        return std::ranges::count_if(profile->getLocalFBRequestsData(),
                                     [](const auto& each) { return each.second.has("data"); });
    };
    ASSERT_EQ(logInAs("Ada Fern"), "yes ");
    const std::string uid = profile->mUid;
    // Without the token the next log-in has to go through the browser, where somebody else can be
    // chosen.
    profile->mFBAccessToken.clear(); // it has run out
    profile->setGold(50, false);
    for (const std::string fault : {"silent", "cut"}) {
        SCOPED_TRACE(fault);
        end();
        start();
        profile = &ProfileMossbud::getInstance();
        ASSERT_TRUE(playUntil(canBegin));
        // A question that fails is asked again, so one fault wouldn't keep the server away; mend
        // removes those that are left over.
        for (int requests = 0; requests < 10; ++requests)
            servers.spoil(fault, "/v1/user/facebook");
        stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_FB));
        chooseElsewhere("Ben Alder");
        EXPECT_TRUE(playUntil([] { return top() == ScreenData::ID_LOGIN_FAIL; }));
        EXPECT_EQ(messages(), 3);
        pass(60);
        press("BTN_ID_POPUP_YES");
        EXPECT_EQ(top(), ScreenData::ID_MAP);
        // He plays on as a guest in the first player's game, because without the server nobody can
        // tell whose game the other one's is.
        EXPECT_FALSE(FacebookUsers::getInstance().isLoggedIn());
        servers.mend();
        profile->setGold(1, true);
        // The gold won meanwhile must reach the first player's record. It is written again in each
        // frame, until a request gets through.
        EXPECT_TRUE(playUntil([&] {
            profile->writeClientData();
            return services.record(uid)["PROFILE"]["GOLD"].integer() == profile->getGold();
        }));
        EXPECT_EQ(profile->mUid, uid);
    }
    // 50 from before the loop and 1 for each of the two faults; nothing of the second player's has
    // come in between.
    EXPECT_EQ(profile->getGold(), 52);

    servers.spoil("late", "/v1/user/facebook");
    EXPECT_EQ(logInAs("Ben Alder"), "yes ");
    // A late answer is an answer: the second player gets a game of his own, with the gold of a new
    // one and that for logging in, and not the 52 of the first.
    EXPECT_EQ(profile->getGold(), Config::GOLD_PLAYER_START_AMOUNT + Config::FB_LOGIN_GOLD_AMOUNT);
    // Forces him through the browser once more, this time on a device whose save is already his.
    profile->mFBAccessToken.clear();
    profile->writeClientData();
    end();
    start();
    ASSERT_TRUE(playUntil(canBegin));
    servers.spoil("silent", "/v1/user/facebook");
    EXPECT_EQ(logInAs("Ben Alder"), "yes "); // it is his own game
}

// However long its pop-up is open.
TEST_F(FriendsTest, TheTitleLeadsOnAfterARefusal)
{
    // Each button is paired with the request that follows it, so that the refusal meets just the
    // way that is taken.
    for (const auto& [button, place] : {std::pair(LoadingScreen::BTN_ID_LOADING_PLAY_FB, "/v1/user/facebook"),
                                        std::pair(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST, "/v1/user/user")}) {
        SCOPED_TRACE(button);
        end();
        // Both saves are emptied between end and start, so each round begins with a player whom
        // the device doesn't know.
        storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).clear();
        storage.open("com.kestrune.mossbud.account").clear();
        start();
        ASSERT_TRUE(playUntil(canBegin));
        servers.spoil("ACCESS_TOKEN_INVALID", place);
        stack().getCurrentScreen()->handleViewInput(std::string(button));
        // The button for Facebook opens the browser; the guest has nothing to choose.
        if (IFBInteraction::getInstance().isPlayerAtLogin())
            choose("Ada Fern");
        ASSERT_TRUE(playUntil([] { return top() == ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID; }));
        pass(1000); // frames: longer than anybody waits for the server
        press("BTN_ID_POPUP_YES");
        EXPECT_TRUE(playUntil([] { return top() == ScreenData::ID_CORE_GAME || top() == ScreenData::ID_MAP; }))
            << top();
    }
}

// The game's server doesn't believe what Facebook says of him, however often he tries. The next day it does.
TEST_F(FriendsTest, WhoIsRefusedPlaysWithoutFacebookUntilTheNextStart)
{
    ASSERT_TRUE(playUntil(canBegin));
    // In the first round the very first log-in is refused. In the second he logs in without
    // trouble, and the refusal meets the next start, which uses the kept account without asking
    // him.
    for (const bool isHisGame : {false, true}) { // then each start logs him in by itself
        SCOPED_TRACE(isHisGame);
        answers.clear();
        logIn();
        if (isHisGame) {
            choose("Ada Fern");
            ASSERT_TRUE(playUntil([this] { return answers == "yes "; }));
            end();
        }
        for (int requests = 0; requests < 10; ++requests)
            servers.spoil("ACCESS_TOKEN_INVALID", "/v1/user/facebook");
        if (isHisGame)
            start();
        else
            choose("Ada Fern");
        ASSERT_TRUE(playUntil([] { return top() == ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID; }));
        pass(60);
        press("BTN_ID_POPUP_NO");
        ASSERT_TRUE(playUntil(canBegin));
        stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
        EXPECT_TRUE(playUntil([] { return top() == ScreenData::ID_CORE_GAME || top() == ScreenData::ID_MAP; }));
        // A refused player is left without an id, so nothing later in this run takes him for one
        // who is logged in.
        EXPECT_EQ(me(), "");
        servers.mend();
    }
    // This write comes after the refusal. If it dropped the account from the save, the next start
    // couldn't log him in, and his friends wouldn't come back.
    ProfileMossbud::getInstance().writeClientData(); // as soon as he wins anything
    end();
    start();
    EXPECT_TRUE(playUntil([] { return numFriends() == 12; }));
}

// There is no store for this machine that has a newer version.
TEST_F(FriendsTest, WhoseGameIsOutdatedPlaysWithoutTheServer)
{
    ASSERT_TRUE(playUntil(canBegin));
    logIn();
    choose("Ada Fern");
    ASSERT_TRUE(playUntil([this] { return answers == "yes "; }));
    end();
    // The shorter path takes in the requests of guests as well as those with Facebook, and the
    // number is high enough for each attempt of this run.
    for (int requests = 0; requests < 100; ++requests)
        servers.spoil("OUTOFDATE_CLIENT", "/v1/user/");
    start();
    ASSERT_TRUE(playUntil([] { return top() == ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT; }));
    pass(60);
    press("BTN_ID_POPUP_YES");
    // The pop-up's button has to lead to a title that can be played from, although the server
    // refuses each request.
    ASSERT_TRUE(playUntil(canBegin));
    stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
    EXPECT_TRUE(playUntil([] { return top() == ScreenData::ID_CORE_GAME || top() == ScreenData::ID_MAP; })) << top();
}

// A list of friends that fails makes strangers of them all: their requests wait for the next one.
TEST_F(FriendsTest, NoRequestIsLostWhenFacebookFails)
{
    // Two lists and three faults make six rounds. The log-in has to succeed in each, because who
    // the player is doesn't depend on either list.
    for (const std::string path : {"/friends/", "/me/apprequests"})
        for (const std::string fault : {"cut", "status 500", "no document"}) {
            SCOPED_TRACE(fault + path);
            answers.clear();
            servers.spoil(fault, path);
            logIn();
            // The browser is needed only while the game has no token; with one, the log-in goes
            // through by itself.
            if (IFBInteraction::getInstance().isPlayerAtLogin())
                choose("Ada Fern");
            EXPECT_TRUE(playUntil([this] { return answers == "yes "; }));
            servers.mend();
        }
    answers.clear();
    // With no entries on a page the list never comes to its end, and the log-in has to be answered
    // all the same.
    facebook.mPageSize = 0; // there is always a next one
    logIn();
    EXPECT_TRUE(playUntil([this] { return answers == "yes "; }));
    // The result isn't asked for: this only lets the endless list run, until there have been more
    // than 700 requests or playUntil gives up.
    playUntil([this] { return servers.requests().size() > 700; });
    facebook.mPageSize = 25;
    logIn();
    EXPECT_TRUE(playUntil([] { return numMessages() == 3; }));
    // The three requests have outlived all failed lists. Had one of those been taken for the
    // truth, they would have been dropped as coming from strangers.
    EXPECT_EQ(ProfileMossbud::getInstance().getLocalFBRequestsData().size(), 3u);
}

TEST_F(FriendsTest, WhatWasHandledStaysAwayUntilFacebookHasForgottenIt)
{
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    const Value request = Value::Record{{"gift", Value::Record{{"id", "gift"}, {"data", "{}"}}}};
    profile.processFBRequestsData(request);
    profile.deleteLocalFBRequest("gift"); // its deletion there has failed
    // The entry stays without its data as a mark that it was handled. If it were removed, the same
    // request would count as new when Facebook sends it again, and its gift would be paid twice.
    EXPECT_EQ(profile.getLocalFBRequestsData().size(), 1u);
    profile.processFBRequestsData(request);
    EXPECT_FALSE(profile.getLocalFBRequestsData().get("gift").has("data"));
}

TEST_F(FriendsTest, APhoneLogsInByItselfAndSendsGifts)
{
    end();
    // Set between end and start, since SetUp has already started the game as it runs on a desktop.
    ASSERT_EQ(switches.read("--as", "android"), "");
    start();
    logIn();
    // Nobody chooses anything in a browser here, and the check at the end confirms that none was
    // opened.
    ASSERT_TRUE(playUntil([this] { return answers == "yes "; }));
    std::string heard;
    const auto sent = [&](bool success, const std::string&, const std::string& to) {
        // A failure gets a text that can't be an id, so the wait below ends only for the right
        // receiver.
        heard = success ? to : "failure";
    };
    ActionsManager::getInstance().handleAction(
        Actions::GIFT_LIVES, create<MessageRequest>("me", me(), "", "1004", MessageRequest::TYPE_GIFT_LIVES, sent),
        true);
    EXPECT_TRUE(playUntil([&] { return heard == "1004"; })) << heard;
    EXPECT_EQ(facebook.waiting("1004").size(), 4u); // three were there
    EXPECT_TRUE(device.opened.empty());
}

TEST_F(FriendsTest, APleaGoesOutByTheBrowser)
{
    logIn();
    choose("Ada Fern");
    ASSERT_TRUE(playUntil([this] { return answers == "yes "; }));
    std::string sentTo;
    // An answer has either a receiver or an error, so the two texts joined give whichever is
    // there.
    const Value::Function heard([&](const Value& answer) { sentTo = answer["to"].text() + answer["error"].text(); });
    ActionsManager::getInstance().handleAction(Actions::ASK_FOR_LIVES_FB_POPUP, heard, true);
    // A tap needs both phases at the same point.
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) // the cross in the corner gives up
        SceneManager::getInstance().getSceneStage()->touch(0, phase, {30, 30});
    EXPECT_EQ(sentTo, "access_denied");
    ActionsManager::getInstance().handleAction(Actions::ASK_FOR_LIVES_FB_POPUP, heard, true);
    // The log-in, the plea that was given up and this one. The cross ended the earlier plea only
    // in the game; its page was opened all the same.
    ASSERT_EQ(device.opened.size(), 3u);
    const std::string page = browse(device.opened.back());
    const std::size_t end = page.find("\">Ben Alder"), begin = page.rfind("href=\"", end) + 6;
    // The link on this page is relative, so the dialog's address goes in front of it.
    browse(servers.address("/facebook/dialog/") + page.substr(begin, end - begin));
    // The request just made carries the address to which Facebook would send the browser back. Its
    // variables are posted there together with the request's number and the friend's id, as after
    // a real choice.
    const std::string back = servers.requests().back().variable("back");
    browse(back.substr(0, back.find('?')), back.substr(back.find('?') + 1) + "&request=1&to=1001");
    EXPECT_TRUE(playUntil([&] { return sentTo == FacebookServer::idOf(1); }));
    EXPECT_EQ(facebook.waiting(FacebookServer::idOf(1)).size(), 3u); // two were there
}
