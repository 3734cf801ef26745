/*
 * Drives the whole game on silent devices and a clock moved by hand, and checks which level the
 * road leads to, how a level is paused, left, saved or broken off, and that many can be played in
 * a row. The fixture builds the machine and adds the level table; a test then sends an action,
 * lets frames pass and looks at the screen on top. RESTART_GAME opens whichever level the progress
 * calls for, so win() is used to move that progress on without playing. Real play goes through
 * touches on the board or the automatic player. Controllers, profile and screens are singletons,
 * so everything acts on one shared state.
 */
#include "AllocatedBytes.h"
#include "app/actions/LevelRoad.h"
#include "app/Mossbud.h"
#include "base/Json.h"
#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "platform/Files.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/loading/TitleScreen.h"

#include <gtest/gtest.h>

namespace {

// The game without pictures and sounds, but with its levels.
class LevelRoadTest : public testing::Test {
public:
    // Automatic leaves the moves to the view itself, Finger sends touches through the window as a
    // player would.
    enum class Player { Automatic, Finger }; // in a hurry, or as fast as everybody

protected:
    LevelRoadTest()
    {
        // Static, so it lasts beyond the test and is taken back in the destructor.
        ConfigFramework::SKIP_TUTORIALS = true; // they refuse some paths
        // The members are built before this body runs, so the game already exists and gets about a
        // second to come up. The level table goes in last, after initme().
        pass(60);
        AssetManager::initme();
        AssetManager::addData(Ids::DATA_LEVELS_JSON_ID, *readJson(*readFile(TABLES "levels.json")));
    }
    ~LevelRoadTest() override
    {
        // Has to happen while the window, the storage and the other devices are still there. The
        // members themselves go only after this body.
        game->dispose();
        ConfigFramework::SKIP_TUTORIALS = false;
    }

    void pass(int frames)
    {
        while (frames-- > 0) {
            // 17 ms is close to one frame at 60 per second, so pass(60) is 1020 ms of game time.
            // Only this moves the clock, which makes every run the same.
            clock.advance(17);
            window->step();
        }
    }
    static void send(std::string_view action) { ActionsManager::getInstance().handleAction(action); }
    static Ref<CoreGameScreen> core()
    {
        // Null whenever something other than a level is on top. The loops below rely on it to see
        // a level come and go.
        return std::dynamic_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getCurrentScreen());
    }
    // Needs a level on top: core() is used without a check, so callers make sure of it first.
    static Board& board() { return *static_cast<CoreGameView&>(*core()->mView).mBoard; }

    void start()
    {
        // Names no level. Which one opens follows from the progress so far, and that is what the
        // tests about the road look at.
        send(Actions::RESTART_GAME);
        pass(5);
        ASSERT_TRUE(core());
    }
    void passUntilReady()
    {
        // Gives up quietly after 1000 frames. A board that never gets ready shows in the checks
        // that follow.
        for (int frame = 0; frame < 1000 && !board().canAcceptMatches(); ++frame)
            pass(1);
    }
    static void win(int firstLevel, int lastLevel, double stars)
    {
        // Both ends are included: win(1, 2, 1) completes levels 1 and 2 with the lowest score for
        // one star. The stars must be at least 1, since 0 would reach before the first tier.
        for (int level = firstLevel; level <= lastLevel; ++level) {
            const auto end = create<EndGameData>();
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mLevelId = ObjectivesConfig::levelId(level);
            const auto& tiers = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers();
            end->mScore = tiers[static_cast<std::size_t>(stars) - 1];
            LevelController::getInstance().levelComplete(end->mLevelId, end);
        }
    }

    void touch(PointerEvent::Phase phase, int cell)
    {
        const BoardCells& cells = *board().mCells;
        // Goes from the cell through the board's own conversion to window coordinates, so the
        // event takes the same way as a real finger and also tests the layout.
        const Point where = cells.localToGlobal(cells.getBlockInitCenterPosition(cell));
        PointerEvent event(0, phase, where.x, where.y);
        window->dispatchEvent(event);
        pass(1);
    }
    void draw(const CellList& path)
    {
        // A path of {4, 5, 6} becomes Began at 4, Moved at 5 and 6, then Ended at 6. It must not
        // be empty, and its first cell may appear only once, because Began is chosen by the cell's
        // number and not by its place.
        for (const int cell : path)
            touch(cell == path[0] ? PointerEvent::Phase::Began : PointerEvent::Phase::Moved, cell);
        touch(PointerEvent::Phase::Ended, path.back());
    }

    // Plays to the end of the level, and comes back with how it went.
    Ref<EndGameData> playLevel(Player player)
    {
        // 36,000 frames, about ten minutes of play. A level that takes longer counts as stuck.
        constexpr int MOST_FRAMES = 60 * 60 * 10;
        // Held for the whole loop, so that the result can still be read after the screen has left
        // the stack.
        const Ref<CoreGameScreen> playing = core();
        if (player == Player::Automatic)
            static_cast<CoreGameView&>(*core()->mView).initAutoTest();
        for (int frame = 0; frame < MOST_FRAMES; ++frame) {
            pass(1);
            // The comparison with playing stands before board(), which may only be asked while a
            // level is on top.
            if (player == Player::Finger && core() == playing && board().canAcceptMatches())
                draw(AutoTest(board().game()).findBestMatch());
            // Menus and pop-ups in between give no core() and are waited out. Only the next level,
            // a different object, ends the loop.
            if (core() && core() != playing)
                return playing->mEndGameData;
        }
        ADD_FAILURE() << "stuck in " << playing->level()->mId << ", board's state " << board().getState();
        return nullptr;
    }

    // The order counts: sound and window take the clock, and game takes all of them. Being
    // declared last, game is built after what it uses and destroyed before it.
    ManualClock clock;
    SilentDevice device;
    LocalStorage storage;
    SilentHttpClient http;
    Worker worker;
    SilentSoundDevice sound{clock};
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    const Ref<Mossbud> game = create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, sound, {}, {}});
};

} // namespace

TEST_F(LevelRoadTest, LeadsPastEggAndGates)
{
    start();
    EXPECT_EQ(core()->level()->mId, "ID_LEVEL_1");
    EXPECT_FALSE(core()->arePetsActive());

    // The egg hatches between level 2 and level 3, so two completed levels are just enough.
    win(1, 2, 1);
    start();
    EXPECT_EQ(core()->level()->mId, "ID_LEVEL_3");
    EXPECT_TRUE(core()->arePetsActive());
    EXPECT_GT(core()->getCurrentPetBlocksToActivate(), 0); // the egg has hatched

    const std::string gateLevel = ObjectivesConfig::getInstance().getGate(0)->mGateLevel;
    // The index counts from 0, the levels from 1.
    const int last = ObjectivesConfig::getLevelIndex(gateLevel) + 1;
    win(3, last, 1);
    start();
    // One star a level is too little to open the gate, so the road turns back to the first level
    // that can still give more.
    EXPECT_EQ(core()->level()->mId, "ID_LEVEL_1"); // which has stars to give
    // Completing the same levels with three stars makes up the missing ones, and the road goes on
    // behind the gate.
    win(1, last, 3);
    start();
    EXPECT_EQ(core()->level()->mId, ObjectivesConfig::levelId(last + 1));
}

// Also when everything it needs is loaded already, and it is built as soon as it is asked for.
TEST_F(LevelRoadTest, ALevelThatCannotBeBuiltIsTakenAwayWhole)
{
    struct BrokenView : CoreGameView {
        using CoreGameView::CoreGameView;
        void initPostLoading() override { throw std::runtime_error("no board"); }
    };
    // A level opened before has already brought in what the view needs, so the broken one is built
    // straight away, which is the harder case.
    start();
    const auto level = ScreenData::getDef(ScreenData::ID_CORE_GAME);
    static_cast<CoreGameScreenDefinition&>(*level).mObjectivesId = "ID_LEVEL_1";
    level->mViewClass = CLASS(BrokenView);
    ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION, level);
    pass(60);
    EXPECT_EQ(AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId, ScreenData::ID_ERROR_POPUP_CATCHALL);
    // The error's pop-up alone is not enough: the half-built view must not stay on the stack under
    // it.
    EXPECT_FALSE(AppStateManager::getInstance().isScreenViewOnStack<BrokenView>());
}

TEST_F(LevelRoadTest, BeginsWhenItsPicturesAreThere)
{
    // No start() here: after the constructor's frames the title is still the screen on top.
    const auto title = std::dynamic_pointer_cast<TitleScreen>(AppStateManager::getInstance().getCurrentScreen());
    ASSERT_TRUE(title);
    title->startAnimating(); // they are loaded once more
    title->handleViewInput(std::string(TitleScreen::BTN_ID_START));
    // The press comes while the pictures are loading. It must neither open anything at once nor be
    // lost: 60 frames later the map is there.
    EXPECT_EQ(AppStateManager::getInstance().getCurrentScreen(), title);
    pass(60);
    EXPECT_EQ(AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId, ScreenData::ID_MAP);
}

TEST_F(LevelRoadTest, APausedLevelGoesOnWhereItWas)
{
    start();
    passUntilReady();
    const Ref<CoreGameScreen> playing = core();
    const auto openPause = [&] {
        playing->handleViewInput(std::string(CoreGameScreenDefinition::BTN_ID_GAME_PAUSE));
        // 300 frames are 5.1 seconds in which the level must stand still.
        pass(300);
        EXPECT_EQ(AppStateManager::getInstance().getCurrentScreen()->mDefinition->mId,
                  ScreenData::ID_PAUSE_CONFIRM_RESTART);
    };
    const double elapsed = playing->mElapsedTimeTotal;
    openPause();
    // Asking about a restart is no end: the result has to stay open until the player says yes.
    EXPECT_EQ(playing->mEndGameData->mLevelEndType, EndGameData::END_TYPE_UNCOMPLETED);
    AppStateManager::getInstance().getCurrentScreen()->handleViewInput(std::string(PopupDefinition::BTN_ID_POPUP_NO));
    for (int frame = 0; frame < 200 && core() != playing; ++frame)
        pass(1);
    pass(60);
    EXPECT_EQ(core(), playing);
    // The 60 frames above already take about one second of the three allowed; the rest is room for
    // the screens to change.
    EXPECT_LT(playing->mElapsedTimeTotal, elapsed + 3); // of the eight seconds and more that have passed

    openPause();
    AppStateManager::getInstance().getCurrentScreen()->handleViewInput(std::string(PopupDefinition::BTN_ID_POPUP_YES));
    pass(100);
    ASSERT_TRUE(core());
    // Yes has to build a new screen for the same level, and not carry on with the old board.
    EXPECT_NE(core(), playing);
    EXPECT_EQ(core()->level()->mId, playing->level()->mId);
}

// A board that has been taken away has no oil left.
TEST_F(LevelRoadTest, ALevelThatIsLeftIsNotWon)
{
    start();
    // Three completed levels lead to the fourth, which asks for oil. The ASSERT below guards this,
    // as the test would say nothing about a level without it.
    win(1, 3, 1);
    start();
    const Ref<CoreGameScreen> left = core();
    ASSERT_TRUE(left->level()->hasRequirement(ObjectivesConfig::REQ_OIL));
    passUntilReady();
    // Leaves the running level for a new one. Clearing the old board away must not look like the
    // player having cleared its oil.
    start();
    ASSERT_NE(core(), left);
    EXPECT_FALSE(left->mEndGameData->success());
}

// Whenever the game is closed between the board's rest and the next level, the win is in the save, once.
TEST_F(LevelRoadTest, AWinIsSavedBeforeItsBonusRun)
{
    start();
    win(1, 1, 1);
    start();
    const Ref<CoreGameScreen> playing = core();
    const std::string levelId = playing->level()->mId;
    static_cast<CoreGameView&>(*playing->mView).initAutoTest();
    const auto numWins = [&] { // after another start
        // The records are copied and read by a second profile, so the count comes from what was
        // written and not from the running game's memory.
        LocalStorage kept;
        for (const auto& [key, value] : *storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all().record())
            kept.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
        return create<ProfileMossbud>(kept, clock)->getNumTimeCompleted(levelId);
    };
    int bonusFrames = 0;
    for (int frame = 0; frame < 60 * 60 && core() == playing; ++frame) {
        pass(1);
        // When playing is no longer on top the level is over, and board() must not be asked any
        // more; the first half of the condition sees to that. Before that, the win counts from the
        // moment the board goes into STATE_BLITZ.
        const bool isWon =
            core() != playing || (playing->mEndGameData->success() && board().getState() >= Board::STATE_BLITZ);
        // Checked in every frame and for the exact number: a win saved too early, too late or
        // twice fails with the frame in which it happened.
        ASSERT_EQ(numWins(), isWon ? 1 : 0) << "frame " << frame;
        bonusFrames += isWon ? 1 : 0;
    }
    // Makes sure that the loop has really watched a bonus run of about a second, and not just a
    // win that was over at once.
    EXPECT_GT(bonusFrames, 60);
    EXPECT_EQ(numWins(), 1);
}

TEST_F(LevelRoadTest, MoreTurnsThatDontHelpEndTheLevelOnce)
{
    start();
    passUntilReady();
    // A board full of obstacles has nothing to match, so further turns cannot bring the level on.
    board().game().mBoardLogic.mCells.fill({.mColor = BoardConstants::COLOR_OBSTACLE});
    core()->doMoreTurns(5);
    // No frame has passed since doMoreTurns(), so the end must be found within that call.
    EXPECT_TRUE(core()->mObjectivesManager->mObjectivesEnded);
}

TEST_F(LevelRoadTest, ALevelFitsAWindowThatChangesItsShape)
{
    start();
    passUntilReady();
    const auto& stage = SceneManager::getInstance().getSceneStage();
    const auto& hud = static_cast<CoreGameView&>(*core()->mView).mHud->getView();
    // How far the HUD reaches past the right edge in the first shape. The same distance is
    // expected in every other one.
    const double beyondEdge = hud->bounds(stage.get()).right() - window->size().width;
    int matches = 0;
    for (const auto& [width, height] : {std::pair(768, 960), {640, 1136}, {640, 960}}) {
        // This only changes the size. The game hears of it through the event on the next line.
        static_cast<SilentRenderer&>(window->renderer()).resize(width, height);
        window->dispatchEventWith(Window::RESIZE);
        for (const Point corner :
             {Point{1, 1}, Point{width - 1., 1}, Point{1, height - 1.}, Point{width - 1., height - 1.}})
            EXPECT_NE(stage->hitTest(corner), stage.get())
                << width << " x " << height << ": nothing at " << corner.x << ", " << corner.y;
        // The left side must stay within the window and close to its edge, whatever the shape.
        EXPECT_LT(hud->bounds(stage.get()).x, 20);
        EXPECT_GE(hud->bounds(stage.get()).x, 0);
        EXPECT_NEAR(hud->bounds(stage.get()).right() - width, beyondEdge, 1);

        // A match drawn after each change shows that touches still reach the right cells in the
        // new layout.
        draw(AutoTest(board().game()).findBestMatch());
        EXPECT_EQ(board().game().mMatches, ++matches);
        passUntilReady();
    }
}

// LEVELS=500 plays so many, and watches the memory.
class LevelsInARow : public LevelRoadTest, public testing::WithParamInterface<LevelRoadTest::Player> {};
INSTANTIATE_TEST_SUITE_P(By, LevelsInARow,
                         testing::Values(LevelRoadTest::Player::Automatic, LevelRoadTest::Player::Finger),
                         [](const auto& info) { return info.index == 0 ? "AutomaticPlayer" : "Finger"; });

TEST_P(LevelsInARow, AreWonOrLost)
{
    // Without the variable four levels are played, which keeps the usual run short.
    const char* wanted = std::getenv("LEVELS");
    const int numLevels = wanted ? std::atoi(wanted) : 4;
    constexpr int PERIOD = 50;
    std::vector<std::size_t> memory;
    struct Ends {
        int won = 0, lost = 0;
    };
    std::map<std::string, Ends> ends; // by kind of goal
    // Called once only. From then on the game itself has to lead from one level to the next.
    start();
    for (int i = 0; i < numLevels; ++i) {
        ASSERT_TRUE(core());
        const std::string levelId = core()->level()->mId;
        const std::string goal(core()->level()->getObjectiveType());
        const Ref<EndGameData> end = playLevel(GetParam());
        ASSERT_TRUE(end);
        EXPECT_EQ(end->mLevelId, levelId);
        ++(end->success() ? ends[goal].won : ends[goal].lost);
        // The same level on top again means that it was lost. Its record is turned into a win with
        // the highest score and handed in, so that the road can go on. The count above was made
        // before this and still holds the true result.
        if (core()->level()->mId == levelId) { // too hard for him: he shall see all levels
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mScore = core()->level()->getScoreTiers().back();
            LevelController::getInstance().levelComplete(levelId, end);
        }
        // True at i = 49, 99 and so on, that is after each full 50 levels.
        if (i % PERIOD == PERIOD - 1) {
            memory.push_back(allocatedBytes());
            trace(i + 1, "levels, now", core()->level()->mId, "with", memory.back() / 1024, "KiB");
        }
    }
    // Two measurements are needed for a comparison, so the memory is judged from LEVELS=100 on.
    if (memory.size() > 1) {
        for (const auto& [goal, count] : ends)
            trace(goal, "won", count.won, "lost", count.lost);
        // Measured against the state after the first 50 levels and not against the start, so that
        // what is loaded once and kept does not count as growth. A fifth more is allowed.
        EXPECT_LT(static_cast<double>(memory.back()), static_cast<double>(memory.front()) * 1.2);
    }
}
