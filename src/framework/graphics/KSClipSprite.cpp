#include "framework/graphics/KSClipSprite.h"

DisplayObject* KSClipSprite::hitTest(Point point)
{
    return mClip.contains(point, *this) ? Container::hitTest(point) : nullptr;
}

void KSClipSprite::render(Painter& painter)
{
    if (mClip.narrow(painter, *this))
        Container::render(painter);
}
