/*
 * Draws a texture stretched over the rectangle kept by Quad and tinted with its colour; without a
 * texture, nothing.
 */
#include "scene/Image.h"

FIELDS(Image, Quad)

Image::Image(Ref<Texture> texture)
    : Quad(texture ? texture->width() : 0, texture ? texture->height() : 0), mTexture(std::move(texture))
{
}

void Image::readjustSize() { mSize = {0, 0, mTexture ? mTexture->width() : 0, mTexture ? mTexture->height() : 0}; }

void Image::render(Painter& painter)
{
    if (mTexture)
        painter.drawTexture(*mTexture, mSize, color);
}
