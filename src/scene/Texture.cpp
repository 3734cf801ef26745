/*
 * Describes a rectangle of a picture in pixels, in design units within a frame, and in shares of
 * the whole picture. The long constructor derives the last two from the first; piece() goes back
 * from units to pixels, and cutIn() rests on it.
 */
#include "scene/Texture.h"

Texture::Texture(Ref<GpuTexture> picture, double scale)
    : Texture(picture, scale, Rectangle{0, 0, picture ? picture->width : 0.0, picture ? picture->height : 0.0})
{
}

Texture::Texture(Ref<GpuTexture> picture, double scale, const Rectangle& part, const Rectangle& frame)
    : mPicture(std::move(picture)), mScale(scale), mPart(part)
{
    const double width = mPicture ? mPicture->width : 0, height = mPicture ? mPicture->height : 0;
    // At scale 2, a part of 80 by 60 with a frame of -2, -3, 50, 40 stands at 2, 3 and measures 40
    // by 30.
    mContent = {-frame.x, -frame.y, mPart.width / scale, mPart.height / scale};
    mFrame = frame.isEmpty() ? Rectangle{0, 0, mContent.width, mContent.height} : frame;
    if (width > 0 && height > 0)
        mUv = {mPart.x / width, mPart.y / height, mPart.width / width, mPart.height / height};
}

Ref<Texture> Texture::cutIn(double margin) const
{
    return piece({margin, margin, width() - 2 * margin, height() - 2 * margin});
}

Ref<Texture> Texture::piece(const Rectangle& area) const
{
    // Clipped to the content, so that neighbours on the page can't get in.
    const Rectangle inside = area.intersection(mContent);
    return create<Texture>(mPicture, mScale,
                           Rectangle{mPart.x + (inside.x - mContent.x) * mScale,
                                     mPart.y + (inside.y - mContent.y) * mScale, inside.width * mScale,
                                     inside.height * mScale});
}
