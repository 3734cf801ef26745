// The tiles under the board's cells: the shape of the playing field, drawn with an edge along its lower sides, and
// with strips of light around it that shine while the pet's power is on.
#pragma once

#include "configs/BoardConstants.h"
#include "game/view/BoardScreen.h"

class Grid : public Container {
public:
    static constexpr int NUM_TILES = BoardConstants::NUM_ROWS_DEFAULT * BoardConstants::NUM_COLS_DEFAULT;

    using Tiles = std::array<std::int8_t, NUM_TILES>;

    Grid(const BoardScreen& screen, const Tiles& tiles) : mScreen(screen), mTiles(tiles) {}
    void init() override;

    bool mEditorMode = false; // tiles outside the field stay half visible

    void setTile(int tile, int position);
    int getTile(int position) const { return mTiles[static_cast<std::size_t>(position)]; }
    bool tileExists(int position) const; // it is drawn
    bool tileHidden(int position) const { return !tileExists(position); }
    // The tiles around one, by direction; holes and the world beyond the board are TILE_HOLE.
    std::array<int, 6> getSurroundingEmptyTiles(int position) const;

    Rectangle mVisibleBounds;                               // of the tiles that are drawn
    std::vector<Ref<GameSprite>> mPowerUnderlayGameSprites; // the strips of light, dark and still at first

    HAS_FIELDS(Grid)

private:
    void drawTile(int position);
    void addLights(int position);

    const BoardScreen& mScreen;
    Tiles mTiles;
    Ref<Container> mSpritePower, mSpriteBoard;
    std::vector<Ref<Container>> mTileSprites;
};
