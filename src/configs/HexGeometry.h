// Where the cells of the board lie: which are neighbours, and where each is drawn. A cell is named by its position,
// row * 9 + column; -1 is no cell.
#pragma once

#include "configs/BoardConstants.h"

namespace HexGeometry {

constexpr int ROWS = BoardConstants::NUM_ROWS_DEFAULT;
constexpr int COLS = BoardConstants::NUM_COLS_DEFAULT;
constexpr int ODD_COL = 1; // columns whose index modulo 2 is this are raised: drawn half a cell higher

constexpr int position(int row, int col)
{
    return row >= 0 && row < ROWS && col >= 0 && col < COLS ? row * COLS + col : -1;
}
constexpr int row(int position) { return position / COLS; }
constexpr int col(int position) { return position % COLS; }
constexpr bool isRaised(int col) { return col % 2 == ODD_COL; }

// The cell next to this one in a direction of BoardConstants (INDEX_...); -1 outside the board, which never wraps.
constexpr int neighbour(int position, int direction)
{
    struct Step {
        int row, col;
    };
    constexpr Step RAISED[] = {{-1, -1}, {0, -1}, {-1, 1}, {0, 1}, {-1, 0}, {1, 0}};
    constexpr Step LOWER[] = {{0, -1}, {1, -1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}};
    const Step step = (isRaised(col(position)) ? RAISED : LOWER)[direction];
    return HexGeometry::position(row(position) + step.row, col(position) + step.col);
}

// The top left corner of a tile inside the layer of tiles.
Point tileOrigin(int position);

// The top left corner of a cell on the board, and the points of it that others are placed by. The grid is the place
// of the layer of tiles; it counts in whole pixels.
Point cellOrigin(int position, Point grid);
Point cellCentre(int position, Point grid); // touches, oil, portals, scores, particles
Point cellFoot(int position, Point grid);   // what blocks stand on

} // namespace HexGeometry
