/*
 * Shows one texture, either given outright or fetched from an address, scaled into the control's
 * size. The texture lives in a Picture that clones share and that is an event dispatcher too. The
 * first layout calls load() through measure(), and the source answers through Picture::arrive(),
 * which stores the texture and tells every loader listening. Each loader then invalidates itself
 * and sends the event on as its own.
 */
#include "scene/controls/ImageLoader.h"

#include <algorithm>
#include <cmath>

// What copies share.
struct ImageLoader::Picture : EventDispatcher {
    Ref<Texture> texture;
    Ref<PictureSource> source;
    std::string address;
    // Set at the first request and not reset, so a picture that failed isn't asked for again, by
    // no copy either.
    bool asked = false;

    void arrive(const Ref<Texture>& picture)
    {
        // Stored before the event goes out, because listeners read it through texture().
        texture = picture;
        dispatchEventWith(picture ? COMPLETE : FAILED);
    }
};

ImageLoader::ImageLoader(Ref<Texture> texture) : ImageLoader(create<Picture>())
{
    mPicture->texture = std::move(texture);
}

ImageLoader::ImageLoader(Ref<PictureSource> source, std::string address) : ImageLoader(create<Picture>())
{
    mPicture->source = std::move(source);
    mPicture->address = std::move(address);
}

ImageLoader::ImageLoader(Ref<Picture> picture) : mPicture(std::move(picture)) {}

void ImageLoader::init()
{
    addChild(mImage);
    mPicture->addEventListener(COMPLETE, Listener(this, &ImageLoader::onArrived));
    mPicture->addEventListener(FAILED, Listener(this, &ImageLoader::onArrived));
}

void ImageLoader::load()
{
    // The exchange stands last: without a source or an address the flag stays unset.
    if (mPicture->source && !mPicture->address.empty() && !std::exchange(mPicture->asked, true))
        mPicture->source->load(mPicture->address, {mPicture.get(), &Picture::arrive});
}

bool ImageLoader::isLoaded() const { return mPicture->source && mPicture->texture; }

const Ref<Texture>& ImageLoader::texture() const { return mPicture->texture; }

Ref<ImageLoader> ImageLoader::clone() const
{
    // The constructor that takes a Picture is protected; this local type opens it to create().
    struct Copy : ImageLoader {
        explicit Copy(const ImageLoader& from) : ImageLoader(from.mPicture) {}
    };
    const Ref<ImageLoader> copy = create<Copy>(*this);
    copy->setKeepAspect(mKeepAspect);
    copy->setColor(mImage->color);
    return copy;
}

void ImageLoader::setKeepAspect(bool keep)
{
    mKeepAspect = keep;
    invalidate();
}

void ImageLoader::onArrived(Event& event)
{
    invalidate();
    dispatchEventWith(event.type());
}

Point ImageLoader::measure()
{
    load();
    const Ref<Texture>& texture = this->texture();
    // An empty texture counts as none, which also keeps zero out of the divisions below.
    if (!texture || texture->width() <= 0 || texture->height() <= 0)
        return {};
    const Point natural = {texture->width(), texture->height()};
    // A 200 x 100 texture with only the width set to 50 measures 50 x 25.
    if (mKeepAspect && std::isnan(givenHeight()) && !std::isnan(givenWidth()))
        return {givenWidth(), natural.y * givenWidth() / natural.x};
    if (mKeepAspect && std::isnan(givenWidth()) && !std::isnan(givenHeight()))
        return {natural.x * givenHeight() / natural.y, givenHeight()};
    return natural;
}

void ImageLoader::arrange()
{
    const Ref<Texture>& texture = this->texture();
    mImage->visible = texture != nullptr;
    if (!texture || texture->width() <= 0 || texture->height() <= 0)
        return;
    mImage->setTexture(texture);
    mImage->readjustSize();
    const double across = size().x / texture->width(), down = size().y / texture->height();
    // A 200 x 100 texture in a 100 x 100 control has the ratios 0.5 and 1. Keeping its aspect, it
    // takes 0.5 for both and is centred with 25 free above and below; otherwise it fills the
    // square.
    mImage->scaleX = mKeepAspect ? std::min(across, down) : across;
    mImage->scaleY = mKeepAspect ? std::min(across, down) : down;
    mImage->setPosition((size().x - mImage->width()) / 2, (size().y - mImage->height()) / 2);
}
