/*
 * Plays purchases through the whole game against a scripted store, a server that judges them and a
 * real folder on disk, to show that what is paid is delivered exactly once. A test calls begin()
 * first, which starts a fresh game with a platform and a list of outcomes; before that there is no
 * window and no storage. It then buys with press(), lets time go by with pass() and reads the
 * callback's answer from mAnswer. With kill() the game dies and another starts from a copy of its
 * disk, which holds the player's save as well as the store's own queue. Deliveries are measured by
 * the gold gained since begin() and compared with what that queue still has open.
 */
#include "Game.h"

#include "app/Mossbud.h"
#include "base/Json.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/GameServer.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Events.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/KSScreenView.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/EcommerceService.h"
#include "metagame/shop/ScriptedStore.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "platform/KeyCodeUtils.h"
#include "platform/SilentDevice.h"
#include "platform/SilentSoundDevice.h"
#include "screens/components/LoadingAnim.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Asked whether a purchase is genuine, it answers after some frames, or never.
class Verifier : public HttpClient {
public:
    // Confirms and Refuses answer with a document, Fails with an answer left as it was
    // constructed, and Hangs drops the question. Hanging is decided when the question is sent, the
    // rest when it is answered, so a change of mood also affects purchases under way.
    enum Mood { Confirms, Refuses, Fails, Hangs } mood = Confirms;
    int asked = 0;

    // A purchase is known by the order id in its body and waits 20 frames; other requests get an
    // answer without content after one. The delay leaves room for a test to kill the game between
    // payment and confirmation.
    Call send(HttpRequest request, Answered answered) override
    {
        const bool isPurchase = request.body.find("orderTransactionId") != std::string::npos;
        asked += isPurchase;
        if (!isPurchase || mood != Hangs)
            mWaiting.push_back({isPurchase ? 20 : 1, isPurchase, std::move(answered)});
        return 1;
    }
    // A cancelled question is still answered when its frames are over.
    void cancel(Call) override {}
    void update() override
    {
        // Those that are due leave the list before any is answered, because an answer may lead the
        // game to send() again, and growing mWaiting in the middle of a walk over it would
        // invalidate the iterators.
        std::vector<Question> due;
        std::erase_if(mWaiting,
                      [&](Question& each) { return --each.frames <= 0 ? (due.push_back(each), true) : false; });
        for (const Question& each : due) {
            HttpAnswer answer;
            if (each.isPurchase && mood != Fails) {
                answer.result = HttpResult::Complete;
                answer.body =
                    mood == Confirms ? R"({"version": 1, "data": {"valid": true}})" : R"({"data": {"valid": false}})";
                answer.readDocument();
            }
            each.answered(answer);
        }
    }
    // The verifier outlives the games. Without this, callbacks of a finished game would be called
    // while the next one runs.
    void forget() { mWaiting.clear(); }

private:
    struct Question {
        int frames;
        bool isPurchase;
        Answered answered;
    };
    std::vector<Question> mWaiting;
};

// A player with a disk. The game can be killed at any moment: the next one finds what the disk had then.
class Purchases : public testing::Test {
protected:
    static constexpr int GOLD = 10; // what gold1 gives

    ~Purchases() override
    {
        // The game and its storage go before the folder does, so that nothing is written into it
        // afterwards.
        end();
        ScriptedStore::OUTCOMES.clear();
        fs::remove_all(mFolder);
    }

    // The outcomes are separated by commas and used up one purchase after the other. Removing the
    // folder makes the player new although mLife isn't reset, and the gold is noted only once the
    // game has started.
    void begin(const std::string& platform, const std::string& outcomes)
    {
        end();
        fs::remove_all(mFolder);
        server.mood = Verifier::Confirms;
        mSwitches = {};
        mSwitches.platform = platform;
        // The switches are kept for the games that kill() starts, so each of them gets the same
        // outcomes again from the first.
        mSwitches.settings = {{"SCRIPTED_STORE.OUTCOMES", outcomes}};
        startGame();
        mGoldBefore = gold();
    }
    // The copy is taken while the game still runs. Were end() called first, whatever the game
    // writes on its way out would be in the copy, and the death would look like an orderly exit.
    void kill()
    {
        const fs::path disk = mFolder / std::to_string(mLife), next = mFolder / std::to_string(mLife + 1);
        // The copy needs a source, even if the game has written nothing yet.
        fs::create_directories(disk);
        // The game's files may change during the copy. An attempt that fails is thrown away and
        // made again, so the next life never starts from half a copy.
        for (std::error_code replaced; fs::copy(disk, next, fs::copy_options::recursive, replaced), replaced;)
            fs::remove_all(next); // a file that was there a moment ago
        end();
        // startGame() takes its folder from mLife, so the number has to change before it.
        ++mLife;
        startGame();
    }
    // A frame lasts 17 milliseconds, which makes about 60 a second: pass(150) is 2.55 seconds.
    void pass(int frames)
    {
        while (frames-- > 0) {
            mClock.advance(17);
            mWindow->step();
        }
    }
    // Sets the device's time ahead in one leap and then gives the game 100 frames to notice. Three
    // minutes cost 100 frames in place of some 10,600.
    void passMinutes(int minutes)
    {
        mClock.setDeviceTime(mClock.deviceTime() + minutes * 60'000);
        pass(100);
    }
    // Asks for gold1 by the action itself, without a shop screen. mAnswer is emptied first, so an
    // empty one means that nobody has answered yet.
    void press()
    {
        mAnswer.clear();
        const Value::Function hear(
            [this](const Value& result) { mAnswer = result["success"].truth() ? "success" : result["error"].text(); });
        ActionsManager::getInstance().handleAction(Actions::IN_APP_PURCHASE,
                                                   Value::Record{{"itemId", "gold1"}, {"callback", hear}});
    }

    // An error's pop-up is open meanwhile: nobody hears actions.
    void failMeanwhile(int frames, std::string_view wayOut = PopupDefinition::BTN_ID_POPUP_YES)
    {
        // BTN_ID_POPUP_YES returns to the screen beneath, while BTN_ID_POPUP_NO reloads the game
        // and ends at the title screen.
        ErrorHandler::getInstance().handleError({std::nullopt, "", ScreenData::ID_ERROR_POPUP_SERVER});
        pass(frames);
        AppStateManager::getInstance().getCurrentScreen()->handleViewInput(std::string(wayOut));
    }

    // How many are in the store's queue, and how many there ever were.
    std::size_t numOpen() { return store().get("QUEUE").list()->size(); }
    int numPaid() { return store().get("ORDERS").integer(); }
    bool remembersNothing() { return mStorage->open("asked_purchases").isEmpty(); } // of what he has asked for
    // Counts in units of the usual price's gold: a sale that gives 30 is 3 deliveries.
    int numDelivered() const { return (gold() - mGoldBefore) / GOLD; }
    static int gold() { return ProfileMossbud::getInstance().getGold(); }
    // Until the store has nothing left that can be delivered.
    void rest()
    {
        passMinutes(3);
        // Some purchases can only be settled at a start, hence the kills. Three are the limit,
        // since an "unknown" one stays in the queue for good.
        for (int i = 0; i < 3 && numOpen() > 0; ++i)
            kill();
    }
    // Lets only the writing of a new save fail; the save that is there already can still be read.
    void fillDisk(bool isFull) { block(".json.new", isFull); }
    void lockSave(bool isLocked) // from the next start on
    {
        block(".json", isLocked);
        block(".json.old", isLocked);
    }

    Verifier server;
    std::string mAnswer;

private:
    // Puts a folder where the game wants a file. It isn't empty, so neither a plain remove() nor a
    // rename over it succeeds. Whatever had the name is removed first: unblocking leaves the name
    // free, and blocking also takes away a file saved there. The block lies in the present life's
    // folder, and kill() copies it into the next.
    void block(const char* ending, bool isBlocked) const
    {
        fs::path file = mFolder / std::to_string(mLife) / ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME;
        // Adds the ending to the file's name, where / would have made it a folder's entry.
        file += ending;
        fs::remove_all(file);
        if (isBlocked)
            fs::create_directories(file / "something");
    }
    LocalStore& store() { return mStorage->open("scripted_store"); }
    // Everything that lasts longer than a game, such as the clock, the server and the switches, is
    // handed over again; the storage and the window are new each time.
    void startGame()
    {
        mStorage = std::make_unique<LocalStorage>(mFolder / std::to_string(mLife));
        mWindow = Window::open({.kind = Window::Options::Kind::Silent, .clock = &mClock});
        mGame = create<Mossbud>(
            Mossbud::Machine{mWindow, mDevice, *mStorage, server, mWorker, mSound, {}, {}, mSwitches, {}});
        giveTables(*mGame);
        pass(30);
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        ShopConfigManager& shop = ShopConfigManager::getInstance();
        shop.initFromJsonFile();
        // No server delivers the shop's items here, so they are declared loaded by hand. The flags
        // come before the event, so whoever hears it finds them set.
        shop.setLoaded(true, true, false);
        shop.dispatchEventWith(Events::SHOP_ITEMS_LOADED_FROM_SERVER);
        pass(150); // the store tells what is open
    }
    // May be called with no game running, as the first begin() does. The storage goes last,
    // because the game was made with a reference to it and may use it while it is disposed.
    void end()
    {
        if (mGame)
            mGame->dispose();
        mGame = nullptr;
        server.forget();
        mStorage = nullptr;
    }

    // The process id keeps tests that run side by side out of each other's folders.
    const fs::path mFolder = fs::temp_directory_path() / ("purchases." + std::to_string(getpid()));
    // Names the folder of the present life within mFolder; it only grows, with each kill().
    int mLife = 0;
    int mGoldBefore = 0;
    // Must be declared before mSound, which is constructed with it.
    ManualClock mClock;
    SilentDevice mDevice;
    Worker mWorker;
    SilentSoundDevice mSound{mClock};
    Switches mSwitches;
    std::unique_ptr<LocalStorage> mStorage;
    Ref<Window> mWindow;
    Ref<Mossbud> mGame;
};

constexpr const char* PLATFORMS[] = {"android", "ios"};

} // namespace

TEST_F(Purchases, EndAsTheStoreSays)
{
    // The answer is what the caller hears at the time, the rest is what holds after rest(). They
    // may differ: "late", "owned" and "malformed" report an error and still deliver once, and
    // "unknown" alone stays in the queue.
    const struct {
        const char *outcome, *answer;
        int delivered;
        std::size_t leftOpen;
    } cases[] = {
        {"paid", "success", 1, 0},
        {"twice", "success", 1, 0},
        {"no_order", "success", 1, 0},
        {"late", "time-out", 1, 0},
        {"owned", "it is owned already", 1, 0},
        {"malformed", "nobody can read the store's answer", 1, 0},
        {"unknown", "time-out", 0, 1},
        {"cancelled", "RESULT_USER_CANCELED", 0, 0},
        {"failed", "the card was refused", 0, 0},
        {"silent", "time-out", 0, 0},
    };
    for (const char* platform : PLATFORMS)
        for (const auto& each : cases) {
            SCOPED_TRACE(std::string(platform) + " " + each.outcome);
            begin(platform, each.outcome);
            press();
            EXPECT_TRUE(LoadingAnim::hasInstance());
            pass(150);
            // 61 * 1000 / 17 is 3588 frames, or 60.996 seconds: just over the minute after which
            // the game gives up on a silent store.
            if (mAnswer.empty())
                pass(61 * 1000 / 17);
            EXPECT_EQ(mAnswer, each.answer);
            EXPECT_FALSE(LoadingAnim::hasInstance());
            rest();
            EXPECT_EQ(numDelivered(), each.delivered);
            EXPECT_EQ(numOpen(), each.leftOpen);
        }
}

TEST_F(Purchases, LeadFromNoLivesAndNoGoldBackIntoTheGame)
{
    begin("android", "cancelled,failed,paid");
    // With 3 gold he can't pay for the refill, which costs 5, so its button leads him to where
    // gold is sold.
    ProfileMossbud::getInstance().setGold(3, false);
    ProfileMossbud::getInstance().setLivesRemaining(0);
    const auto top = [] { return AppStateManager::getInstance().getCurrentScreen(); };
    // The screen he came from, to which the last button must bring him back.
    const std::string first = top()->mDefinition->mId;
    // The three presses on gold1 meet the three outcomes in their order. Only the paid one changes
    // the gold, from 3 to 13.
    const struct {
        std::string_view button, leadsTo;
        int gold;
    } way[] = {
        {"BTN_ID_SHOP_LIVES_life_refill", ScreenData::ID_SHOP, 3}, // the other one
        {"BTN_ID_SHOP_GOLD_gold1", ScreenData::ID_SHOP_PURCHASE_CANCELLED, 3},
        {PopupDefinition::BTN_ID_POPUP_YES, ScreenData::ID_SHOP, 3},
        {"BTN_ID_SHOP_GOLD_gold1", ScreenData::ID_SHOP_PURCHASE_FAIL, 3},
        {PopupDefinition::BTN_ID_POPUP_YES, ScreenData::ID_SHOP, 3},
        {"BTN_ID_SHOP_GOLD_gold1", ScreenData::ID_SHOP_PURCHASE_SUCCESS, 13},
        {ShopPurchaseScreenDefinition::BTN_ID_SHOP_PURCHASE_CONTINUE, first, 13},
    };
    ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_LIVES);
    pass(60);
    for (const auto& step : way) {
        // Goes through the button that is really on the screen: at() throws if it is missing, and
        // so does the cast for a view of another kind.
        dynamic_cast<KSScreenView&>(*top()->mView)
            .mButtons.at(std::string(step.button))
            ->dispatchEventWith(PushButton::TRIGGERED);
        pass(150);
        EXPECT_EQ(top()->mDefinition->mId, step.leadsTo) << step.button;
        EXPECT_EQ(gold(), step.gold);
    }
    ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_LIVES);
    pass(60);
    dynamic_cast<KSScreenView&>(*top()->mView)
        .mButtons.at("BTN_ID_SHOP_LIVES_life_refill")
        ->dispatchEventWith(PushButton::TRIGGERED);
    // 13 less the 5 for the refill, taken at once, without a frame in between.
    EXPECT_EQ(gold(), 8);
    EXPECT_EQ(ProfileMossbud::getInstance().getLivesRemaining(), 5);
}

// Otherwise he would never learn of it, and a silent store would close the shop for good.
TEST_F(Purchases, HoldTheirScreenUntilTheStoreAnswers)
{
    begin("android", "silent,paid");
    const auto top = [] { return AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId; };
    ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_GOLD);
    pass(60);
    // This purchase of gold2 meets "silent". The second press, the news and the back key that
    // follow must neither close the shop nor take the loading animation away.
    AppStateManager::getInstance().getCurrentScreen()->handleViewInput("BTN_ID_SHOP_GOLD_gold2");
    press(); // with another finger
    AppStateManager::getInstance().tellNews();
    KeyboardEvent back(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
    AppManager::getInstance().getStage()->dispatchEvent(back);
    failMeanwhile(60);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    EXPECT_TRUE(LoadingAnim::hasInstance());
    // The time-out falls into the time when the error's pop-up covers the shop. The failure has to
    // be kept until the pop-up is gone, and is shown within the next 60 frames.
    failMeanwhile(61 * 1000 / 17);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP_PURCHASE_FAIL);
    press();
    pass(150);
    EXPECT_EQ(mAnswer, "success");
}

TEST_F(Purchases, ThatAReloadInterruptsAreLate)
{
    begin("android", "silent,paid");
    press();
    // The reload forgets who was waiting for the answer. The game mustn't stay suspended for the
    // purchase, or the next press would come to nothing.
    failMeanwhile(60, PopupDefinition::BTN_ID_POPUP_NO);
    pass(150);
    EXPECT_FALSE(AppManager::getInstance().isSuspendedForIAP());
    press();
    pass(150);
    EXPECT_EQ(mAnswer, "success");

    const auto top = [] { return AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId; };
    begin("ios", "silent");
    EcommerceService::getInstance().restorePurchases();
    failMeanwhile(60, PopupDefinition::BTN_ID_POPUP_NO);
    // The time-out of the restoring comes after the reload and must not open its pop-up over the
    // title screen.
    pass(61 * 1000 / 17);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);

    begin("android", "paid");
    ActionsManager::getInstance().handleAction(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_GOLD);
    pass(60);
    AppStateManager::getInstance().getCurrentScreen()->handleViewInput("BTN_ID_SHOP_GOLD_gold2");
    // The store pays while the game reloads, so the shop that would have shown it is gone. The
    // success waits until the player is on the map.
    failMeanwhile(150, PopupDefinition::BTN_ID_POPUP_NO);
    pass(150);
    ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
    pass(150);
    EXPECT_EQ(top(), ScreenData::ID_SHOP_PURCHASE_SUCCESS);
}

TEST_F(Purchases, RestoringThemEndsEvenWhenTheStoreIsSilent)
{
    // The silent store gets 3588 frames, just over a minute, and then counts as failed.
    const struct {
        const char* outcome;
        int frames;
        std::string_view popup;
    } cases[] = {{"paid", 100, ScreenData::ID_IAP_RESTORE_COMPLETED},
                 {"failed", 100, ScreenData::ID_IAP_RESTORE_FAILED},
                 {"silent", 61 * 1000 / 17, ScreenData::ID_IAP_RESTORE_FAILED}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.outcome);
        begin("ios", each.outcome);
        // Put up by hand, so that its absence at the end shows that restoring has taken it away.
        ActionsManager::getInstance().handleAction(Actions::ADD_LOADING_ANIM);
        EcommerceService::getInstance().restorePurchases();
        failMeanwhile(each.frames);
        pass(60);
        EXPECT_EQ(AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId, each.popup);
        EXPECT_FALSE(LoadingAnim::hasInstance());
    }
}

TEST_F(Purchases, TellThePlayerWhenTheyAreLate)
{
    begin("android", "late");
    press();
    // The caller has been told of a time-out by now; the delivery comes later, while the player is
    // in another screen.
    pass(61 * 1000 / 17);
    ActionsManager::getInstance().handleAction(ScreenData::ID_OPTIONS);
    pass(60);
    passMinutes(3);
    pass(100);
    EXPECT_EQ(numDelivered(), 1);
    const auto& screens = AppStateManager::getInstance().screens();
    // Asserted, as the next line reads the third screen.
    ASSERT_EQ(screens.size(), 3u);
    EXPECT_EQ(screens[2]->mDefinition->mId, ScreenData::ID_SHOP_PURCHASE_SUCCESS);
}

TEST_F(Purchases, AreDeliveredOnceWheneverTheGameDies)
{
    for (const char* platform : PLATFORMS)
        for (const char* outcome : {"paid", "twice"})
            for (int frames = 0; frames < 60; frames += 7) {
                SCOPED_TRACE(std::string(platform) + " " + outcome + " killed after " + std::to_string(frames));
                begin(platform, outcome);
                press();
                pass(frames);
                kill();
                rest();
                // Not compared with 1: a game that dies early may not have got as far as paying.
                EXPECT_EQ(numDelivered(), numPaid());
                EXPECT_EQ(numOpen(), 0u);
            }
}

TEST_F(Purchases, WaitForTheServerAndTheDisk)
{
    for (const Verifier::Mood mood : {Verifier::Fails, Verifier::Hangs, Verifier::Refuses}) {
        begin("android", "paid");
        // Set after begin(), which resets the mood to Confirms.
        server.mood = mood;
        press();
        pass(61 * 1000 / 17);
        EXPECT_NE(mAnswer, "success");
        EXPECT_EQ(numDelivered(), 0);
        EXPECT_EQ(numOpen(), 1u); // it is paid, and nothing is lost
        // Must come before kill(), because the new game already asks about its open purchases in
        // the frames of startGame().
        server.mood = Verifier::Confirms;
        kill();
        EXPECT_EQ(numDelivered(), 1);
        EXPECT_EQ(numOpen(), 0u);
    }
    begin("ios", "paid");
    // The gold is there in memory but not on disk, so the store must keep the purchase open. The
    // next life starts from the old save and gets it again, which makes one delivery and not two.
    fillDisk(true);
    press();
    pass(150);
    EXPECT_EQ(mAnswer, "success");
    EXPECT_EQ(numOpen(), 1u); // the disk doesn't know it yet
    fillDisk(false);
    kill();
    EXPECT_EQ(numDelivered(), 1);
    EXPECT_EQ(numOpen(), 0u);

    begin("android", "paid");
    lockSave(true);
    // The game is to find the save locked when it starts, so it has to be started anew.
    kill();
    press();
    pass(150);
    EXPECT_EQ(mAnswer, "success");
    EXPECT_EQ(numOpen(), 1u); // the save is only read
    lockSave(false);
    kill();
    EXPECT_EQ(numDelivered(), 1);
    EXPECT_EQ(numOpen(), 0u);
}

TEST_F(Purchases, BringWhatWasOnSaleWhenTheyWerePaid)
{
    for (const char* platform : PLATFORMS) {
        SCOPED_TRACE(platform);
        begin(platform, "late");
        // For the moment gold1 gives 30 instead of 10. Only the item in memory is changed, not the
        // table.
        const Value sale = Value::Record{{"type", "gold"}, {"amount", 3 * GOLD}, {"price", 1}};
        ShopConfigManager::getInstance().getShopItemById("gold1")->read(sale);
        press();
        pass(10);
        kill(); // the next table has the usual price
        rest();
        // 30 gold, by the sale that held at the press. The next purchase brings the usual 10,
        // which makes 4 units in all.
        EXPECT_EQ(numDelivered(), 3);
        press();
        pass(10);
        rest();
        EXPECT_EQ(numDelivered(), 4);
    }
}

// His parents think about it, and he presses again.
TEST_F(Purchases, BringWhatWasOnSaleAlsoWhenTheNextOneFails)
{
    // Listens to what is reported about a sale. It returns false, so the action isn't taken as
    // handled and still reaches the others.
    struct Analytics : IActionHandler {
        bool handleAction(std::string_view action, const Value& data) override
        {
            if (action == Actions::SWRVE_BUY_GOLD_ITEM_SUCCESS)
                amount = data.object<ShopItemData>()->mAmount;
            return false;
        }
        int amount = 0;
    };
    const auto offer = [](int amount) {
        const Value entry = Value::Record{{"type", "gold"}, {"amount", amount}, {"price", 1}};
        ShopConfigManager::getInstance().getShopItemById("gold1")->read(entry);
    };
    for (const auto& [outcome, error] :
         {std::pair("cancelled", "RESULT_USER_CANCELED"), std::pair("failed", "the card was refused")}) {
        // The first press meets "late", the second the other outcome. Between them the offer drops
        // from 30 to 10, so a game that remembered only the latest press would deliver 10.
        begin("android", std::string("late,") + outcome);
        const auto analytics = std::make_shared<Analytics>();
        ActionsManager::getInstance().addActionHandler(analytics);
        offer(3 * GOLD);
        press();
        pass(61 * 1000 / 17);
        offer(GOLD);
        press();
        pass(150);
        EXPECT_EQ(mAnswer, error);
        passMinutes(3);
        // The late purchase brings the 30 of its own press, and the report names the same amount.
        EXPECT_EQ(numDelivered(), 3);
        EXPECT_EQ(analytics->amount, 3 * GOLD);
        press();
        pass(150);
        // Compares two truths: after a cancelled purchase nothing may be remembered, after a
        // failed one something must be.
        EXPECT_EQ(remembersNothing(), mAnswer == KSInAppPurchase::CANCELED); // what has failed may still be paid
    }
}
