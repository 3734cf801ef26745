/*
 * Creates a figure, sets its clock and starts an animation in one call; adding it to a container
 * is left to the caller.
 */
#pragma once

#include "framework/graphics/SkeletonAnim.h"

namespace SkeletonHelper {

// A figure that plays already.
inline Ref<SkeletonAnim> getAnim(int animId, std::string_view animName, SkeletonClock& clock, double x = 0,
                                 double y = 0)
{
    const auto anim = create<SkeletonAnim>(animId);
    anim->setSkeletonClock(&clock);
    anim->playAnim(animName);
    anim->setPosition(x, y);
    return anim;
}

} // namespace SkeletonHelper
