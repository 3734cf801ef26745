/*
 * Turns places in the tables into places on the map, and back into tiles. A button is stored by
 * its tile and its distance from that tile's corner, so its y on the map is the tile's top plus
 * that distance. The extra levels' version decides how many tiles from the bottom are in use, and
 * the search for a tile keeps to those.
 */
#include "screens/map/MapScreenConfig.h"

#include "configs/Config.h"
#include "framework/assets/Ids.h"

namespace {

struct Tile {
    int image;
    int version; // of the extra levels that it comes with; it never falls from tile to tile
    // The upper edge of the tile. The tile above takes it for its lower edge, and buttons are
    // counted from it, so a change here moves them all.
    int top;
};

constexpr Tile TILES[] = {
    {Ids::IMG_SCREEN_MAP_BG1_BG1_ID, 0, -1000},    {Ids::IMG_SCREEN_MAP_BG2_BG2_ID, 0, -2000},
    {Ids::IMG_SCREEN_MAP_BG3_BG3_ID, 0, -3012},    {Ids::IMG_SCREEN_MAP_BG4_BG4_ID, 0, -4024},
    {Ids::IMG_SCREEN_MAP_BG5_BG5_ID, 0, -5023},    {Ids::IMG_SCREEN_MAP_BG6_BG6_ID, 0, -6022},
    {Ids::IMG_SCREEN_MAP_BG7_BG7_ID, 0, -7021},    {Ids::IMG_SCREEN_MAP_BG8_BG8_ID, 0, -8020},
    {Ids::IMG_SCREEN_MAP_BG9_BG9_ID, 0, -9020},    {Ids::IMG_SCREEN_MAP_BG10_BG10_ID, 0, -10020},
    {Ids::IMG_SCREEN_MAP_BG11_BG11_ID, 0, -11020}, {Ids::IMG_SCREEN_MAP_BG12_BG12_ID, 0, -12020},
    {Ids::IMG_SCREEN_MAP_BG13_BG13_ID, 0, -13020}, {Ids::IMG_SCREEN_MAP_BG14_BG14_ID, 0, -14020},
    {Ids::IMG_SCREEN_MAP_BG15_BG15_ID, 0, -15020}, {Ids::IMG_SCREEN_MAP_BG16_BG16_ID, 0, -16020},
    {Ids::IMG_SCREEN_MAP_BG17_BG17_ID, 0, -17020}, {Ids::IMG_SCREEN_MAP_BG18_BG18_ID, 0, -18020},
    {Ids::IMG_SCREEN_MAP_BG19_BG19_ID, 0, -19020}, {Ids::IMG_SCREEN_MAP_BG20_BG20_ID, 1, -20020},
    {Ids::IMG_SCREEN_MAP_BG21_BG21_ID, 1, -21020},
};
constexpr int NUM_TILES = static_cast<int>(std::size(TILES));

} // namespace

// The included table is a list of BUTTON rows, which this macro turns into entries. std::less<>
// lets a string_view be looked up without making a string first.
const std::map<std::string, MapScreenConfig::ButtonPosition, std::less<>> MapScreenConfig::BUTTON_POSITIONS = {
#define BUTTON(id, x, y, tile) {id, {x, y, tile}},
#include "MapTable.inc"
#undef BUTTON
};

// The id must be in the table, here and in getMapPosY; the result of the search isn't checked.
int MapScreenConfig::getMapPosX(std::string_view id) { return static_cast<int>(BUTTON_POSITIONS.find(id)->second.x); }

int MapScreenConfig::getMapPosY(std::string_view id)
{
    const ButtonPosition& place = BUTTON_POSITIONS.find(id)->second;
    // On tile 1, whose top is -2000, a y of 300 becomes -1700.
    return static_cast<int>(getImgTopY(place.bgIndex) + place.y);
}

int MapScreenConfig::getTileIndex(double posY)
{
    // The tops fall from tile to tile, so the first one that lies above posY is the right one. For
    // -1500, tile 0 with -1000 fails and tile 1 with -2000 fits. A position exactly on an edge
    // belongs to the tile above it, and anything below the map to tile 0.
    const std::vector<int> tiles = getActiveImgIndexes();
    for (const int tile : tiles)
        if (posY > getImgTopY(tile))
            return tile;
    return tiles.back();
}

int MapScreenConfig::getImgTopY(int index) { return TILES[index].top; }

// Past the last tile there is no picture. Only that end is checked: the index must not be
// negative.
int MapScreenConfig::getImgId(int index) { return index < NUM_TILES ? TILES[index].image : -1; }

std::vector<int> MapScreenConfig::getActiveImgIndexes()
{
    std::vector<int> active;
    // Stops at the first tile that is too new, which is why versions must not fall. Version 0
    // gives tiles 0 to 18, and version 1 all 21.
    for (int tile = 0; tile < NUM_TILES && TILES[tile].version <= Config::EXTRA_LEVELS_VERSION; ++tile)
        active.push_back(tile);
    return active;
}
