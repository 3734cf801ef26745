#include "game/rules/BoardGame.h"

#include "game/rules/BlitzMatch.h"
#include "game/rules/BoardLayout.h"
#include "game/rules/DrawnPath.h"

#include <cmath>
#include <numeric>
#include <stdexcept>

using B = BoardConstants;

BoardGame::BoardGame(const Value& layout, const Level& level, Chance& chance)
    : mLevel(level), mBoardLogic(BoardLayout::generateBoard(layout, chance)), mTurnsRemaining(level.mNumTurns)
{
    mFalls.mEggExcludedCols = BoardLayout::parseEggsExcludedCols(layout);
    Step unseen;
    ensureMatch(unseen, chance);
    planEggs();
}

// A turn that reaches the goal leaves out what follows it: it is made up for.
void BoardGame::startObjective(const Level& level)
{
    if (isAtRest())
        mNext = outcome() == Outcome::Won ? Next::Settled : Next::Moves;
    mLevel = level;
    planEggs();
}

void BoardGame::planEggs()
{
    mFalls.mEggsGenerated = getEggCount(true);
    mFalls.mEggsToGenerate = getEggsLeftToGenerateOnBoard();
}

void BoardGame::playPath(const CellList& path)
{
    if (!isAtRest())
        throw std::logic_error("A path is played before the board is at rest.");
    mPath = path;
    mNext = Next::Match;
}

void BoardGame::settle(Chance& chance)
{
    Step unseen;
    while (advance(unseen, chance))
        ;
}

bool BoardGame::advance(Step& step, Chance& chance)
{
    step.clear();
    while (mNext != Next::Rest && step.empty())
        mNext = takeStep(step, chance);
    const PowerController& pet = mPowerController;
    if (mNext == Next::Rest && pet.isFull() && !pet.isActive() && !pet.isPowerReady()) {
        mPowerController.activatePower();
        step.isPowerReady = true;
    }
    return !step.empty();
}

BoardGame::Next BoardGame::takeStep(Step& step, Chance& chance)
{
    switch (mNext) {
    case Next::Match: {
        Match match;
        match.add(mPath, Cause::Path);
        mFalls.resetMatches();
        if (mTurnsRemaining > 0) // NO_LIMIT is less
            --mTurnsRemaining;
        return doMatch(match, step, chance);
    }
    case Next::Falls:
        return mFalls.next(mBoardLogic, step.falls, chance) ? Next::Falls : Next::Settled;
    case Next::Settled:
        return doPostFallingActions(step, chance);
    case Next::Moves:
        return ensureMatch(step, chance);
    case Next::Blitz:
        return doBlitzMatch(step, chance);
    default:
        return Next::Rest;
    }
}

BoardGame::Next BoardGame::doMatch(Match match, Step& step, Chance& chance)
{
    const bool isPowerMatch = mPowerController.isActive();
    const CellList power = takeAlong(match, isPowerMatch, &chance);
    if (isPowerMatch)
        usePower(power, match, step);
    if (!mIsBlitzMode)
        takeBadBlocks(match, isPowerMatch && mPowerController.isTypeBadRemove());
    mFalls.open(match.cells);
    resolveCounterBlocks(match, step);
    pop(match, !isPowerMatch, step);
    return Next::Falls;
}

// First what special berries take, then what the pet's power chooses, which is given back. The list grows while it is
// walked: a bomb that another one reaches goes off as well.
CellList BoardGame::takeAlong(Match& match, bool usesPower, Chance* chance) const
{
    for (int i = 0; i < match.cells.size(); ++i)
        match.add(mBoardLogic.getMarkBlocks(match.cells[i]), Cause::Bomb);
    return usesPower ? mPowerController.getBlocksForPower(mBoardLogic, match.cells, chance) : CellList();
}

void BoardGame::usePower(const CellList& cells, Match& match, Step& step)
{
    step.usesPower = true;
    mPowerController.useUp();
    const std::int8_t color = mBoardLogic.cell(match.cells.back()).mColor;
    if (mPowerController.effect() == PowerController::Remove)
        return match.add(cells, Cause::Power);
    const bool paints = mPowerController.effect() == PowerController::Paint;
    for (const int position : cells) {
        Cell now = mBoardLogic.cell(position);
        if (paints)
            now.mColor = color;
        else
            now.mMark = mPowerController.isTypeHexBomb() ? Mark::HexBomb : Mark::ScoreMult;
        change(position, now, paints ? Change::Painted : Change::Marked, step);
    }
}

// Those that only the claw remover took don't take others along.
void BoardGame::takeBadBlocks(Match& match, bool notNextToPower)
{
    CellList sources;
    for (const int position : match.cells)
        if (!notNextToPower || match.cause(position) != Cause::Power)
            sources.add(position);
    match.add(mBoardLogic.getBadBlocks(sources), Cause::Beside);
    if (std::ranges::any_of(match.cells,
                            [&](int position) { return mBoardLogic.cell(position).mColor == B::COLOR_POLLUTION; }))
        mPollutionSpreadAllowed = false; // a turn that takes a claw lets none spread
}

Match BoardGame::getMatch(const CellList& path) const
{
    Match match;
    match.add(path, Cause::Path);
    match.add(takeAlong(match, mPowerController.isActive() && path.size() >= DrawnPath::MIN_PATH), Cause::Power);
    return match;
}

// The path takes its length off a trapped berry's counter, a bomb or power one.
int BoardGame::getCounterLeft(int position, const Match& match) const
{
    const bool isByOther = match.cause(position) == Cause::Bomb || match.cause(position) == Cause::Power;
    return mBoardLogic.cell(position).mCounterVal
        - (isByOther ? 1 : match.count(Cause::Path) + match.count(Cause::Bonus));
}

// What is left holds it.
void BoardGame::resolveCounterBlocks(Match& match, Step& step)
{
    const Match whole = match;
    for (const int position : whole.cells) {
        const int left = getCounterLeft(position, whole);
        if (left <= 0)
            continue;
        Cell now = mBoardLogic.cell(position);
        now.mCounterVal = static_cast<std::int16_t>(left);
        change(position, now, Change::Hit, step);
        match.cells.remove(position);
        mFalls.hold(position);
    }
}

void BoardGame::pop(const Match& match, bool charges, Step& step)
{
    const int charge = charges && !mIsBlitzMode && mPowerController.canCharge() ? 1 : 0;
    const double multiplier = step.scoreMultiplier = mBoardLogic.getScoreMultiplier(match.cells);
    double sum = 0;
    for (int i = 0; i < match.cells.size(); ++i) {
        const int position = match.cells[i];
        Cell& cell = mBoardLogic.cell(position);
        std::int8_t& oil = mBoardLogic.mOils[static_cast<std::size_t>(position)];
        const bool takesOil = oil > 0 && cell.isStandardBlock();
        const double points = mIsBlitzMode ? B::BLITZ_SCORE_PER_BLOCK : B::SCORE_PER_BLOCK * (i + 1.0);
        sum += points;
        oil = static_cast<std::int8_t>(oil - (takesOil ? 1 : 0));
        step.pops.push_back({static_cast<std::int8_t>(position), cell.mColor, match.cause(position), takesOil, charge,
                             static_cast<int>(points * multiplier)});
        cell = EMPTY;
    }
    mPowerController.incPetProgress(charge * match.cells.size());
    const double points = std::trunc(sum * multiplier);
    mScoreLogic.mScore += points;
    mScoreLogic.mBlitzScore += mIsBlitzMode ? points : 0;
    ++mMatches;
    mLastMatchSize = match.cells.size();
}

// The board has settled.
BoardGame::Next BoardGame::doPostFallingActions(Step& step, Chance& chance)
{
    if (mIsBlitzMode)
        return Next::Blitz;
    if (outcome() == Outcome::Won)
        return Next::Rest;
    if (const CellList eggs = mBoardLogic.checkRemoveEgg(); !eggs.empty()) {
        collectEggs(eggs, step);
        return Next::Falls;
    }
    if (std::exchange(mPollutionSpreadAllowed, true))
        if (const auto spread = mBoardLogic.spreadPollution(chance))
            change(spread->target, {.mColor = B::COLOR_POLLUTION}, Change::Spread, step, spread->claw);
    return Next::Moves;
}

void BoardGame::collectEggs(const CellList& eggs, Step& step)
{
    const int charge = mPowerController.canCharge() ? B::NUM_EGG_PARTICLES : 0;
    const int points = static_cast<int>(B::SCORE_PER_EGG);
    for (const int position : eggs) {
        step.pops.push_back({static_cast<std::int8_t>(position), B::COLOR_EGG, Cause::Egg, false, charge, points});
        mBoardLogic.cell(position) = EMPTY;
        mScoreLogic.mScore += points;
        mPowerController.incPetProgress(charge);
    }
    mFalls.open(eggs, true);
    mFalls.mEggsToGenerate = getEggsLeftToGenerateOnBoard();
}

BoardGame::Next BoardGame::ensureMatch(Step& step, Chance& chance)
{
    const BoardLogic::Moves moves = mBoardLogic.ensureMatch(B::MIN_MATCH_SIZE, chance);
    mNoMovePossible = moves == BoardLogic::Moves::Impossible;
    if (moves == BoardLogic::Moves::Recoloured)
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
            if (mBoardLogic.isRecolourable(position))
                change(position, mBoardLogic.cell(position), Change::Recoloured, step);
    return Next::Rest;
}

void BoardGame::change(int position, const Cell& now, Change::Reason reason, Step& step, int from)
{
    mBoardLogic.cell(position) = now;
    step.changes.push_back(
        {reason, static_cast<std::int8_t>(position), static_cast<std::int8_t>(from < 0 ? position : from), now});
}

void BoardGame::startBlitz()
{
    if (mTurnsRemaining < 1) // NO_LIMIT as well
        return;
    mScoreLogic.mTurnsRemainLevelFinished = mTurnsRemaining;
    mScoreLogic.mPreBlitzScore = mScoreLogic.mScore;
    mIsBlitzMode = true;
    mNext = Next::Blitz;
}

BoardGame::Next BoardGame::doBlitzMatch(Step& step, Chance& chance)
{
    Match match;
    if (mTurnsRemaining > 0)
        match.add(getBlitzMatchBlocks(mBoardLogic, chance), Cause::Bonus);
    if (match.cells.empty()) {
        mTurnsRemaining = 0;
        mIsBlitzMode = false;
        mScoreLogic.setFinalLevelScore();
        return Next::Rest;
    }
    --mTurnsRemaining;
    return doMatch(match, step, chance);
}

bool BoardGame::isGoalReached() const
{
    const bool isCleared = mLevel.mGoal == Goal::Score ? mLevel.mScoreGoal > 0 : getObjectiveCount() == 0;
    return isCleared && mScoreLogic.mScore >= mLevel.mScoreGoal;
}

BoardGame::Outcome BoardGame::outcome() const
{
    return mLevel.mEndsWhenReached && isGoalReached() ? Outcome::Won : standstill();
}

BoardGame::Outcome BoardGame::standstill() const
{
    if (mNoMovePossible)
        return Outcome::NoMovePossible;
    return mTurnsRemaining == 0 ? Outcome::OutOfTurns : Outcome::Open;
}

void BoardGame::doMoreTurns(int numExtraTurns)
{
    if (mTurnsRemaining != NO_LIMIT)
        mTurnsRemaining += numExtraTurns;
    mNext = Next::Moves;
}

int BoardGame::getObjectiveCount(Goal goal) const
{
    switch (goal) {
    case Goal::Oil:
        return std::accumulate(mBoardLogic.mOils.begin(), mBoardLogic.mOils.end(), 0);
    case Goal::Crabs:
        return mBoardLogic.countBlocks(B::COLOR_POLLUTION);
    case Goal::Destructable:
        return mBoardLogic.countBlocks(B::COLOR_DESTROYABLE);
    case Goal::TrappedBerrys:
        return getTrappedBerryCount();
    case Goal::Eggs:
        return getEggCount(false);
    default:
        return mLevel.mScoreGoal;
    }
}

double BoardGame::getTargetRemaining() const
{
    if (mLevel.mGoal == Goal::Score)
        return mLevel.mScoreGoal - mScoreLogic.mScore;
    return mLevel.mGoal == Goal::TrappedBerrys ? getTrappedBerryCount(true) : getObjectiveCount();
}

int BoardGame::getTrappedBerryCount(bool turnsRemaining) const
{
    int count = 0;
    for (const Cell& cell : mBoardLogic.mCells)
        if (cell.isCounterBlock() && !cell.mRemove)
            count += turnsRemaining ? cell.mCounterVal : 1;
    return count;
}

int BoardGame::getEggCount(bool onlyActiveOnBoard) const
{
    const int toCome = std::max(mLevel.mEggsTotal - mFalls.mEggsGenerated, 0);
    return mBoardLogic.countBlocks(B::COLOR_EGG) + (onlyActiveOnBoard ? 0 : toCome);
}

int BoardGame::getEggsLeftToGenerateOnBoard() const
{
    return std::min(mLevel.mEggsTotal - mFalls.mEggsGenerated, mLevel.mEggsMaxOnBoard - getEggCount(true));
}
