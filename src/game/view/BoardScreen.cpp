/*
 * Gathers textures into lists of frames and starts clips that keep to the time unit of the board.
 */
#include "game/view/BoardScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

KSFrameClip::Frames BoardScreen::frames(const std::vector<int>& images)
{
    KSFrameClip::Frames frames;
    // Images without a texture are skipped, so the list may be shorter than the ids, or empty.
    for (const int image : images)
        if (Ref<Texture> texture = AssetManager::getTextureByID(image))
            frames.push_back(std::move(texture));
    return frames;
}

KSFrameClip::Frames BoardScreen::frames(std::string_view prefix)
{
    return AssetManager::getTexturesFromAtlas(prefix, Ids::ATLAS_CORE_ID);
}

Ref<GameSprite> BoardScreen::addClip(Container& parent, const KSFrameClip::Frames& frames, double fps,
                                     KSFrameClip::AnimState state, int depth) const
{
    // A shorter unit means faster frames: 15 a second become 30 at a unit of 0.5. The unit must
    // not be zero.
    const auto clip = create<GameSprite>(frames, fps / timeUnit, Listener(), state);
    clip->touchable = false;
    parent.addChildAt(clip, depth < 0 ? parent.numChildren() : depth);
    juggler->add(clip);
    return clip;
}
