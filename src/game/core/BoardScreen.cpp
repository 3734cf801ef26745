/*
 * Finds clip frames by image id or name prefix and hands clips to the juggler; an id without a
 * texture is left out, and without pictures or a juggler nothing is shown.
 */
#include "game/core/BoardScreen.h"

#include "framework/assets/Ids.h"

KSFrameClip::Frames BoardScreen::frames(const std::vector<int>& images) const
{
    KSFrameClip::Frames frames;
    for (const int image : images)
        if (Ref<Texture> texture = pictures ? pictures->getTextureByID(image) : nullptr)
            frames.push_back(std::move(texture));
    return frames;
}

KSFrameClip::Frames BoardScreen::frames(std::string_view prefix) const
{
    return pictures ? pictures->getTexturesFromAtlas(prefix, Ids::ATLAS_CORE_ID) : KSFrameClip::Frames();
}

void BoardScreen::run(const Ref<GameSprite>& clip) const
{
    if (juggler)
        juggler->add(clip);
}
