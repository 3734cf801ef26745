// The tiles under the board's cells: the shape of the playing field.
#pragma once

#include "configs/BoardConstants.h"
#include "scene/Container.h"

class Grid : public Container {
public:
    static constexpr int NUM_TILES = BoardConstants::NUM_ROWS_DEFAULT * BoardConstants::NUM_COLS_DEFAULT;

    void setTile(int tile, int position) { mTiles[static_cast<std::size_t>(position)] = tile; }
    int getTile(int position) const { return mTiles[static_cast<std::size_t>(position)]; }

    void initTiles() {}
    Rectangle mVisibleBounds;
    std::vector<int> mTiles = std::vector<int>(NUM_TILES, BoardConstants::TILE_EXISTS);

    HAS_FIELDS(Grid)
};
