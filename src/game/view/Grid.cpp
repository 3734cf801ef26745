/*
 * Builds one container per board position in init and keeps those containers in step with the
 * tiles afterwards through setTile. What a tile shows depends on its neighbours: a side that faces
 * an open position gets its row of SIDES, as an edge picture in drawTile and as a strip of light
 * in addLights. The strips and mVisibleBounds are settled in init from the tiles of that moment.
 * setTile indexes mTileSprites, so init has to run first.
 */
#include "game/view/Grid.h"

#include "configs/HexGeometry.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

FIELDS(Grid, Container)

using B = BoardConstants;

namespace {

// What a drawn tile gets on a side where the field ends.
struct Side {
    // The row number in SIDES is the direction given to HexGeometry::neighbour, so the rows can't
    // be reordered on their own.
    int edge; // the picture of its depth; -1: none
    Point edgeOffset;
    const char* light;
    Point lightOffset;
    // Added to the height of the clip itself; the three sides with an edge picture have 12, the
    // others 0.
    double lightExtraHeight;
};
// clang-format off
const Side SIDES[] = {
    {-1,                                 {0, 0},   "glow_tl", {-32, -31}, 0},
    {Ids::IMG_CORE_BOARD_DEPTH_LEFT_ID,  {0, 39},  "glow_bl", {-32, 18},  12},
    {-1,                                 {0, 0},   "glow_tr", {55, -31},  0},
    {Ids::IMG_CORE_BOARD_DEPTH_RIGHT_ID, {67, 39}, "glow_br", {55, 18},   12},
    {-1,                                 {0, 0},   "glow_t_", {-3, -31},  0},
    {Ids::IMG_CORE_BOARD_DEPTH_MID_ID,   {23, 77}, "glow_b_", {-3, 81},   12},
};
// clang-format on
constexpr double POWER_LIGHT_FPS = 15;

bool isOpen(int tile) { return tile == B::TILE_HOLE || tile == B::TILE_INVIS_OBSTACLE; }

// Obstacles are dark everywhere. Other tiles are dark in every third row, shifted by one between
// columns: rows 0, 3, 6 in odd columns and 1, 4, 7 in even ones. Row 0 of an even column gives -1
// % 3 = -1, which is not dark.
bool isDark(int tile, int position)
{
    const int row = HexGeometry::row(position), col = HexGeometry::col(position);
    return tile == B::TILE_OBSTACLE || (col % 2 == 1 ? row : row - 1) % 3 == 0;
}

} // namespace

bool Grid::tileExists(int position) const { return !isOpen(getTile(position)); }

// Gives the tile values of all six neighbours, not just the empty ones; callers pick those with
// isOpen. A negative neighbour means that the board ends there.
std::array<int, 6> Grid::getSurroundingEmptyTiles(int position) const
{
    std::array<int, 6> tiles{};
    for (int direction = 0; direction < 6; ++direction) {
        const int neighbour = HexGeometry::neighbour(position, direction);
        tiles[static_cast<std::size_t>(direction)] = neighbour < 0 ? B::TILE_HOLE : getTile(neighbour);
    }
    return tiles;
}

void Grid::init()
{
    touchable = false;
    mSpritePower = addChild(create<Container>());
    mSpriteBoard = addChild(create<Container>());
    // The limits start the wrong way round so that the first drawn tile replaces them.
    double left = 1000, top = 1000, right = 0, bottom = 0;
    for (int position = 0; position < NUM_TILES; ++position) {
        const auto place = HexGeometry::tileOrigin(position);
        // Hidden positions get a container too, which keeps the index in mTileSprites equal to the
        // position.
        mTileSprites.push_back(mSpriteBoard->addChild(create<Container>()));
        mTileSprites.back()->setPosition(place.x, place.y);
        mTileSprites.back()->visible = tileExists(position);
        if (tileHidden(position))
            continue;
        drawTile(position);
        addLights(position);
        left = std::min(left, place.x);
        top = std::min(top, place.y);
        right = std::max(right, place.x + B::HEX_W);
        bottom = std::max(bottom, place.y + B::HEX_H);
    }
    mVisibleBounds = {left, top, right - left, bottom - top};
}

// Only adds pictures and removes none, so the container must still be empty when this is called.
void Grid::drawTile(int position)
{
    const auto add = [&](int image, Point offset) {
        if (const Ref<Texture> texture = AssetManager::getTextureByID(image))
            mTileSprites[static_cast<std::size_t>(position)]
                ->addChild(create<Image>(texture))
                ->setPosition(offset.x, offset.y);
    };
    add(isDark(getTile(position), position) ? Ids::IMG_CORE_HEXAGON2_ID : Ids::IMG_CORE_HEXAGON1_ID, {});
    const auto around = getSurroundingEmptyTiles(position);
    for (std::size_t direction = 0; direction < around.size(); ++direction)
        if (isOpen(around[direction]) && SIDES[direction].edge >= 0)
            add(SIDES[direction].edge, SIDES[direction].edgeOffset);
}

void Grid::addLights(int position)
{
    const auto around = getSurroundingEmptyTiles(position);
    const auto place = HexGeometry::tileOrigin(position);
    for (std::size_t direction = 0; direction < around.size(); ++direction) {
        const Side& side = SIDES[direction];
        // Closed sides get an empty list, so one test skips both them and lights without frames.
        const auto frames = isOpen(around[direction]) ? BoardScreen::frames(side.light) : KSFrameClip::Frames();
        if (frames.empty())
            continue;
        const auto light = mScreen.addClip(*mSpritePower, frames, POWER_LIGHT_FPS, KSFrameClip::ANIM_STATE_BOUNCE_LOOP);
        light->blend = Blend::Add;
        light->setHeight(light->height() + side.lightExtraHeight);
        // The strips are children of mSpritePower and not of the tile's container, so the tile's
        // origin has to be added here.
        light->setPosition(place.x + side.lightOffset.x, place.y + side.lightOffset.y);
        light->alpha = 0;
        light->stop();
        mPowerUnderlayGameSprites.push_back(light);
    }
}

void Grid::setTile(int tile, int position)
{
    // Stored first, because tileExists below reads the new value.
    mTiles[static_cast<std::size_t>(position)] = static_cast<std::int8_t>(tile);
    Container& sprite = *mTileSprites[static_cast<std::size_t>(position)];
    const bool isGhost = tile == B::TILE_INVIS_OBSTACLE && mEditorMode;
    sprite.visible = tileExists(position) || isGhost;
    sprite.alpha = isGhost ? 0.5 : 1;
    // A tile that was hidden and comes back keeps its pictures; without the test for children they
    // would be added twice.
    if (tileExists(position) && sprite.numChildren() == 0)
        drawTile(position);
}
