/*
 * Wraps one nine-slice picture that init() creates, so init() must come before the size setters
 * and area().
 */
#include "screens/dialogs/BasicMenuBg.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

void BasicMenuBg::init() { mBgImg = addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_MENU_BG_ID)); }

Rectangle BasicMenuBg::area(const Matrix& matrix) const
{
    return matrix.apply({0, 0, mBgImg->width(), mBgImg->height()});
}
