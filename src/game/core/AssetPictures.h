// The board's pictures as the game has loaded them.
#pragma once

#include "framework/assets/AssetManager.h"
#include "game/core/BoardScreen.h"

class AssetPictures : public BoardPictures {
public:
    Ref<Texture> getTextureByID(int image) const override { return AssetManager::getTextureByID(image); }
    KSFrameClip::Frames getTexturesFromAtlas(std::string_view prefix, int atlas) const override
    {
        return AssetManager::getTexturesFromAtlas(prefix, atlas);
    }
};
