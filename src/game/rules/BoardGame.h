// One game on a level's board. The player's path begins a turn; advance() takes it on, step by step, until the board is
// at rest. Each step tells what it has done. Nobody else changes the board, and nothing here waits for anybody.
//
//     BoardGame game(layout, level, chance);
//     while (game.advance(step, chance)) ... // a view shows each step before it asks for the next
//     game.playPath(path);                   // and advance() goes on
//     if (game.outcome() == BoardGame::Outcome::Won)
//         game.startBlitz(); // and advance() goes on with the bonus run
//
// A game is plain data: a copy goes its own way.
#pragma once

#include "base/Value.h"
#include "configs/Goal.h"
#include "game/rules/Falls.h"
#include "game/rules/PowerController.h"
#include "game/rules/ScoreLogic.h"

class BoardGame {
public:
    static constexpr int NO_LIMIT = -123456789;
    struct Level { // what the level's record says of it
        Goal mGoal = Goal::Score;
        int mScoreGoal = 0; // beside another goal as well; 0: the game goes on
        int mNumTurns = NO_LIMIT;
        int mEggsTotal = 0;
        int mEggsMaxOnBoard = 1;
        bool mEndsWhenReached = true; // else play goes on after the goal
    };
    BoardGame(const Value& layout, const Level& level, Chance& chance);
    // Another objective on the same board. Cells, score and turns go on.
    void startObjective(const Level& level);

    // A turn.
    void playPath(const CellList& path);
    bool advance(Step& step, Chance& chance); // the next step; false when the board is at rest
    bool isAtRest() const { return mNext == Next::Rest; }
    void settle(Chance& chance); // all of it at once
    void playTurn(const CellList& path, Chance& chance) { playPath(path), settle(chance); }

    // What a path would take if it were played now, without what is left to chance and what lies beside it.
    Match getMatch(const CellList& path) const;
    int getCounterLeft(int position, const Match& match) const; // of a trapped berry in it; it goes at 0 and below

    // How the level stands when the board is at rest, as far as the board can tell.
    enum class Outcome { Open, Won, OutOfTurns, NoMovePossible };
    Outcome outcome() const;
    Outcome standstill() const; // the same without the goal: open as long as a path can be played
    void doMoreTurns(int numExtraTurns);

    // The bonus run spends the turns left. Without any there is none.
    void startBlitz();
    bool isBlitzMode() const { return mIsBlitzMode; }
    int getTurnsBlitzed() const { return mIsBlitzMode ? mScoreLogic.mTurnsRemainLevelFinished - mTurnsRemaining : 0; }

    // What is left of a goal.
    int getObjectiveCount(Goal goal) const; // as the display shows it: a score to reach stays the same
    int getObjectiveCount() const { return getObjectiveCount(mLevel.mGoal); }
    double getTargetRemaining() const; // the points that are missing, the counters to wear off
    int getTrappedBerryCount(bool turnsRemaining = false) const; // or the sum of their counters
    int getEggCount(bool onlyActiveOnBoard) const;               // or with those to come

    bool hasGoneRound() const { return mFalls.hasGoneRound(); } // the last falls had no end

    Level mLevel;
    BoardLogic mBoardLogic;
    ScoreLogic mScoreLogic;
    PowerController mPowerController;
    int mTurnsRemaining;
    int mMatches = 0; // scored so far
    int mLastMatchSize = 0;

private:
    // What comes next. Each of these tells its step and gives what follows it.
    enum class Next { Rest, Match, Falls, Settled, Moves, Blitz };
    Next takeStep(Step& step, Chance& chance);
    Next doMatch(Match match, Step& step, Chance& chance);
    Next doPostFallingActions(Step& step, Chance& chance);
    Next ensureMatch(Step& step, Chance& chance);
    Next doBlitzMatch(Step& step, Chance& chance);

    // The parts of a match, in this order.
    CellList takeAlong(Match& match, bool usesPower, Chance* chance = nullptr) const;
    void usePower(const CellList& cells, Match& match, Step& step);
    void takeBadBlocks(Match& match, bool notNextToPower);
    void resolveCounterBlocks(Match& match, Step& step);
    void pop(const Match& match, bool charges, Step& step);

    void planEggs();
    void collectEggs(const CellList& eggs, Step& step);
    void change(int position, const Cell& now, Change::Reason reason, Step& step, int from = -1);
    int getEggsLeftToGenerateOnBoard() const;
    bool isGoalReached() const;

    Falls mFalls;
    Next mNext = Next::Settled; // eggs may stand at the bottom from the start
    CellList mPath;
    bool mIsBlitzMode = false;
    bool mPollutionSpreadAllowed = false; // not before the first turn, and not in one that takes a claw
    bool mNoMovePossible = false;         // in no colours
};
