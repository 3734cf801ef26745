/*
 * Plays several people in turn against a server within the test, and kills the game at chosen
 * frames while requests are accepted, answered or sent. Each player has a folder on disk; a kill
 * copies it as it stands and goes on from the copy, so only what had reached the disk survives.
 * The tests then finish the interrupted work and check that lives, keys, food and gold were paid
 * exactly once. Waiting is done with playUntil(), because answers need real time, while the frames
 * before a kill are counted.
 */
#include "Game.h"

#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "platform/CurlHttpClient.h"
#include "screens/friends/InviteScreen.h"
#include "screens/friends/MessagesScreen.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// A killed game says no more.
struct Line : HttpClient {
    // Once cut, a new request is dropped: the call is 0 and answered is never run. Earlier
    // requests still belong to net, which goes on being updated.
    Call send(HttpRequest request, Answered answered) override
    {
        return isCut ? 0 : net.send(std::move(request), std::move(answered));
    }
    void cancel(Call call) override { net.cancel(call); }
    void update() override { net.update(); }
    CurlHttpClient net;
    bool isCut = false;
};

// Players with a phone each. A game can be killed at any moment: the next one finds what its disk had then.
class GiftsTest : public Game {
protected:
    // Both the server and the switches are handed over in start(), so they have to be set before
    // the first play().
    GiftsTest()
    {
        server = &line;
        switches.read("--as", "android");
        switches.read("--server", servers.address());
    }
    // The game has to end here, since it uses the line and a phone's storage, which are gone by
    // the time the base destructor calls end(). The storages close before their folder is removed.
    ~GiftsTest() override
    {
        end();
        mPhones.clear();
        fs::remove_all(mFolder);
    }

    // Goes on with this player's phone, in whose inbox all has come that waits for him.
    void play(const std::string& name)
    {
        // The running game still refers to the storage that may be replaced below, so it ends
        // first.
        end();
        mPlayer = name;
        Phone& phone = mPhones[name];
        phone.storage = std::make_unique<LocalStorage>(folder(phone.life));
        disk = phone.storage.get();
        start();
        // giveTables() supplies only the levels, so the invitation rewards are added by hand, and
        // the manager is initialised after its table is there.
        AssetManager::addData(Ids::DATA_INVITE_REWARDS_JSON_ID,
                              readJson(readFile(TABLES "invite_rewards.json").value_or("")).value_or(Value()));
        InviteRewardsConfigManager::getInstance().initFromJsonFile();
        playUntil([] { return stack().getCurrentScreen() != nullptr; });
        // The login is kept in the profile, so it is needed only while a phone has no token yet.
        if (ProfileMossbud::getInstance().mFBAccessToken.empty())
            ActionsManager::getInstance().handleAction(Actions::LOGIN_TO_FB, {}, true);
        const auto isInSave = [](const std::string& id) { return profile().getLocalFBRequestsData().has(id); };
        // An inbox counts as complete when friends and messages are loaded and every request the
        // server holds for this player is also in his save. Without this wait, a test could look
        // at an inbox that is still filling.
        const auto hasAll = [=, this] {
            return FacebookUsers::getInstance().areAllFriendsKnown() && MessagesController::getInstance().isLoaded()
                && std::ranges::all_of(facebook.waiting(me()), isInSave);
        };
        ASSERT_TRUE(playUntil(hasAll)) << name;
        show(ScreenData::ID_MAP); // which asks again
        ASSERT_TRUE(playUntil(hasAll)) << name;
    }
    void kill()
    {
        // The order matters: cut the line, copy the disk, and only then end the game. What the
        // game saves or sends while closing goes to the old folder or nowhere, so the next life
        // can't see it. For Ada's first kill, Ada0 is copied to Ada1.
        line.isCut = true;
        const fs::path now = folder(mPhones[mPlayer].life), next = folder(++mPhones[mPlayer].life);
        // The game may replace files during the copy. A failed attempt is removed whole and
        // repeated, since copying onto files already there would fail too.
        for (std::error_code replaced; fs::copy(now, next, fs::copy_options::recursive, replaced), replaced;)
            fs::remove_all(next); // a file that was there a moment ago
        end();
        line.isCut = false;
        play(mPlayer);
    }
    // The condition is false on its first call and true on the second, so each round plays one
    // frame of 5 ms and sleeps once. With 0 frames nothing happens at all. Game::start() keeps
    // using the base's version, as neither is virtual.
    void pass(int frames) // with time for answers
    {
        while (frames-- > 0)
            playUntil([n = 0]() mutable { return n++ > 0; });
    }

    static std::string me() { return IFBInteraction::getInstance().id(); }
    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    static int lives() { return LivesController::getInstance().getLivesRemaining(); }
    static std::string inbox()
    {
        std::string types;
        for (const Ref<MessageItem>& each : MessagesController::getInstance().getListedItems())
            types += each->getType() + "; ";
        return types;
    }
    void show(std::string_view screen)
    {
        ActionsManager::getInstance().handleAction(screen);
        // The wanted screen may lie anywhere in the stack, but the top one must have finished its
        // transition before buttons are pressed.
        const auto isThere = [&] { // the map may open another one by itself
            return std::ranges::any_of(stack().screens(),
                                       [&](const Ref<KSScreen>& each) { return each->mDefinition->mId == screen; })
                && !stack().getCurrentScreen()->isTransitioning();
        };
        for (int frames = 0; frames < 1000 && !isThere(); ++frames)
            Game::pass(1);
        ASSERT_TRUE(isThere()) << screen;
    }
    // Triggers the buttons directly instead of using press(), which would play 60 frames after
    // each and make a kill after 0 or 2 frames impossible.
    void acceptAll()
    {
        show(ScreenData::ID_MESSAGES);
        for (const auto button : {MessagesScreen::BTN_ID_MESSAGES_SELECT_ALL, MessagesScreen::BTN_ID_MESSAGES_ACCEPT})
            dialog().mButtons.at(std::string(button))->dispatchEventWith(PushButton::TRIGGERED);
    }

    void invite(std::size_t number)
    {
        show(ScreenData::ID_INVITE);
        const auto friends = dynamic_cast<InviteScreen&>(*stack().getCurrentScreen()).getFriendItems();
        ASSERT_GE(friends.size(), number);
        for (std::size_t i = 0; i < number; ++i)
            friends[i]->setSelected(true);
        dialog().mButtons.at(std::string(InviteScreen::BTN_ID_INVITE_SEND))->dispatchEventWith(PushButton::TRIGGERED);
    }
    // Wins levels without a star, until only a gate is left.
    static void reachGate()
    {
        LevelController& levels = LevelController::getInstance();
        // Each win is at the highest level reached, so the loop relies on levelComplete() moving
        // that level on.
        while (!levels.gateObjectivesViewable(levels.getCurrentGateId())) {
            const auto end = create<EndGameData>();
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mLevelId = profile().getHighestLevelId();
            end->mScore = 1;
            levels.levelComplete(end->mLevelId, end);
        }
    }

    // The services and Facebook are built on the servers, so these come first and are destroyed
    // last.
    StandInServer servers;
    GameServices services{servers};
    FacebookServer facebook{servers, 12, 60};
    Line line;

private:
    struct Phone {
        std::unique_ptr<LocalStorage> storage;
        // Numbers the folder in use; each kill raises it by one.
        int life = 0;
    };
    // Depends on mPlayer, so that must be set before a folder is asked for.
    fs::path folder(int life) const { return mFolder / (mPlayer + std::to_string(life)); }

    // The process id keeps test runs at the same time out of each other's folders.
    const fs::path mFolder = fs::temp_directory_path() / ("gifts." + std::to_string(getpid()));
    std::map<std::string, Phone> mPhones;
    std::string mPlayer;
};

} // namespace

TEST_F(GiftsTest, ALifeThatIsAskedForArrivesOnceWhoeverDies)
{
    for (const int frames : {0, 2, 30}) {
        SCOPED_TRACE("killed after " + std::to_string(frames));
        play("Ada");
        // Brings the count to exactly 3 whatever the last round left: with 4 lives, it adds -1.
        LivesController::getInstance().incLivesRemaining(3 - lives());
        LivesController::getInstance().setLivesTimestamp(profile().now());
        ActionsManager::getInstance().handleAction(Actions::ASK_FOR_LIVES_FB_POPUP);
        // Starting Ben's game ends Ada's, so her plea must have reached the server first.
        playUntil([this] { return !facebook.waiting(FacebookServer::idOf(1)).empty(); });

        play("Ben");
        ASSERT_EQ(inbox(), "ASK_LIVES; ");
        acceptAll();
        pass(frames);
        kill();
        // Depending on the moment of the kill, the message is either dealt with or still there;
        // only in the second case is it accepted again.
        if (!inbox().empty())
            acceptAll();
        EXPECT_TRUE(playUntil([] { return MessagesController::getInstance().getMessageItems().empty(); }));

        play("Ada");
        // One gift exactly: had Ben's reply gone out twice, two would be listed here.
        ASSERT_EQ(inbox(), "GIFT_LIVES; ");
        acceptAll();
        pass(frames);
        kill();
        if (!inbox().empty())
            acceptAll();
        pass(5);
        EXPECT_EQ(lives(), 4);
        EXPECT_EQ(inbox(), "");
    }
}

TEST_F(GiftsTest, MessagesOfAllKindsAreAcceptedOnceAlthoughAReplyFails)
{
    play("Ada");
    const std::string friendId = FacebookServer::idOf(1), all = "ASK_GATE_UNLOCK; ASK_LIVES; GIFT_GATE_UNLOCK; ";
    for (const int frames : {0, 2, 60}) {
        SCOPED_TRACE("killed after " + std::to_string(frames));
        LivesController::getInstance().incLivesRemaining(3 - lives());
        LivesController::getInstance().setLivesTimestamp(profile().now());
        profile().clearCurGateFriendReqFbids();
        for (const auto type : MessageRequest::REQUEST_TYPES)
            facebook.ask(friendId, me(), std::string(type));
        play("Ada");
        ASSERT_EQ(MessagesController::getInstance().getListedItems().size(), 5u);
        servers.spoil("status 500", "/native/request");
        acceptAll();
        pass(frames);
        kill();
        servers.mend();
        // What isn't in the inbox has had its effect, and only that.
        const std::string left = inbox();
        // The gift and its message must change together. Starting from 3 lives, a gift still
        // listed means 3, and one that has gone means 4; the key for the gate follows the same
        // rule with 0 and 1.
        EXPECT_EQ(lives(), left.find("GIFT_LIVES") == left.npos ? 4 : 3);
        EXPECT_EQ(profile().getCurGateFriendReqFbids().size(), left.find("GIFT_GATE") == left.npos ? 1u : 0u);
        EXPECT_NE(left.find("ASK_"), left.npos); // one reply was refused
        acceptAll();
        EXPECT_TRUE(playUntil([] { return MessagesController::getInstance().getMessageItems().empty(); }));
        EXPECT_EQ(lives(), 4);
        EXPECT_EQ(profile().getCurGateFriendReqFbids(), std::vector{friendId});
        pass(5);
    }
}

TEST_F(GiftsTest, AFriendGetsAGiftAndTheReplyToHisPlea)
{
    play("Ada");
    const std::string friendId = FacebookServer::idOf(1);
    facebook.ask(friendId, me(), "ASK_LIVES");
    play("Ada");
    acceptAll();
    // Follows the acceptance without a frame between, so the reply and this gift are both on their
    // way to the same friend. Neither may swallow the other, hence the two waiting requests below.
    ActionsManager::getInstance().handleAction(
        Actions::GIFT_LIVES,
        create<MessageRequest>(profile().getServerUid(), me(), "", friendId, MessageRequest::TYPE_GIFT_LIVES));
    EXPECT_TRUE(playUntil([] { return MessagesController::getInstance().getMessageItems().empty(); }));
    EXPECT_TRUE(playUntil([&] { return facebook.waiting(friendId).size() == 2; }));
}

TEST_F(GiftsTest, InvitationsPayAllOrNothingWhenTheGameDies)
{
    for (const int frames : {0, 1, 3, 30}) {
        SCOPED_TRACE("killed after " + std::to_string(frames));
        // A new player each round, so that no invitations have been counted yet.
        play("Player " + std::to_string(frames));
        const int food = profile().getFoodUnits(), gold = profile().getGold();
        invite(12);
        pass(frames);
        kill();
        const int sent = profile().getNumInvitesSent();
        EXPECT_TRUE(sent == 0 || sent == 12) << sent;
        EXPECT_EQ(profile().getFoodUnits(), food + (sent ? 250 : 0));
        invite(48);
        EXPECT_TRUE(playUntil([&] { return profile().getNumInvitesSent() == sent + 48; }));
        pass(1);
        // kill() copies only what is on disk, so the finished invitations are written out first.
        ASSERT_TRUE(disk->flush());
        kill();
        // The same total is due on both paths. If the first 12 counted, their 250 food isn't paid
        // again; if they were lost, the 48 earn it now.
        EXPECT_EQ(profile().getFoodUnits(), food + 250);
        EXPECT_EQ(profile().getGold(), gold + 10);
        // The pet takes all 60 invitations: 12 + 48 reach that, 0 + 48 don't.
        EXPECT_EQ(PetController::getInstance().getSelectedPetFamilyId() == "ID_PET_FAMILY_7", sent > 0);
    }
}

TEST_F(GiftsTest, KeysFromThreeFriendsOpenEachGateOnceWheneverTheGameDies)
{
    play("Ada");
    int opened = 0;
    const auto isOpen = [&] { return profile().getCurrentGateIndex() > opened; };
    for (int frames : {1, 100, 9999}) {
        SCOPED_TRACE("killed after " + std::to_string(frames) + ", or when the gate has opened");
        reachGate();
        for (int i = 1; i <= 3; ++i)
            facebook.ask(FacebookServer::idOf(i), me(), "GIFT_GATE_UNLOCK");
        play("Ada");
        ASSERT_EQ(inbox(), "GIFT_GATE_UNLOCK; GIFT_GATE_UNLOCK; GIFT_GATE_UNLOCK; ");
        acceptAll();
        // Counts frames down until the kill, unless the gate opens earlier. 9999 is beyond the
        // 5000 frames playUntil() allows, so that round waits for the gate itself.
        playUntil([&] { return isOpen() || frames-- <= 0; });
        kill();
        if (!inbox().empty())
            acceptAll();
        EXPECT_TRUE(playUntil(isOpen));
        // Exactly one gate more per round; a gate opened twice would put the index ahead of the
        // count.
        EXPECT_EQ(profile().getCurrentGateIndex(), ++opened);
        EXPECT_TRUE(profile().getCurGateFriendReqFbids().empty());
    }
}
