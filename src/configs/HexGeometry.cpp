#include "configs/HexGeometry.h"

#include <cmath>

namespace HexGeometry {

using B = BoardConstants;

Point tileOrigin(int position)
{
    const double lower = isRaised(col(position)) ? 0 : B::HEX_H / 2.0;
    return {col(position) * double(B::HEX_W - B::BLOCK_OVERLAP_W), row(position) * B::HEX_H + lower};
}

Point cellOrigin(int position, Point grid)
{
    const int lower = isRaised(col(position)) ? 0 : B::BLOCK_ROW_OFFSET_Y;
    return {std::trunc(grid.x + B::BOARD_OFFSET_FROM_GRID_X) + col(position) * (B::HEX_W - B::BLOCK_OVERLAP_W),
            std::trunc(grid.y + B::BOARD_OFFSET_FROM_GRID_Y) + row(position) * B::HEX_H + lower};
}

Point cellCentre(int position, Point grid)
{
    const Point origin = cellOrigin(position, grid);
    return {origin.x + B::HEX_W / 2.0, origin.y + B::HEX_H / 2.0};
}

Point cellFoot(int position, Point grid)
{
    const Point origin = cellOrigin(position, grid);
    return {origin.x + B::HEX_W / 2.0, origin.y + B::HEX_H + B::HEX_BLOCK_OFFSET_Y};
}

} // namespace HexGeometry
