// The ways through the menus before, during and after a level.
#include "Game.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PauseMenu.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PostgameMenuView.h"
#include "screens/level/PrePostMoreTurnsComponent.h"
#include "screens/level/PrePostPetDesc.h"
#include "screens/level/PregameMenu.h"

namespace {

// Walks into a level with play() and ends it by hand with finish() or win(), so the menus around a
// level are tested without a single move on the board. SetUp() puts the level and shop tables in
// place first, because both play() and the offers in the menus depend on them.
class LevelMenus : public Game {
protected:
    void SetUp() override
    {
        // The flag is static and outlives the test, so the destructor takes it back, also when a
        // test has failed.
        ConfigFramework::SKIP_TUTORIALS = true;
        start();
        // Both tables have to be with the AssetManager before the two init calls below, which work
        // from them.
        AssetManager::addData(Ids::DATA_LEVELS_JSON_ID, *readJson(*readFile(TABLES "levels.json")));
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        LevelController::getInstance().initLevelsFromJsonFile();
        ShopConfigManager::getInstance().initFromJsonFile();
    }
    ~LevelMenus() override { ConfigFramework::SKIP_TUTORIALS = false; }

    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static Ref<CoreGameScreen> game()
    {
        // Sought by the type of its view and not taken from the top, so the level is also found
        // while a pause menu or a question lies over it. The result is used at once by the
        // callers, so a level must be on the stack.
        return std::static_pointer_cast<CoreGameScreen>(stack().getScreenType<CoreGameView>());
    }

    // Into a level through its menu.
    void play(int level)
    {
        // Levels count from 1 here: play(5) opens ID_LEVEL_5. It is unlocked first, so a test can
        // begin at any level without playing those before it.
        const std::string id = ObjectivesConfig::levelId(level);
        ProfileMossbud::getInstance().unlockLevel(id);
        send(Actions::GOTO_LEVEL, id);
        pass(60);
        // A failed ASSERT leaves only play(), not the test that called it, so the test's own
        // checks then fail as well.
        ASSERT_EQ(top(), ScreenData::ID_PREGAME);
        press(PregameMenu::BTN_ID_PREGAME_PLAY);
        ASSERT_EQ(top(), ScreenData::ID_CORE_GAME);
        ASSERT_EQ(game()->levelId(), id);
    }
    // As the board does.
    void finish(int endType, int stars = 0, int frames = 60)
    {
        // The stars are turned into the lowest score that earns them: 2 stars take tiers[1], 0
        // stars take no points at all. More stars than there are tiers would read past the end.
        const std::vector<double>& tiers = game()->level()->getScoreTiers();
        game()->mEndGameData->mLevelEndType = endType;
        static_cast<CoreGameView&>(*game()->mView).mBoard->game().mScoreLogic.mScore =
            stars > 0 ? tiers[static_cast<std::size_t>(stars - 1)] : 0;
        // The end type and the score must be set by now, since this call settles the result from
        // them.
        game()->onLevelComplete();
        pass(frames);
        // With frames = 0 the result's menu has had no frame to come up in, so the level itself
        // must still be on top. AWinIsPaidFromTheFirstFrameOn uses this to look at the save right
        // after the end.
        ASSERT_EQ(top(), frames > 0 ? ScreenData::ID_POSTGAME : ScreenData::ID_CORE_GAME);
    }
    void win(int stars) { finish(EndGameData::END_TYPE_COMPLETED, stars); }
    static std::string title() { return dialog().mTitleLabel->text(); }
};

// Boxes for a dialog that wants them: no menu has them yet.
class TrialView : public PostgameMenuView {
public:
    using PostgameMenuView::PostgameMenuView;
    void createMainImg() override
    {
        // A cast to a reference throws std::bad_cast if the screen does not offer this interface,
        // so a wrong screen shows up here and not as empty boxes.
        const auto& menu = dynamic_cast<const IPrePostGameScreen&>(mSceneScreen);
        const Ref<LayoutGroup> pet = mMainSpriteScrollContainer->addChild(makePanel(PrePostPetDesc::LAYOUT));
        // Only the constructor is wanted: it fills the panel, and the object itself is gone at the
        // end of the statement.
        PrePostPetDesc(*pet, mSceneScreen.mScreenJuggler, menu.getPetName(), menu.getPetLvlText(),
                       menu.getPetProgress(), menu.getPetGoal(), menu.getPetImgId());
        const Ref<LayoutGroup> turns =
            mMainSpriteScrollContainer->addChild(makePanel(PrePostMoreTurnsComponent::LAYOUT));
        // The component is dropped here as well, but its button is kept, so that the test can read
        // the label.
        offer = PrePostMoreTurnsComponent(*this, *turns).mMoreMovesButton;
    }
    Ref<DisplayObject> offer;
};

} // namespace

TEST_F(LevelMenus, HaveBoxesForThePetAndForMoreTurns)
{
    play(5);
    // The class has to be exchanged before finish(), which brings the menu up and with it the
    // view.
    ScreenData::getDef(ScreenData::ID_POSTGAME, true)->mViewClass = CLASS(TrialView);
    finish(EndGameData::END_TYPE_OUT_OF_TURNS);
    EXPECT_EQ(dynamic_cast<PushButton&>(*static_cast<TrialView&>(dialog()).offer).label(), "Play On For 5");
    // The usual view lists "Play On For 5; End Game; " for this end. Here the offer sits in its
    // box and is read through TrialView::offer, so buttons() must not name it a second time.
    EXPECT_EQ(buttons(), "End Game; ");
}

// An error's pop-up would end the level.
TEST_F(LevelMenus, TheServerIsNotAskedAgainBeforeTheResult)
{
    GameServer& backend = GameServer::getInstance();
    backend.goOnline(); // in vain
    // The number of requests already looked at. Each call of isAsked moves it on, so no request is
    // counted for two calls.
    std::size_t known = http.requests.size();
    const auto isAsked = [&] {
        // Sixty steps of 1000 ms let a minute of game time go by, enough for a question that is
        // repeated at intervals to show itself.
        for (int seconds = 0; seconds < 60; ++seconds) {
            clock.advance(1000);
            window->step();
        }
        // std::exchange stores the new count and hands back the old one. With 3 requests known and
        // 5 there now, only those at 3 and 4 are searched. This needs a list that only grows.
        const auto before = static_cast<std::ptrdiff_t>(std::exchange(known, http.requests.size()));
        return std::any_of(http.requests.begin() + before, http.requests.end(),
                           [](const HttpRequest& request) { return request.address.ends_with("/v1/user/user"); });
    };
    EXPECT_TRUE(isAsked());
    play(5);
    // The wish for news comes up in the middle of a level and has to wait, so the next minute must
    // stay without a request.
    backend.getGameInfo(); // whoever wants to know something
    EXPECT_FALSE(isAsked());
    game()->openPauseMenu();
    pass(60);
    press(PauseMenu::BTN_ID_PAUSE_QUIT);
    EXPECT_EQ(top(), ScreenData::ID_PAUSE_CONFIRM_QUIT);
    EXPECT_FALSE(isAsked());
    // The question about quitting is still on top here. finish() can end the level all the same,
    // because game() looks through the stack.
    finish(EndGameData::END_TYPE_OUT_OF_TURNS); // he may buy more
    backend.getGameInfo();
    EXPECT_FALSE(isAsked());
    // Takes the result away again, so that the same level can be ended once more, this time with a
    // win that leaves nothing open.
    stack().popScreen(ScreenData::ID_POSTGAME);
    pass(60);
    win(2);
    EXPECT_TRUE(isAsked());
}

TEST_F(LevelMenus, EachEndHasItsWaysOn)
{
    struct Case {
        int level, endType, stars;
        std::string title, buttons;
    };
    const int won = EndGameData::END_TYPE_COMPLETED;
    // Each label is followed by "; ", and the whole text is compared, so a button too many or in
    // the wrong order fails as well as a missing one.
    const Case cases[] = {
        {1, won, 1, "Level 1 Complete", "Next; "},
        {1, won, 3, "Level 1 Complete", "Map; Next; "},
        {5, won, 1, "Level 5 Complete", "Retry; Next; "},
        {5, won, 2, "Level 5 Complete", "Map; Retry; Next; "},
        {190, won, 1, "Level 190 Complete", "Map; Retry; "}, // the last one
        {5, EndGameData::END_TYPE_OUT_OF_TURNS, 0, "Get 5 More Moves", "Play On For 5; End Game; "},
        {5, EndGameData::END_TYPE_OUT_OF_TIME, 0, "Out Of Time", "Play On For 5; End Game; "},
        {5, EndGameData::END_TYPE_FAIL, 0, "NO MORE MATCHES!", "End Game; "},
    };
    for (const Case& each : cases) {
        // Level 1 and level 5 share their titles between two cases each, so the stars are needed
        // to tell them apart in a failure.
        SCOPED_TRACE(each.title + " with " + std::to_string(each.stars));
        // Nothing leads back to the map between the cases: play() starts from the result menu that
        // the last case has left open.
        play(each.level);
        finish(each.endType, each.stars);
        EXPECT_EQ(title(), each.title);
        EXPECT_EQ(buttons(), each.buttons);
    }
}

TEST_F(LevelMenus, AGateThatOpensLeadsToTheMap)
{
    const std::string gateLevel = ObjectivesConfig::getInstance().getGate(0)->mGateLevel;
    // All levels before the gate are completed without being played, each with the score of its
    // highest tier. The loop stops only at the gate's own level, which is left for the menus to
    // finish.
    for (int level = 1; ObjectivesConfig::levelId(level) != gateLevel; ++level) {
        const auto end = create<EndGameData>();
        end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        end->mLevelId = ObjectivesConfig::levelId(level);
        end->mScore = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers().back();
        LevelController::getInstance().levelComplete(end->mLevelId, end);
    }
    // getLevelIndex() counts from 0 and play() from 1: an index of 19 would be level 20.
    play(ObjectivesConfig::getLevelIndex(gateLevel) + 1);
    win(3);
    // Three stars usually bring Retry and Next too. After the gate's level only the map is
    // offered.
    EXPECT_EQ(buttons(), "Map; ");
}

// Whenever the game ends between the result and the map, it has paid once.
TEST_F(LevelMenus, AWinIsPaidFromTheFirstFrameOn)
{
    play(5);
    // Copies what has been written into a storage of its own and loads a second profile from it.
    // That shows what a new start would find, and loading cannot touch the running game's save.
    const auto kept = [&] { // after another start
        LocalStorage copy;
        for (const auto& [key, value] : *storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all().record())
            copy.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
        const auto player = create<ProfileMossbud>(copy, clock);
        return std::array{player->getFoodUnits(), player->getGold(), player->getLivesRemaining(),
                          player->getNumStarsHighscore("ID_LEVEL_5"), player->getNumTimeCompleted("ID_LEVEL_5")};
    };
    const int food = kept()[0];
    // No frame passes inside finish(), so the single one below is all the time the game gets to
    // write the win.
    finish(EndGameData::END_TYPE_COMPLETED, 3, 0);
    pass(1);
    const auto won = kept();
    EXPECT_GT(won[0], food);
    EXPECT_EQ(won[3], 3);
    // The whole array is compared in every frame, so food, gold, lives or a completion booked a
    // second time would be noticed, be it in the result menu, at frame 200 when Next is pressed,
    // or on the way to the map.
    for (int frame = 0; frame < 300; ++frame) {
        if (frame == 200)
            press(PostgameMenu::BTN_ID_POSTGAME_NEXT);
        pass(1);
        ASSERT_EQ(kept(), won) << "frame " << frame;
    }
    EXPECT_EQ(stack().screens().front()->mDefinition->mId, ScreenData::ID_MAP);
    EXPECT_EQ(title(), "Level 6"); // the walk there has led into its menu
}

// Also when nobody waits for it.
TEST_F(LevelMenus, CountersEndAtWhatTheSaveHolds)
{
    FoodController& food = FoodController::getInstance();
    GoldController& gold = GoldController::getInstance();
    for (const bool waits : {true, false}) {
        // A different level in the second round, so that both rounds are a first win.
        play(waits ? 5 : 6);
        const int before = food.getFoodUnits();
        finish(EndGameData::END_TYPE_COMPLETED, 3);
        EXPECT_GT(food.getFoodUnits(), before);
        // The sum is paid at once, but the number on display stays behind until the rewards have
        // flown in.
        EXPECT_EQ(food.getFoodDisplayUnits(), before);
        if (!waits)
            press(PostgameMenu::BTN_ID_POSTGAME_NEXT);
        // 480 frames have to be enough for the counters to catch up, also in the second round,
        // where the menu they belong to has been left at once.
        pass(60 * 8);
        EXPECT_EQ(food.getFoodDisplayUnits(), food.getFoodUnits());
        EXPECT_EQ(gold.getGoldDisplayUnits(), gold.getGoldUnits());
    }
}

TEST_F(LevelMenus, RewardsArriveAfterTheSameTimeOnASlowDisplay)
{
    double arrival[2];
    // The number serves twice, as the milliseconds per frame and as the level, so each round has a
    // fresh level. frame / 34 then gives the index: 17 / 34 is 0, 34 / 34 is 1.
    for (const int frame : {17, 34}) {
        play(frame);
        const int before = FoodController::getInstance().getFoodDisplayUnits();
        finish(EndGameData::END_TYPE_COMPLETED, 1);
        const auto start = clock.milliseconds();
        // Ends after 20 seconds of game time even if nothing arrives; the check against 10'000
        // below then fails instead of the test hanging.
        while (FoodController::getInstance().getFoodDisplayUnits() == before && clock.milliseconds() < start + 20'000) {
            clock.advance(frame);
            window->step();
            if (frame == 34)
                stack().tellNews(); // cuts nothing short
        }
        arrival[frame / 34] = static_cast<double>(clock.milliseconds() - start);
    }
    EXPECT_LT(arrival[0], 10'000);
    // The slow display may differ by a tenth at most. An animation that counted frames instead of
    // time would take about twice as long.
    EXPECT_NEAR(arrival[1], arrival[0], arrival[0] / 10);
}

TEST_F(LevelMenus, MoreTurnsGoOnWithTheSameBoard)
{
    play(5);
    const Ref<CoreGameScreen> playing = game();
    // Exactly the price of one offer: the first purchase leaves 0, and the second one below has to
    // lead to the shop.
    GoldController::getInstance().setGoldUnits(5, false);
    finish(EndGameData::END_TYPE_OUT_OF_TURNS);
    press(PostgameMenu::BTN_ID_POSTGAME_MORE_TURNS);
    EXPECT_EQ(top(), ScreenData::ID_CORE_GAME);
    // Compares the objects, not their content: the level must go on in the same screen and not in
    // a new one.
    EXPECT_EQ(game(), playing);
    EXPECT_EQ(GoldController::getInstance().getGoldUnits(), 0);

    finish(EndGameData::END_TYPE_OUT_OF_TURNS);
    press(PostgameMenu::BTN_ID_POSTGAME_MORE_TURNS);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    // Leaving the shop without buying brings back the same offer, so the player can still decide.
    EXPECT_EQ(buttons(), "Play On For 5; End Game; ");
}

TEST_F(LevelMenus, LeadFromLevelToLevel)
{
    play(5);
    win(1);
    press(PostgameMenu::BTN_ID_POSTGAME_REPLAY);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);
    EXPECT_EQ(title(), "Level 5");
    EXPECT_EQ(buttons(), "Map; Play; ");
    // There is no level behind this menu to go back to, so Map and Play have to be the ways out.
    EXPECT_FALSE(dialog().mCloseBtn);
    press(PregameMenu::BTN_ID_PREGAME_PLAY);
    EXPECT_EQ(game()->levelId(), "ID_LEVEL_5");
}

TEST_F(LevelMenus, APauseLeadsBackOrAway)
{
    play(5);
    const Ref<CoreGameScreen> playing = game();
    playing->openPauseMenu();
    pass(60);
    EXPECT_EQ(title(), "Level 5");
    EXPECT_EQ(buttons(), "Sound: On; Retry; Map; ");
    press(PauseMenu::BTN_ID_PAUSE_SOUND_TOGGLE);
    EXPECT_EQ(buttons(), "Sound: Off; Retry; Map; ");
    press(PauseMenu::BTN_ID_PAUSE_QUIT);
    EXPECT_EQ(top(), ScreenData::ID_PAUSE_CONFIRM_QUIT);
    // Takes away only the question. The pause menu under it comes back, and Resume is pressed
    // there.
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
    pass(60);
    press(PauseMenu::BTN_ID_PAUSE_RESUME);
    EXPECT_EQ(top(), ScreenData::ID_CORE_GAME);
    EXPECT_EQ(game(), playing);

    // With 0 retries a restart is asked about first; from the limit on it leads straight to the
    // level's menu. The first round answers by going back and resuming, so that the second finds
    // the level open again.
    for (const int retries : {0, Config::NUM_RETRIES_WARNING_LIMIT}) {
        while (ProfileMossbud::getInstance().getNumRetries() < retries)
            ProfileMossbud::getInstance().incNumRetries();
        game()->openPauseMenu();
        pass(60);
        press(PauseMenu::BTN_ID_PAUSE_RESTART);
        EXPECT_EQ(top(), retries == 0 ? ScreenData::ID_PAUSE_CONFIRM_RESTART : ScreenData::ID_PREGAME);
        if (retries == 0) {
            send(Actions::GOTO_PREVIOUS_POP_CURRENT);
            pass(60);
            press(PauseMenu::BTN_ID_PAUSE_RESUME);
        }
    }
}
