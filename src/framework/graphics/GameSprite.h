// The game's frame clip: 60 frames a second, once, and ready to take on another animation.
#pragma once

#include "framework/graphics/KSFrameClip.h"

class GameSprite : public KSFrameClip {
public:
    static constexpr double DEFAULT_FPS = 60; // also meant by a rate of -1

    explicit GameSprite(const Frames& textures, double fps = -1, Listener onComplete = {},
                        AnimState state = ANIM_STATE_PLAY_ONCE, bool reverse = false, bool hideOnComplete = false);

    // Without frames the old ones go on where they are; the other settings change all the same. Earlier listeners
    // stay.
    void swapAnimationWithTextures(const Frames& textures, double fps = -1, const Listener& onComplete = {},
                                   AnimState state = ANIM_STATE_PLAY_ONCE, bool reverse = false,
                                   bool hideOnComplete = false);

    void setHideOnComplete(bool hide) { mHideOnComplete = hide; }
};
