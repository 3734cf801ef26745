// The berries that a finger joins. Only touches change it, and only at its end: whoever shows it keeps what both have
// in common and draws the rest anew. It needs no screen.
#pragma once

#include "game/rules/BoardLogic.h"

class DrawnPath {
public:
    static constexpr int MIN_PATH = 3; // a shorter one is dropped when the finger goes up

    explicit DrawnPath(const BoardLogic& board, Point grid = {}) : mBoard(board), mGrid(grid) {}

    void begin(Point where); // a finger comes down
    void move(Point from, Point to);
    void clear() { mCells.clear(); }
    const CellList& cells() const { return mCells; }
    bool isValid() const { return mCells.size() >= MIN_PATH; }

private:
    void checkTouch(Point where);
    void takeNearestOnTheWay(Point where, double reachSquared);
    bool canTake(int position) const; // next
    double distanceSquared(int position, Point where) const;

    const BoardLogic& mBoard;
    const Point mGrid; // the place of the tiles on the board
    CellList mCells;
};
