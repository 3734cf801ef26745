/*
 * Fetches each picture with a BulkLoader of its own, moved on once a frame by the stage's
 * ENTER_FRAME event. The caller's callback gets the texture, or null on an error, and finished
 * loaders are dropped after each round.
 */
#include "framework/assets/RemotePictures.h"

#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/shell/AppManager.h"

namespace {

Ref<Texture> makeTexture(Pixels pixels)
{
    Renderer* renderer = AssetManager::services().renderer;
    const auto picture = renderer ? renderer->createTexture(std::move(pixels)) : nullptr;
    return picture ? create<Texture>(picture) : nullptr;
}

} // namespace

void RemotePictures::init()
{
    if (const Ref<Window>& stage = AppManager::getInstance().getStage())
        stage->addEventListener(Window::ENTER_FRAME, Listener(this, &RemotePictures::update));
}

void RemotePictures::load(const std::string& address, Callback<const Ref<Texture>&> arrived)
{
    // Without a renderer the request is dropped and the callback isn't called. Past this point
    // http and worker are dereferenced, so whoever sets a renderer must set them too.
    if (AssetManager::standsInForAll())
        return;
    const AssetServices& services = AssetManager::services();
    const auto loader = create<BulkLoader>(services.root, *services.http, *services.worker);
    // The callback is copied into both handlers, since load() returns long before either runs.
    loader->onItem = [arrived](BulkLoader::Item& item) { arrived(makeTexture(std::move(item.pixels))); };
    loader->onError = [arrived](const BulkLoader::Item& item, const std::string& reason) {
        trace("[RemotePictures]", item.address.substr(0, item.address.find('?')) + ":", reason); // a query may hold a token
        arrived(nullptr);
    };
    loader->add(address, address, BulkLoader::Kind::Picture);
    mLoaders.push_back(loader);
}

void RemotePictures::update()
{
    for (const Ref<BulkLoader>& each : std::vector(mLoaders)) // whoever gets a picture may ask for another
        each->update();
    // Done after the loop, so a loader is removed only once its update() has returned.
    std::erase_if(mLoaders, [](const Ref<BulkLoader>& each) { return each->progress() == 1; });
}
