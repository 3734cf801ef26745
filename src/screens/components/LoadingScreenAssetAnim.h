// Turns where something is still to come. It stands still with its juggler.
#pragma once

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "scene/controls/LayoutGroup.h"
#include "scene/motion/Juggler.h"

#include <numbers>

class LoadingScreenAssetAnim : public LayoutGroup {
public:
    static constexpr double TURN_SECONDS = 1;

    explicit LoadingScreenAssetAnim(Juggler& juggler) : mLoadingImg(createSpinner(juggler)) {}
    void init() override { addChild(mLoadingImg); }

    // Its picture, turning about its middle without end.
    static Ref<Image> createSpinner(Juggler& juggler)
    {
        const Ref<Image> image = AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_LOADING_ID);
        image->pivotX = image->width() / 2;
        image->pivotY = image->height() / 2;
        juggler.tween(image, TURN_SECONDS, {{"rotation", 2 * std::numbers::pi}})->repeatCount = 0;
        return image;
    }

private:
    Ref<Image> mLoadingImg;
};
