// The game's frame clip: 60 frames a second, once, and ready to take on another animation.
#pragma once

#include "framework/graphics/KSFrameClip.h"
#include "scene/TextureAtlas.h"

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

    // The same with the frames of an atlas whose names begin so.
    void swapAnimation(std::string_view prefix, const TextureAtlas& atlas, double fps = -1,
                       const Listener& onComplete = {}, AnimState state = ANIM_STATE_PLAY_ONCE, bool reverse = false,
                       bool hideOnComplete = false)
    {
        swapAnimationWithTextures(atlas.textures(prefix), fps, onComplete, state, reverse, hideOnComplete);
    }

    void setHideOnComplete(bool hide) { mHideOnComplete = hide; }
};
