/*
 * Tests the tools of the game's makers: the automatic player, the cheats that unlock or wipe
 * progress, the long lists and the keys that change a board. The fixture starts the game and loads
 * the table of levels, and the tests then work through actions, key events and touches and read
 * the result from the profile, the controllers and the top screen. The switches for cheats and
 * tutorials are static and outlive a screen, so a test that turns them on turns them off again.
 */
#include "Game.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "game/autotest/AutoTestConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "platform/Files.h"
#include "platform/KeyboardEvent.h"
#include "screens/components/LoadingAnim.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/makers/MakersLists.h"

namespace {

class Makers : public Game {
protected:
    void SetUp() override
    {
        start();
        // The table has to be there before the levels are made from it. Both reads are used
        // unchecked, so the file must exist and parse.
        AssetManager::addData(Ids::DATA_LEVELS_JSON_ID, *readJson(*readFile(TABLES "levels.json")));
        LevelController::getInstance().initLevelsFromJsonFile();
    }
    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    // Each key is a release without a press, its code the same as its character, so letters are
    // given as capitals. Two frames pass before the next one.
    void type(std::string_view keys)
    {
        for (const char key : keys) {
            KeyboardEvent event(KeyboardEvent::KEY_UP, key, static_cast<unsigned char>(key));
            window->dispatchEvent(event);
            pass(2);
        }
    }
    // Changes the core game's definition and goes to it without the pets' menu. After 600 frames,
    // ten seconds, the level must be the current screen; with another one there the cast to a
    // reference throws.
    CoreGameScreen& openLevel(const char* id)
    {
        const auto level =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        level->mObjectivesId = id;
        level->mSkipPetsMenu = true;
        send(Actions::GOTO_SCREEN_DEFINITION, level);
        pass(600);
        return dynamic_cast<CoreGameScreen&>(*stack().getCurrentScreen());
    }
};

struct HeardActions : IActionHandler {
    std::string all;
    bool handleAction(std::string_view action, const Value&) override
    {
        all.append(action).append(" ");
        return false;
    }
};

} // namespace

TEST_F(Makers, LetTheAutomaticPlayerPlayOneTestAfterTheOther)
{
    AutoTestConfig& tests = AutoTestConfig::getInstance();
    EXPECT_EQ(tests.getIds().size(), 35u);
    const auto test = [](const char* level, const char* plays, const char* next) {
        return Value::Record{{"mLevelId", level}, {"mNumIterations", plays}, {"mNextAutoTestId", next}, {"mLevels", 1}};
    };
    tests.addRemote(Value::Record{
        {"CONFIG_VERSION", 2}, {"FIRST", test("ID_LEVEL_1", "2", "SECOND")}, {"SECOND", test("ID_LEVEL_7", "1", "")}});
    // The second test plays with a pet of its own. The player's choice, kept in pet below, must be
    // back when the tests are over.
    tests.getAutoTestDef("SECOND")->mPetFamilyId = PetConfig::ID_PET_FAMILY_2;
    tests.getAutoTestDef("SECOND")->mPetId = "ID_PET_2_1";
    tests.getAutoTestDef("SECOND")->mPetLevelId = "ID_PET_2_LEVEL_1";
    const std::string pet = PetController::getInstance().getSelectedPetFamilyId();

    for (int run = 0; run < 2; ++run) { // the second one has numbers of its own
        send(Actions::START_AUTO_TEST, "FIRST");
        // At most 600 rounds of 60 frames, so a player that gets stuck fails the test and doesn't
        // hang it.
        for (int frame = 0; frame < 60 * 600 && tests.mCurrentAutoTestDef; frame += 60)
            pass(60);
        EXPECT_FALSE(tests.mCurrentAutoTestDef);
        const auto first = tests.getAutoTestDef("FIRST")->getSummary();
        // Two plays in each run, not four after the second, since a new run counts from zero. The
        // profile counts differently: one attempt more per run, though the level is played twice.
        EXPECT_EQ(first.wins + first.losses, 2);
        EXPECT_EQ(tests.getAutoTestDef("SECOND")->mLevels.size(), 1u);
        EXPECT_EQ(profile().getNumAttempts("ID_LEVEL_1"), run + 1);
        EXPECT_FALSE(ConfigFramework::SKIP_TUTORIALS);
        EXPECT_TRUE(GameSettings::ENABLE_SUSPEND_RESUME);
        EXPECT_EQ(PetController::getInstance().getSelectedPetFamilyId(), pet);
    }
    send(Actions::START_AUTO_TEST, "NO_SUCH_TEST");
    EXPECT_FALSE(tests.mCurrentAutoTestDef);

    send(Actions::START_AUTO_TEST, "FIRST");
    pass(60);
    // Leaving halfway must also put the switch for tutorials back, not just a test that runs to
    // its end.
    send(ScreenData::ID_MAP); // in the middle
    pass(60);
    EXPECT_FALSE(ConfigFramework::SKIP_TUTORIALS);
}

TEST_F(Makers, GoForwardStepByStepOrAllAtOnce)
{
    const auto next = [&](int stars) {
        send(Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, stars);
        return profile().getHighestLevelId();
    };
    EXPECT_EQ(next(3), "ID_LEVEL_2");
    EXPECT_EQ(LevelController::getInstance().getNumLevelStarsHighscore("ID_LEVEL_1"), 3);
    // Ten steps, from ID_LEVEL_2 to ID_LEVEL_12. The step after them opens the gate and leaves the
    // level as it is, and one more reaches ID_LEVEL_13.
    for (int level = 3; level <= 12; ++level)
        next(0);
    EXPECT_EQ(next(0), "ID_LEVEL_12"); // only the gate opens, and the map shows it
    EXPECT_EQ(LevelController::getInstance().getCurrentGateId(), "ID_GATE_2");
    pass(60);
    EXPECT_EQ(next(0), "ID_LEVEL_13");

    const int food = profile().getSave().mFoodUnits;
    send(Actions::CHEAT_UNLOCK_EVERYTHING);
    pass(120);
    EXPECT_EQ(top(), ScreenData::ID_MAP);
    EXPECT_EQ(profile().getHighestLevelId(), ObjectivesConfig::SEQUENCE_LEVELS.back());
    EXPECT_EQ(profile().getSave().mFoodUnits, food + 1000);
    EXPECT_GE(profile().getGold(), 1000);
    EXPECT_FALSE(PetController::getInstance().isPetFamilyLocked(PetConfig::ID_PET_FAMILY_7));
    // At the last level there is nothing left to unlock, so the step stays where it is.
    EXPECT_EQ(next(3), ObjectivesConfig::SEQUENCE_LEVELS.back());
}

TEST_F(Makers, OpenAGateWithoutItsStars)
{
    for (int level = 1; level <= 12; ++level) {
        // The levels are completed without any stars being set, so the player stands before
        // ID_GATE_1 and not at ID_LEVEL_13.
        const auto end = create<EndGameData>();
        end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        end->mLevelId = ObjectivesConfig::levelId(level);
        LevelController::getInstance().levelComplete(end->mLevelId, end);
    }
    open(ScreenData::ID_MAP);
    ASSERT_EQ(LevelController::getInstance().getHighestLevelOrGateId(), "ID_GATE_1");
    send("gate_unlock");
    pass(60 * 10);
    EXPECT_EQ(LevelController::getInstance().getCurrentGateId(), "ID_GATE_2");
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_13");
}

// Else the server's copy would bring it all back.
TEST_F(Makers, WipeAPlayerHereAndAtTheServer)
{
    send(Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, 3);
    open(ScreenData::ID_MAP);
    // The cheat is on just while the map handles the key, so the frames after it run as they would
    // for a player.
    Config::CHEAT = true;
    stack().getCurrentScreen()->handleKeyUp(KeyboardEvent(KeyboardEvent::KEY_UP, 0, 'W'));
    Config::CHEAT = false;
    pass(60);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_1");
    EXPECT_FALSE(LoadingAnim::hasInstance());
}

TEST_F(Makers, ChooseFromLongLists)
{
    open(ScreenData::ID_AUTO_TEST);
    ASSERT_EQ(top(), ScreenData::ID_AUTO_TEST);
    press(AutoTestScreen::BTN_ID_AUTO_TEST_CLOSE);
    EXPECT_NE(top(), ScreenData::ID_AUTO_TEST);

    open(ScreenData::ID_AUTO_TEST);
    constexpr double MIDDLE = 320;
    // Taps down the middle of the list, every 20 units from 150 to 290, until one of them starts a
    // test. So the exact place of the first row doesn't matter.
    for (double y = 150; !AutoTestConfig::getInstance().mCurrentAutoTestDef && y < 300; y += 20)
        for (const auto phase : {PointerEvent::Phase::Began, PointerEvent::Phase::Ended}) {
            PointerEvent touch(0, phase, MIDDLE, y);
            window->dispatchEvent(touch);
            pass(2);
        }
    ASSERT_TRUE(AutoTestConfig::getInstance().mCurrentAutoTestDef);
    EXPECT_TRUE(AutoTestConfig::getInstance().mCurrentAutoTestDef->mId.starts_with("ID_TEST_0"));
}

TEST_F(Makers, DrawABoardWithKeysThatMeanNothingElse)
{
    Config::CHEAT = true;
    ConfigFramework::SKIP_TUTORIALS = true;
    const CoreGameScreen& level = openLevel("ID_LEVEL_6");
    Board& board = *static_cast<CoreGameView&>(*level.mView).mBoard;
    ASSERT_TRUE(board.canAcceptMatches());

    // Added after the level has opened, so the actions of the opening aren't among those heard.
    const auto heard = std::make_shared<HeardActions>();
    ActionsManager::getInstance().addActionHandler(heard);
    // Between the first L and the next one the board is being drawn: the keys raise no action, and
    // the level doesn't end although the score suffices. The hole in cell 0 shows that the keys
    // did reach the board. The second L lets the level go on, and it takes no more matches.
    type("L \bZKXHS0B0Q"); // the score is enough now
    pass(120);
    EXPECT_EQ(heard->all, "");
    EXPECT_TRUE(board.canAcceptMatches());
    EXPECT_EQ(board.game().mBoardLogic.cell(0).mColor, BoardConstants::COLOR_HOLE);
    type("L");
    pass(120);
    EXPECT_FALSE(board.canAcceptMatches());
    Config::CHEAT = false;
    ConfigFramework::SKIP_TUTORIALS = false;
}

TEST_F(Makers, ArentHeldUpByAHandThatShowsAMatch)
{
    Config::CHEAT = true;
    profile().unlockLevel("ID_LEVEL_40");
    // Tutorials stay on here, for the hand has to be on the screen before the keys are tried. The
    // level is opened anew for each way past it, drawing and playing.
    const auto openWithHand = [this]() -> CoreGameScreen& {
        CoreGameScreen& level = openLevel("ID_LEVEL_40");
        EXPECT_TRUE(level.isCalloutOnScreen());
        return level;
    };
    const CoreGameScreen& drawn = openWithHand();
    type("LJL");
    pass(60);
    EXPECT_FALSE(drawn.isCalloutOnScreen());
    const CoreGameScreen& played = openWithHand();
    type("A");
    pass(60);
    EXPECT_GT(static_cast<CoreGameView&>(*played.mView).mBoard->game().mMatches, 0);
    Config::CHEAT = false;
}

// Without turns it is lost, and what it has brought before its time is kept.
TEST_F(Makers, NeverPlayADeadLevel)
{
    Config::CHEAT = ConfigFramework::SKIP_TUTORIALS = true;
    LevelController::getInstance().startLevel("ID_LEVEL_30");
    // Holds on to the screen, because its end data is read after the postgame screen has taken its
    // place.
    const auto level = std::static_pointer_cast<CoreGameScreen>(openLevel("ID_LEVEL_30").shared_from_this());
    // One T for each turn the level has: with 20 turns it would be 20 keys over 40 frames.
    type(std::string(static_cast<std::size_t>(level->level()->mNumTurns), 'T'));
    pass(300);
    EXPECT_EQ(level->mEndGameData->mLevelEndType, EndGameData::END_TYPE_OUT_OF_TURNS);
    EXPECT_EQ(top(), ScreenData::ID_POSTGAME);

    LevelController::getInstance().startLevel("ID_LEVEL_31");
    openLevel("ID_LEVEL_31");
    // This key ends the level early as a win with three stars, and its score is saved.
    type("3");
    pass(300);
    EXPECT_GT(profile().getHighscore("ID_LEVEL_31"), 0);
    EXPECT_EQ(LevelController::getInstance().getNumLevelStarsHighscore("ID_LEVEL_31"), 3);
    Config::CHEAT = ConfigFramework::SKIP_TUTORIALS = false;
}

TEST_F(Makers, SeeThatTheListOfLevelsIsOnItsWay)
{
    open(ScreenData::ID_MAP);
    // Both switches are off again before a frame passes, so what the key does with them has to be
    // settled while it is handled.
    Config::CHEAT = Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT = true;
    stack().getCurrentScreen()->handleKeyUp(KeyboardEvent(KeyboardEvent::KEY_UP, 0, 'L'));
    Config::CHEAT = Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT = false;
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_LEVEL_SELECT);
    EXPECT_FALSE(LoadingAnim::hasInstance());
}
