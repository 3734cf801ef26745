/*
 * Moves a column of tiles by changing its own y, and decides which of them are in memory.
 * Positions are given as the map's y in the middle of the canvas; they end in moveTo, which holds
 * them between getTopY and getBotY. Those limits follow from the tiles that are loaded, so loading
 * widens how far the map can go. Once a frame update() guesses where the middle will soon be,
 * loads around that place and then moves the clouds to the new ends.
 */
#include "screens/map/MapBackground.h"

#include "configs/Config.h"
#include "framework/shell/AppManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/progression/LevelController.h"
#include "scene/Stage.h"
#include "screens/map/MapScreenConfig.h"

#include <algorithm>

FIELDS(MapBackground, Container, FIELD(mPosY))

void MapBackground::init()
{
    x = -Config::BG_OFFSET_X;
    // Tiles come first: followPlayer needs the limits, and getTopY reads the last tile.
    makeTiles();
    followPlayer();
}

// Can be called again when more tiles have become active. A tile is added only if its number
// equals the count so far, so its place in mTiles is its number: with two tiles made and 0, 1, 2
// active, just 2 is added. After a gap nothing more is added.
void MapBackground::makeTiles()
{
    for (const int tile : MapScreenConfig::getActiveImgIndexes())
        if (tile == static_cast<int>(mTiles.size()))
            mTiles.push_back(addChildAt(create<MapTile>(tile), tile));
}

// Moving.

double MapBackground::getCentreY() const { return Config::GAME_HEIGHT / 2 - y; }

void MapBackground::setCentreY(double centre)
{
    // A glide still running would overwrite the new place on its next step.
    AppManager::getInstance().getJuggler().removeTweens(this);
    moveTo(centre);
}

void MapBackground::moveTo(double centre)
{
    y = Config::GAME_HEIGHT / 2 - KSUtils::clamp(centre, getTopY(), getBotY());
}

double MapBackground::getTopY() const
{
    // Searched from the upper end. The margin of half a screen keeps the canvas's upper edge from
    // passing the tile's.
    const auto highest = std::find_if(mTiles.rbegin(), mTiles.rend(), std::mem_fn(&MapTile::isLoaded));
    const double top = (stage() && highest != mTiles.rend() ? *highest : mTiles.back())->y;
    return top + Config::GAME_HEIGHT / 2 + Config::sStageOffsetY;
}

double MapBackground::getBotY() const
{
    const auto lowest = std::ranges::find_if(mTiles, &MapTile::isLoaded);
    const int tile = stage() && lowest != mTiles.end() ? static_cast<int>(lowest - mTiles.begin()) : 0;
    return MapScreenConfig::getImgBottomY(tile) - Config::GAME_HEIGHT / 2 - Config::sStageOffsetY;
}

void MapBackground::followPlayer()
{
    const std::string place = LevelController::getInstance().getHighestLevelOrGateId();
    if (std::exchange(mPlayerPlace, place) != place)
        setCentreY(MapScreenConfig::getMapPosY(place));
    else
        moveTo(getCentreY()); // the window may have grown meanwhile
}

void MapBackground::scrollMap(double amount)
{
    KSJuggler& juggler = AppManager::getInstance().getJuggler();
    juggler.removeTweens(this);
    mPosY = getCentreY();
    // A positive amount lowers the centre's y: from 500, an amount of 120.4 glides to 380, rounded
    // from 379.6. Each step passes through moveTo, so a glide that aims beyond the end rests at
    // the limit.
    juggler.tween(this, MapScreenConfig::DRAG_TIME, {{"mPosY", std::round(mPosY - amount)}}, "easeOut")->onUpdate =
        Callback<>(this, [this] { moveTo(mPosY); });
}

void MapBackground::drag(const MapDrag::Step& step)
{
    // The finger's way is subtracted so that the map goes with it: 10 down takes the centre from
    // 500 to 490. This must come before the glide, since setCentreY removes running tweens.
    if (step.isHeld)
        setCentreY(getCentreY() - step.distance);
    if (step.momentum != 0)
        scrollMap(step.momentum);
}

// Loading.

void MapBackground::addImagesToAssetLoader(AssetLoaderBulk& loader)
{
    makeTiles();
    // Without this the first update would take the way from the last visit's centre for speed.
    mLastCentreY = getCentreY();
    setImageLoading(MapScreenConfig::getTileIndex(mLastCentreY));
    loader.addFunctionToLoader([] {
        getInstance().update();
        return getInstance().isLoading();
    });
}

void MapBackground::update()
{
    constexpr double FRAMES = 8; // that a tile takes to come
    constexpr double MOST = 400; // else a tile would go that is still seen
    constexpr double EDGE = 50;  // a finger that rests between two tiles must not load them in turn
    const double centre = getCentreY();
    // From 1000 to 970 in one frame gives 970 - 240 = 730. A step of 60 would give 480 and is cut
    // to 400.
    const double soon = centre + KSUtils::clamp((centre - std::exchange(mLastCentreY, centre)) * FRAMES, -MOST, MOST);
    const bool leaves =
        soon < MapScreenConfig::getImgTopY(mMiddle) - EDGE || soon > MapScreenConfig::getImgBottomY(mMiddle) + EDGE;
    setImageLoading(leaves ? MapScreenConfig::getTileIndex(soon) : mMiddle);
    for (const Ref<MapTile>& tile : mTiles)
        tile->update();
    // After the tiles, because the clouds' places depend on which are loaded.
    updateBufferImgs();
}

void MapBackground::setImageLoading(int middle)
{
    mMiddle = middle;
    for (int tile = 0; tile < static_cast<int>(mTiles.size()); ++tile) {
        // Runs once a frame even if the middle stays the same, so load() and unload() are called
        // again on tiles already in that state.
        const bool isNear = std::abs(tile - middle) <= 1 || Config::LOAD_ALL_MAP_IMAGES;
        isNear ? mTiles[static_cast<std::size_t>(tile)]->load() : mTiles[static_cast<std::size_t>(tile)]->unload();
    }
}

bool MapBackground::isLoading() const { return std::ranges::any_of(mTiles, &MapTile::isLoading); }

void MapBackground::close()
{
    AppManager::getInstance().getJuggler().removeTweens(this);
    mBottomImg = mTopImg = nullptr;
    for (const Ref<MapTile>& tile : mTiles)
        tile->unload();
}

// Clouds.

void MapBackground::setBufferImgs(const Ref<DisplayObject>& bottom, const Ref<DisplayObject>& top)
{
    mBottomImg = bottom;
    mTopImg = top;
    updateBufferImgs();
}

void MapBackground::updateBufferImgs()
{
    if (!mBottomImg || !mTopImg)
        return;
    // Adding the margins back undoes those in getBotY and getTopY, so the clouds lie on the very
    // edges of what is loaded. The lower one hides once its edge is at 0, the upper one once the
    // last tile is the highest loaded.
    mBottomImg->y = getBotY() + Config::GAME_HEIGHT / 2 + Config::sStageOffsetY;
    mBottomImg->visible = mBottomImg->y < 0;
    mTopImg->y = getTopY() - Config::GAME_HEIGHT / 2 - Config::sStageOffsetY;
    mTopImg->visible = mTopImg->y > mTiles.back()->y;
}
