/*
 * Builds a friend's cell from a checkbox and a name on a background. The tick itself belongs to
 * the FriendItem, which calls back here when it is set.
 */
#include "screens/friends/FriendItemView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "screens/components/ControlCheckboxFactory.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr double CHECKBOX_WIDTH = 46;
constexpr Point CHECKBOX = {34, 34}; // its middle
constexpr double NAME_X = 68, NAME_WIDTH = 165, NAME_SIZE = 24, NAME_LEADING = 2;

} // namespace

void FriendItemView::init()
{
    setWidth(BG_WIDTH);
    setHeight(BG_HEIGHT);
    setBackground(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX_ID));

    mCheckbox = addChild(ControlCheckboxFactory::createDefaultCheckbox());
    mCheckbox->touchable = false; // the whole cell is
    // The scale divides by the checkbox's own width, so that is settled first. One 92 wide would
    // be scaled by 0.5.
    mCheckbox->validate();
    mCheckbox->setScale(CHECKBOX_WIDTH / mCheckbox->width());
    // 34 less half of 46 puts the corner at 11, 11.
    mCheckbox->setPosition(CHECKBOX.x - CHECKBOX_WIDTH / 2, CHECKBOX.y - CHECKBOX_WIDTH / 2);
    setSelected(mEntry->isSelected());
    // The entry keeps one callback, so a newer cell for the same friend takes over from this one.
    mEntry->setFriendItemView(Callback<bool>(this, &FriendItemView::setSelected));

    const Ref<Label> name = addChild(ControlLabelFactory::createBodyLabel(mEntry->getName(), HAlign::Left, NAME_WIDTH));
    TextFormat format = name->format();
    format.size = NAME_SIZE;
    format.leading = NAME_LEADING;
    name->setFormat(format);
    name->setFit(2);
    anchor(name.get(), {.left = NAME_X, .middleY = 0}); // some scripts come later, and may take another line
}
