/*
 * Gives the strip callout its background: a nine-slice board as wide as asked.
 */
#include "screens/callouts/MBHorizStripCallout.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

Ref<DisplayObject> MBHorizStripCallout::createHorizStripBg(double width, double textHeight) const
{
    const Ref<NineSliceImage> board = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_POPUP_INFO_BG_ID);
    // Short text keeps the board's own height; only taller text stretches it.
    board->setHeight(std::max(textHeight, board->height()));
    board->setWidth(width);
    return board;
}
