// How blocks fall, slide and go through portals, and how the board fills up again.
#include "framework/utils/KSUtils.h"
#include "game/core/BoardAnimConstants.h"
#include "game/core/BoardLogic.h"

using B = BoardConstants;

void BoardLogic::setState(int state)
{
    // Changes between two states that are not idle keep the count, so the passes of one resolution
    // add up towards MAX_PASSES.
    if (mState == B::STATE_IDLE || state == B::STATE_IDLE) { // a resolution begins or ends
        mPasses = 0;
        forgetPortalsTaken();
    }
    mState = state;
}

void BoardLogic::forgetPortalsTaken()
{
    mGoingRound = false;
    // Only a trip through a portal sets these flags, so a board without portals has nothing to
    // reset.
    if (!mBoard.mPortals.empty())
        for (const Ref<Block>& each : mBoard.mBlocks)
            each->mPortalsTaken.reset();
}

// The falls follow mLink after this test or the one for exits. A portal without a link is planned
// like an ordinary cell.
bool BoardLogic::isPortalEntry(int position) const
{
    const Portal* portal = mBoard.getPortal(position);
    return portal && portal->isEntry() && portal->isLinked();
}

bool BoardLogic::isPortalExit(int position) const
{
    const Portal* portal = mBoard.getPortal(position);
    return portal && portal->isExit() && portal->isLinked();
}

void BoardLogic::resolveVerticals()
{
    ++mPasses;
    clearLegs();
    mPortalExitsResolving.clear();
    for (const int col : mColumnsWithRemovedBlocks)
        planFalls(col);
    // Exits wait until every column is planned, because resolvePortal replaces plans that
    // planFalls has made for blocks above the entry.
    for (Portal* exit : mPortalExitsResolving)
        resolvePortal(*exit);
    // Blocks have to move before the refill: the exchange carries the gaps upwards, and
    // generateNewBlocks counts the gaps that are open to the top.
    moveBlocksIntoPosition();
    generateNewBlocks(false);
}

void BoardLogic::resolveHorizontals()
{
    ++mPasses;
    clearLegs();
    CellList reached; // columns: each takes one block in a pass
    // The lowest gaps are served first, and within a row the leftmost. A column that has taken its
    // block is skipped for the rest of the pass, so its other gaps wait for the next one.
    for (int row = NUM_ROWS - 1; row >= 0; --row)
        for (int col = 0; col < NUM_COLS; ++col) {
            const int position = HexGeometry::position(row, col);
            if (reached.contains(col) || !block(position).mRemove)
                continue;
            const int sliding = checkSlideInFromAbove(position);
            if (sliding < 0)
                continue;
            block(sliding).addResolvePos(position, sliding);
            // One column loses a block and the other gains one, so both have to be listed for the
            // exchange and the refill. The order of entry is the order in which they are handled.
            mColumnsWithRemovedBlocks.add(getCol(sliding));
            mColumnsWithRemovedBlocks.add(col);
            reached.add(col);
            moveAllBlocksAboveDown(sliding);
        }
    moveBlocksIntoPosition();
    generateNewBlocks(true);
}

// Gaps left by slides are no longer in mMatches, and planFalls does not feed a portal exit whose
// own cell is such an old gap. Entering all gaps as matched lets the portals fill them again.
void BoardLogic::setAllRemovedBlocksToMatched()
{
    resetMatches();
    for (int position = 0; position < NUM_BLOCKS; ++position)
        if (block(position).mRemove) {
            mMatches.add(position);
            mColumnsWithRemovedBlocks.add(getCol(position));
        }
}

void BoardLogic::setBlockFallDelays()
{
    for (const int col : mColumnsWithRemovedBlocks) {
        int place = -1;
        for (int row = NUM_ROWS - 1; row >= 0; --row) {
            const int position = HexGeometry::position(row, col);
            // Blocks that stand still take no place in the queue. In a column where three blocks
            // fall, they get the delays 0, 1 and 2 from the bottom up, whatever lies between them.
            if (block(position).mBlocksToFall <= 0)
                continue;
            block(position).mFallDelay = ++place;
            if (!isPortalEntry(position))
                continue;
            const Block& atExit = block(mBoard.getPortal(position)->mLink->mPos);
            // Blocks behind the entry also wait for those that have gone through. If the block at
            // the entry has delay 2 and the one at the exit has delay 1, place becomes 4 and the
            // next block above gets 5.
            if (atExit.mResolveViaPortal)
                place += atExit.mFallDelay + 1;
        }
    }
}

// Takes the cell where the block now stands and not the one it came from, since mFallingBlocks
// holds targets.
void BoardLogic::removeBlockFromFalling(int position)
{
    mFallingBlocks.remove(position);
    block(position).doFinishedFalling();
}

// Legs that an earlier pass has planned and not carried out lead nowhere now.
void BoardLogic::clearLegs()
{
    for (const Ref<Block>& each : mBoard.mBlocks)
        each->clearResolvePositions();
}

// Plans the falls of one column, from the bottom up. Gaps and holes are counted since the last cell that stops a fall.
void BoardLogic::planFalls(int col)
{
    int gaps = 0, holes = 0;
    CellList occupied;
    for (int row = NUM_ROWS - 1; row >= 0; --row) {
        const int position = HexGeometry::position(row, col);
        const bool isMatched = mMatches.contains(position);
        // Matched cells turn into gaps only here, so the column of a match must be in
        // mColumnsWithRemovedBlocks for its blocks to fall.
        if (isMatched)
            block(position).mRemove = true;

        if (isPortalEntry(position)) { // what stands above it leaves through it
            // Gaps below the entry don't count for what is above it. A matched entry is itself one
            // free cell into which the column can close up.
            gaps = isMatched ? 1 : 0;
            holes = 0;
        } else if (isPortalExit(position)) { // nothing falls past it; the portal fills what is free from here down
            const bool isEarlierGap = block(position).mRemove && !isMatched;
            // A false from planCell means that the exit is blocked, and then nothing is sent
            // through. When the block at the exit falls, gaps stays the same, because the free
            // cells only move up to the exit.
            if (!isEarlierGap && planCell(position, holes, gaps, occupied)) {
                Portal* exit = mBoard.getPortal(position);
                exit->mResolveRowsToFall = gaps;
                exit->mResolveHolesToFall = holes;
                exit->mResolveOccupiedPositionsInCol = occupied;
                mPortalExitsResolving.push_back(exit);
            }
            gaps = holes = 0;
        } else if (!planCell(position, holes, gaps, occupied)) {
            gaps = holes = 0;
        }
    }
}

// Counts a cell or lets its block fall; false when it stands still and stops what is above it.
bool BoardLogic::planCell(int position, int& holes, int& gaps, CellList& occupied)
{
    const Block& at = block(position);
    if (at.mRemove) {
        ++gaps;
    } else if (isHole(at)) {
        ++holes;
    } else {
        // With nothing free below, the block stands and the caller starts counting anew above it.
        if (!isBlockMoveable(at) || (gaps == 0 && holes == 0))
            return false;
        planFall(position, holes, gaps, occupied);
    }
    return true;
}

// Gives a block its way down, or ends the counting below it when it stays where it is.
void BoardLogic::planFall(int position, int& holes, int& gaps, CellList& occupied)
{
    const int to = getResolveNewPos(position, holes, gaps, occupied);
    // The target is noted even when the block stays, so that no block from above is sent into the
    // same cell.
    occupied.add(to);
    if (to == position)
        gaps = holes = 0;
    else
        block(position).addResolvePos(to, position);
}

int BoardLogic::getResolveNewPos(int position, int holes, int gaps, const CellList& occupied) const
{
    // Starts at the deepest cell the counts allow and climbs past the board's edge, holes and
    // taken cells. With a gap in row 3, a hole in row 2 and berries in rows 1 and 0, the lower
    // berry goes to 1 + 2 = 3. The upper one tries row 2, meets the hole and takes row 1. The edge
    // is tested first so that block() gets a cell on the board, and row 0 ends the climb.
    int to = position + (holes + gaps) * NUM_COLS;
    while (to >= NUM_BLOCKS || (getRow(to) > 0 && (isHole(block(to)) || occupied.contains(to))))
        to -= NUM_COLS;
    return to;
}

// Sends the lowest blocks above the entry into the free cells at and below the exit; those behind close up.
void BoardLogic::resolvePortal(Portal& exit)
{
    const int entry = exit.mLink->mPos;
    CellList& occupied = exit.mResolveOccupiedPositionsInCol;
    // The entry's column closes up by as many cells as the exit has free, plus the gaps found on
    // the way up.
    int gaps = exit.mResolveRowsToFall, holes = 0;
    // Rows below the exit that the next block may reach. With two free cells the first block goes
    // one row below the exit, the second to the exit itself, and then room is -1. A third block,
    // two rows above the entry, closes up by 2 and stands in the entry.
    int room = exit.mResolveRowsToFall - 1;
    for (int position = entry; position >= 0; position -= NUM_COLS) {
        Block& at = block(position);
        if (mMatches.contains(position)) {
            ++gaps;
        } else if (isHole(at)) {
            ++holes;
        } else if (position != entry && (isPortalExit(position) || isPortalEntry(position))) {
            // Another portal ends the stretch that this entry draws from.
            return;
        } else if (isBlockMoveable(at)) {
            if (gaps == 0 && holes == 0)
                continue;
            // planFalls may have given this block a way down in its own column, which would
            // otherwise stay in front of the new legs.
            at.clearResolvePositions();
            if (room < 0) {
                planFall(position, holes, gaps, occupied);
                continue;
            }
            const int to = getResolveNewPos(exit.mPos, exit.mResolveHolesToFall, room, occupied);
            // The first leg ends one row below the entry, which may be off the board, and the
            // second starts at the exit. The last leg holds the real target, and that is what the
            // exchange goes by.
            at.addResolvePos(entry + NUM_COLS, position);
            at.addResolvePos(to, exit.mPos);
            at.mResolveViaPortal = true;
            occupied.add(to);
            // The entry's column may have had no match of its own. Without this it would be
            // neither moved nor refilled.
            mColumnsWithRemovedBlocks.add(getCol(entry));
            --room;
        } else if (at.mRemove) {
            ++gaps;
        } else {
            return;
        }
    }
}

// The block that slides into an empty cell; -1 when none can. Eggs go first.
int BoardLogic::checkSlideInFromAbove(int position) const
{
    const auto candidate = [&](int direction) {
        const int from = HexGeometry::neighbour(position, direction);
        return from >= 0 && isBlockMoveable(block(from)) ? from : -1;
    };
    const int left = candidate(B::INDEX_LEFT_TOP), right = candidate(B::INDEX_RIGHT_TOP);
    // With one candidate missing, the larger value is the one that exists; with both missing it is
    // -1.
    if (left < 0 || right < 0)
        return std::max(left, right);
    if (block(left).mColor == B::COLOR_EGG)
        return left;
    if (block(right).mColor == B::COLOR_EGG)
        return right;
    // A number is drawn only when both sides could slide and neither is an egg. Any further draw
    // would shift the colours that a seeded level gets afterwards.
    return KSUtils::randInt(2, KSUtils::Chance::Seeded) == 1 ? left : right;
}

// Plans how a column closes up above a block that slides away.
void BoardLogic::moveAllBlocksAboveDown(int sliding)
{
    // The first gap is the cell that the sliding block leaves. Holes are added to gaps in this
    // walk, which works because getResolveNewPos uses only the sum of the two.
    int gaps = 1, holes = 0;
    CellList occupied;
    for (int position = sliding - NUM_COLS; position >= 0; position -= NUM_COLS) {
        const Block& at = block(position);
        if (isPortalExit(position)) {
            // The block at the exit may still fall, but nothing from above follows it past the
            // exit.
            if (gaps > 0 && isBlockMoveable(at))
                planFall(position, holes, gaps, occupied);
            gaps = 0;
        } else if (isPortalEntry(position)) {
            gaps = 0;
        } else if (at.mRemove || isHole(at)) {
            ++gaps;
        } else if (!isBlockMoveable(at)) {
            gaps = 0;
        } else if (gaps > 0) {
            planFall(position, holes, gaps, occupied);
        }
    }
}

void BoardLogic::moveBlocksIntoPosition()
{
    for (const int col : mColumnsWithRemovedBlocks)
        for (int row = 0; row < NUM_ROWS; ++row)
            block(HexGeometry::position(row, col)).mFinalPosition = false;

    mPortalStarts.clear();
    for (const int col : mColumnsWithRemovedBlocks)
        for (int row = NUM_ROWS - 1; row >= 0; --row) {
            const int position = HexGeometry::position(row, col);
            Block& from = block(position);
            if (!isBlockMoveable(from) || from.mResolveTo.empty() || from.mFinalPosition)
                continue;
            // The target lies in the exit's column, which may not have moved yet, so the trip
            // waits until all ordinary falls are done. The blocks above wait too, as they close up
            // into the cells it leaves.
            if (from.mResolveViaPortal) {
                mPortalStarts.push_back(position);
                break;
            }
            const int target = from.mResolveTo.back();
            Block& to = block(target);
            from.clearResolvePositions();
            Block::swapBlocks(from, to);
            mBoard.centerBlockX(from);
            mFallingBlocks.add(target);
            // After the exchange the moved block is in the target cell and the gap in the old one,
            // so the fall is written to the target: from row 2 to row 5 it is 3.
            to.mBlocksToFall = getRow(target) - row;
            to.mResolveFrom.assign(1, position);
        }
    for (const int start : mPortalStarts)
        moveBlocksAbovePortalIntoPosition(start);

    // By now the gaps have been carried to their last places, so this meets the cells that are
    // really left empty.
    for (const int col : mColumnsWithRemovedBlocks)
        for (int row = 0; row < NUM_ROWS; ++row)
            if (Block& at = block(HexGeometry::position(row, col)); at.mRemove)
                at.remove();
}

// These keep all their legs: they are shown falling into the entry, then out of the exit.
void BoardLogic::moveBlocksAbovePortalIntoPosition(int start)
{
    for (int position = start; position >= 0; position -= NUM_COLS) {
        Block& from = block(position);
        if (!isBlockMoveable(from) || from.mResolveTo.empty() || from.mFinalPosition)
            continue;
        const int target = from.mResolveTo.back();
        Block& to = block(target);
        std::swap(from.mResolveTo, to.mResolveTo);
        std::swap(from.mResolveFrom, to.mResolveFrom);
        // A portal can lead a block back into the cell it started from. Clearing would then wipe
        // out the legs that still have to be shown.
        if (&from != &to)
            from.clearResolvePositions();
        Block::swapBlocks(from, to);
        mFallingBlocks.add(target);
        // Counts the first leg only. For an entry in row 3 and a block in row 1, the leg ends in
        // row 4 and the block has 3 rows to fall.
        to.mBlocksToFall = getRow(to.mResolveTo.front()) - getRow(position);
        to.mFinalPosition = true;
        if (to.mResolveViaPortal) {
            const auto exit = static_cast<std::size_t>(to.mResolveFrom.back());
            // Tested before the flag is set: a second trip through the same exit, with no new
            // block made in between, means that blocks are circling.
            mGoingRound |= to.mPortalsTaken.test(exit);
            to.mPortalsTaken.set(exit);
        }
    }
}

void BoardLogic::generateNewBlocks(bool slides)
{
    std::array<int, NUM_COLS> numNew{};
    for (const int col : mColumnsWithRemovedBlocks)
        for (int row = 0; row < NUM_ROWS; ++row) {
            const Block& at = block(HexGeometry::position(row, col));
            // The first block that stands closes the column, so gaps below it are not filled from
            // the top. Holes let new blocks through but need none themselves.
            if (!at.mRemove && !isHole(at))
                break;
            numNew[static_cast<std::size_t>(col)] += at.mRemove ? 1 : 0;
        }

    CellList eggCandidates;
    for (const int col : mColumnsWithRemovedBlocks) {
        const int inColumn = numNew[static_cast<std::size_t>(col)];
        int above = inColumn, holes = 0;
        for (int row = 0; row < NUM_ROWS; ++row) {
            const int position = HexGeometry::position(row, col);
            if (isPortalExit(position)) {
                // Below an exit only the portal brings blocks, and only in a vertical pass. After
                // slides such gaps stay open until the next one.
                if (!slides)
                    generateNewBlocksThroughPortalExit(*mBoard.getPortal(position), eggCandidates);
                break;
            }
            if (isHole(block(position))) {
                ++holes;
            } else if (above > 0) { // the column is open up to here
                Block& made = generateNewBlock(position, eggCandidates);
                made.mResolveAboveBoard = above--;
                // With a gap, a hole and a gap at the top, inColumn is 2. The block for row 0
                // starts 2 rows above the board and falls 2; the one for row 2 starts 1 row above
                // and falls 2 + 1 = 3.
                made.mBlocksToFall = inColumn + holes;
                mBoard.centerBlockX(made);
                if (isPortalEntry(position))
                    break;
            }
        }
        if (mEggsToGenerate > 0)
            generateEggs(eggCandidates);
    }
}

Block& BoardLogic::generateNewBlock(int position, CellList& eggCandidates)
{
    // A new block shows that the board is still filling up, so trips made before it no longer
    // count as going round. The number of passes is kept.
    forgetPortalsTaken();
    Block& made = block(position);
    made.reset(position, getNewColor());
    mFallingBlocks.add(position);
    if (mEggsToGenerate > 0)
        eggCandidates.add(position);
    return made;
}

// Feeds an exit from above the board once nothing is left above its entry.
void BoardLogic::generateNewBlocksThroughPortalExit(const Portal& exit, CellList& eggCandidates)
{
    // A cell in row 0 has the same number as its column, so top is the highest cell above the
    // entry.
    const int entry = exit.mLink->mPos, top = getCol(entry);
    if (!canGenerateFallingBlocksAbovePortalEntry(entry))
        return;
    int end = exit.mPos;
    // Finds the first cell below the exit that is taken. With rows 2 and 3 free and a berry in row
    // 4, the block for row 3 gets 1 and the one for row 2 gets 2, so the lower one comes first.
    while (end < NUM_BLOCKS && (block(end).mRemove || isHole(block(end))))
        end += NUM_COLS;
    for (int position = exit.mPos; position < end; position += NUM_COLS) {
        if (!block(position).mRemove)
            continue;
        Block& made = generateNewBlock(position, eggCandidates);
        made.mBlocksToFall = made.mResolveAboveBoard = (end - position) / NUM_COLS;
        made.addResolvePos(entry + NUM_COLS, top);
        made.addResolvePos(position, exit.mPos);
        made.mResolveViaPortal = true;
        mBoard.setPositionTo(made, top);
    }
}

bool BoardLogic::canGenerateFallingBlocksAbovePortalEntry(int entry) const
{
    // The entry's own cell is not looked at. For an entry in the top row there is nothing to check
    // and the answer is true.
    for (int position = entry - NUM_COLS; position >= 0; position -= NUM_COLS)
        if (!block(position).mRemove && !isHole(block(position)))
            return false;
    return true;
}

// Turns new blocks that come in over the top row into eggs while the level has some to give.
void BoardLogic::generateEggs(const CellList& candidates)
{
    for (const int position : candidates) {
        Block& at = block(position);
        // Candidates pile up over the columns of a refill, so cells of earlier columns come by
        // here again.
        if (getRow(position) != 0 || mEggExcludedCols.contains(getCol(position)) || !isStandardBlock(at)
            || at.mResolveViaPortal)
            continue;
        // The block has drawn its colour already, so an egg in its place does not shift the seeded
        // draws that follow.
        at.setAnimState(Block::STATE_STATIC, BoardAnimConstants::FPS, 0, B::COLOR_EGG);
        mBoard.centerBlockX(at);
        ++mEggsGenerated;
        if (--mEggsToGenerate <= 0)
            return;
    }
}

int BoardLogic::getNewColor()
{
    const int drawn = KSUtils::randInt(mColorRanges.back(), KSUtils::Chance::Seeded);
    // Takes the first colour whose sum lies above the draw. With sums 10, 30, 60 a draw of 9 gives
    // the first colour and 10 the second. A colour of weight 0 has the same sum as the one before
    // it and is never chosen.
    for (int color = 0; color < B::NUM_STANDARD_COLORS; ++color)
        if (mColorRanges[static_cast<std::size_t>(color)] > drawn)
            return color;
    return B::COLOR_BLUE;
}
