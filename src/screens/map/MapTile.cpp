/*
 * Brings a tile's picture from disk to the screen in small portions. load() hands the reading to a
 * worker and shares a Picture with it; the worker fills the strips, then sets isReady. After that
 * update() turns strips into textures until there are as many children as strips, and drops
 * mPicture. unload() may come in between, while the worker still reads.
 */
#include "screens/map/MapTile.h"

#include "base/Log.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/PathData.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "screens/map/MapScreenConfig.h"

#include <atomic>
#include <chrono>

namespace {

constexpr int STRIP_ROWS = 256; // pixels
constexpr auto FRAME_SHARE = std::chrono::milliseconds(2);

std::vector<Pixels> readStrips(const std::filesystem::path& file)
{
    const auto bytes = readFile(file);
    const auto picture = bytes ? readPicture(*bytes) : std::nullopt;
    std::vector<Pixels> strips;
    for (int row = 0; picture && row < picture->height; row += STRIP_ROWS) {
        // The last strip takes what is left: a height of 600 gives strips of 256, 256 and 88 rows.
        const int rows = std::min(STRIP_ROWS, picture->height - row);
        const auto first = picture->colors.begin() + row * picture->width;
        strips.push_back({picture->width, rows, {first, first + rows * picture->width}});
    }
    return strips;
}

} // namespace

struct MapTile::Picture {
    std::filesystem::path file;
    std::vector<Pixels> strips;
    std::atomic<bool> isReady = false; // until then the strips are the worker's
};

MapTile::MapTile(int index) : mIndex(index) { y = MapScreenConfig::getImgTopY(index); }

void MapTile::load()
{
    if (isLoading() || isLoaded())
        return;
    if (AssetManager::standsInForAll())
        return showStandIn();
    const int atlas = AssetManager::getParentAtlasId(MapScreenConfig::getImgId(mIndex));
    const AtlasData& files = PathData::ATLAS_PATH_DATA.at(static_cast<std::size_t>(atlas));
    mPicture = std::make_shared<Picture>();
    mPicture->file = AssetManager::services().root / PathData::packaged(files.atlasID);
    // The job holds only a weak reference. After unload() a job that hasn't begun finds nothing
    // and reads nothing; one under way keeps its Picture alive until it ends.
    AssetManager::services().worker->run([asked = std::weak_ptr(mPicture)] {
        if (const auto picture = asked.lock()) { // somebody still wants it
            picture->strips = readStrips(picture->file);
            // Must come last: the tile reads the strips as soon as it sees this set.
            picture->isReady = true;
        }
    });
}

void MapTile::unload()
{
    mPicture = nullptr;
    removeChildren(true);
}

void MapTile::update()
{
    if (!isLoading() || !mPicture->isReady)
        return;
    if (mPicture->strips.empty()) {
        trace("[MapTile] can't be read:", mPicture->file.string());
        showStandIn();
    }
    const auto begun = std::chrono::steady_clock::now();
    const auto hasMore = [this] { return numChildren() < static_cast<int>(mPicture->strips.size()); };
    while (hasMore() && std::chrono::steady_clock::now() - begun < FRAME_SHARE)
        showStrip();
    if (!hasMore())
        mPicture = nullptr;
}

void MapTile::showStrip()
{
    // The children are the counter: with two strips shown the next is number 2. Another child
    // added while loading would make it skip a strip.
    const auto number = static_cast<std::size_t>(numChildren());
    // Holds its own copy of the path, as mPicture is gone once the tile is complete.
    const auto readAgain = [file = mPicture->file, number]() -> std::optional<Pixels> {
        std::vector<Pixels> strips = readStrips(file);
        return number < strips.size() ? std::optional(std::move(strips[number])) : std::nullopt;
    };
    Pixels& strip = mPicture->strips[number];
    const double scale = strip.width / Config::BG_WIDTH;
    const auto texture = AssetManager::services().renderer->createTexture(std::move(strip), readAgain);
    // For a picture twice as wide as BG_WIDTH the scale is 2, and strip 1 lies at 1 * 256 / 2 =
    // 128.
    addChild(create<Image>(create<Texture>(texture, scale)))->y = static_cast<double>(number) * STRIP_ROWS / scale;
}

void MapTile::showStandIn()
{
    const int image = MapScreenConfig::getImgId(mIndex);
    AssetManager::addStandIn(AssetKind::ATLAS, AssetManager::getParentAtlasId(image));
    const Ref<Image> standIn = addChild(AssetManager::getImageByID(image));
    standIn->setWidth(Config::BG_WIDTH);
    standIn->setHeight(MapScreenConfig::getImgBottomY(mIndex) - MapScreenConfig::getImgTopY(mIndex));
}
