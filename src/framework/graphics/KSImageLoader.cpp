/*
 * Shows a fallback picture until the loader has a texture of its own. While measuring, the
 * fallback is given the wished size and its resulting size stands for the whole, so the layout has
 * something to go by; arranging then gives it the final size.
 */
#include "framework/graphics/KSImageLoader.h"

#include "framework/assets/AssetManager.h"

KSImageLoader::KSImageLoader(std::string address, std::string_view fallbackImgKey)
    : ImageLoader(AssetManager::getPictureSource(), std::move(address)),
      mOwn(fallbackImgKey.empty() ? nullptr : create<ImageLoader>(AssetManager::getTextureByName(fallbackImgKey)))
{
}

void KSImageLoader::init()
{
    ImageLoader::init();
    if (mOwn)
        addChild(mOwn);
}

Point KSImageLoader::measure()
{
    const Point size = ImageLoader::measure();
    if (mOwn)
        mOwn->visible = !texture();
    if (texture() || !mOwn)
        return size;
    mOwn->setWidth(givenWidth());
    mOwn->setHeight(givenHeight());
    mOwn->validate();
    return {mOwn->width(), mOwn->height()};
}

void KSImageLoader::arrange()
{
    ImageLoader::arrange();
    if (mOwn) {
        mOwn->setWidth(size().x);
        mOwn->setHeight(size().y);
    }
}
