/*
 * Draws one friend slot as a stack of square pictures, each centred on the one before: base,
 * portrait or invite icon, photo if there is one, frame, and a tick in the corner. The order of
 * adding is the order of drawing, so the frame covers the photo's edges.
 */
#include "screens/rewards/FriendRequestObjView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "screens/components/ControlCheckboxFactory.h"

namespace {

constexpr double SIZE = 80;
constexpr double PROFILE_IMG_SIZE = 67;
constexpr double CHECKBOX_SCALE = 0.6;
constexpr double CHECKBOX_OFFSET = -10; // beyond the corner

} // namespace

void FriendRequestObjView::init()
{
    setWidth(SIZE);
    setHeight(SIZE);
    addCentred(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_FRIEND_BASE_ID), SIZE);
    addCentred(AssetManager::getImageByID(mSlot.mSelected ? Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_DEFAULT_ID
                                                          : Ids::IMG_ALWAYS_LOADED_INVITE_ICON_ID),
               PROFILE_IMG_SIZE);
    if (const Ref<KSImageLoader> photo = mSlot.getImg()) { // covers the other one when it has come
        // The photo is stretched to the full square, since a narrower one would let the default
        // picture show beside it.
        photo->setKeepAspect(false);
        addCentred(photo, PROFILE_IMG_SIZE);
    }
    addCentred(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_FRIEND_FRAME_ID), SIZE);

    const Ref<KSCheckbox> tick = addChild(ControlCheckboxFactory::createDefaultCheckbox());
    tick->setScale(CHECKBOX_SCALE);
    tick->setSelected(mSlot.mSelected);
    // The tick only displays mSelected; a touch must not toggle it.
    tick->touchable = false;
    // A negative distance pushes the tick 10 outwards past the right and bottom edges.
    anchor(tick.get(), {.right = CHECKBOX_OFFSET, .bottom = CHECKBOX_OFFSET});
}

void FriendRequestObjView::addCentred(const Ref<DisplayObject>& picture, double size)
{
    picture->setWidth(size);
    picture->setHeight(size);
    anchor(addChild(picture).get(), {.middleX = 0, .middleY = 0});
}
