/*
 * Runs the end of a level in two phases on the board's score data. startBlitz chains the
 * announcements by callbacks, and mIsFiring turns true when the last has ended. startCountUp sets
 * a state machine going that update drives frame by frame: setScoreState enters a stage and sets
 * its timers, incBtmScoreText moves the displayed number towards the stage's total, and the last
 * stage ends the game through the screen.
 */
#include "game/view/BlitzLogic.h"

using B = BoardConstants;

void BlitzLogic::startBlitz()
{
    if (mBoard.mTurnsRemaining < 1) // NO_LIMIT as well
        return mScreen.finishGame();
    mBoard.startBlitz();
    mScreen.showBlitzBanner(Callback<>(this, &BlitzLogic::showBlitzText));
}

void BlitzLogic::showBlitzText()
{
    mScreen.showBlitzText(Callback<>(this, [this] { mIsFiring = true; }));
}

double BlitzLogic::getScoreShown() const
{
    // With 5000 points, 600 of them for turns left, this gives 4400 from the pre-wait up to the
    // blitz stage, and 5000 before the count-up and from the turns stage on.
    const ScoreLogic& score = mBoard.mScoreLogic;
    return isCountingUp() && mScoreState < STATE_SCORE_TURNS ? score.mScore - score.getExtraTurnsScore() : score.mScore;
}

void BlitzLogic::setScoreState(ScoreState state)
{
    mScoreState = state;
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
        mScreen.showScoreTitle(BlitzScreen::EXTRA_TURNS);
        break;
    case STATE_SCORE_FINISHED_WAIT:
        mScoreCountdown = B::BLITZ_SCORE_WAIT_END;
        mScreen.showScoreTitle(BlitzScreen::TOTAL_SCORE);
        break;
    case STATE_SCORE_COMPLETE:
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
    if (mScoreState == STATE_SCORE_TURNS) {
        mScoreCountdownMin -= seconds;
        payOutTurns();
        // Until the first turn is paid the number stands still; after that it climbs every frame,
        // whatever the countdown to the next turn says.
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
        mScoreCountdownMin -= seconds;
        // The number is moved first: with the operands swapped it would stand still until the
        // minimum time is over.
        if (incBtmScoreText(score.mPreBlitzScore) && mScoreCountdownMin <= 0)
            setScoreState(STATE_SCORE_BLITZ);
        return;
    case STATE_SCORE_BLITZ:
        if (incBtmScoreText(score.mPreBlitzScore + score.mBlitzScore))
            setScoreState(STATE_SCORE_TURNS);
        return;
    case STATE_SCORE_TURNS:
        if (incBtmScoreText(score.mPreBlitzScore + score.mBlitzScore + score.getExtraTurnsScore())
            && mScoreCountdownMin <= 0)
            setScoreState(STATE_SCORE_FINISHED_WAIT);
        return;
    default:
        return setScoreState(STATE_SCORE_COMPLETE);
    }
}

void BlitzLogic::payOutTurns()
{
    if (mScoreCountdown > 0 || mScoreTurnsBlitzed >= mBoard.mScoreLogic.mTurnsRemainLevelFinished)
        return;
    mScoreCountdown = B::BLITZ_SCORE_TURNS_MIN_TIME;
    mScreen.showTurnScore(++mScoreTurnsBlitzed);
}

bool BlitzLogic::incBtmScoreText(double target)
{
    const int whole = static_cast<int>(target); // a multiplier from outside may leave a fraction
    const int left = std::abs(whole - mScoreDisplay);
    // Wide gaps close in bigger steps, and min() stops the last one at the target: 30 left, if
    // under the default threshold, takes a step of 20 and then one of 10.
    const int step = left > B::BLITZ_SCORE_DISPLAY_INC_DEFAULT ? 100 : left > 50 ? 40 : 20;
    if (left > 0)
        mScreen.showScore(mScoreDisplay = std::min(mScoreDisplay + step, whole));
    return mScoreDisplay == whole;
}

void BlitzLogic::doScoreSkip()
{
    if (!isCountingUp() || mScoreState >= STATE_SCORE_FINISHED_WAIT) {
        mScoreCountdown = 0;
        return;
    }
    // Shown before the state changes, because the title for the total enlarges a score text that
    // must exist by then.
    mScreen.showScore(mScoreDisplay = static_cast<int>(mBoard.mScoreLogic.mScore));
    setScoreState(STATE_SCORE_FINISHED_WAIT);
    // Set after setScoreState, which would overwrite it. A second touch takes the branch above,
    // and the next update finishes.
    mScoreCountdown = 2 * B::BLITZ_SCORE_UPDATE_MIN;
}
