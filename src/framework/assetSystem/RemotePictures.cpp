#include "framework/assetSystem/RemotePictures.h"

#include "framework/assetSystem/AssetManager.h"
#include "framework/platform/AppManager.h"

void RemotePictures::init()
{
    const Ref<Window>& stage = AppManager::getInstance().getStage();
    if (AssetManager::standsInForAll() || !stage)
        return;
    const AssetServices& services = AssetManager::services();
    mLoader = create<BulkLoader>(services.root, *services.http, *services.worker);
    mLoader->onItem = {this, &RemotePictures::takeItem};
    mLoader->onError = Callback<const BulkLoader::Item&, const std::string&>(
        this, [this](const BulkLoader::Item& item, const std::string&) { answer(item.name, nullptr); });
    mLoader->onComplete = Callback<>(this, [this] { mLoader->clear(); });
    stage->addEventListener(Window::ENTER_FRAME, Listener(this, [this](Event&) { mLoader->update(); }));
}

void RemotePictures::load(const std::string& address, Callback<const Ref<Texture>&> arrived)
{
    if (!mLoader)
        return;
    const std::string name = std::to_string(++mAsked);
    mWaiting[name] = std::move(arrived);
    mLoader->add(name, address, BulkLoader::Kind::Picture);
}

void RemotePictures::takeItem(BulkLoader::Item& item)
{
    const auto picture = AssetManager::services().renderer->createTexture(std::move(item.pixels));
    answer(item.name, picture ? create<Texture>(picture) : nullptr);
}

void RemotePictures::answer(const std::string& name, const Ref<Texture>& texture)
{
    const auto waiting = mWaiting.extract(name);
    waiting.mapped()(texture);
}
