/*
 * Plays levels frame by frame and checks the shown cells, the score, touches, the pet's power and
 * how a level ends. A board test typically builds a level, starts it, runs frames until the board
 * is ready, then draws a path or sends touches through the stage and runs frames again until an
 * awaited state. That order matters, because falling berries and flying charge need frames to
 * finish. The path tracing is also tested alone, without frames. Random generators, settings and
 * loaded assets are global, so tests reseed or restore the ones they rely on.
 */
#include "AllocatedBytes.h"
#include "PlayedBoard.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"

#include <gtest/gtest.h>

namespace {

// Both generators have to start again from the same number. If one kept its place, two runs of the
// same move would draw different berries and could not be compared.
void seed(int number)
{
    KSUtils::SEEDED_RAND.resetSeed(number);
    KSUtils::RANDOM_SOURCES.rules.seed(static_cast<std::uint64_t>(number));
}

// Cells with their marks, oil, points and charge.
std::string textOf(const BoardGame& game)
{
    std::string text = BoardLayout::stringifyLevel(game.mBoardLogic);
    // The marks follow as bare numbers in board order, so two boards that differ in one mark give
    // different texts.
    for (const Cell& cell : game.mBoardLogic.mCells)
        text += std::to_string(static_cast<int>(cell.mMark));
    // An armed power adds its own word, so equal progress with a different armed state still shows
    // up as a difference.
    return text + " " + std::to_string(game.mScoreLogic.mScore) + " " + std::to_string(game.mTurnsRemaining) + " "
        + std::to_string(game.mPowerController.getPetProgress()) + (game.mPowerController.isActive() ? " on" : "");
}

// What the player sees is what the board is.
std::string wrongCell(const Board& board)
{
    // The first difference is returned by name and an empty text means full agreement, so a failed
    // comparison prints the place.
    const BoardLogic& logic = board.game().mBoardLogic;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const Cell &shown = board.mCells->block(position).mCell, &is = logic.cell(position);
        // Two removed cells count as equal whatever else they still hold, since neither has a
        // berry to show. A cell removed on one side only is a difference.
        if (!(shown == is) && !(shown.mRemove && is.mRemove))
            return "cell " + std::to_string(position);
        if (board.mCells->oil(position).getTurns() != logic.mOils[static_cast<std::size_t>(position)])
            return "oil " + std::to_string(position);
    }
    return "";
}

} // namespace

// Frame by frame it comes to the same board, score and charge as the rules alone, with every power, and in the bonus
// run as well, which may begin with an armed one.
TEST(Board, PlaysByTheRulesAlone)
{
    // These counts are checked at the end, so the test can't pass by having played next to
    // nothing.
    int numTurns = 0, numArmed = 0;
    for (int game = 1; game <= 81; ++game) {
        SCOPED_TRACE(game);
        RandomBoards boards(static_cast<std::uint64_t>(game));
        // Every third game goes without a power. The others take the game's number modulo the
        // number of types, so the powers change from game to game.
        const int power = game % 3 ? game % PowerController::NUM_TYPES : PowerController::TYPE_NONE;
        PlayedBoard shown(PlayedBoard::levelOf(boards.layout(), RandomBoards::LEVEL), power);
        shown.board->startGame();
        GameChance chance;
        // Plays one move twice from the same state: on the screen through frames, then on a copy
        // by the rules alone. The copy must be taken before the screen moves, and both runs get
        // the same seed. Turns are below 12 and the bonus run is 99, so game 3 uses 300 to 311 and
        // 399, and no two games share a seed.
        const auto playBoth = [&](int turn, const auto& onScreen, const auto& alone) {
            BoardGame copy = shown.board->game();
            seed(100 * game + turn);
            onScreen();
            // Before the level is decided, a board ready for the next match is enough. Afterwards
            // the wait goes on to the very end, so that a whole bonus run is compared and not its
            // first pop.
            ASSERT_TRUE(shown.runUntil([&] {
                return shown.isOver || (!shown.isDecided && shown.board->canAcceptMatches());
            })) << "turn "
                << turn;
            seed(100 * game + turn);
            alone(copy);
            copy.settle(chance);
            ASSERT_EQ(textOf(shown.board->game()), textOf(copy)) << "turn " << turn;
            ASSERT_EQ(wrongCell(*shown.board), "") << "turn " << turn;
        };
        ASSERT_TRUE(shown.runUntilReady());
        AutoTest player(shown.board->game());
        for (int turn = 0; turn < 12 && !shown.isOver; ++turn, ++numTurns) {
            // An empty path means that no move was found. The game then leaves the loop, and the
            // turn isn't counted.
            const CellList path = player.findBestMatch();
            if (path.empty())
                break;
            playBoth(
                turn, [&] { shown.draw(path); }, [&](BoardGame& copy) { copy.playPath(path); });
        }
        // A level that has ended by itself has no bonus run left to compare.
        if (shown.isOver)
            continue;
        // Counted before the bonus run starts, as this is the state that run begins with.
        numArmed += shown.board->game().mPowerController.isActive() ? 1 : 0;
        playBoth(
            99, [&] { shown.end(true); }, [&](BoardGame& copy) { copy.startBlitz(); });
        EXPECT_TRUE(shown.isOver);
    }
    // 81 games of at most 12 turns make 972 at best, so 700 leaves room for games that end early.
    EXPECT_GT(numTurns, 700);
    EXPECT_GT(numArmed, 5);
}

// Sparks of all kinds, as if they were loaded.
struct Sparks {
    Sparks()
    {
        // Each particle asset gets an empty definition, so code that looks sparks up by id finds
        // one without reading files.
        for (const AssetRow& row : assetTable())
            if (row.kind == AssetKind::PARTICLE)
                AssetManager::addParticleData(row.id, std::make_shared<ParticleDef>());
    }
    ~Sparks() { AssetManager::deinit(); }
};

// Hundreds of games on all kinds of boards, won and lost, each to its end, and nothing of them stays behind.
TEST(Board, AutomaticPlayerComesToTheEndOfEveryGame)
{
    constexpr int NUM_GAMES = 200, WARM_UP = 50;
    // Declared before the boards, so it is destroyed after them and the definitions outlive every
    // board that may use them.
    const Sparks sparks;
    std::size_t usedBefore = 0;
    int turns = 0;
    for (int game = 1; game <= NUM_GAMES; ++game) {
        RandomBoards boards(static_cast<std::uint64_t>(game));
        PlayedBoard played(PlayedBoard::levelOf(boards.layout(), RandomBoards::LEVEL),
                           game % 3 ? game % PowerController::NUM_TYPES : PowerController::TYPE_NONE);
        played.winsWithoutTurns = game % 4 == 0;
        played.initAutoTest();
        played.board->startGame();
        // Odd games are won from outside once this few turns are left. Even games get -1, which a
        // count that stops at zero doesn't reach, and run their own course.
        const int turnsWhenWon = game % 2 ? game % RandomBoards::NUM_TURNS : -1;
        int framesUntilWon = game % 40; // in the middle of whatever happens then
        ASSERT_TRUE(played.runUntil(
            [&] {
                // The countdown starts only when the turns are low enough, because && skips it
                // before that. In game 43 it begins at 3, so the fourth such check ends the level.
                // Afterwards it is negative and never matches again, so the win is called once.
                if (played.board->game().mTurnsRemaining <= turnsWhenWon && framesUntilWon-- == 0)
                    played.end(true);
                return played.isOver;
            },
            20000))
            << "game " << game << " state " << played.board->getState() << " turns left "
            << played.board->game().mTurnsRemaining;
        // A count below zero is taken as zero, so a game can't add more turns than it was given.
        turns += RandomBoards::NUM_TURNS - std::max(played.board->game().mTurnsRemaining, 0);
        EXPECT_LE(played.lives, 1);
        // The first reading waits for fifty games, so that memory which is taken once and then
        // kept isn't mistaken for growth.
        if (game == WARM_UP)
            usedBefore = allocatedBytes();
    }
    // 200 games must use more than 4000 turns together, which fails if games end almost at once.
    EXPECT_GT(turns, 20 * NUM_GAMES);
    EXPECT_LE(allocatedBytes(), usedBefore + usedBefore / 100);
}

namespace {

// A full board on which every berry of the middle rows is red.
class Swipe : public testing::Test {
protected:
    Swipe()
    {
        Value::List blocks;
        // Position / 9 is 4 for cells 36 to 44 alone. Elsewhere the formula picks from four
        // colours without red: cells 0 to 3 give 0, 3, 2 and 1, thus B, Y, P, G. Two neighbours in
        // such a row therefore always differ, and a red path can't leave its row.
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
            blocks.push_back(position / 9 == 4 ? "R" : std::string(1, "BGPY"[(position * 7 + position / 9) % 4]));
        played =
            std::make_unique<PlayedBoard>(PlayedBoard::levelOf(Value::Record{{"blocks", blocks}}, {.mNumTurns = 10}));
        played->board->startGame();
        played->runUntilReady();
        // Listening starts once the board is ready. It is a method of its own because a test takes
        // the listener away and puts it back.
        listen();
    }
    void listen()
    {
        // The cast holds because this listener is registered for touch events alone.
        played->stage->addEventListener(TouchEvent::TOUCH, Listener(played->board.get(), [this](Event& event) {
                                            played->board->handleTouch(static_cast<TouchEvent&>(event));
                                        }));
    }
    Point at(int cell) const { return played->board->mCells->getBlockInitCenterPosition(cell); }
    void touch(int id, TouchPhase phase, Point where) { played->stage->touch(id, phase, where); }
    const CellList& path() const { return played->board->path(); }

    std::unique_ptr<PlayedBoard> played;
};

} // namespace

// However few events the system sends of a fast finger, no berry on its way is left out, and each answers at once.
TEST_F(Swipe, FastFingerSkipsNothing)
{
    for (const int events : {1, 2, 3, 5, 30}) {
        touch(0, TouchPhase::Began, at(36));
        for (int i = 1; i <= events; ++i) {
            // Along the zigzag of the row, as a finger would.
            const double cells = 8.0 * i / events;
            // The finger lies between cell 36 + left and the next one. With 3 events the first
            // gives cells = 2.67, so left is 2 and the point is two thirds of the way from 38 to
            // 39. The last event gives 8, and the limit of 7 makes it end exactly on 44 instead of
            // beyond the row.
            const int left = std::min(static_cast<int>(cells), 7);
            touch(0, TouchPhase::Moved, at(36 + left) + (at(37 + left) - at(36 + left)) * (cells - left));
        }
        // With a single event the finger jumps from 36 straight to 44, and the seven berries
        // between must still be in the path.
        EXPECT_EQ(path().size(), 9) << events << " events";
        for (const int cell : path())
            EXPECT_EQ(played->board->mCells->block(cell).getState(), Block::STATE_PRESS) << "before any frame";
        // Going back to the berry before the last takes the last one off the path instead of
        // adding anything.
        touch(0, TouchPhase::Moved, at(43)); // back by one
        EXPECT_EQ(path().size(), 8);
        // A cancelled touch drops the path and isn't counted as a failed match. Nothing is played,
        // so the next round finds the same nine reds.
        played->stage->cancelTouches();
        EXPECT_TRUE(path().empty());
        EXPECT_EQ(played->board->getNumInvalidMatches(), 0);
    }
}

// Random paths with turns, among berries of one colour: each comes out as it was drawn, whatever the finger's pace and
// the rate at which it is heard.
TEST(DrawnPath, IsWhatTheFingerTouches)
{
    // With one colour everywhere, colour never decides which neighbour may join, and only the
    // geometry is tested.
    BoardLogic board;
    for (Cell& cell : board.mCells)
        cell.mColor = BoardConstants::COLOR_RED;
    Random random(7);
    const auto drawAtRandom = [&] {
        CellList drawn{random.below(BoardLogic::NUM_BLOCKS)};
        // The bound on tries ends the loop even when further steps no longer lengthen the path.
        // Such a path is simply shorter than seven.
        for (int tries = 0; drawn.size() < 7 && tries < 100; ++tries) {
            const auto next = BoardLogic::getNeighbours(drawn.back());
            drawn.add(next[static_cast<std::size_t>(random.below(static_cast<int>(next.size())))]);
        }
        return drawn;
    };
    // The finger goes speed / events pixels between two events: from 0.5 at 500 and 1000 up to
    // about 67 at 4000 and 60.
    for (const int events : {60, 125, 1000})
        for (const int speed : {500, 1000, 2000, 4000}) {
            int wrong = 0;
            for (int i = 0; i < 200; ++i) {
                const CellList drawn = drawAtRandom();
                const auto centre = [&](int place) { return HexGeometry::cellCentre(drawn[place], {}); };
                DrawnPath path(board);
                Point finger = centre(0);
                path.begin(finger);
                // The exchange hands over the old place and stores the new one in one step, so
                // each move begins where the last one ended.
                const auto moveTo = [&](Point to) { path.move(std::exchange(finger, to), to); };
                double gone = random.next() * speed / events; // the first event comes at any time
                for (int leg = 1; leg < drawn.size(); ++leg) {
                    const Point way = centre(leg) - centre(leg - 1);
                    // Gone is the distance already covered on this leg, and what is left over goes
                    // into the next, so events stay evenly spaced and corners get cut. With a leg
                    // of 60, steps of 40 and a start at 10, events come at 10 and 50; gone is then
                    // 90, and the next leg starts at 30.
                    for (; gone < way.length(); gone += double(speed) / events)
                        moveTo(centre(leg - 1) + way * (gone / way.length()));
                    gone -= way.length();
                }
                // The last regular event may stop short of the end, so the finger is put exactly
                // on the last centre.
                moveTo(centre(drawn.size() - 1));
                wrong += path.cells() == drawn ? 0 : 1;
            }
            EXPECT_EQ(wrong, 0) << events << " events a second, " << speed << " pixels a second";
        }
}

// It touches the board while berries still fall, and goes on when they lie.
TEST_F(Swipe, EarlyFingerKeepsItsFirstBerry)
{
    played->draw({72, 73, 74});
    played->draw({36, 37, 38});
    // The finger goes down while the board is still busy, so no path begins yet. The touch has to
    // be remembered, as no second Began will come for it.
    touch(0, TouchPhase::Began, at(42));
    EXPECT_TRUE(path().empty());
    ASSERT_TRUE(played->runUntilReady());
    const int there = played->board->game().mBoardLogic.cell(42).mColor;
    touch(0, TouchPhase::Moved, at(42) + Point{20, 0});
    EXPECT_EQ(path(), CellList{42}) << there;
}

TEST_F(Swipe, SecondFingerDisturbsNothing)
{
    // The second finger presses and lifts while the first is drawing. Neither may add cell 42 or
    // finish the path, which is played only when finger 0 lifts.
    touch(0, TouchPhase::Began, at(36));
    touch(0, TouchPhase::Moved, at(37));
    touch(1, TouchPhase::Began, at(42));
    touch(1, TouchPhase::Ended, at(42));
    touch(0, TouchPhase::Moved, at(38));
    EXPECT_EQ(path(), (CellList{36, 37, 38}));
    touch(0, TouchPhase::Ended, at(38));
    EXPECT_FALSE(played->board->canAcceptMatches());
    EXPECT_EQ(played->board->game().mTurnsRemaining, 9);
    EXPECT_TRUE(played->runUntilReady());

    // One berry is too short for a match: it counts as invalid and costs no turn.
    touch(0, TouchPhase::Began, at(72));
    touch(0, TouchPhase::Ended, at(72));
    EXPECT_EQ(played->board->getNumInvalidMatches(), 1);
    EXPECT_EQ(played->board->game().mTurnsRemaining, 9);
}

// The next path may begin before the last match has gone. Whatever ends it then, the match goes on.
TEST_F(Swipe, HastyFingerHoldsUpNoMatch)
{
    played->draw({36, 37, 38});
    touch(0, TouchPhase::Began, at(0));
    played->stage->cancelTouches(); // the phone rings
    ASSERT_TRUE(played->runUntilReady());
    EXPECT_EQ(played->board->game().mMatches, 1);

    // The same with a level that is won meanwhile. The finger is still down, and the end must come
    // nevertheless.
    played->draw(AutoTest(played->board->game()).findBestMatch());
    touch(0, TouchPhase::Began, at(0));
    played->end(true);
    EXPECT_TRUE(played->runUntil([&] { return played->isOver; }));
}

TEST_F(Swipe, FadedBerriesComeBackWithTheMatch)
{
    // The setting is global, so it is put back below. The check between is an EXPECT, because an
    // ASSERT would leave the test before that line and pass the setting on to others.
    Config::CORE_FADE_BLOCKS = true;
    played->draw({36, 37, 38});
    EXPECT_TRUE(played->runUntilReady());
    Config::CORE_FADE_BLOCKS = false;
    for (const Ref<Block>& block : played->board->mCells->mBlocks)
        EXPECT_EQ(block->alpha, 1) << block->mPos;
}

// While something lies over the board it doesn't hear of fingers that go.
TEST_F(Swipe, AnyFingerDrawsOnceTheOthersHaveGone)
{
    touch(2, TouchPhase::Began, at(36));
    // Without its listener the board misses that finger 2 lifts. If it went on waiting for that
    // finger, finger 1 could draw nothing.
    played->stage->removeEventListeners(TouchEvent::TOUCH);
    touch(2, TouchPhase::Ended, at(36));
    listen();
    touch(1, TouchPhase::Began, at(36));
    touch(1, TouchPhase::Moved, at(38));
    EXPECT_EQ(path(), (CellList{36, 37, 38}));
}

// Documents name the cell, and levels the moment.
TEST_F(Swipe, CalloutsPointAtNothingThatIsNotThere)
{
    Board& board = *played->board;
    const auto pointsAtNothing = [&](std::string_view target, int cell) {
        return std::holds_alternative<std::monostate>(board.getCalloutTarget(target, cell));
    };
    // Cells run from 0 to NUM_BLOCKS - 1, so these are the values just outside on either side.
    EXPECT_TRUE(pointsAtNothing("TARGET_CORE_SINGLE_BERRY", -1));
    EXPECT_TRUE(pointsAtNothing("TARGET_CORE_SINGLE_BERRY", BoardLogic::NUM_BLOCKS));
    EXPECT_FALSE(pointsAtNothing("TARGET_CORE_SINGLE_BERRY", 40));
    // Asking for the cursor's target finds something although nothing is drawn, and asking must
    // not begin a path.
    EXPECT_FALSE(pointsAtNothing("TARGET_CORE_CURSOR", 36));
    EXPECT_TRUE(path().empty());

    played->draw({36, 37, 38, 39, 40, 41, 42, 43, 44});
    EXPECT_TRUE(pointsAtNothing("TARGET_CORE_CURSOR", 0));
    EXPECT_TRUE(pointsAtNothing("TARGET_CORE_MATCH", 0));
}

// A level that shows a pet's power begins with it, however quick the player is.
TEST(Board, FirstMoveWaitsForThePetThatItIsAbout)
{
    const Ref<ObjectivesDef> level = PlayedBoard::levelOf(Value::Record(), {.mNumTurns = 10});
    level->mForceChargePetPower = true;
    PlayedBoard played(level, PowerController::TYPE_CROSS_0 + 2);
    PlainHud hud;
    Board& board = *played.board;
    board.initHud(create<Container>(), hud);
    played.stage->addEventListener(TouchEvent::TOUCH, Listener(&board, [&board](Event& event) {
                                       board.handleTouch(static_cast<TouchEvent&>(event));
                                   }));
    board.startGame();
    ASSERT_TRUE(played.runUntilReady());
    board.resetPet();
    // Returns the length of the path after a press: 0 when the board refuses the finger, 1 when it
    // takes the berry.
    const auto touch = [&] {
        played.stage->touch(0, TouchPhase::Began, board.mCells->getBlockInitCenterPosition(40));
        return board.path().size();
    };
    EXPECT_EQ(touch(), 0);
    // The same finger presses again below, so its first touch has to be over by then.
    played.stage->cancelTouches();
    board.doEventPetReadyInHud();
    EXPECT_TRUE(board.game().mPowerController.isActive());
    EXPECT_EQ(touch(), 1);
}

// The charge of each match flies to the pet. When it is full, the next match sets off the power: after the pet has
// shown itself, with lightning, and once.
TEST(Board, PetLendsItsPower)
{
    const Sparks sparks;
    seed(1); // a first match of twelve would charge it at once
    PlayedBoard played(PlayedBoard::levelOf(Value::Record(), {.mNumTurns = 30}), PowerController::TYPE_CROSS_0 + 2);
    PlainHud hud;
    Board& board = *played.board;
    BoardGame& game = board.game();
    board.initHud(create<Container>(), hud);
    board.startGame();
    AutoTest player(game);
    // Waits before drawing but not after, so the caller sees the board just as the match begins.
    const auto match = [&] {
        ASSERT_TRUE(played.runUntilReady());
        played.draw(player.findBestMatch());
    };
    match();
    // One frame later the rules have already counted the charge, while the display still shows
    // none. A match of 5 makes 5 / 12, about 0.42, and twelve or more fill it to 1.
    played.frame();
    EXPECT_EQ(hud.charge, 0);
    EXPECT_NEAR(game.mPowerController.getPetProgress(), std::min(game.mLastMatchSize / 12.0, 1.0), 1e-9);
    EXPECT_TRUE(played.runUntil([&] { return hud.charge > 0; }, 200));
    EXPECT_TRUE(played.runUntil([&] { return hud.charge == game.mPowerController.getPetProgress(); }, 300));

    for (int i = 0; i < 20 && !game.mPowerController.isActive(); ++i) {
        match();
        // The power is looked at only after the match has run its course, so the loop stops before
        // a further match would use it up.
        played.runUntilReady();
    }
    ASSERT_TRUE(game.mPowerController.isActive());
    const int turns = game.mTurnsRemaining;
    match();
    // The drawn path waits while the pet shows itself. Its turn is paid when the path is played,
    // hence the same count here and one less once the board is ready.
    EXPECT_EQ(board.getState(), Board::STATE_POWER_ACTIVATE);
    EXPECT_EQ(game.mTurnsRemaining, turns);
    ASSERT_TRUE(played.runUntilReady());
    EXPECT_EQ(game.mTurnsRemaining, turns - 1);
    EXPECT_FALSE(game.mPowerController.isActive());
    EXPECT_LT(game.mPowerController.getPetProgress(), 1);
    EXPECT_EQ(std::ranges::count(played.events, "ID_CORE_PET_POWER_USED"), 1);
}

TEST(Board, PetThatIsAboutToJumpCantBeCalledBack)
{
    struct : PlainHud {
        // Whatever is tapped counts as the pet, so a tap without a real target reaches the code
        // that would call it back.
        bool isPet(const DisplayObject*) const override { return true; }
    } hud;
    PlayedBoard played(PlayedBoard::levelOf(Value::Record(), {.mNumTurns = 10}), PowerController::TYPE_CROSS_0);
    Board& board = *played.board;
    board.initHud(create<Container>(), hud);
    board.startGame();
    ASSERT_TRUE(played.runUntilReady());
    board.forceChargePower();
    played.draw(AutoTest(board.game()).findBestMatch());
    ASSERT_EQ(board.getState(), Board::STATE_POWER_ACTIVATE);
    // With this setting a tap on the pet may switch its power off. Here the path already waits for
    // the pet, so the tap must change nothing and the match still costs its turn. The flag is
    // global and goes back at once.
    Config::CHEAT_DEACTIVATE_PET_POWER = true;
    TouchEvent tap({{.phase = TouchPhase::Ended}});
    board.handleTouch(tap);
    Config::CHEAT_DEACTIVATE_PET_POWER = false;
    EXPECT_TRUE(played.runUntilReady());
    EXPECT_EQ(board.game().mTurnsRemaining, 9);
}

// The clock may run out meanwhile.
TEST(Board, PathThatWaitsForThePetIsLostWithTheLevel)
{
    // This display never reports by itself that the jump is done. It keeps the callback and calls
    // it when the level ends, the moment at which the waiting path could wrongly be played. All
    // ten turns left show that it wasn't.
    struct : PlainHud {
        Callback<> jumped;
        void doPowerActivate(Callback<>, Callback<> onComplete) override { jumped = std::move(onComplete); }
        void setGameOver(bool) override { std::exchange(jumped, {})(); }
    } hud;
    PlayedBoard played(PlayedBoard::levelOf(Value::Record(), {.mNumTurns = 10}), PowerController::TYPE_CROSS_0);
    Board& board = *played.board;
    board.initHud(create<Container>(), hud);
    board.startGame();
    ASSERT_TRUE(played.runUntilReady());
    board.forceChargePower();
    played.draw(AutoTest(board.game()).findBestMatch());
    ASSERT_TRUE(played.runUntil([&] { return bool(hud.jumped); }));
    played.end(false);
    EXPECT_TRUE(played.runUntil([&] { return played.isOver; }));
    EXPECT_EQ(board.game().mTurnsRemaining, 10);
}

// Such a match removes nothing, and the board must go on all the same.
TEST(Board, MatchOfTrappedBerriesThatStay)
{
    Value::List blocks;
    // Position / 3 is 12 for cells 36, 37 and 38, the three red berries with a counter of 9.
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        blocks.push_back(position / 3 == 12 ? "R_C9" : std::string(1, "BGPY"[(position * 7 + position / 9) % 4]));
    PlayedBoard played(PlayedBoard::levelOf(Value::Record{{"blocks", blocks}}, {.mNumTurns = 2}));
    played.board->startGame();
    ASSERT_TRUE(played.runUntilReady());
    const CellList path = {36, 37, 38};
    played.draw(path);
    EXPECT_TRUE(played.board->canAcceptMatches());
    played.draw(path);
    // Each match of three takes 3 off the counter, so two matches bring it from 9 over 6 to 3, and
    // the berries are still there.
    EXPECT_EQ(played.board->game().mBoardLogic.cell(37).mCounterVal, 3);
    EXPECT_TRUE(played.isDecided); // without turns
    EXPECT_TRUE(played.runUntil([&] { return played.isOver; }));
}

TEST(Board, ItsOwnerSaysWhenThePlayerIsRemindedOfTheGoal)
{
    struct Reminded : PlayedBoard {
        using PlayedBoard::PlayedBoard;
        // One match out of ten turns leaves 9 / 10 = 0.9, so the very first match reaches this
        // limit and the reminder comes once.
        Struggle struggleBegins() const override { return {.turnsLeft = 0.9}; }
    } played(PlayedBoard::levelOf(Value::Record(), {.mNumTurns = 10}));
    played.board->startGame();
    ASSERT_TRUE(played.runUntilReady());
    played.draw(AutoTest(played.board->game()).findBestMatch());
    EXPECT_EQ(std::ranges::count(played.events, "EVENT_CORE_POST_MATCH_CRAP_PLAYER"), 1);
}

TEST(Board, BonusRunEndsWhereNothingCanPop)
{
    // With a blank tile in every place there is no berry to pop, and the bonus run must end
    // instead of waiting for one.
    PlayedBoard played(
        PlayedBoard::levelOf(Value::Record{{"tiles", Value::List(BoardLogic::NUM_BLOCKS, " ")}}, {.mNumTurns = 5}));
    played.board->startGame();
    played.end(true);
    EXPECT_TRUE(played.runUntil([&] { return played.isOver; }));
}

TEST(Board, WithoutAnyMoveTheLevelIsLost)
{
    Value::List tiles(BoardLogic::NUM_BLOCKS, "R");
    // Berries lie on 36, 37 and 39 alone, and 38 parts the last from the others. No three are
    // connected, so the level is lost with all its turns left.
    for (const int cell : {36, 37, 38, 39})
        tiles[static_cast<std::size_t>(cell)] = cell == 38 ? " " : "*";
    PlayedBoard played(PlayedBoard::levelOf(Value::Record{{"tiles", tiles}}, {.mNumTurns = 5}));
    played.board->startGame();
    EXPECT_TRUE(played.runUntil([&] { return played.isOver; }));
    EXPECT_FALSE(played.isWon);
}
