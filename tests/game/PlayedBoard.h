// A board on a stage that nobody sees, with a clock turned by hand.
#pragma once

#include "RandomBoards.h"
#include "game/view/BoardAnim.h"
#include "metagame/progression/EndGameData.h"

#include "base/Json.h"
#include "scene/Stage.h"

// Stands in for the display around the board.
struct PlainHud : BoardHud {
    void setGoal(int) override {}
    void setScore(double) override {}
    void setMoves(int, bool) override {}
    // The only value that is kept, so that tests can read what the board last reported.
    void setPetProgress(double shown) override { charge = shown; }
    // Fixed places stand in for a real layout, so what the board aims at them doesn't depend on a
    // screen.
    Rectangle getPetBounds() const override { return {480, 5, 150, 185}; }
    Point getPetPowerCenter() const override { return {555, 100}; }
    Rectangle getMovesBounds() const override { return {360, 20, 90, 90}; }

    double charge = 0;
};

class PlayedBoard : public BoardOwner {
public:
    static constexpr double FRAME = 1.0 / 60;

    explicit PlayedBoard(const Ref<ObjectivesDef>& level, int petPower = PowerController::TYPE_NONE)
        : mPetPower(petPower)
    {
        // The owner passes itself on, so the pet's power, stage and juggler are already set by
        // now.
        board = stage->addChild(create<Board>(*this, level, juggler));
    }
    // The board is disposed while its owner and the juggler still exist.
    ~PlayedBoard() override { board->dispose(); }

    static Ref<ObjectivesDef> levelOf(const Value& layout, const BoardGame::Level& level)
    {
        const auto def = create<ObjectivesDef>("ID_LEVEL_1");
        def->mLevelConfigOverwrite = writeJson(layout);
        def->mNumTurns = level.mNumTurns;
        def->mEggsTotal = level.mEggsTotal;
        def->mEggsMaxOnBoard = level.mEggsMaxOnBoard;
        // A score far out of reach keeps the level's own goal from ending the game.
        def->setRequirement(ObjectivesConfig::REQ_SCORE, 1e9);
        return def;
    }

    void frame(double seconds = FRAME)
    {
        juggler->advanceTime(seconds);
        if (player)
            player->update(*board);
        // The board is told of the ending just once. One that is decided during board->update()
        // reaches it in the next frame.
        if (isDecided && !std::exchange(isTold, true))
            isWon ? board->doLevelObjectivesCompleted() : board->doLevelLose(EndGameData::END_TYPE_OUT_OF_TURNS);
        board->update(seconds);
        ++frames;
    }
    template <class Condition>
    bool runUntil(Condition condition, int mostFrames = 6000)
    {
        // The condition is tested before each frame, so nothing runs if it already holds. The
        // default limit of 6000 frames is 100 seconds.
        for (int i = 0; i < mostFrames; ++i) {
            if (condition())
                return true;
            frame();
        }
        return condition();
    }
    bool runUntilReady()
    {
        // Also true once the level is over, so a caller that means to draw has to look at isOver.
        return runUntil([&] { return board->canAcceptMatches() || isOver; });
    }
    void draw(const CellList& path)
    {
        // The path must not be empty. A path of one cell is pressed and released without a move.
        for (const int cell : path)
            board->touchCell(cell == path[0] ? TouchPhase::Began : TouchPhase::Moved, cell);
        board->touchCell(TouchPhase::Ended, path.back());
    }
    void initAutoTest()
    {
        board->setHurried(true);
        player = std::make_unique<AutoTest>(board->game());
    }

    // What the level's own rules would decide.
    void end(bool won) { isDecided = true, isWon = won; }
    // Counts as a loss unless the test has set winsWithoutTurns and the turns have run out.
    void onGameEnded(int endType) override { end(winsWithoutTurns && endType == EndGameData::END_TYPE_OUT_OF_TURNS); }
    void onLevelComplete() override { isOver = true; }
    void startLevelRemoveLife() override { ++lives; }
    int getCurrentPetPower() const override { return mPetPower; }
    // A negative power means no pet, which needs no blocks.
    int getCurrentPetBlocksToActivate() const override { return mPetPower < 0 ? 0 : 12; }
    void calloutEvent(std::string_view event) override { events.emplace_back(event); }

    const Ref<Stage> stage = create<Stage>();
    const Ref<Juggler> juggler = create<Juggler>();
    Ref<Board> board;
    std::unique_ptr<AutoTest> player;
    std::vector<std::string> events;
    bool winsWithoutTurns = false;
    bool isDecided = false, isTold = false, isWon = false, isOver = false;
    int lives = 0, frames = 0;

private:
    int mPetPower;
};
