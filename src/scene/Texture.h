// A picture, or a part of one, with its size in design units.
#pragma once

#include "platform/Renderer.h"
#include "scene/Geometry.h"

class Texture : public Object {
public:
    // The whole picture; scale tells how many of its pixels make one design unit.
    explicit Texture(Ref<GpuTexture> picture, double scale = 1);
    // A part, in pixels of the picture. A trimmed part stands inside its frame, in design units from the
    // part's own corner: a frame of -2, -3, 40, 50 has two empty units on the left and three above.
    Texture(Ref<GpuTexture> picture, double scale, const Rectangle& part, const Rectangle& frame = {});

    double width() const { return mFrame.width; }
    double height() const { return mFrame.height; }
    double scale() const { return mScale; }

    // The picture of this one without a margin on every side; it keeps no frame.
    Ref<Texture> cutIn(double margin) const;
    // A piece, in design units; it keeps no frame.
    Ref<Texture> piece(const Rectangle& area) const;

    GpuTexture* picture() const { return mPicture.get(); }
    const Ref<GpuTexture>& sharedPicture() const { return mPicture; }
    const Rectangle& part() const { return mPart; }       // pixels
    const Rectangle& content() const { return mContent; } // where the part stands in the frame, design units
    const Rectangle& uv() const { return mUv; }           // 0 to 1

private:
    Ref<GpuTexture> mPicture;
    double mScale;
    Rectangle mPart, mContent, mFrame, mUv;
};
