/*
 * Drawing and hit testing both ask the same clip area first, so a point outside the rectangle is
 * not hit.
 */
#include "framework/graphics/KSClipImage.h"

void KSClipImage::setClipRect(const std::optional<Rectangle>& rect, bool basedOnWorldCoords)
{
    mClip.rect = rect;
    if (rect)
        mClip.onStage = basedOnWorldCoords;
}

DisplayObject* KSClipImage::hitTest(Point point)
{
    return mClip.contains(point, *this) ? Image::hitTest(point) : nullptr;
}

void KSClipImage::render(Painter& painter)
{
    if (mClip.narrow(painter, *this))
        Image::render(painter);
}
