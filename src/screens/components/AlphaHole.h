// Darkens the whole screen but for a framed hole around something. What is dark can't be touched.
#pragma once

#include "scene/Container.h"

class AlphaHole : public Container {
public:
    static constexpr int DEFAULT_PADDING = 30;
    static constexpr double FRAME_WIDTH = 13; // around the hole; its round corners cover those of the hole

    // An area without a size leaves no hole. The alpha is that of the dark.
    explicit AlphaHole(const Rectangle& target, double alpha, bool blockHoleInput = false,
                       int padding = DEFAULT_PADDING);
    void init() override;

private:
    void darken(double left, double top, double right, double bottom);
    void addFrame(const Rectangle& hole);

    Rectangle mTarget;
    double mPieceAlpha;
    bool mBlockHoleInput;
    int mPadding;
};
