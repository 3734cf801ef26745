/*
 * Drives what a player does with friends (scores, lives, invitations, the inbox and pages to like)
 * in a game that runs as on an Android phone with somebody logged in. Three fakes replace the
 * friends' lists, Facebook's requests and the game's server. The last two don't answer by
 * themselves: they keep the callback, and the test calls it when it wants, which lets answers come
 * late, twice, as failures or under a pop-up. They keep just the newest callback, so a test that
 * needs an older one copies it first.
 */
#include "Game.h"

#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/StoreIAP.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Events.h"
#include "framework/shell/SceneManager.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/LeaderboardController.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/friends/FriendSelectScreenView.h"
#include "screens/friends/InviteScreen.h"
#include "screens/friends/MessagesScreen.h"
#include "screens/friends/SendLivesScreen.h"

namespace {

// A phone whose player is logged in. His friends' ids are the same here and in the game.
class FriendsScreensTest : public Game {
protected:
    struct Friends : FacebookUsers {
        std::vector<Friend> getInstalledFriends() const override { return playing; }
        std::vector<Friend> getNonInstalledFriends() const override { return others; }
        bool isValidFriend(const std::string&) const override { return true; }
        // The empty id marks somebody who is no friend; the scores leave out such rows.
        std::string getFbidFromUid(const std::string& uid) const override { return uid == "stranger" ? "" : uid; }
        // Answers at once and leaves the callback unused, so no test has to wait for a name.
        std::optional<Friend> getFBUser(const std::string& id, Callback<const Friend&>) override
        {
            return Friend{id, id + " Somebody", ""};
        }
        void markFriendsStringInvited(const std::string& ids) override
        {
            // The commas around both sides make whole ids match only: "f1" is contained in
            // "f12,f3", but ",f1," is not in ",f12,f3,".
            std::erase_if(others, [&](const Friend& each) {
                return ("," + ids + ",").find("," + each.id + ",") != std::string::npos;
            });
            // An open screen has built its list from the old friends and learns by this event that
            // some are gone.
            AppManager::getInstance().dispatchEventWith(Events::FACEBOOK_FRIENDS_UPDATED);
        }
        std::vector<Friend> playing, others;
    };
    struct Facebook : IFBInteraction {
        void sendRequest(const Request& request, Answer onReturn) override
        {
            sent.push_back(request.to);
            answer = onReturn;
        }
        void say(bool success)
        {
            // The callback is taken out before it is called, because it may send the next request
            // at once and so store a new one here; clearing afterwards would lose that. A failure
            // is told by an empty value.
            std::exchange(answer, {})(success ? Value(Value::Record{{"request", "1"}, {"to", "all"}}) : Value());
        }
        std::vector<std::string> sent;
        Answer answer;
    };
    struct Server : GameServer {
        // Nothing clears these callbacks after use, so a test may give the same question a second
        // answer.
        void getLeaderboard(const std::string& id, Answer onReturn) override
        {
            asked.push_back(id);
            loaded = onReturn;
        }
        void postToLeaderboard(const Value& row, Answer onReturn) override
        {
            // Board and score in one text, such as "ID_LEVEL_1 1000", so that a whole list of
            // posts can be compared.
            posts.push_back(row["leaderboard"].text() + " " + row["score"].text());
            posted = onReturn;
        }
        std::vector<std::string> asked, posts;
        Answer loaded, posted;
    };

    void SetUp() override
    {
        // Read before the start, so that the game comes up as a phone.
        ASSERT_EQ(switches.read("--as", "android"), "");
        start();
        FacebookUsers::use(friends = create<Friends>());
        IFBInteraction::use(facebook = create<Facebook>());
        GameServer::use(backend = create<Server>());
        friends->setLoggedIn();
        // The same uid as in the rows that the tests send, by which the scores know the player's
        // own.
        profile().mUid = "me";
        load(InviteRewardsConfigManager::getInstance(), Ids::DATA_INVITE_REWARDS_JSON_ID, "invite_rewards.json");
        load(FBLikeConfigManager::getInstance(), Ids::DATA_FB_LIKE_ITEMS_JSON_ID, "fb_like_items.json");
    }
    static void load(KSConfigManager& manager, int id, const std::string& name)
    {
        // A file that can't be read leaves an empty value instead of ending the run. The data must
        // be in the AssetManager before the manager is told to read it.
        AssetManager::addData(id, readJson(readFile(TABLES + name).value_or("")).value_or(Value()));
        manager.initFromJsonFile();
    }
    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    static LeaderboardController& scores() { return LeaderboardController::getInstance(); }

    static Value rows(const std::vector<std::pair<std::string, int>>& players)
    {
        Value::List list;
        // The userData can't be parsed as JSON, so each test with rows also shows that a bad one
        // doesn't cost its score.
        for (const auto& [uid, score] : players)
            list.push_back(Value::Record{{"uid", uid}, {"score", score}, {"userData", "no document"}});
        return list;
    }
    static std::string shown()
    {
        std::string all;
        for (const Value& each : *scores().getLeaderboardEntries().list()) {
            const auto entry = each.object<LeaderboardEntry>();
            // Gives the whole board as one text, place first: "1 a 900; 2 me 700; ".
            all += std::to_string(entry->getPosition()) + " " + entry->getUid() + " "
                + std::to_string(entry->getScore()) + "; ";
        }
        return all;
    }

    static std::vector<FacebookUsers::Friend> crowd(int size)
    {
        std::vector<FacebookUsers::Friend> all;
        for (int i = 0; i < size; ++i)
            all.push_back({"f" + std::to_string(i), "Friend " + std::to_string(i), ""});
        return all;
    }
    static void receive(const std::vector<std::string>& types)
    {
        Value::Record requests;
        for (const std::string& type : types) {
            // The number of requests so far makes each sender's id, so from0 belongs to the first
            // type in the list and from3 to the fourth. The same id also names the request.
            const std::string from = "from" + std::to_string(requests.size());
            const Value payload = Value::Record{{"UID", from}, {"FBID", from}, {"TYPE", type}};
            // The payload is JSON text inside the record, so the controller has to parse it as it
            // would a real request.
            requests.emplace_back(from, Value::Record{{"id", from}, {"data", writeJson(payload)}});
        }
        MessagesController::getInstance().onMessageItemsLoaded(Value(requests));
    }
    static std::string listed()
    {
        std::string types;
        for (const Ref<MessageItem>& each : MessagesController::getInstance().getListedItems())
            types += each->getType() + "; ";
        return types;
    }

    Ref<Friends> friends;
    Ref<Facebook> facebook;
    Ref<Server> backend;
};

} // namespace

// Scores

TEST_F(FriendsScreensTest, ScoresAreThoseOfFriendsAndAlwaysCome)
{
    scores().setupLeaderboard("ID_LEVEL_3");
    EXPECT_FALSE(scores().isLoaded());
    backend->loaded(rows({{"a", 900}, {"stranger", 800}, {"me", 700}}));
    EXPECT_TRUE(scores().isLoaded());
    // The stranger had the second place in the answer. He is left out before places are given, so
    // the player is 2 and not 3.
    EXPECT_EQ(shown(), "1 a 900; 2 me 700; ");
    scores().setupLeaderboard("ID_LEVEL_3"); // is there
    EXPECT_EQ(backend->asked.size(), 1u);

    // An older answer, an error, none at all.
    const GameServer::Answer old = backend->loaded;
    scores().setupLeaderboard("ID_LEVEL_4");
    // This answer belongs to level 3 and comes while level 4 is being waited for; it must neither
    // fill that board nor count as its answer.
    old(rows({{"a", 900}}));
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(scores().isLoaded());
    // An error counts as loaded, with nothing in it, so that whoever waits for the scores can go
    // on.
    backend->loaded(Value::Record{{"error_message", "no"}});
    EXPECT_TRUE(scores().isLoaded());
    scores().setupLeaderboard("ID_LEVEL_5");
    // About eleven seconds in frames of 17 milliseconds, 647 of them. After that the board counts
    // as loaded without an answer, yet the late one is still shown, since the board is the same.
    pass(11'000 / 17);
    EXPECT_TRUE(scores().isLoaded());
    backend->loaded(rows({{"a", 1}}));
    EXPECT_EQ(shown(), "1 a 1; ");
}

TEST_F(FriendsScreensTest, ABestScoreThatTheServerLacksIsPostedOnce)
{
    // The device knows 1000 while the server's row for the player says 900, and this difference
    // causes the post.
    profile().change([](GameSave& save) { save.mLevelsSaveData["ID_LEVEL_1"].mHighScore = 1000; });
    scores().setupLeaderboard("ID_LEVEL_1");
    backend->loaded(rows({{"a", 950}, {"me", 900}}));
    EXPECT_EQ(backend->posts, std::vector<std::string>{"ID_LEVEL_1 1000"});
    EXPECT_TRUE(scores().isLoaded());
    // The reply still says 900, the same state that led to the first post. Posting again here
    // could go on without end.
    backend->posted(rows({{"a", 950}, {"me", 900}})); // the server keeps its own
    EXPECT_EQ(backend->posts.size(), 1u);
    // A second answer to the same post, now with the new score; the places follow from it, and the
    // player passes the other.
    backend->posted(rows({{"me", 1000}, {"a", 950}}));
    EXPECT_EQ(shown(), "1 me 1000; 2 a 950; ");
}

// Choosing friends

TEST_F(FriendsScreensTest, LivesGoToThoseWhoAreTicked)
{
    friends->playing = {{"1", "Anna Lee", ""}, {"2", "ÅNN Smith", ""}, {"3", "Bob", ""}};
    open(ScreenData::ID_SEND_LIVES);
    auto& picker = dynamic_cast<SendLivesScreen&>(*stack().getCurrentScreen());
    EXPECT_EQ(picker.getNumSelected(), 3);
    // Friends come in pairs, two to a row. The search finds 1 and 2, whatever the case or the ring
    // on the letter, and they fill one pair; the empty search finds all three, which take two.
    EXPECT_EQ(picker.getFriendItemPairs("AN").size(), 1u);
    EXPECT_EQ(picker.getFriendItemPairs("").size(), 2u);

    // All three are ticked when the screen opens, so the button unticks them here. Further down,
    // where none is ticked, it does the opposite.
    press(SendLivesScreen::BTN_ID_SEND_LIVES_SELECT_ALL);
    EXPECT_EQ(picker.getNumSelected(), 0);
    EXPECT_FALSE(picker.isButtonActive(std::string(SendLivesScreen::BTN_ID_SEND_LIVES_SEND)));
    picker.getFriendItemPairs("ann"); // all are ticked that the search finds
    press(SendLivesScreen::BTN_ID_SEND_LIVES_SELECT_ALL);
    press(SendLivesScreen::BTN_ID_SEND_LIVES_SEND);
    EXPECT_EQ(facebook->sent, std::vector<std::string>{"1,2"});
    // The pop-up covers the picker when the failure arrives. The message about it has to wait and
    // appear once the pop-up is closed.
    openError();
    facebook->say(false);
    press(PopupDefinition::BTN_ID_POPUP_YES);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SEND_LIVES_FAIL);
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    // A failure keeps the ticks, so the player can send again without choosing anew.
    EXPECT_EQ(picker.getNumSelected(), 2);
    press(SendLivesScreen::BTN_ID_SEND_LIVES_SEND);
    open(ScreenData::ID_FB_REQUEST_FAIL); // of another one
    openError();
    // The success arrives while two screens lie over the picker. It has to close the picker
    // underneath and leave the other request's message alone: that one is still on top at first,
    // and when it goes, no picker is below.
    facebook->say(true);
    press(PopupDefinition::BTN_ID_POPUP_YES);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_FB_REQUEST_FAIL);
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    EXPECT_NE(top(), ScreenData::ID_SEND_LIVES);
}

TEST_F(FriendsScreensTest, InvitationsPayEachRewardOnce)
{
    friends->others = crowd(70);
    const int food = profile().getFoodUnits(), gold = profile().getGold();
    open(ScreenData::ID_INVITE);
    auto& picker = dynamic_cast<InviteScreen&>(*stack().getCurrentScreen());
    const auto invite = [&](int number) {
        const auto all = picker.getFriendItems();
        for (int i = 0; i < number; ++i)
            all[static_cast<std::size_t>(i)]->setSelected(true);
        // The items were ticked without the view's knowledge, so the buttons are brought up to
        // date before one is pressed.
        dialog().refreshButtons();
        press(InviteScreen::BTN_ID_INVITE_SEND);
    };
    invite(12);
    facebook->say(false);
    pass(60);
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    // A failed request counts nobody and pays nothing. The twelve stay ticked, as the next press
    // sends to them without choosing again.
    EXPECT_EQ(profile().getNumInvitesSent(), 0);
    press(InviteScreen::BTN_ID_INVITE_SEND);
    facebook->say(true);
    EXPECT_EQ(profile().getNumInvitesSent(), 12);
    // Twelve invitations pay 250 food and make invite_2 the active reward. Of 70 friends 58 are
    // left to be invited.
    EXPECT_EQ(profile().getFoodUnits(), food + 250);
    EXPECT_EQ(InviteRewardsConfigManager::getInstance().getRewardState("invite_2"),
              ProfileMossbud::INVITE_REWARD_ACTIVE);
    EXPECT_EQ(picker.getFriendItems().size(), 58u);

    // One request takes fifty, and Facebook's answer comes when the dialog is closed and open again.
    press(InviteScreen::BTN_ID_INVITE_SELECT_ALL);
    press(InviteScreen::BTN_ID_INVITE_SEND);
    press(InviteScreen::BTN_ID_INVITE_CLOSE);
    open(ScreenData::ID_INVITE);
    facebook->say(true);
    // 58 were ticked and 50 went out: 12 + 50 = 62, and 8 friends are left. The food already paid
    // doesn't come again, only what the higher number brings.
    EXPECT_EQ(profile().getNumInvitesSent(), 62);
    EXPECT_EQ(profile().getFoodUnits(), food + 250);
    EXPECT_EQ(profile().getGold(), gold + 10);
    EXPECT_EQ(PetController::getInstance().getSelectedPetFamilyId(), "ID_PET_FAMILY_7");
    // The screen is fetched anew, because picker refers to the one that was closed.
    EXPECT_EQ(dynamic_cast<InviteScreen&>(*stack().getCurrentScreen()).getFriendItems().size(), 8u);
}

TEST_F(FriendsScreensTest, TheListAndItsSearchStayAsTheyAreWhenThereIsNews)
{
    friends->others = crowd(70);
    open(ScreenData::ID_INVITE);
    // Looked up at each call, since news builds a new view and a kept pointer would still show the
    // old list.
    const auto list = [] { return &static_cast<FriendSelectScreenView&>(dialog()).list(); };
    // Holding the old view also keeps its address from being used again, so that the comparison
    // below means something.
    const Ref<KSView> before = stack().getCurrentScreen()->mView;
    list()->scrollTo({0, 300});
    stack().tellNews();
    pass(60);
    ASSERT_NE(stack().getCurrentScreen()->mView, before);
    EXPECT_EQ(list()->scrollPosition().y, 300);

    const auto search = [] {
        return std::dynamic_pointer_cast<TextInput>(
            dialog().mButtons.at(std::string(FriendSelectScreenView::SEARCH_ID)));
    };
    // The typed text comes through the stage and goes to the field that has the focus, so the
    // focus is set before and taken away after.
    search()->setFocus(true);
    SceneManager::getInstance().getSceneStage()->dispatchEventWith(TextInput::TEXT_INPUT, false, "friend 1");
    search()->setFocus(false);
    // News comes while the search is in force. The text has to stay, and the button after it must
    // still tick only those whom the search finds.
    AppManager::getInstance().dispatchEventWith(Events::FRIENDS_LIST_LOADED);
    press(InviteScreen::BTN_ID_INVITE_SELECT_ALL);
    EXPECT_EQ(search()->text(), "friend 1");
    // Eleven of the 70 names contain "friend 1": number 1 and numbers 10 to 19. Two in a row make
    // five full rows and a half one, thus 6 items.
    EXPECT_EQ(list()->numItems(), 6); // two in a row
    EXPECT_EQ(dynamic_cast<InviteScreen&>(*stack().getCurrentScreen()).getNumSelected(), 11);
    press(InviteScreen::BTN_ID_INVITE_SEND);
    facebook->say(true);
    pass(60);
    // All who were found are invited and off the list, and with them the search ends.
    EXPECT_EQ(search()->text(), "");
}

// Else they would count again here.
TEST_F(FriendsScreensTest, WhatAnotherDeviceHasAcceptedOrInvitedIsListedNoMore)
{
    friends->others = crowd(3);
    receive({"GIFT_LIVES", "GIFT_GATE_UNLOCK"});
    open(ScreenData::ID_INVITE);
    // The other device's save is imitated by a copy of this one, changed in its requests and
    // invitations. It has to be a copy, or the changes would be in this device's own save before
    // it reads them.
    Value copy = storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all().copy();
    copy.set("launches", 99);
    // Takes away the last request, the one for the gate, so the gift of lives is what remains.
    copy["fbRequests"].record()->pop_back();
    copy.set("INVITED_FRIENDS_DATA_KEY", Value::Record{{"Friend 1", profile().now()}});
    profile().readPrivateServerData(copy);
    pass(60);
    EXPECT_EQ(listed(), "GIFT_LIVES; ");
    EXPECT_EQ(dynamic_cast<InviteScreen&>(*stack().getCurrentScreen()).getFriendItems().size(), 2u);
}

// The inbox

TEST_F(FriendsScreensTest, MessagesAreAcceptedAndAPleaEndsWithItsAnswer)
{
    LivesController& lives = LivesController::getInstance();
    // Two lives are taken first, so that there is room for the one that is given.
    lives.incLivesRemaining(-2);
    const int left = lives.getLivesRemaining();
    receive({"ASK_LIVES", "GIFT_LIVES", "ASK_GATE_UNLOCK", "GIFT_GATE_UNLOCK", "INVITE_FRIEND"});
    open(ScreenData::ID_MESSAGES);
    press(MessagesScreen::BTN_ID_MESSAGES_SELECT_ALL);
    // The ticks have to outlive the new reading, or Accept would find nothing chosen.
    AppManager::getInstance().dispatchEventWith(Events::FRIENDS_LIST_LOADED); // reads them anew
    press(MessagesScreen::BTN_ID_MESSAGES_ACCEPT);
    EXPECT_NE(top(), ScreenData::ID_MESSAGES);
    EXPECT_EQ(lives.getLivesRemaining(), left + 1);
    // from3 sent the fourth message, the gift for the gate. The plea for the gate, from2, adds no
    // key here.
    EXPECT_EQ(profile().getCurGateFriendReqFbids(), std::vector<std::string>{"from3"});
    EXPECT_EQ(listed(), "");

    EXPECT_EQ(facebook->sent, std::vector<std::string>{"from0"}); // the next one waits for its end
    // Two messages are pleas that need an answer of their own, from0 and from2, and they go out
    // one after the other. The failure starts the second and puts the first back on the list, so
    // that it can be accepted again.
    facebook->say(false);
    EXPECT_EQ(facebook->sent.size(), 2u);
    EXPECT_EQ(listed(), "ASK_LIVES; ");
    openError();
    // The second plea succeeds under the pop-up. The message that then appears is about the first
    // one, which stays in the inbox.
    facebook->say(true);
    press(PopupDefinition::BTN_ID_POPUP_YES);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_FB_REQUEST_FAIL);
    EXPECT_EQ(listed(), "ASK_LIVES; ");
}

TEST_F(FriendsScreensTest, ThreeKeysOpenTheGateBehindTheInbox)
{
    struct Store : StoreIAP {
        bool isSupported() const override { return true; }
    };
    // The special offer that comes with the map needs a store that works.
    StoreIAP::use(create<Store>());
    load(ShopConfigManager::getInstance(), Ids::DATA_STORE_JSON_ID, "store.json");
    LevelController& levels = LevelController::getInstance();
    const std::string gate = levels.getCurrentGateId();
    // Completes one level after another until the gate's conditions can be seen. The limit of 40
    // ends the loop if that never happens.
    for (int level = 1; level < 40 && !levels.gateObjectivesViewable(gate); ++level) {
        const auto end = create<EndGameData>();
        end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        end->mLevelId = ObjectivesConfig::levelId(level);
        end->mScore = 1; // no star
        levels.levelComplete(end->mLevelId, end);
    }
    open(ScreenData::ID_MAP);
    pass(120);
    // Three gifts are what the gate needs; the plea adds a request whose failure can be told at a
    // chosen moment.
    receive({"GIFT_GATE_UNLOCK", "GIFT_GATE_UNLOCK", "GIFT_GATE_UNLOCK", "ASK_LIVES"});
    open(ScreenData::ID_MESSAGES);
    press(MessagesScreen::BTN_ID_MESSAGES_SELECT_ALL);
    press(MessagesScreen::BTN_ID_MESSAGES_ACCEPT);
    // Waits for the moment when the screen on top is not built yet, at most 100 frames, so that
    // the failure falls into the loading of the map.
    for (int frame = 0; frame < 100 && stack().getCurrentScreen()->mIsBuilt; ++frame)
        pass(1);
    facebook->say(false); // while the map loads, with a special offer
    pass(600);
    // The gate has opened although the loading, the failure's message and the offer came together.
    EXPECT_EQ(profile().getCurrentGateIndex(), 1);
}

// Pages

TEST_F(FriendsScreensTest, APagePaysOnceAndTheLastOneClosesTheDialog)
{
    FBLikeConfigManager& pages = FBLikeConfigManager::getInstance();
    const int gold = profile().getGold();
    // Taken once, before any page is liked, since the sums at the end are counted from its size.
    const auto items = pages.getItemsToLike();
    ASSERT_FALSE(items.empty());
    open(ScreenData::ID_FB_LIKE);
    for (const Ref<FBLikeItemData>& each : items) {
        // The dialog must still be open before each press. Only after the last one, when no page
        // is left, does it close.
        ASSERT_EQ(top(), ScreenData::ID_FB_LIKE);
        ASSERT_TRUE(dialog().mButtons.contains(each->mButtonId));
        press(each->mButtonId);
    }
    EXPECT_NE(top(), ScreenData::ID_FB_LIKE);
    // Each page pays 3 gold and opens one address, so a page counted twice would show in either
    // number.
    EXPECT_EQ(profile().getGold(), gold + 3 * static_cast<int>(items.size()));
    EXPECT_EQ(device.opened.size(), items.size());
    EXPECT_TRUE(pages.haveLikedAllFBPages());

    open(ScreenData::ID_FB_LIKE); // as if another device had liked the last one meanwhile
    // The dialog is open with nothing left to like, and the news has to close it without a button.
    stack().tellNews();
    pass(120);
    EXPECT_NE(top(), ScreenData::ID_FB_LIKE);
}
