#include "framework/graphics/KSImageLoader.h"

#include "framework/assetSystem/AssetManager.h"
#include "platform/Picture.h"

namespace {

constexpr std::size_t LARGEST_FILE = 2 << 20;

class WebPictures : public PictureSource {
public:
    void load(const std::string& address, Callback<const Ref<Texture>&> arrived) override
    {
        if (HttpClient* http = AssetManager::services().http)
            http->send({.address = address, .largestBody = LARGEST_FILE},
                       [arrived](const HttpAnswer& answer) { arrived(read(answer)); });
    }

private:
    static Ref<Texture> read(const HttpAnswer& answer)
    {
        const auto again = [file = answer.body] { return readPicture(file); }; // when the graphics device was lost
        auto pixels = answer.result == HttpResult::Complete ? again() : std::nullopt;
        Renderer* renderer = AssetManager::services().renderer;
        const Ref<GpuTexture> picture =
            pixels && renderer ? renderer->createTexture(std::move(*pixels), again) : nullptr;
        return picture ? create<Texture>(picture) : nullptr;
    }
};

} // namespace

KSImageLoader::KSImageLoader(std::string address) : ImageLoader(std::make_shared<WebPictures>(), std::move(address)) {}
