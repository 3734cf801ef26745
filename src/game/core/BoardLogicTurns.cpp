// What a turn does besides: special cells, and the moves that are left.
#include "framework/utils/KSUtils.h"
#include "game/core/BoardLogic.h"

using B = BoardConstants;

namespace {

// Needs a list with at least one cell, since an index is drawn from its size.
int oneOf(const CellList& cells) { return cells[KSUtils::randInt(cells.size(), KSUtils::Chance::Rules)]; }

} // namespace

// The list grows while it is walked: a bomb that another one reaches goes off as well.
void BoardLogic::resolveHexBombBlocks(CellList& matches)
{
    CellList area;
    // The size is read again on each pass, so cells appended at the end of the body get their own
    // turn, and a bomb among them spreads further.
    for (int i = 0; i < matches.size(); ++i) {
        if (!block(matches[i]).mHexBomb)
            continue;
        getValidSurroundingBlocksDiffColor(matches[i], area, matches);
        addToMatchArray(area, By::Bomb);
        matches.add(area);
    }
}

// Follows the chain reaction without touching the match lists: bombs takes the bombs in matches
// and then grows by those within reach of a bomb already listed. The list isn't emptied first, so
// the caller hands in a fresh one.
void BoardLogic::getHexBombBlocks(const CellList& matches, CellList& bombs) const
{
    for (const int position : matches)
        if (block(position).mHexBomb)
            bombs.add(position);
    CellList area;
    for (int i = 0; i < bombs.size(); ++i) {
        getValidSurroundingBlocksDiffColor(bombs[i], area, bombs);
        for (const int position : area)
            if (block(position).mHexBomb)
                bombs.add(position);
    }
}

// Here bombs is both input and work list: bombs found on the way are appended to it, and the
// caller gets it back longer. The reached cells go to out, which is emptied first.
void BoardLogic::getHexBombSurroundingBlocks(CellList& bombs, CellList& out, const CellList& excluded) const
{
    out.clear();
    CellList area;
    for (int i = 0; i < bombs.size(); ++i) {
        // The list may start with cells that hold no bomb; they add nothing.
        if (!block(bombs[i]).mHexBomb)
            continue;
        getValidSurroundingBlocksDiffColor(bombs[i], area, bombs, excluded);
        for (const int position : area) {
            out.add(position);
            if (block(position).mHexBomb)
                bombs.add(position);
        }
    }
}

// Finds the destroyable blocks beside a match that aren't part of it. Blocks already marked
// mRemove are left out, so one that an earlier call has claimed isn't found twice.
CellList BoardLogic::getBadBlocks(const CellList& matches, bool notNextToPower) const
{
    // With notNextToPower, a matched cell that only the power took doesn't affect its neighbours.
    // A cell that is in both the power's list and the standard one still does.
    const auto counts = [&](int position) {
        return matches.contains(position)
            && !(notNextToPower && mMatchesPowerRemove.contains(position) && !mMatchesStandard.contains(position));
    };
    CellList badBlocks;
    for (int position = 0; position < NUM_BLOCKS; ++position) {
        const Block& at = block(position);
        if (isDestroyableBlock(at) && !at.mRemove && !matches.contains(position)
            && std::ranges::any_of(getNeighbours(position), counts))
            badBlocks.add(position);
    }
    return badBlocks;
}

CellList BoardLogic::checkToRemoveBadBlocks(const CellList& matches, bool notNextToPower)
{
    // Has to come before the marking below, because getBadBlocks passes over blocks with mRemove
    // set.
    const CellList badBlocks = getBadBlocks(matches, notNextToPower);
    const auto isClaw = [&](int position) { return block(position).mColor == B::COLOR_POLLUTION; };
    if (std::ranges::any_of(badBlocks, isClaw) || std::ranges::any_of(matches, isClaw))
        mPollutionSpreadAllowed = false; // a turn that takes a claw lets none spread
    addToMatchArray(badBlocks);
    for (const int position : badBlocks)
        block(position).mRemove = true;
    return badBlocks;
}

// Lowers the counters of the trapped blocks that were hit and sorts them: those still trapped go
// to remaining and leave the match, those set free go to toRemove and stay in matches.
void BoardLogic::resolveCounterBlocks(CellList& matches, int numBadBlocks, CellList& remaining, CellList& toRemove)
{
    // With 7 cells in mMatchesStandard and 2 bad blocks, a hit by the path takes 5 off a counter.
    const int pathLength = mMatchesStandard.size() - numBadBlocks;
    toRemove.clear();
    for (const int position : matches) {
        Block& at = block(position);
        if (!isCounterBlock(at))
            continue;
        // A cell that is in neither the power's nor the bombs' list counts as hit by the path too,
        // even when mMatchesStandard lacks it.
        const bool isHitByPath = mMatchesStandard.contains(position)
            || !(mMatchesPowerRemove.contains(position) || mMatchesBombRemove.contains(position));
        // With a path length of 5, a counter of 8 goes to 3 when the path hits it and to 7 when
        // only a power or bomb does. Whether the block is still trapped is asked after the new
        // value is set.
        at.setCounterVal(at.mCounterVal - (isHitByPath ? pathLength : 1));
        (isCounterBlock(at) ? remaining : toRemove).add(position);
    }
    for (const int position : mMatchesPowerRemove)
        if (isCounterBlock(block(position)))
            remaining.add(position);
    // The removal waits for a loop of its own, since matches is being walked above and must not
    // shrink meanwhile.
    for (const int position : remaining) {
        matches.remove(position);
        mMatches.remove(position); // the bonus run brings a list of its own
        mMatchesPowerRemove.remove(position);
        block(position).mRemove = false; // a trapped claw was as good as gone
    }
}

// Only flags the oil and keeps its number of turns. Oil under anything but a standard block is
// left as it is.
void BoardLogic::removeOils(const CellList& matches)
{
    for (const int position : matches)
        if (Oil& oil = mBoard.oil(position); oil.isActive() && isStandardBlock(block(position)))
            oil.setState(Oil::STATE_FLAGGED_REDUCE_OIL, oil.mTurns);
}

void BoardLogic::setOilState(int position, Oil::State state, int turns)
{
    Oil& oil = mBoard.oil(position);
    // The state is set first, because the overlay is shown or hidden by what isActive says
    // afterwards.
    oil.setState(state, turns);
    if (oil.isActive())
        block(position).addOilOverlayImg(turns);
    else
        block(position).hideOilOverlayImg();
}

double BoardLogic::getScoreMultiplier(const CellList& cells) const
{
    // Without marked blocks the score stays as it is; with 2 of them the factor is 3 times
    // SCORE_MULTIPLIER.
    const auto marked = std::ranges::count_if(cells, [&](int position) { return block(position).mScoreMult; });
    return marked == 0 ? 1 : static_cast<double>(marked + 1) * B::SCORE_MULTIPLIER;
}

// Looks at one cell per column: the first from the last row upwards that isn't an invisible
// obstacle. So a column gives one egg at most, and an egg on a portal entry isn't collected.
CellList BoardLogic::checkRemoveEgg() const
{
    CellList eggs;
    for (int col = 0; col < NUM_COLS; ++col)
        for (int row = NUM_ROWS - 1; row >= 0; --row) {
            const int position = HexGeometry::position(row, col);
            const Block& at = block(position);
            if (at.mColor == B::COLOR_EGG && !at.mRemove && !isPortalEntry(position))
                eggs.add(position);
            if (at.mColor != B::COLOR_INVIS_OBSTACLE)
                break;
        }
    return eggs;
}

bool BoardLogic::canPollute(int position) const { return !getPollutionBlockValidDirections(position).empty(); }

CellList BoardLogic::getPollutionBlockValidDirections(int position) const
{
    CellList cells;
    for (const int neighbour : getNeighbours(position))
        if (isPolluteableBlock(block(neighbour)))
            cells.add(neighbour);
    return cells;
}

// Only chooses the claw and its target; the board isn't changed here. Nothing comes back when
// spreading is off for the turn or no claw has a neighbour it can take.
std::optional<BoardLogic::Spread> BoardLogic::spreadPollution() const
{
    if (!mPollutionSpreadAllowed)
        return std::nullopt;
    CellList claws;
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (isPollutionBlock(block(position)) && canPollute(position))
            claws.add(position);
    if (claws.empty())
        return std::nullopt;
    // The claw is drawn before the target, so one with five free neighbours has no more entries in
    // the draw than one with a single neighbour. The second draw can't meet an empty list, as
    // canPollute has been asked for each claw.
    const int claw = oneOf(claws);
    return Spread{claw, oneOf(getPollutionBlockValidDirections(claw))};
}

// Tells whether a group of the wanted size exists and, if not, plans new colours. The plan is left
// in mNoMovesColors, where -1 means that the cell keeps its colour; the blocks look the same
// afterwards.
BoardLogic::Moves BoardLogic::ensureMatch(int minimum)
{
    // Trapped blocks can be part of a match but are never repainted.
    const auto isRecolourable = [&](int position) {
        return isBlockMatchable(block(position)) && !isCounterBlock(block(position));
    };
    mMatchesPowerRemove.clear();
    mMatchesStandard.clear();
    mNoMovesColors.fill(-1);
    CellList recolourable;
    for (int position = 0; position < NUM_BLOCKS; ++position) {
        if (!isBlockMatchable(block(position)))
            continue;
        if (isRecolourable(position))
            recolourable.add(position);
        mMatches.clear();
        floodFillHexCheck(position, mMatches, block(position).mColor, minimum);
        if (mMatches.size() >= minimum) {
            resetMatches();
            return Moves::Found;
        }
    }
    resetMatches();

    CellList possible;
    int possibleColor = B::COLOR_BLUE;
    // Asked before any colour is tried: a group found here is what the fallback below relies on,
    // and without one no repainting can help.
    if (!findPossibleGroup(recolourable, minimum, possible, possibleColor))
        return Moves::Impossible;

    // Colours are tried on the blocks themselves, which get their own back afterwards.
    for (const int position : recolourable)
        mNoMovesOrigColors[static_cast<std::size_t>(position)] = block(position).mColor;
    // Writes the block, which the flood fill reads, and the plan, which outlives the restoring
    // below.
    const auto paint = [&](int position, int color) {
        block(position).mColor = mNoMovesColors[static_cast<std::size_t>(position)] = color;
    };
    bool found = false;
    for (int attempt = 0; attempt < MAX_RECOLOURINGS && !found; ++attempt) {
        for (const int position : recolourable)
            paint(position, getNewColor());
        found = std::ranges::any_of(recolourable, [&](int position) {
            CellList group;
            floodFillHexCheck(position, group, block(position).mColor, minimum);
            return group.size() >= minimum;
        });
    }
    // When chance has failed, the last attempt stays as it is except for the possible group, which
    // gets one colour. Its trapped members already have that colour.
    if (!found)
        for (const int position : possible)
            if (recolourable.contains(position))
                paint(position, possibleColor);
    for (const int position : recolourable)
        block(position).mColor = mNoMovesOrigColors[static_cast<std::size_t>(position)];
    return Moves::Recolour;
}

// Cells that hang together and can all have one colour that the level draws. Trapped blocks keep theirs.
bool BoardLogic::findPossibleGroup(const CellList& recolourable, int minimum, CellList& group, int& color) const
{
    // The loop variable is the caller's own, so on success it holds the colour that the group can
    // have.
    for (color = B::COLOR_BLUE; color < B::NUM_STANDARD_COLORS; ++color) {
        const auto index = static_cast<std::size_t>(color);
        // The ranges are running upper bounds. With 100, 100, 250 the second colour spans nothing
        // and is never drawn, so it is skipped. When the last bound is 0, blue alone is tried.
        const bool isDrawn = mColorRanges[index] > (color > 0 ? mColorRanges[index - 1] : 0);
        if (!isDrawn && !(mColorRanges.back() == 0 && color == B::COLOR_BLUE))
            continue;
        for (const int start : recolourable) {
            group = {start};
            // The group grows while it is walked, until no neighbour is left that can be repainted
            // or already has the colour.
            for (int i = 0; i < group.size(); ++i)
                for (const int neighbour : getNeighbours(group[i]))
                    if (recolourable.contains(neighbour)
                        || (isBlockMatchable(block(neighbour)) && block(neighbour).mColor == color))
                        group.add(neighbour);
            if (group.size() >= minimum)
                return true;
        }
    }
    return false;
}

// Returns a pointer to mMatches itself, so the next search or path overwrites the result. A
// negative start counts as 0, and cells are tried in steps of two: from 5 it goes on to 7 and 9.
const CellList* BoardLogic::findMatch(int start, int minimum)
{
    mMatchesPowerRemove.clear();
    mMatches.clear();
    mMatchesStandard.clear();
    for (int position = std::max(start, 0); position < NUM_BLOCKS; position += 2) {
        mMatches.clear();
        if (isBlockMatchable(block(position)))
            floodFillHexCheck(position, mMatches, block(position).mColor, minimum, true);
        if (mMatches.size() >= minimum)
            return &mMatches;
    }
    return nullptr;
}
