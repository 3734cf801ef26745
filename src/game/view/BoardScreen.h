// What the objects of the board share: who moves their clips, and how fast.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "scene/Container.h"
#include "scene/motion/Juggler.h"

struct BoardScreen {
    Ref<Juggler> juggler;
    double timeUnit = 1; // all times are multiplied by it; next to nothing when nobody looks

    static KSFrameClip::Frames frames(const std::vector<int>& images);
    static KSFrameClip::Frames frames(std::string_view prefix); // of the board's atlas
    // Runs from now on, and is never touched.
    Ref<GameSprite> addClip(Container& parent, const KSFrameClip::Frames& frames, double fps,
                            KSFrameClip::AnimState state = KSFrameClip::ANIM_STATE_LOOP, int depth = -1) const;
};
