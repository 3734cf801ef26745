#include "scene/NineSliceImage.h"

#include <algorithm>
#include <array>

namespace {

// Where the four lines that part the three slices stand: the outer ones keep their size, or share the room.
std::array<double, 4> lines(double first, double last, double size)
{
    const double squeeze = first + last > size ? size / (first + last) : 1;
    return {0, first * squeeze, size - last * squeeze, size};
}

// The part of the texture that fills a slice. A stretched one begins and ends in the middle of its outermost pixels:
// their blend with the corner beside them would be stretched too, and smear its edge.
struct Slice {
    Slice(double from, double fromEnd, double to, double toEnd, double texel) : start(from), length(fromEnd - from)
    {
        if (toEnd - to > length && length > texel) {
            start += texel / 2;
            length -= texel;
        }
    }
    double start, length;
};

} // namespace

NineSliceImage::NineSliceImage(Ref<Texture> texture, const Rectangle& middle)
    : Image(std::move(texture)), mMiddle(middle)
{
    if (mMiddle.isEmpty())
        mMiddle = {mSize.width / 3, mSize.height / 3, mSize.width / 3, mSize.height / 3};
}

void NineSliceImage::setWidth(double width)
{
    mSize.width = scaleX != 0 ? std::max(0.0, width / std::fabs(scaleX)) : 0;
}
void NineSliceImage::setHeight(double height)
{
    mSize.height = scaleY != 0 ? std::max(0.0, height / std::fabs(scaleY)) : 0;
}

void NineSliceImage::render(Painter& painter)
{
    const Ref<Texture>& texture = this->texture();
    if (!texture || texture->width() <= 0 || texture->height() <= 0)
        return;
    const double width = texture->width(), height = texture->height();
    const std::array<double, 4> fromX = {0, mMiddle.x, mMiddle.right(), width},
                                fromY = {0, mMiddle.y, mMiddle.bottom(), height};
    const auto toX = lines(mMiddle.x, width - mMiddle.right(), mSize.width);
    const auto toY = lines(mMiddle.y, height - mMiddle.bottom(), mSize.height);
    const Rectangle& uv = texture->uv();
    const double texel = 1 / texture->scale();
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column) {
            const Slice across(fromX[column], fromX[column + 1], toX[column], toX[column + 1], texel);
            const Slice down(fromY[row], fromY[row + 1], toY[row], toY[row + 1], texel);
            const Rectangle to{toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]};
            if (!to.isEmpty())
                painter.drawRectangle(to, texture->picture(),
                                      {uv.x + uv.width * across.start / width, uv.y + uv.height * down.start / height,
                                       uv.width * across.length / width, uv.height * down.length / height},
                                      color);
        }
}
