// The bonus run at the end of a level that was won with turns left: the board spends them by itself, each on a pattern
// of cells, then the score is counted up stage by stage.
#pragma once

#include "game/core/BoardGame.h"

// What the player sees and hears of it; the board on the screen shows it. Every show...() that takes a callback calls
// it at its end.
class BlitzScreen {
public:
    enum Title { LEVEL_SCORE, BLITZ_SCORE, EXTRA_TURNS, TOTAL_SCORE };

    virtual ~BlitzScreen() = default;
    virtual void showBlitzBanner(Callback<> onComplete) = 0; // congratulations
    virtual void showBlitzText(Callback<> onComplete) = 0;   // "BONUS TIME", with its music
    virtual void showBlitzMatch(CellList& cells) = 0; // resolves them with BoardGame::doMatch() and lets them pop
    virtual void showScoreTitle(Title title) = 0;     // in place of the one before
    virtual void showScore(int score) = 0;
    virtual void showTurnScore(int turn) = 0; // the points of one turn left
    virtual void finishGame() = 0;            // after the tutorial's congratulations, if the level has some
};

class BlitzLogic : public Object {
public:
    BlitzLogic(BoardGame& board, BlitzScreen& screen) : mBoard(board), mScreen(screen) {}

    // When the level's goals are met and nothing moves. Without turns left the game is over at once.
    void startBlitz();
    // Fires the next match, or begins to count when there is no turn left; also whenever the board has come to rest.
    void doBlitzMatch();
    int mTurnsBlitzed = 0; // falls get faster with them

    // The count-up.
    bool isCountingUp() const { return mScoreState != STATE_SCORE_NONE; }
    void update(double seconds); // every frame
    void doScoreSkip();          // the player touches the board: to the final score, then to the end

    // A pattern for one match: a cell with its neighbours, a column, a row, or cells of one colour. Empty when there
    // is nothing left to take.
    static CellList getBlitzMatchBlocks(BoardLogic& logic);

    // The whole run without a screen.
    static void playAtOnce(BoardGame& board);

private:
    enum ScoreState {
        STATE_SCORE_NONE,
        STATE_SCORE_PRE_WAIT,
        STATE_SCORE_LEVEL,
        STATE_SCORE_BLITZ,
        STATE_SCORE_TURNS,
        STATE_SCORE_FINISHED_WAIT,
        STATE_SCORE_COMPLETE
    };
    void showBlitzText();
    void setScoreState(ScoreState state);
    bool incBtmScoreText(double target); // one step nearer; true when it is reached
    void payOutTurns();

    BoardGame& mBoard;
    BlitzScreen& mScreen;
    ScoreState mScoreState = STATE_SCORE_NONE;
    int mScoreDisplay = 0;
    int mScoreTurnsBlitzed = 0;    // turns left that have been paid out
    double mScoreCountdown = 0;    // seconds before a stage counts
    double mScoreCountdownMin = 0; // and that it lasts at least from then on
};
