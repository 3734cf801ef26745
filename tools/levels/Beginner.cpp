#include "Beginner.h"

CellList Beginner::findMatch()
{
    CellList best;
    double most = 0;
    for (int i = 0; i < NUM_GROUPS_SEEN; ++i) {
        const int start = mRandom.below(BoardLogic::NUM_BLOCKS);
        const CellList* group = mBoard.mBoardLogic.findMatch(start, BoardConstants::MIN_MATCH_SIZE);
        if (!group)
            continue;
        const CellList path = draw(CellList(*group));
        if (path.size() < BoardConstants::MIN_MATCH_SIZE)
            continue;
        if (const double value = mPractised.chooseHighestValuePath(path); value > most) {
            most = value;
            best = path;
        }
    }
    return best.empty() ? mPractised.findBestMatch() : best;
}

CellList Beginner::draw(const CellList& group)
{
    CellList path{group[mRandom.below(group.size())]}, next;
    do {
        mBoard.mBoardLogic.getAutoMatchValidDirections(path.back(), next, group, path);
        if (!next.empty())
            path.add(next[mRandom.below(next.size())]);
    } while (!next.empty());
    return path;
}
