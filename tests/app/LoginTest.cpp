/*
 * Tests the Facebook log-in, experiments, friend requests and offline scores with fake services in
 * place of the real ones. The fakes keep the callbacks for the log-in, the friends, the scores and
 * the inbox, and a test calls them by hand, so it chooses when and in which order answers come.
 * SetUp starts the game and then puts the fakes in. From there a test sends actions, lets frames
 * pass, sixty to the second, and looks at the answers, the gold and the top screen.
 */
#include "Game.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/LoadingAnim.h"

namespace {

// Facebook and the servers, who answer when the test says so.
class LoginTest : public Game {
protected:
    // login just keeps its callback, and cancelLogin answers through the same one, so it needs a
    // login before it. A request is answered inside the call, with friends 1 and 2.
    struct Facebook : IFBInteraction {
        bool isFacebookLogin() const override { return isIn; }
        void login(LoggedIn onReturn) override { answer = onReturn; }
        void cancelLogin() override { answer({}, CLOSED_LOGIN_CANCELLED); }
        void sendRequest(const Request& request, Answer onReturn) override
        {
            sent = request.to + request.message + writeJson(request.data);
            onReturn(Value::Record{{"to", "1,2"}});
        }
        bool isIn = false;
        LoggedIn answer;
        std::string sent;
    };
    struct Friends : FacebookUsers {
        void setMe() override { setLoggedIn(); }
    };
    struct Server : GameServer {
        void getFriendsData(const std::string&, const std::vector<std::string>&, Answer onReturn) override
        {
            friends = onReturn;
        }
        void postBatchToLeaderboard(const Value::List& rows, Answer onReturn) override
        {
            posts.push_back(writeJson(Value(rows)));
            posted = onReturn;
        }
        Answer friends, posted;
        std::vector<std::string> posts;
    };
    // loaded and answer are separate, so a test sets loaded first, or the game would hear of an
    // inbox that still says it isn't there.
    struct Inbox : MessagesController {
        void loadMessageItems(Callback<> onLoaded) override { answer = onLoaded; }
        bool isLoaded() const override { return loaded; }
        Callback<> answer;
        bool loaded = false;
    };

    // Also called by hand, after end(), to begin a new game within one test. New fakes are made
    // each time, so no callback of the earlier game is left in them.
    void SetUp() override
    {
        start();
        IFBInteraction::use(facebook = std::make_shared<Facebook>());
        FacebookUsers::use(std::make_shared<Friends>());
        GameServer::use(backend = std::make_shared<Server>());
        MessagesController::use(inbox = std::make_shared<Inbox>());
    }
    // Each result adds a word to answers, so the string also shows how often the callback ran:
    // "yes yes " is two successes, and an unchanged string means nothing was told yet.
    void logIn()
    {
        send(Actions::ADD_LOADING_ANIM);
        const Value::Function heard([this](const Value& success) { answers += success.truth() ? "yes " : "no "; });
        send(Actions::LOGIN_TO_FB, Value::Record{{"callback", heard}});
    }
    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static int gold() { return ProfileMossbud::getInstance().getGold(); }

    Ref<Facebook> facebook;
    Ref<Server> backend;
    Ref<Inbox> inbox;
    std::string answers;
};

} // namespace

TEST_F(LoginTest, EndsWhateverComesInWhateverOrder)
{
    // r is the game info, f the friends' data and i the inbox. "rfirfi" brings them twice and must
    // still give one answer; the shorter orders leave something out.
    for (const std::string order : {"rfi", "rif", "fri", "fir", "irf", "ifr", "rfirfi", "rf", "ri", "r", "f", ""}) {
        SCOPED_TRACE("order " + order);
        // SetUp has already run for this test, so that game ends first. Both saves are emptied
        // before the next start, else one order's player and gold would carry over to the next.
        end();
        storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).clear();
        storage.open("com.kestrune.mossbud.account").clear();
        SetUp();
        answers.clear();
        logIn();
        facebook->isIn = true;
        facebook->answer(Value::Record{{"id", "1"}}, "");
        for (const char next : order) {
            pass(10);
            if (next == 'r')
                AppManager::getInstance().dispatchEventWith(Events::GAME_INFO_RETURN);
            else if (next == 'f')
                backend->friends(Value::Record());
            else {
                inbox->loaded = true;
                inbox->answer();
            }
        }
        // An early answer needs r, f and i in just this order. With "rif" the inbox comes before
        // the friends, so nothing is heard until the wait runs out.
        const bool isComplete = order.find("rfi") != order.npos;
        EXPECT_EQ(answers, isComplete ? "yes " : "");
        pass(450); // 7.5 seconds
        // When the wait is over, the log-in succeeds with whatever has come. An order answered
        // earlier must not be answered again.
        EXPECT_EQ(answers, "yes ");
        EXPECT_FALSE(LoadingAnim::hasInstance());
        EXPECT_EQ(gold(), Config::GOLD_PLAYER_START_AMOUNT + Config::FB_LOGIN_GOLD_AMOUNT);

        // The second log-in brings no second gift.
        logIn();
        facebook->answer(Value::Record{{"id", "1"}}, "");
        pass(450);
        EXPECT_EQ(answers, "yes yes ");
        EXPECT_EQ(gold(), Config::GOLD_PLAYER_START_AMOUNT + Config::FB_LOGIN_GOLD_AMOUNT);
    }
}

TEST_F(LoginTest, TellsThePlayerWhyItFailed)
{
    for (const auto& [reason, popup] : {std::pair("CLOSED_LOGIN_CANCELLED", ScreenData::ID_LOGIN_CANCELLED),
                                        std::pair("broken", ScreenData::ID_LOGIN_FAIL)}) {
        logIn();
        facebook->answer({}, reason);
        pass(60);
        EXPECT_EQ(top(), popup);
        EXPECT_FALSE(LoadingAnim::hasInstance());
        press("BTN_ID_POPUP_YES");
    }
    EXPECT_EQ(answers, "no no ");
    EXPECT_EQ(gold(), Config::GOLD_PLAYER_START_AMOUNT);
}

TEST_F(LoginTest, TellsHowItWentAfterAnErrorsPopup)
{
    open(ScreenData::ID_OPTIONS);
    logIn();
    openError();
    press("BTN_ID_POPUP_YES");
    EXPECT_TRUE(LoadingAnim::hasInstance()); // he still waits
    openError();
    // The failure comes while the error's popup is open. It is held back until the player closes
    // that, and then both the callback and the failure's own popup follow.
    facebook->answer({}, "broken");
    pass(60);
    EXPECT_EQ(answers, "");
    press("BTN_ID_POPUP_YES");
    pass(60);
    EXPECT_EQ(answers, "no ");
    EXPECT_EQ(top(), ScreenData::ID_LOGIN_FAIL);
    EXPECT_FALSE(LoadingAnim::hasInstance());
    press("BTN_ID_POPUP_YES");

    press("BTN_ID_OPTIONS_FACEBOOK_LOGIN");
    facebook->answer(Value::Record{{"id", "1"}}, "");
    openError();
    pass(450); // the server takes too long
    press("BTN_ID_POPUP_YES");
    EXPECT_FALSE(LoadingAnim::hasInstance());
    EXPECT_NE(top(), ScreenData::ID_OPTIONS);
    EXPECT_EQ(gold(), Config::GOLD_PLAYER_START_AMOUNT + Config::FB_LOGIN_GOLD_AMOUNT);

    // A new beginning must drop the log-in whether its result has come or not: nothing may lie
    // over the title screen later.
    for (const bool isAnswered : {true, false}) {
        logIn();
        openError();
        if (isAnswered)
            facebook->answer({}, "broken");
        press("BTN_ID_POPUP_NO"); // the game begins anew
        pass(150);
        EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    }
    logIn();
    facebook->answer(Value::Record{{"id", "1"}}, "");
    // The log-in was for player 1, but the profile now names player 2. Even when the wait has run
    // out, the title screen must stay.
    ProfileMossbud::getInstance().mFBid = "2"; // and the server doesn't tell whose game it is
    openError();
    press("BTN_ID_POPUP_NO");
    pass(450);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(LoginTest, AnExperimentBringsItsDocuments)
{
    struct Experiments : SwrveService {
        Value getDiffParamVals(std::string_view, std::string_view name) const override
        {
            return name == "SCREENS_CONFIG_URL" ? diff : Value();
        }
        Value diff;
    };
    const auto swrve = std::make_shared<Experiments>();
    SwrveService::use(swrve);
    // The callback counts in a local variable, so it has to run within the five frames. A missing
    // call would show as 0, a doubled one as 2.
    const auto apply = [&] {
        int completions = 0;
        send(Actions::APPLY_SWRVE_DIFFS, Value::Function([&](const Value&) { ++completions; }));
        pass(5);
        return completions;
    };
    EXPECT_EQ(apply(), 1);
    swrve->diff = Value::Record{{"old", ""}, {"new", "https://127.0.0.1/b"}};
    EXPECT_EQ(apply(), 1);
    EXPECT_EQ(KSConfigManager::getManager(Config::SCREENS_CONFIG_NAME)->getABTestConfigUrl(), "https://127.0.0.1/b");
    swrve->diff = {};
    EXPECT_EQ(apply(), 1);
    EXPECT_EQ(KSConfigManager::getManager(Config::SCREENS_CONFIG_NAME)->getABTestConfigUrl(), "");
}

TEST_F(LoginTest, AsksFriendsAndGivesToThem)
{
    std::string heard;
    ProfileMossbud::getInstance().mFBid = "7";
    send(Actions::ASK_FOR_LIVES_FB_POPUP, Value::Function([&](const Value& reply) { heard = reply["to"].text(); }));
    EXPECT_EQ(heard, "1,2");
    EXPECT_EQ(facebook->sent,
              R"(Please help me have more awesome fun by sending me a life!)"
              R"({"UID":"","FBID":"7","TYPE":"ASK_LIVES"})");
    // A desktop can't show Facebook's own dialog.
    facebook->sent.clear();
    const auto sent = [&](bool success, const std::string& message, const std::string& friends) {
        heard = (success ? "sent " : "not sent ") + message + " " + friends;
    };
    // The gift fails, but its callback still gets the message's id and the friends it was for.
    // Anything sent to Facebook would show up after "8,9".
    send(Actions::GIFT_LIVES,
         create<MessageRequest>("me", "7", "", "8,9", MessageRequest::TYPE_GIFT_LIVES, sent, "message 1"));
    EXPECT_EQ(heard + facebook->sent, "not sent message 1 8,9");
}

TEST_F(LoginTest, OfflineScoresWaitUntilTheServerHasThem)
{
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    // Of the two levels that wait, this one alone has a score, so the batch has a single row.
    profile.change([](GameSave& save) { save.mLevelsSaveData["ID_LEVEL_2"].mHighScore = 700; });
    profile.addOfflineHighscore("ID_LEVEL_1"); // without a score
    profile.addOfflineHighscore("ID_LEVEL_2");
    send(Actions::POST_HIGHSCORES);
    send(Actions::POST_HIGHSCORES); // while the first is on its way
    EXPECT_EQ(backend->posts,
              std::vector<std::string>{
                  R"([{"leaderboard":"ID_LEVEL_2","score":700,"userData":{"petId":"ID_NONE","version":4}}])"});
    // Added while the batch is on its way. The empty answer then counts as a failure, and all
    // three levels go on waiting. A record counts as success and empties the list, levels without
    // a score included.
    profile.addOfflineHighscore("ID_LEVEL_3");
    backend->posted({});
    EXPECT_EQ(profile.getOfflineHighscores().size(), 3u);
    send(Actions::POST_HIGHSCORES);
    backend->posted(Value::Record());
    EXPECT_TRUE(profile.getOfflineHighscores().empty());
}
