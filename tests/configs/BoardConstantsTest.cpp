/*
 * Pins down the numbering and the pixel layout of a board of nine columns, whose cells count along
 * the rows from 0. Neighbours are checked by example and then by symmetry over the whole board,
 * positions by worked coordinates.
 */
#include "configs/HexGeometry.h"

#include <gtest/gtest.h>

using namespace HexGeometry;
using B = BoardConstants;

TEST(HexGeometry, NeighboursNeverWrap)
{
    struct Case {
        int cell;
        std::array<int, 6> neighbours;
    };
    // The order is left up, left down, right up, right down, up, down, with -1 beyond the edge.
    // Odd columns sit half a row higher, so cell 10 has 0 at its upper left, but cell 11 has 10
    // there.
    for (const Case& each : {Case{10, {0, 9, 2, 11, 1, 19}}, Case{11, {10, 19, 12, 21, 2, 20}},
                             Case{0, {-1, -1, 1, 10, -1, 9}}, Case{80, {79, -1, -1, -1, 71, -1}}})
        for (int direction = 0; direction < 6; ++direction)
            EXPECT_EQ(neighbour(each.cell, direction), each.neighbours[static_cast<std::size_t>(direction)])
                << each.cell << ", " << direction;

    // Whoever is a neighbour has one back.
    constexpr int OPPOSITE[] = {B::INDEX_RIGHT_BTM, B::INDEX_RIGHT_TOP, B::INDEX_LEFT_BTM,
                                B::INDEX_LEFT_TOP,  B::INDEX_BTM,       B::INDEX_TOP};
    for (int cell = 0; cell < ROWS * COLS; ++cell)
        for (int direction = 0; direction < 6; ++direction)
            if (const int next = neighbour(cell, direction); next >= 0) {
                EXPECT_EQ(neighbour(next, OPPOSITE[direction]), cell);
            }
}

TEST(HexGeometry, PlacesCells)
{
    const auto at = [](Point place) { return std::pair(place.x, place.y); };
    // Columns are 67 apart and rows 78, with even columns 39 lower. Cell 80 is row 8, column 8:
    // its origin is 8 * 67 = 536 and 8 * 78 + 39 = 663, and its centre lies 45 and 39 further on.
    EXPECT_EQ(at(cellCentre(0, {0, 0})), std::pair(45.0, 78.0));
    // 67 + 0.9 is cut to 67, where rounding would give 68.
    EXPECT_EQ(at(cellOrigin(1, {0.9, 0})), std::pair(67.0, 0.0));
    EXPECT_EQ(at(cellCentre(80, {0, 0})), std::pair(581.0, 702.0));
    EXPECT_EQ(at(cellFoot(1, {10, 200})), std::pair(122.0, 272.0));
    EXPECT_EQ(at(tileOrigin(80)), std::pair(536.0, 663.0));
}
