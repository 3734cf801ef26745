/*
 * Picks a few random starting places, draws a random path through the group found at each and
 * keeps the one worth most.
 */
#include "Beginner.h"

CellList Beginner::findMatch()
{
    CellList best;
    double most = 0;
    for (int i = 0; i < NUM_GROUPS_SEEN; ++i) {
        const int start = mRandom.below(BoardLogic::NUM_BLOCKS);
        const CellList group = mBoard.mBoardLogic.findMatch(start, BoardConstants::MIN_MATCH_SIZE);
        if (group.empty())
            continue;
        const CellList path = draw(group);
        if (path.size() < BoardConstants::MIN_MATCH_SIZE)
            continue;
        if (const double value = mPractised.chooseHighestValuePath(path); value > most) {
            most = value;
            best = path;
        }
    }
    // When no try gave a path worth more than 0, the practised player chooses.
    return best.empty() ? mPractised.findBestMatch() : best;
}

CellList Beginner::draw(const CellList& group)
{
    // No cell is taken twice, so the path ends at the latest when the group is used up.
    for (CellList path{group[mRandom.below(group.size())]};;) {
        CellList next;
        for (const int neighbour : BoardLogic::getNeighbours(path.back()))
            if (group.contains(neighbour) && !path.contains(neighbour))
                next.add(neighbour);
        if (next.empty())
            return path;
        path.add(next[mRandom.below(next.size())]);
    }
}
