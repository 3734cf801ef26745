#include "framework/assets/AssetLoaderBulk.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/assets/PathData.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "scene/skeleton/SkeletonData.h"

#include <algorithm>

namespace {

template <class... Parts>
void traceLoading(const Parts&... parts)
{
    if (ConfigFramework::TRACE_LOADING)
        trace("[AssetManager]", parts...);
}

} // namespace

// What takes longer than a frame has: a worker turns the bytes into the asset.
struct AssetLoaderBulk::Work {
    File file;
    std::string bytes;
    Ref<const Sound> sound;
    std::optional<Value> data;
    std::string error;
    std::atomic<bool> isReady = false;

    void run()
    {
        if (file.kind == AssetKind::AUDIO) {
            sound = Sound::read(std::move(bytes));
            error = "This is no sound";
        } else if (file.path.ends_with(".json")) {
            data = readJson(bytes, &error);
            if (data && !data->record()) {
                data = {};
                error = "This is no table";
            }
        } else if (const auto skeleton = SkeletonData::read(bytes, &error)) {
            data = skeleton;
        }
        bytes = {};
        isReady = true;
    }
};

void AssetLoaderBulk::init()
{
    sLoaders.push_back(this);
    const AssetServices& services = AssetManager::services();
    if (AssetManager::standsInForAll())
        return;
    mFileLoader = create<BulkLoader>(services.root, *services.http, *services.worker);
    mFileLoader->onItem = {this, &AssetLoaderBulk::takeItem};
    mFileLoader->onError = {this, &AssetLoaderBulk::takeError};
    mFileLoader->onComplete = Callback<>(this, [this] { mUrlLoaderCompleted = true; });
}

AssetLoaderBulk::~AssetLoaderBulk() { std::erase(sLoaders, this); }

void AssetLoaderBulk::clear()
{
    if (mFileLoader)
        mFileLoader->clear();
    mFiles.clear();
    mWork.clear();
    mPage = nullptr;
    mFunctionsToLoad.clear();
    mWanted.clear();
    mUrlLoaderCompleted = true;
    mHasFailed = false;
}

bool AssetLoaderBulk::isWanted(AssetKind kind, int id)
{
    mWanted.insert({kind, id});
    return mFileLoader && (mClearAllImages || !AssetManager::isLoaded(kind, id));
}

void AssetLoaderBulk::fetch(AssetKind kind, int id, const std::string& path, BulkLoader::Kind as)
{
    const std::string file = PathData::packaged(path);
    mFiles[file] = {kind, id, file};
    mFileLoader->add(file, file, as);
    mUrlLoaderCompleted = false;
}

void AssetLoaderBulk::addTextureToUrlLoader(int imageId)
{
    if (isWanted(AssetKind::IMG, imageId))
        fetch(AssetKind::IMG, imageId, PathData::IMG_IDS_TO_PATH.at(static_cast<std::size_t>(imageId)),
              BulkLoader::Kind::Picture);
}

void AssetLoaderBulk::addAtlasToUrlLoader(int atlasId)
{
    if (!isWanted(AssetKind::ATLAS, atlasId))
        return;
    const AtlasData& files = PathData::ATLAS_PATH_DATA.at(static_cast<std::size_t>(atlasId));
    fetch(AssetKind::ATLAS, atlasId, files.atlasID, BulkLoader::Kind::Picture);
    fetch(AssetKind::ATLAS, atlasId, files.xmlString);
}

void AssetLoaderBulk::addAtlasToUrlLoaderFromChild(int imageId)
{
    if (const int atlas = AssetManager::getParentAtlasId(imageId); atlas >= 0)
        addAtlasToUrlLoader(atlas);
}

void AssetLoaderBulk::addFontToUrlLoader(int fontId)
{
    if (!isWanted(AssetKind::FONT, fontId))
        return;
    const FontData& files = PathData::FONT_PATH_DATA.at(static_cast<std::size_t>(fontId));
    fetch(AssetKind::FONT, fontId, files.mImageName, BulkLoader::Kind::Picture);
    fetch(AssetKind::FONT, fontId, files.mDataName);
}

void AssetLoaderBulk::addAudioToUrlLoader(int soundId)
{
    if (isWanted(AssetKind::AUDIO, soundId))
        fetch(AssetKind::AUDIO, soundId, PathData::AUDIO_IDS_TO_PATH.at(static_cast<std::size_t>(soundId)));
}

void AssetLoaderBulk::addDataFileToUrlLoader(int dataId, bool isNeeded)
{
    if (!isWanted(AssetKind::DATA, dataId))
        return;
    const std::string& path = PathData::DATA_IDS_TO_PATH.at(static_cast<std::size_t>(dataId));
    const auto queued = mFiles.find(path);
    isNeeded |= queued != mFiles.end() && queued->second.isNeeded; // by somebody else
    fetch(AssetKind::DATA, dataId, path);
    mFiles[path].isNeeded = isNeeded;
}

void AssetLoaderBulk::addParticleDataToUrlLoader(int particleId)
{
    if (isWanted(AssetKind::PARTICLE, particleId))
        fetch(AssetKind::PARTICLE, particleId, PathData::PARTICLE_IDS_TO_PATH.at(static_cast<std::size_t>(particleId)));
}

void AssetLoaderBulk::addFunctionToLoader(std::function<bool()> function)
{
    mFunctionsToLoad.push_back(std::move(function));
}

void AssetLoaderBulk::doFirstStep()
{
    const bool clearsAll = std::exchange(mClearAllImages, false);
    if (!clearsAll && !std::exchange(mClearAllImagesExceptThoseInQueue, false))
        return;
    traceLoading(clearsAll ? "CLEAR ALL IMAGES" : "Clear all but the queue");
    AssetSet keep = clearsAll ? AssetSet() : mWanted;
    for (const AssetLoaderBulk* other : sLoaders) // what they found or fetched must be there when they are done
        if (other != this && !other->isComplete())
            keep.insert(other->mWanted.begin(), other->mWanted.end());
    AssetManager::clearAssets(keep);
}

bool AssetLoaderBulk::isComplete() const
{
    return mUrlLoaderCompleted && mWork.empty() && mFunctionsToLoad.empty() && !mClearAllImages
        && !mClearAllImagesExceptThoseInQueue;
}

void AssetLoaderBulk::update()
{
    if (isComplete() || sAppInBackground)
        return;
    if (mClearAllImages || mClearAllImagesExceptThoseInQueue)
        return doFirstStep();

    const Ref<Object> self = shared_from_this(); // whoever hears of the end may let go of this loader
    if (!mUrlLoaderCompleted || !mWork.empty()) {
        mFileLoader->update();
        mLoadRatio = mFileLoader->progress();
        takeWork();
        if (!mUrlLoaderCompleted || !mWork.empty())
            return;
        mFileLoader->clear();
    }
    if (!mFunctionsToLoad.empty()) {
        traceLoading("Load function");
        const std::function<bool()> function = std::move(mFunctionsToLoad.back());
        mFunctionsToLoad.pop_back();
        if (function())
            mFunctionsToLoad.push_back(function);
    }
}

void AssetLoaderBulk::takeItem(BulkLoader::Item& item)
{
    const File file = mFiles.at(item.name);
    traceLoading("name", item.name);
    if (item.kind == BulkLoader::Kind::Picture)
        return takePicture(file, std::move(item.pixels));
    if (file.kind != AssetKind::AUDIO && file.kind != AssetKind::DATA)
        return takeDescription(file, item.bytes);
    const auto work = std::make_shared<Work>();
    work->file = file;
    work->bytes = std::move(item.bytes);
    mWork.push_back(work);
    AssetManager::services().worker->run([work] { work->run(); });
}

void AssetLoaderBulk::takePicture(const File& file, Pixels pixels)
{
    sLastTextureAdded = file.path;
    const auto readAgain = [file = AssetManager::services().root / file.path]() -> std::optional<Pixels> {
        const auto bytes = readFile(file);
        return bytes ? readPicture(*bytes) : std::nullopt;
    };
    const auto texture = AssetManager::services().renderer->createTexture(std::move(pixels), readAgain);
    if (!texture)
        fail(file, "The picture is too large");
    else if (file.kind == AssetKind::IMG) // as wide as a background
        AssetManager::addTexture(file.id, create<Texture>(texture, texture->width / GameSettings::BG_WIDTH));
    else
        mPage = texture;
}

void AssetLoaderBulk::takeDescription(const File& file, std::string_view description)
{
    std::string error;
    if (file.kind == AssetKind::PARTICLE) {
        if (const auto definition = ParticleDef::read(description, &error))
            return AssetManager::addParticleData(file.id, std::make_shared<ParticleDef>(*definition));
        return fail(file, error);
    }
    const Ref<GpuTexture> page = std::exchange(mPage, nullptr);
    if (!page)
        return; // it has failed already
    if (file.kind == AssetKind::ATLAS) {
        if (const auto atlas = TextureAtlas::read(page, description, &error))
            return AssetManager::addAtlas(file.id, atlas);
    } else if (const auto font = BitmapFont::read(create<Texture>(page), description, &error)) {
        return AssetManager::addFont(file.id, font);
    }
    fail(file, error);
}

void AssetLoaderBulk::takeWork()
{
    while (!mWork.empty() && mWork.front()->isReady) {
        const Ref<Work> work = std::move(mWork.front());
        mWork.pop_front();
        if (work->sound)
            AssetManager::addSound(work->file.id, work->sound);
        else if (work->data)
            AssetManager::addData(work->file.id, *work->data);
        else
            fail(work->file, work->error);
    }
}

void AssetLoaderBulk::takeError(const BulkLoader::Item& item, const std::string& reason)
{
    mPage = nullptr;
    fail(mFiles.at(item.name), reason);
}

void AssetLoaderBulk::fail(const File& file, const std::string& reason)
{
    trace("[AssetLoader IOError]\nURL:", file.path + ":", reason);
    AssetManager::addStandIn(file.kind, file.id);
    const bool isBackground = file.kind == AssetKind::IMG || PathData::isBackground(file.path);
    if (file.isNeeded && !isBackground && file.kind != AssetKind::AUDIO && file.kind != AssetKind::PARTICLE)
        mHasFailed = true;
}
