// The bonus run at the end of a level that was won with turns left: the game spends them by itself, each on a pattern
// of cells, then the score is counted up stage by stage.
#pragma once

#include "base/Callback.h"
#include "game/rules/BoardGame.h"

// What the player sees and hears of it; the board on the screen shows it. Every show...() that takes a callback calls
// it at its end.
class BlitzScreen {
public:
    enum Title { LEVEL_SCORE, BLITZ_SCORE, EXTRA_TURNS, TOTAL_SCORE };

    virtual ~BlitzScreen() = default;
    virtual void showBlitzBanner(Callback<> onComplete) = 0; // congratulations
    virtual void showBlitzText(Callback<> onComplete) = 0;   // "BONUS TIME", with its music
    virtual void showScoreTitle(Title title) = 0;            // in place of the one before
    virtual void showScore(int score) = 0;
    virtual void showTurnScore(int turn) = 0; // the points of one turn left
    virtual void finishGame() = 0;            // after the tutorial's congratulations, if the level has some
};

class BlitzLogic : public Object {
public:
    BlitzLogic(BoardGame& board, BlitzScreen& screen) : mBoard(board), mScreen(screen) {}

    // When the level's goals are met and nothing moves. Without turns left the game is over at once; else the run is
    // announced, and then the game fires one match after the other.
    void startBlitz();
    bool isFiring() const { return mIsFiring; }

    // The count-up.
    void startCountUp() { setScoreState(STATE_SCORE_PRE_WAIT); }
    bool isCountingUp() const { return mScoreState != STATE_SCORE_NONE; }
    double getScoreShown() const; // around the board: without the turns that are still to be paid out
    void update(double seconds);  // every frame
    void doScoreSkip();           // the player touches the board: to the final score, then to the end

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
    bool mIsFiring = false;
    ScoreState mScoreState = STATE_SCORE_NONE;
    int mScoreDisplay = 0;
    int mScoreTurnsBlitzed = 0;    // turns left that have been paid out
    double mScoreCountdown = 0;    // seconds before a stage counts
    double mScoreCountdownMin = 0; // and that it lasts at least from then on
};
