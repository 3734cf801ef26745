/*
 * Plays chosen levels on the silent game and checks how they are counted, paused, left, won, lost
 * and saved. start() unlocks a level, fills the lives and opens it with START_LEVEL; after that a
 * test lets frames pass, draws matches by touch, or hands the board to the automatic player. Some
 * tests change the board's score or cells, or the level's definition, to reach a certain end
 * quickly. Results are read from the level's EndGameData, which playLevel() hands back, and from
 * the profile and session that all levels of a test share.
 */
#include "AllocatedBytes.h"
#include "Game.h"

#include "base/Json.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/SceneManager.h"
#include "game/hud/ProgressBarHudController.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PregameMenu.h"

namespace {

// The game without pictures and sounds, but with its levels.
class LevelTest : public Game {
public:
    // Automatic is played by the view itself, Finger by touches sent through the window. The timed
    // test needs both, one to win and one to run out of time.
    enum class Player { Automatic, Finger }; // in a hurry, or as fast as everybody

protected:
    void SetUp() override
    {
        ConfigFramework::SKIP_TUTORIALS = true; // they refuse some paths
        // The base has to be named: the overloads below hide its start(), and a plain start()
        // would open level 1.
        Game::start();
    }
    // The flag is static and would otherwise be carried into the tests of other fixtures.
    ~LevelTest() override { ConfigFramework::SKIP_TUTORIALS = false; }

    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static Ref<CoreGameScreen> core()
    {
        // Null while a menu or pop-up is on top. The tests use that to tell whether the level is
        // the current screen.
        return std::dynamic_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getCurrentScreen());
    }
    // Only to be used with a level on top, since core() is not checked here.
    static Board& board() { return *static_cast<CoreGameView&>(*core()->mView).mBoard; }

    void start(int level = 1)
    {
        // Unlocked first, so that a level can be opened without completing those before it.
        ProfileMossbud::getInstance().unlockLevel(ObjectivesConfig::levelId(level));
        start(ObjectivesConfig::levelId(level));
    }
    void start(const std::string& level)
    {
        const auto game =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        game->mObjectivesId = level;
        // Goes straight to the board, without the menu for pets in between.
        game->mSkipPetsMenu = true;
        // Levels take lives and cannot be started without any, so each start begins with all of
        // them. Tests with many levels would otherwise end up in the shop.
        ProfileMossbud::getInstance().setLivesRemaining(LivesController::getInstance().getMaxLives());
        // Needed when the same level is started again: its id would be the same, so only the
        // object tells the new screen from the old one. It is null if a menu was on top.
        const Ref<CoreGameScreen> before = core();
        send(Actions::START_LEVEL, game);
        for (int frame = 0; frame < 100 && (!core() || core() == before); ++frame) // a menu may have to leave
            pass(1);
        ASSERT_TRUE(core());
        // The level must have opened under the id asked for. A failure here leaves only start(),
        // and the test goes on.
        ASSERT_EQ(core()->levelId(), game->mObjectivesId);
    }
    void passUntilReady()
    {
        // Up to 1000 frames for the board to settle, and no failure of its own if it does not.
        for (int frame = 0; frame < 1000 && !board().canAcceptMatches(); ++frame)
            pass(1);
    }
    void touch(PointerEvent::Phase phase, int cell)
    {
        const BoardCells& cells = *board().mCells;
        // The cell's centre is converted by the board itself, so touches keep finding their cells
        // after the window has changed its shape.
        const Point where = cells.localToGlobal(cells.getBlockInitCenterPosition(cell));
        PointerEvent event(0, phase, where.x, where.y);
        window->dispatchEvent(event);
        pass(1);
    }
    void draw(const CellList& path)
    {
        // One event and one frame per cell, then the finger is lifted at the last one. The path
        // must not be empty, and its first cell must not come up again, as it would be sent as a
        // second Began.
        for (const int cell : path)
            touch(cell == path[0] ? PointerEvent::Phase::Began : PointerEvent::Phase::Moved, cell);
        touch(PointerEvent::Phase::Ended, path.back());
    }

    // Plays to the end of the level, and comes back with how it went.
    Ref<EndGameData> playLevel(Player player)
    {
        // 36,000 frames, about ten minutes at 60 a second, before a level is called stuck.
        constexpr int MOST_FRAMES = 60 * 60 * 10;
        // Keeps the screen alive until its result has been read.
        const Ref<CoreGameScreen> playing = core();
        if (player == Player::Automatic)
            static_cast<CoreGameView&>(*core()->mView).initAutoTest();
        for (int frame = 0; frame < MOST_FRAMES; ++frame) {
            pass(1);
            // Checks that the level is still on top before asking board(), which depends on it.
            // The finger waits until the board accepts a match.
            if (player == Player::Finger && core() == playing && board().canAcceptMatches())
                draw(AutoTest(board().game()).findBestMatch());
            // Any other screen on top ends the wait, and so does the result's menu, for which
            // core() is null. A level is therefore over here before the next one begins.
            if (core() != playing)
                return playing->mEndGameData;
        }
        ADD_FAILURE() << "stuck in " << playing->level()->mId << ", board's state " << board().getState();
        return nullptr;
    }
};

} // namespace

TEST_F(LevelTest, CountsEachStartButNoneWithoutLives)
{
    const ProfileMossbud& profile = ProfileMossbud::getInstance();
    start(2);
    start(2);
    // Starting the same level again counts as a new attempt, in the save as well as in the
    // session.
    EXPECT_EQ(profile.getNumAttempts("ID_LEVEL_2"), 2);
    EXPECT_EQ(SessionData::getInstance().getNumLevelAttempts("ID_LEVEL_2"), 2);
    EXPECT_EQ(SessionData::getInstance().mLastLevelId, "ID_LEVEL_2");

    const Ref<CoreGameScreen> open = core();
    ProfileMossbud::getInstance().setLivesRemaining(0);
    // Without lives the shop has to come up instead. The attempt is not counted, and the level
    // that is open must not be thrown away for it.
    send(Actions::START_LEVEL, open->mDefinition);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP);
    EXPECT_EQ(profile.getNumAttempts("ID_LEVEL_2"), 2);
    EXPECT_FALSE(open->isDisposed());
    // An empty value, a mere id and an object of another kind are no level definitions. None of
    // them may close the level that is open.
    for (const Value& nonsense : {Value(), Value("ID_LEVEL_3"), Value(open->mEndGameData)})
        send(Actions::START_LEVEL, nonsense);
    // Levels begin at 1, so this id names none, and asking for it must change nothing.
    send(Actions::GOTO_LEVEL, "ID_LEVEL_0");
    pass(5);
    EXPECT_FALSE(open->isDisposed());
}

// Also when everything it needs is loaded already, and it is built as soon as it is asked for.
TEST_F(LevelTest, ALevelThatCannotBeBuiltIsTakenAwayWhole)
{
    struct BrokenView : CoreGameView {
        using CoreGameView::CoreGameView;
        void initPostLoading() override { throw std::runtime_error("no board"); }
    };
    // Opens a sound level first, so that what a level needs is loaded and the broken view is built
    // as soon as it is asked for.
    start();
    const auto level = ScreenData::getDef(ScreenData::ID_CORE_GAME);
    static_cast<CoreGameScreenDefinition&>(*level).mObjectivesId = "ID_LEVEL_1";
    level->mViewClass = CLASS(BrokenView);
    send(Actions::GOTO_SCREEN_DEFINITION, level);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_ERROR_POPUP_CATCHALL);
    // Besides the error's pop-up on top, nothing of the view that failed may be left further down.
    EXPECT_FALSE(stack().isScreenViewOnStack<BrokenView>());
}

TEST_F(LevelTest, BeginsAnewOrIsLeft)
{
    const LivesController& lives = LivesController::getInstance();
    const SessionData& session = SessionData::getInstance();
    // No level has been started yet, so this must simply do nothing.
    send(Actions::RESTART_GAME); // nothing to play again
    start(4);
    const Ref<CoreGameScreen> first = core();
    // Here the action carries the record of the level to be played again. The old screen has to be
    // disposed of and a new one to take its place.
    send(Actions::RESTART_GAME, first->mEndGameData); // as a question's button does
    pass(5);
    EXPECT_TRUE(first->isDisposed());
    // Sought in the stack and not at the top, so the check also holds if something lies over the
    // new level.
    EXPECT_EQ(AppStateManager::getInstance().getScreenType<CoreGameView>()->mDefinition->mId, ScreenData::ID_CORE_GAME);
    // A retry is counted twice over, for this session and in the profile.
    EXPECT_EQ(session.getLevelsRetried(), 1);
    EXPECT_EQ(ProfileMossbud::getInstance().getNumRetries(), 1);

    // A fresh record without any match: quitting with it costs nothing, so the session still shows
    // 0 lives used.
    const auto record = create<EndGameData>();
    send(Actions::QUIT_GAME, record);
    EXPECT_EQ(session.getLivesUsed(), 0);
    record->mNumMatchesMade = 1; // it has taken a life
    send(Actions::QUIT_GAME, record);
    EXPECT_EQ(session.getLivesUsed(), 1);
    // Quitting only notes the life in the session's count. The lives themselves stay at their
    // maximum, otherwise one game would cost two.
    EXPECT_EQ(lives.getLivesRemaining(), lives.getMaxLives()); // the match took it, not the end
}

TEST_F(LevelTest, GoesOnWithItsNextObjectiveOnTheSameBoard)
{
    ObjectivesDef& next = *ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_7");
    // Gives the second objective tiers of its own, which the progress bar must not take over.
    next.setScoreTiers({100, 200, 300});
    start();
    passUntilReady();
    core()->level()->mNextObjectiveId = next.mId;
    const Ref<CoreGameScreen> playing = core();
    // Reaches the first goal without a move. The board notices it within the next frames and goes
    // on to the next objective.
    board().game().mScoreLogic.mScore = playing->level()->getGoal(ObjectivesConfig::REQ_SCORE);
    pass(5);
    EXPECT_EQ(core(), playing);
    // level() moves on to the new objective while levelId() keeps the level that was started, so
    // stars and progress are booked under ID_LEVEL_1.
    EXPECT_EQ(playing->level()->mId, next.mId);
    EXPECT_EQ(playing->levelId(), "ID_LEVEL_1"); // which it will count for
    EXPECT_EQ(static_cast<CoreGameView&>(*playing->mView).mHud->getProgressBarHud().getScoreTiers(),
              ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_1")->getScoreTiers());
    playing->openPauseMenu();
    pass(5);
    // The pause menu has to describe the goal that is being played now, not the one already
    // reached.
    EXPECT_EQ(static_cast<MBScreen&>(*stack().getCurrentScreen()).getBodyText(), next.getDescrptionText());
}

// Levels that only documents can make. With all the turns that they need they are won, with one they are lost, and the
// rules alone come to the same wherever they know all goals.
TEST_F(LevelTest, WhateverDocumentsAskForItIsWonOrLost)
{
    // Writes a layout as a document would hold it, with the given block and, if asked for, oil in
    // the corners of a small field of three rows.
    const auto board = [](const char* corner, int oil = 0) { // the rest is berries
        constexpr int NUM_ROWS = 3;                          // that the automatic player gets round to every cell
        Value::List blocks, oils, tiles;
        for (int cell = 0; cell < BoardLogic::NUM_BLOCKS; ++cell) {
            const int row = HexGeometry::row(cell), col = HexGeometry::col(cell);
            // The remainder is 0 for the first and the last column only: with 7 columns, for 0 and
            // 6. Together with rows 0 and 2 that makes the corners.
            const bool isCorner = (row == 0 || row == NUM_ROWS - 1) && col % (BoardLogic::NUM_COLS - 1) == 0;
            blocks.push_back(isCorner ? corner : "?");
            // An amount of 3 is written as "*3". Cells without oil still need an entry, since the
            // lists are read cell by cell.
            oils.push_back(isCorner && oil > 0 ? "*" + std::to_string(oil) : " ");
            tiles.push_back(row < NUM_ROWS ? "*" : "R");
        }
        return writeJson(Value::Record{{"blocks", blocks}, {"oils", oils}, {"tiles", tiles}});
    };
    // Kept as named strings, because the cases hold only references to them.
    const std::string plain = board("?"), oily = board("?", 3), clawed = board("X"), blocked = board("#"),
                      trapped = board("?_C4"), mixed = board("X", 1);
    // Hides the fixture's own Player inside this test, which is why LevelTest::Player is written
    // out further down.
    enum Player { Wins, Loses };
    struct Case {
        const char* record;
        const std::string& layout;
        // Cases with a single objective get an empty record for NEXT, so the document below is put
        // together the same way for all.
        const char* next = "{}";
    } const CASES[] = {
        {R"("mRequirementsGoal": {"REQ_OIL": 1})", oily},
        {R"("mRequirementsGoal": {"REQ_OIL": 16})", oily},
        {R"("mRequirementsGoal": {"REQ_CRABS": 2})", clawed},
        {R"("mRequirementsGoal": {"REQ_DESTRUCTABLE": 2})", blocked},
        {R"("mRequirementsGoal": {"REQ_TRAPPED_BERRYS": 2})", trapped},
        {R"("mRequirementsGoal": {"REQ_EGGS": 3}, "mEggsTotal": 3)", plain},
        {R"("mRequirementsGoal": {"REQ_SCORE": 2000.5, "REQ_TRAPPED_BERRYS": 2})", trapped},
        {R"("mRequirementsGoal": {"REQ_OIL": 3, "REQ_CRABS": 2, "REQ_SCORE": 500})", mixed},
        {R"("mRequirementsGoal": {"REQ_MATCHES": 3})", plain},
        {R"("mRequirementsGoal": {"REQ_SCORE": 900}, "mEndGameOnSuccess": false)", plain},
        // One objective after the other, and in a ring.
        {R"("mRequirementsGoal": {"REQ_SCORE": 300}, "mNextObjectiveId": "NEXT")", oily,
         R"({"mRequirementsGoal": {"REQ_OIL": 9}})"},
        {R"("mRequirementsGoal": {"REQ_OIL": 1}, "mNextObjectiveId": "NEXT")", oily,
         R"({"mRequirementsGoal": {"REQ_EGGS": 2}, "mEggsTotal": 2})"},
        {R"("mRequirementsGoal": {"REQ_SCORE": 2000}, "mNextObjectiveId": "NEXT")", plain,
         R"({"mRequirementsGoal": {"REQ_SCORE": 4000}, "mNextObjectiveId": "LEVEL"})"},
        {R"("mRequirementsGoal": {"REQ_SCORE": 5000}, "mNextObjectiveId": "LEVEL")", plain},
    };
    const auto goesBelowZero = [](const BoardGame& game) {
        // NO_LIMIT stands for no count at all, so it must not be taken for turns that have been
        // overdrawn.
        return game.mTurnsRemaining < 0 && game.mTurnsRemaining != BoardGame::NO_LIMIT;
    };
    for (const auto& [record, layout, next] : CASES)
        for (const Player player : {Wins, Loses}) {
            SCOPED_TRACE(std::string(record) + (player == Wins ? " won" : " lost"));
            // 300 turns are plenty for each of these goals, and a single one is too few for any of
            // them.
            const int turns = player == Wins ? 300 : 1;
            // For the first case and one turn this gives {"LEVEL": {"mNumTurns": 1,
            // "mRequirementsGoal": {"REQ_OIL": 1}}, "NEXT": {}}.
            const auto document = readJson(R"({"LEVEL": {"mNumTurns": )" + std::to_string(turns) + ", " + record
                                           + R"(}, "NEXT": )" + next + "}");
            ASSERT_TRUE(document);
            ObjectivesConfigManager::getInstance().onConfigLoaded(*document, true);
            ObjectivesDef& level = *ObjectivesConfig::getInstance().getObjectives("LEVEL");
            // Set after the document has been loaded, because loading is what makes this
            // definition.
            level.mLevelConfigOverwrite = layout;

            // The session goes on through all cases, so only the difference to this number tells
            // whether the level was counted as failed, and that it was counted once.
            const int failed = SessionData::getInstance().getLevelsFailed();
            start("LEVEL");
            const Ref<CoreGameScreen> playing = core();
            const Ref<EndGameData> end = playLevel(LevelTest::Player::Automatic);
            ASSERT_TRUE(end);
            EXPECT_EQ(end->success(), player == Wins);
            EXPECT_EQ(SessionData::getInstance().getLevelsFailed() - failed, player == Loses ? 1 : 0);
            // A lost level must have something left to reach. For a won one it is enough that the
            // rest is not negative.
            EXPECT_GE(end->mTargetRemaining, player == Loses ? 1 : 0);
            EXPECT_FALSE(goesBelowZero(static_cast<CoreGameView&>(*playing->mView).mBoard->game()));

            GameChance chance;
            // Plays the same level once more with the rules alone, without screen or frames, to
            // compare the outcome.
            BoardGame game(*readJson(layout), Board::levelOf(level), chance);
            // The rules know neither the objective that follows nor a level that goes on after its
            // goal, so for those there is nothing to compare.
            if (!game.mLevel.mEndsWhenReached || level.mNextObjectiveId != ObjectivesConfig::UNDEFINED_STRING)
                continue;
            AutoTest automatic(game);
            // The board is settled once before the first move. Then turns are played until the
            // outcome is no longer open, which the limited turns make certain.
            for (game.settle(chance); game.outcome() == BoardGame::Outcome::Open;)
                game.playTurn(automatic.findBestMatch(), chance);
            EXPECT_EQ(game.outcome(), player == Wins ? BoardGame::Outcome::Won : BoardGame::Outcome::OutOfTurns);
        }
}

TEST_F(LevelTest, TimeRunsOut)
{
    // Static like the tutorial flag, and put back at the end of the test.
    Config::TIMER_HUD = true;
    // Turns level 7 into a timed one: a score as its only goal, no limit of turns, and 40 seconds.
    const auto play = [&](double goal, Player player) {
        const Ref<ObjectivesDef> level = ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_7");
        level->mRequirementsGoal = {{std::string(ObjectivesConfig::REQ_SCORE), goal}};
        level->mNumTurns = ObjectivesConfig::UNDEFINED_INT;
        level->mTime = 40;
        start(7);
        return playLevel(player);
    };
    // 1000 points are within reach of the quick player, so time must be left over: more than 0,
    // and no more than the 40 given.
    const Ref<EndGameData> won = play(1000, Player::Automatic);
    ASSERT_TRUE(won);
    EXPECT_TRUE(won->success());
    EXPECT_GT(won->mResourceRemaining, 0);
    EXPECT_LE(won->mResourceRemaining, 40);

    // A hundred million points cannot be reached in 40 seconds, so the clock has to end the level,
    // with exactly nothing left.
    const Ref<EndGameData> lost = play(1e8, Player::Finger);
    ASSERT_TRUE(lost);
    EXPECT_EQ(lost->mLevelEndType, EndGameData::END_TYPE_OUT_OF_TIME);
    EXPECT_EQ(lost->mResourceRemaining, 0);

    // Whoever plays on has the time again, and loses again.
    const Ref<CoreGameScreen> game =
        std::static_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getScreenType<CoreGameView>());
    // The five turns mean nothing to a level without a limit of turns. It gets its full time back
    // instead, and its turns must stay unlimited rather than become 5.
    game->doMoreTurns(5);
    EXPECT_EQ(static_cast<CoreGameView&>(*game->mView).mHud->getSecondsLeft(), 40);
    EXPECT_EQ(static_cast<CoreGameView&>(*game->mView).mBoard->game().mTurnsRemaining, BoardGame::NO_LIMIT);
    Config::TIMER_HUD = false;
}

TEST_F(LevelTest, APausedLevelGoesOnWhereItWas)
{
    start();
    passUntilReady();
    const Ref<CoreGameScreen> playing = core();
    const double elapsed = playing->mElapsedTimeTotal;
    playing->handleViewInput(std::string(CoreGameScreenDefinition::BTN_ID_GAME_PAUSE));
    // Looked at before any frame passes: opening the pause must not itself end the level.
    EXPECT_EQ(playing->mEndGameData->mLevelEndType, EndGameData::END_TYPE_UNCOMPLETED);
    pass(300);
    // Makes sure that the pause has really come up, as the check of the elapsed time would
    // otherwise prove nothing.
    ASSERT_NE(stack().getCurrentScreen(), playing);
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
    // The menu needs some frames to leave. If the level is not back after 200, the comparison
    // below fails.
    for (int frame = 0; frame < 200 && core() != playing; ++frame)
        pass(1);
    pass(60);
    EXPECT_EQ(core(), playing);
    EXPECT_LT(playing->mElapsedTimeTotal, elapsed + 3); // of the six seconds and more that have passed
}

// Then nobody hears that the finger has gone.
TEST_F(LevelTest, APopupThatComesByItselfDropsThePath)
{
    start();
    passUntilReady();
    // Held as a reference, because board() cannot be used any more once the pop-up is on top.
    const Board& played = board();
    const CellList path = AutoTest(played.game()).findBestMatch();
    // Began and Moved without an Ended leave the finger on the board, with a path of two cells
    // that is still open.
    touch(PointerEvent::Phase::Began, path[0]);
    touch(PointerEvent::Phase::Moved, path[1]);
    ASSERT_EQ(played.path().size(), 2u);
    send(Actions::GOTO_SCREEN_DEFINITION, AppStateManager::getNotice(ScreenData::ID_LOGIN_FAIL));
    pass(60);
    // With the pop-up over it the board gets no Ended, so it has to drop the path by itself.
    // Otherwise the two cells would still be chosen when the level goes on.
    EXPECT_TRUE(played.path().empty());
}

TEST_F(LevelTest, PointsRiseAndFadeWhileATutorialTextIsUp)
{
    start();
    passUntilReady();
    draw(AutoTest(board().game()).findBestMatch());
    const std::vector<Ref<GameText>>& texts = board().mGameTextHandler->mTexts;
    // A text counts as seen only if it is both visible and not faded out completely.
    const auto isSeen = [](const Ref<GameText>& text) { return text->visible && text->alpha > 0; };
    for (int frame = 0; frame < 300 && std::ranges::none_of(texts, isSeen); ++frame)
        pass(1);
    // Without a text on show at this point, the last check would pass without having tested
    // anything.
    ASSERT_TRUE(std::ranges::any_of(texts, isSeen));
    // Stops the level as a tutorial text does. The points already in the air must still finish
    // within the 150 frames below and not hang there.
    core()->pauseForCallout();
    pass(150);
    EXPECT_TRUE(std::ranges::none_of(texts, isSeen));
}

// A board that has been taken away has no oil left.
TEST_F(LevelTest, ALevelThatIsLeftIsNotWon)
{
    start(4);
    const Ref<CoreGameScreen> left = core();
    // The level must ask for oil, or leaving it could not be mistaken for having cleared it all.
    ASSERT_TRUE(left->level()->hasRequirement("REQ_OIL"));
    passUntilReady();
    // Opens level 1 over it, which takes the old board away while its goal is still unmet.
    start();
    ASSERT_NE(core(), left);
    EXPECT_FALSE(left->mEndGameData->success());
}

// Whenever the game is closed between the board's rest and the next level, the win is in the save, once.
TEST_F(LevelTest, AWinStaysSavedFromItsLastMatchToTheNextLevel)
{
    start(2);
    const Ref<CoreGameScreen> playing = core();
    static_cast<CoreGameView&>(*playing->mView).initAutoTest();
    const auto numWins = [&] { // after another start
        // A second storage with a copy of the records, so that a new profile can be loaded from it
        // without touching the running game.
        LocalStorage kept;
        for (const auto& [key, value] : *storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all().record())
            kept.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
        const auto profile = create<ProfileMossbud>(kept, clock);
        const int wins = profile->getNumTimeCompleted("ID_LEVEL_2");
        // The score for the friends has to be saved together with the win: one entry as soon as
        // there is a win, none before.
        EXPECT_EQ(profile->getOfflineHighscores().size(), wins > 0 ? 1u : 0u); // friends get it later
        return wins;
    };
    int bonusFrames = 0;
    for (int frame = 0; frame < 60 * 60 && core() == playing; ++frame) {
        pass(1);
        // The first half covers the level having left the top, when board() may not be asked.
        // Otherwise the win counts from STATE_BLITZ on, while the bonus run is still going.
        const bool isWon =
            core() != playing || (playing->mEndGameData->success() && board().getState() >= Board::STATE_BLITZ);
        // The exact number in every frame: 0 until the board has come to rest, 1 from then on, and
        // never 2.
        ASSERT_EQ(numWins(), isWon ? 1 : 0) << "frame " << frame;
        bonusFrames += isWon ? 1 : 0;
    }
    EXPECT_GT(bonusFrames, 0);

    // On to the next level.
    for (int frame = 1; frame < 60 * 60 && (!core() || core() == playing); ++frame) {
        pass(1);
        // The way through the menus must not book the win again or lose it.
        ASSERT_EQ(numWins(), 1) << "frame " << frame << " on " << top();
        // Once every 60 frames it presses Next or Play, whichever the menu on top has. Views
        // without buttons give a null pointer and are passed over, so the loop needs no knowledge
        // of the order of the menus.
        for (const std::string_view button : {PostgameMenu::BTN_ID_POSTGAME_NEXT, PregameMenu::BTN_ID_PREGAME_PLAY})
            if (auto* menu = dynamic_cast<KSScreenView*>(stack().getCurrentScreen()->mView.get());
                menu && frame % 60 == 0)
                if (const auto found = menu->mButtons.find(std::string(button)); found != menu->mButtons.end())
                    found->second->dispatchEventWith(PushButton::TRIGGERED);
    }
    EXPECT_EQ(core()->levelId(), "ID_LEVEL_3");
}

TEST_F(LevelTest, MoreTurnsThatDontHelpEndTheLevelOnce)
{
    start();
    passUntilReady();
    // With nothing but obstacles no match is possible, whatever number of turns is added.
    board().game().mBoardLogic.mCells.fill({.mColor = BoardConstants::COLOR_OBSTACLE});
    const Ref<CoreGameScreen> playing = core();
    playing->doMoreTurns(5);
    pass(2);
    EXPECT_EQ(playing->mEndGameData->mLevelEndType, EndGameData::END_TYPE_FAIL);
    // The count has to be exactly 1: the end must not be reported again in the frames after it.
    EXPECT_EQ(SessionData::getInstance().getLevelsFailed(), 1);
}

TEST_F(LevelTest, ALevelFitsAWindowThatChangesItsShape)
{
    start();
    passUntilReady();
    const auto& stage = SceneManager::getInstance().getSceneStage();
    const auto& hud = static_cast<CoreGameView&>(*core()->mView).mHud->getView();
    // The HUD's overhang at the right edge, measured before any change, is what each new shape is
    // compared with.
    const double beyondEdge = hud->bounds(stage.get()).right() - window->size().width;
    int matches = 0;
    for (const auto& [width, height] : {std::pair(768, 960), {640, 1136}, {640, 960}}) {
        static_cast<SilentRenderer&>(window->renderer()).resize(width, height);
        // The renderer has its new size by now, and this event makes the game lay itself out for
        // it.
        window->dispatchEventWith(Window::RESIZE);
        // One point just inside each corner. If the stage itself is hit, nothing lies there and
        // the player would see a bare corner.
        for (const Point corner :
             {Point{1, 1}, Point{width - 1., 1}, Point{1, height - 1.}, Point{width - 1., height - 1.}})
            EXPECT_NE(stage->hitTest(corner), stage.get())
                << width << " x " << height << ": nothing at " << corner.x << ", " << corner.y;
        EXPECT_LT(hud->bounds(stage.get()).x, 20);
        EXPECT_GE(hud->bounds(stage.get()).x, 0);
        EXPECT_NEAR(hud->bounds(stage.get()).right() - width, beyondEdge, 1);

        // Shows that touches still fall on the right cells. The number of matches must go up by
        // one for each shape.
        draw(AutoTest(board().game()).findBestMatch());
        EXPECT_EQ(board().game().mMatches, ++matches);
        passUntilReady();
    }
}

// LEVELS=500 plays so many, and watches the memory.
class LevelsInARow : public LevelTest, public testing::WithParamInterface<LevelTest::Player> {};
// The tests are named after the player's place in this list, so the names have to follow if the
// order changes.
INSTANTIATE_TEST_SUITE_P(By, LevelsInARow, testing::Values(LevelTest::Player::Automatic, LevelTest::Player::Finger),
                         [](const auto& info) { return info.index == 0 ? "AutomaticPlayer" : "Finger"; });

TEST_P(LevelsInARow, AreWonOrLost)
{
    // LEVELS sets the number; without it four levels are enough for a usual run.
    const char* wanted = std::getenv("LEVELS");
    const int numLevels = wanted ? std::atoi(wanted) : 4;
    constexpr int PERIOD = 50;
    std::vector<std::size_t> memory;
    struct Ends {
        int won = 0, lost = 0;
    };
    std::map<std::string, Ends> ends; // by kind of goal
    for (int i = 0; i < numLevels; ++i) {
        // Starts again at level 1 after the last one: with N levels, i = N - 1 gives level N and i
        // = N gives level 1. Each level is started directly, so a lost one holds nothing up.
        start(i % static_cast<int>(ObjectivesConfig::SEQUENCE_LEVELS.size()) + 1);
        const std::string goal(core()->level()->getObjectiveType());
        const Ref<EndGameData> end = playLevel(GetParam());
        ASSERT_TRUE(end);
        ++(end->success() ? ends[goal].won : ends[goal].lost);
        // After every 50 levels, at i = 49, 99 and so on, the memory is measured.
        if (i % PERIOD == PERIOD - 1) {
            memory.push_back(allocatedBytes());
            trace(i + 1, "levels, now", end->mLevelId, "with", memory.back() / 1024, "KiB");
        }
    }
    // Fewer than 100 levels give at most one measurement and nothing to compare.
    if (memory.size() > 1) {
        for (const auto& [goal, count] : ends)
            trace(goal, "won", count.won, "lost", count.lost);
        // The first 50 levels are the yardstick, so that what is loaded once does not count.
        // Beyond that the memory may grow by less than a fifth, however many levels are played.
        EXPECT_LT(static_cast<double>(memory.back()), static_cast<double>(memory.front()) * 1.2);
    }
}
