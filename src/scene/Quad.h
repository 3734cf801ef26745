// A coloured rectangle, and a picture on one.
#pragma once

#include "scene/DisplayObject.h"

class Quad : public DisplayObject {
public:
    Quad(double width, double height, std::uint32_t rgb = 0xFFFFFF) : color(rgb), mSize{0, 0, width, height} {}

    std::uint32_t color; // 0xRRGGBB, multiplied into what it shows

    Rectangle area(const Matrix& matrix) const override { return matrix.apply(mSize); }

    HAS_FIELDS(Quad)

protected:
    void render(Painter& painter) override;

    Rectangle mSize; // before scaling
};
