// The moving fill of a progress bar. Beside its play on a juggler it can be stepped by hand, both ways.
#pragma once

#include "framework/graphics/GameSprite.h"

class ProgressBarAnim : public GameSprite {
public:
    // The frames lose a unit on every side, so that no neighbour in their atlas shows at a clipped edge.
    explicit ProgressBarAnim(const Frames& textures, double fps = -1, Listener onComplete = {},
                             AnimState state = ANIM_STATE_LOOP, bool reverse = false);

    // Backward when negative, also while the clip is paused. It stops at either end, and tells when it gets there.
    void update(double seconds);
};
