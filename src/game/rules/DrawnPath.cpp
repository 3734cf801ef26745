#include "game/rules/DrawnPath.h"

using B = BoardConstants;

namespace {

constexpr double MOST_UNCERTAIN = 90; // pixels from where the finger was; a cell's width
constexpr int MOST_STEPS_BACK = 2;    // further back a touch is a finger that only passes by

} // namespace

void DrawnPath::begin(Point where)
{
    clear();
    checkTouch(where);
}

// A fast finger jumps over cells between two events, so the path first takes what lies on its way. The further a point
// is from where the finger is known to have been, the wider it reaches. A finger that came down while berries were
// still falling begins its path where it was.
void DrawnPath::move(Point from, Point to)
{
    if (mCells.empty())
        checkTouch(from);
    const Point way = to - from;
    const double length = way.length(), step = std::max(B::TOUCH_LERP_DISTANCE, 1);
    for (double gone = step; gone < length; gone += step) {
        const double steps = std::min({gone, length - gone, MOST_UNCERTAIN}) / step;
        takeNearestOnTheWay(from + way * (gone / length), B::BLOCK_TOUCH_RADIUS_SQ + steps * B::FUZZY_TOUCH_RADIUS_SQ);
    }
    checkTouch(to);
}

void DrawnPath::takeNearestOnTheWay(Point where, double reachSquared)
{
    if (mCells.empty())
        return;
    int nearest = -1;
    for (const int position : BoardLogic::getNeighbours(mCells.back()))
        if (const double distance = distanceSquared(position, where); distance < reachSquared && canTake(position)) {
            nearest = position;
            reachSquared = distance;
        }
    if (nearest >= 0)
        mCells.add(nearest);
}

void DrawnPath::checkTouch(Point where)
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        if (distanceSquared(position, where) >= B::BLOCK_TOUCH_RADIUS_SQ)
            continue;
        if (canTake(position))
            mCells.add(position);
        else if (const int place = mCells.indexOf(position); place >= 0 && place >= mCells.size() - 1 - MOST_STEPS_BACK)
            mCells.cutTo(place + 1);
    }
}

bool DrawnPath::canTake(int position) const
{
    return mBoard.cell(position).isBlockMatchable() && !mCells.contains(position)
        && (mCells.empty()
            || (mBoard.cell(position).mColor == mBoard.cell(mCells.back()).mColor
                && BoardLogic::doBlocksTouch(mCells.back(), position)));
}

double DrawnPath::distanceSquared(int position, Point where) const
{
    const Point way = HexGeometry::cellCentre(position, mGrid) - where;
    return way.x * way.x + way.y * way.y;
}
