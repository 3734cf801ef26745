/*
 * Recomputes the window in the container's own coordinates whenever it is prepared.
 */
#include "framework/graphics/KSClipSprite.h"

void KSClipSprite::prepare()
{
    clip = mClipRect ? std::optional(matrixTo(nullptr).inverted().apply(*mClipRect)) : std::nullopt;
}
