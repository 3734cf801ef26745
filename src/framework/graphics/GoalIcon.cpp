/*
 * Builds a nine-slice box of the given size and lays a picture, scaled about its own middle, in
 * the centre of it.
 */
#include "framework/graphics/GoalIcon.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

Ref<Container> GoalIcon::createIcon(Container& parent, int imageId, int width)
{
    const auto tile = parent.addChild(create<Container>());
    const Ref<NineSliceImage> box = tile->addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GOALBOX_ID));
    box->setWidth(width);
    box->setHeight(width);
    if (imageId == -1)
        return tile;
    const Ref<Image> icon = AssetManager::getImageByID(imageId, width / 2.0, width / 2.0);
    // A tile of 50 has a border of 7, cut down from 7.5, so the picture is scaled to a height of
    // 36.
    const double inside = width - 2 * std::trunc(width * BORDER);
    icon->pivotX = icon->width() / 2;
    icon->pivotY = icon->height() / 2;
    icon->setScale(inside / icon->height());
    tile->addChild(icon);
    return tile;
}
