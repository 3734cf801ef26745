// One game on a level's board, without its screen: set up from the level's layout, then played turn by turn. The steps
// of a turn are told here and nowhere else. The board on the screen takes each of them when the animations before it
// have ended; playTurn() takes them all at once.
#pragma once

#include "game/core/BoardLogic.h"
#include "game/core/Editor.h"
#include "game/core/PowerController.h"
#include "game/core/ScoreLogic.h"

class BoardGame {
public:
    static constexpr int NO_LIMIT = -123456789;
    enum class Goal { Score, Oil, Crabs, Destructable, TrappedBerrys, Eggs };
    struct Level { // what the level's record says of it
        Goal mGoal = Goal::Score;
        int mScoreGoal = 0;
        int mNumTurns = NO_LIMIT;
        int mEggsTotal = 0;
        int mEggsMaxOnBoard = 1;
    };

    // The layout is the document that Editor::parseLevel() gives.
    BoardGame(const Value& layout, const Level& level, BoardScreen screen = {});
    BoardGame(const BoardGame&) = delete;
    BoardGame& operator=(const BoardGame&) = delete;
    ~BoardGame() { mCells->dispose(); }

    const Level mLevel;
    const Ref<BoardCells> mCells;
    BoardLogic mBoardLogic;
    ScoreLogic mScoreLogic{*this};
    PowerController mPowerController{*this};
    Editor mEditor{*this};

    int mTurnsRemaining;
    int mMatches = 0; // scored so far
    int mConsecutiveMatches = 0;
    int mLastMatchSize = 0;
    bool mIsBlitzMode = false; // the bonus run fires matches by itself
    void startBlitz();

    int mBlocksToActivatePet = 0; // so many matched cells charge the pet's power; 0: there is no pet
    // The pet's charge, 0 to 1. A match charges it unless its power is ready, on, or has just been used.
    void setPetProgress(double numBlocks);
    void incPetProgress(double numBlocks);
    double getPetProgress() const { return mPetProgressValue; }
    bool canDoMatchParticle() const;
    bool mIsPowerReady = false;
    bool mPowerMatch = false; // the last match has used the power up

    // A turn. First the match: cells join the given list that go with it, others leave it since they stay on the
    // board. None may be left; then the falls begin at once.
    void doMatch(CellList& matches, bool decrementTurns);
    CellList mCounterBlocksRemaining, mCounterBlocksToRemove; // trapped ones that it hit
    struct {
        CellList cells;
        int color = -1;
    } mPainted;                   // by the power; they take the colour before anything falls
    void updateTurnsRemaining();  // one less, if there is a limit
    bool reduceOil(int position); // once its block has popped; whether there was a layer to lose
    double getEggScore() const;   // for one that is collected now

    // Then the falls: after the cells are gone, and again each time when all that fell has landed. False when nothing
    // is left to fall; else BoardLogic::mFallingBlocks have to come to their places, leg by leg.
    bool doBlocksFinishedRemoveAnimations();
    bool doBlocksFinishedFallingEvent();
    bool doBlockFinishedFalling(int position); // a leg has ended; false when the block has another
    bool mWentRound = false; // blocks went round through portals without end, and the falls were cut short

    // Then what comes next.
    enum class Next {
        CollectEggs,     // mEggs are matched: they pop, and blocks fall again
        SpreadPollution, // mSpread shows who walks where; finishPollution() ends it
        Blitz,           // the bonus run goes on
        Recolour,        // no move is left: the cells change to the colours of BoardLogic::mNoMovesColors
        NoMovePossible,  // whatever the colours: the level is lost
        Play
    };
    Next doPostFallingActions();
    Next finishPollution();
    Next ensureMatch();
    CellList mEggs;
    bool mIsPopping = false; // what is matched is on its way out; once blocks fall, others stand in its cells
    BoardLogic::Spread mSpread{};

    // All of it at once: a match with its falls, or the whole turn. After that comes Play or NoMovePossible.
    void playMatch(CellList& matches, bool decrementTurns);
    Next playTurn(const CellList& path);
    void recolour();

    // What is left of the level's goal.
    int getObjectiveCount() const;     // as the display shows it: a score to reach stays the same
    double getTargetRemaining() const; // the points that are missing, the counters to wear off
    int getOilCount() const;           // layers
    int getSpiderCount() const;
    int getDestructableCount() const;
    int getTrappedBerryCount(bool turnsRemaining = false) const; // or the sum of their counters
    int getEggCount(bool onlyActiveOnBoard) const;               // or with those to come
    int getEggsLeftToGenerateOnBoard() const;                    // so many may come now

private:
    void generateBoard(const Value& layout);
    void colorPortals();
    void removeEggs();
    void finishRemovals(const CellList& cells);
    void fall();
    int countBlocks(int color) const;

    double mPetProgressValue = 0;
};
