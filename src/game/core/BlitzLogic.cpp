/*
 * Spends the turns left on matches drawn by chance, then counts the score up on the screen. The
 * screen's callbacks lead from startBlitz() through banner and text to doBlitzMatch(), which takes
 * one turn at each call until no turn or no cell is left. From then on update() drives mScoreState
 * from stage to stage, with mScoreDisplay trailing the real score. playAtOnce() plays the same
 * matches on the BoardGame alone and needs neither screen nor stages.
 */
#include "game/core/BlitzLogic.h"

#include "framework/utils/KSUtils.h"

using B = BoardConstants;

namespace {

constexpr int MIN_BLITZ_BLOCKS = 5; // a pattern has more
constexpr int NUM_COLOR_BLOCKS = 7; // and one of a colour so many at most
constexpr int MAX_ROUNDS = 100;

int draw(int count) { return KSUtils::randInt(count, KSUtils::Chance::Rules); }

CellList getHexBlocks(const BoardLogic& logic)
{
    const int centre = draw(BoardLogic::NUM_BLOCKS);
    CellList cells, around;
    // An unsuitable centre gives an empty list, which merely costs the caller one of its rounds.
    // Otherwise there are at most seven cells, fewer at the edge or beside cells that cannot be
    // taken.
    if (logic.isValidForBlitzMatch(centre)) {
        cells.add(centre);
        logic.getValidSurroundingBlocksDiffColor(centre, around, cells);
        cells.add(around);
    }
    return cells;
}

CellList getVertBlocks(const BoardLogic& logic)
{
    const int col = draw(BoardLogic::NUM_COLS);
    CellList cells;
    for (int row = 0; row < BoardLogic::NUM_ROWS; ++row)
        if (const int position = HexGeometry::position(row, col); logic.isValidForBlitzMatch(position))
            cells.add(position);
    return cells;
}

CellList getHorizBlocks(const BoardLogic& logic)
{
    const int row = draw(BoardLogic::NUM_ROWS);
    CellList cells;
    for (int col = 0; col < BoardLogic::NUM_COLS; ++col)
        if (const int position = HexGeometry::position(row, col); logic.isValidForBlitzMatch(position))
            cells.add(position);
    return cells;
}

CellList getColorBlocks(BoardLogic& logic)
{
    const CellList colored = logic.getColoredBlocks(logic.getNewColor());
    std::vector<int> shuffled(colored.begin(), colored.end());
    // The shuffle has to come before the cut, or the cells kept would be the first seven in the
    // list's own order instead of a random seven.
    KSUtils::sortRand(shuffled, KSUtils::Chance::Rules);
    CellList cells;
    for (const int position : shuffled)
        cells.add(position);
    cells.cutTo(NUM_COLOR_BLOCKS);
    return cells;
}

} // namespace

// A board may hold too little for a whole pattern: then the largest that turned up does, or whatever there is.
CellList BlitzLogic::getBlitzMatchBlocks(BoardLogic& logic)
{
    CellList largest;
    // Six cells are enough to stop. Rounds that bring 4, 5 and 7 cells keep each in turn and end
    // with the 7; if nothing beats 5 in all the rounds, the 5 are used.
    for (int round = 0; round < MAX_ROUNDS && largest.size() <= MIN_BLITZ_BLOCKS; ++round) {
        const int kind = draw(4);
        const CellList cells = kind == 0 ? getHexBlocks(logic)
            : kind == 1                  ? getVertBlocks(logic)
            : kind == 2                  ? getHorizBlocks(logic)
                                         : getColorBlocks(logic);
        if (cells.size() > largest.size())
            largest = cells;
    }
    // Reached with an empty list only if every round failed. The loop ends with the first cell it
    // adds, so this gives a single cell, or none if the board has no valid one.
    for (int position = 0; position < BoardLogic::NUM_BLOCKS && largest.empty(); ++position)
        if (logic.isValidForBlitzMatch(position))
            largest.add(position);
    return largest;
}

void BlitzLogic::startBlitz()
{
    if (mBoard.mTurnsRemaining < 1) // NO_LIMIT as well
        return mScreen.finishGame();
    mTurnsBlitzed = 0;
    mBoard.startBlitz();
    mScreen.showBlitzBanner(Callback<>(this, &BlitzLogic::showBlitzText));
}

void BlitzLogic::showBlitzText() { mScreen.showBlitzText(Callback<>(this, &BlitzLogic::doBlitzMatch)); }

void BlitzLogic::doBlitzMatch()
{
    CellList cells;
    if (mBoard.mTurnsRemaining > 0)
        cells = getBlitzMatchBlocks(mBoard.mBoardLogic);
    // Turns that find no cell to take are given up here, since otherwise the run could not end.
    if (cells.empty()) {
        mBoard.mTurnsRemaining = 0;
        mBoard.mIsBlitzMode = false;
        return setScoreState(STATE_SCORE_PRE_WAIT);
    }
    mBoard.mBoardLogic.addToMatchArray(cells);
    // The turn is taken off before the match is shown, so that the screen sees what is left after
    // it: 0 during the last match.
    mBoard.updateTurnsRemaining();
    ++mTurnsBlitzed;
    mScreen.showBlitzMatch(cells);
}

void BlitzLogic::playAtOnce(BoardGame& board)
{
    if (board.mTurnsRemaining < 1)
        return;
    for (board.startBlitz(); board.mTurnsRemaining > 0; board.updateTurnsRemaining()) {
        CellList cells = getBlitzMatchBlocks(board.mBoardLogic);
        board.mBoardLogic.addToMatchArray(cells);
        board.playMatch(cells, false);
        board.doPostFallingActions();
    }
    board.mIsBlitzMode = false;
    board.mScoreLogic.setFinalLevelScore();
}

void BlitzLogic::setScoreState(ScoreState state)
{
    mScoreState = state;
    // Defaults for every stage; the cases below replace them where a stage waits for another time
    // or has a least duration.
    mScoreCountdown = B::BLITZ_SCORE_UPDATE_WAIT;
    mScoreCountdownMin = 0;
    switch (state) {
    case STATE_SCORE_PRE_WAIT:
        mScoreCountdown = B::BLITZ_SCORE_UPDATE_MIN;
        break;
    case STATE_SCORE_LEVEL:
        mScoreCountdownMin = B::BLITZ_SCORE_UPDATE_MIN;
        mScreen.showScoreTitle(BlitzScreen::LEVEL_SCORE);
        mScreen.showScore(mScoreDisplay = 0);
        break;
    case STATE_SCORE_BLITZ:
        mScreen.showScoreTitle(BlitzScreen::BLITZ_SCORE);
        break;
    case STATE_SCORE_TURNS:
        mScoreCountdownMin = B::BLITZ_SCORE_UPDATE_MIN;
        mScoreTurnsBlitzed = 0;
        // The points for all turns left are added at once on entry. The display catches up later,
        // and payOutTurns() only shows them turn by turn.
        mBoard.mScoreLogic.incScore(mBoard.mScoreLogic.getExtraTurnsScore());
        mScreen.showScoreTitle(BlitzScreen::EXTRA_TURNS);
        break;
    case STATE_SCORE_FINISHED_WAIT:
        mScoreCountdown = B::BLITZ_SCORE_WAIT_END;
        mScreen.showScoreTitle(BlitzScreen::TOTAL_SCORE);
        break;
    case STATE_SCORE_COMPLETE:
        mBoard.mScoreLogic.setFinalLevelScore();
        mScreen.finishGame();
        break;
    case STATE_SCORE_NONE:
        break;
    }
}

void BlitzLogic::update(double seconds)
{
    if (!isCountingUp() || mScoreState == STATE_SCORE_COMPLETE)
        return;
    mScoreCountdown -= seconds;
    // In this stage mScoreCountdown paces the single turns, so it does not hold back the count;
    // that starts with the first turn shown. In the other stages nothing happens until the
    // countdown has run out, and then they step on every frame.
    if (mScoreState == STATE_SCORE_TURNS) {
        mScoreCountdownMin -= seconds;
        payOutTurns();
        if (mScoreTurnsBlitzed == 0)
            return;
    } else if (mScoreCountdown > 0) {
        return;
    }

    const ScoreLogic& score = mBoard.mScoreLogic;
    switch (mScoreState) {
    case STATE_SCORE_PRE_WAIT:
        return setScoreState(STATE_SCORE_LEVEL);
    case STATE_SCORE_LEVEL:
        // The least duration runs only after the first wait here, so the stage lasts at least both
        // times together. The score is stepped first in the condition, so it keeps counting while
        // that time runs.
        mScoreCountdownMin -= seconds;
        if (incBtmScoreText(score.getPreBlitzScore()) && mScoreCountdownMin <= 0)
            setScoreState(STATE_SCORE_BLITZ);
        return;
    case STATE_SCORE_BLITZ:
        if (incBtmScoreText(score.getPreBlitzScore() + score.getBlitzScore()))
            setScoreState(STATE_SCORE_TURNS);
        return;
    case STATE_SCORE_TURNS:
        if (incBtmScoreText(score.getPreBlitzScore() + score.getBlitzScore() + score.getExtraTurnsScore())
            && mScoreCountdownMin <= 0)
            setScoreState(STATE_SCORE_FINISHED_WAIT);
        return;
    default:
        return setScoreState(STATE_SCORE_COMPLETE);
    }
}

void BlitzLogic::payOutTurns()
{
    if (mScoreCountdown > 0 || mScoreTurnsBlitzed >= mBoard.mScoreLogic.getTurnsRemainLevelFinished())
        return;
    mScoreCountdown = B::BLITZ_SCORE_TURNS_MIN_TIME;
    mScreen.showTurnScore(++mScoreTurnsBlitzed);
}

bool BlitzLogic::incBtmScoreText(double target)
{
    const int whole = static_cast<int>(target); // a multiplier from outside may leave a fraction
    const int left = std::abs(whole - mScoreDisplay);
    // The last steps are small and the minimum prevents overshooting. From 130 to 180, if 50 is
    // not above BLITZ_SCORE_DISPLAY_INC_DEFAULT, the display goes 150, 170, 180. A target below
    // the display is taken in one step.
    const int step = left > B::BLITZ_SCORE_DISPLAY_INC_DEFAULT ? 100 : left > 50 ? 40 : 20;
    if (left > 0)
        mScreen.showScore(mScoreDisplay = std::min(mScoreDisplay + step, whole));
    return mScoreDisplay == whole;
}

void BlitzLogic::doScoreSkip()
{
    // With the final score already on show, a touch only ends the wait, and the next update()
    // completes the game.
    if (!isCountingUp() || mScoreState >= STATE_SCORE_FINISHED_WAIT) {
        mScoreCountdown = 0;
        return;
    }
    mBoard.mScoreLogic.setFinalLevelScore();
    mScreen.showScore(mScoreDisplay = static_cast<int>(mBoard.mScoreLogic.getScore()));
    setScoreState(STATE_SCORE_FINISHED_WAIT);
    // Must follow setScoreState(), which sets the longer or shorter regular wait for this stage.
    mScoreCountdown = 2 * B::BLITZ_SCORE_UPDATE_MIN;
}
