// A plain bar: a dark, rounded box that fills up with white.
#pragma once

#include "scene/Container.h"
#include "scene/Quad.h"

#include <algorithm>

class ProgressBar : public Container {
public:
    static constexpr std::uint32_t COL_DARK = 0x0487C5, COL_LIGHT = 0xFFFFFF;

    ProgressBar(int width, int height) : mWidth(width), mHeight(height) {}
    void init() override;

    double ratio() const { return mBar->scaleX; }
    void setRatio(double ratio) { mBar->scaleX = std::clamp(ratio, 0.0, 1.0); }

private:
    int mWidth, mHeight;
    Ref<Quad> mBar;
};
