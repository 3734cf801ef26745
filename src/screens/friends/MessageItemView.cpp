/*
 * Builds an inbox row: the tick, the sender's portrait, a text and an icon. KINDS maps the
 * message's type to text and icon, while isGift() picks the background, the portrait's frame and
 * the style of the label. Pictures are placed by hand around MIDDLE, the label by an anchor. The
 * message gets a callback to setSelected(), so a tick changed on the message shows in the row.
 */
#include "screens/friends/MessageItemView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/services/FacebookUsers.h"
#include "framework/utils/KSString.h"
#include "screens/components/ControlCheckboxFactory.h"
#include "screens/components/ControlLabelFactory.h"

#include <algorithm>

namespace {

constexpr double MIDDLE = 49; // the background ends in a shadow
constexpr double CHECKBOX_X = 39, CHECKBOX_SIZE = 46;
constexpr double PROFILE_X = 106, PROFILE_SIZE = 60, FRAME_SIZE = 72;
constexpr double TEXT_X = 156, TEXT_WIDTH = 262, TEXT_SIZE = 24;
constexpr double ICON_X = 458;

// What the type decides about a row: text and icon are asset ids, iconSize is the side of a
// square.
struct Kind {
    std::string_view type;
    int text, icon;
    double iconSize;
};
constexpr Kind KINDS[] = {
    {MessageRequest::TYPE_ASK_LIVES, TextIds::MB_MESSAGES_ASK_LIVES_DESC, Ids::IMG_ALWAYS_LOADED_HEART_PARTICLE_ID, 56},
    {MessageRequest::TYPE_GIFT_LIVES, TextIds::MB_MESSAGES_GIFT_LIVES_DESC, Ids::IMG_ALWAYS_LOADED_HEART_PARTICLE_ID,
     56},
    {MessageRequest::TYPE_ASK_GATE_UNLOCK, TextIds::MB_MESSAGES_ASK_GATE_UNLOCK_DESC,
     Ids::IMG_SCREEN_MAP_GATE_UNLOCK_ID, 64},
    {MessageRequest::TYPE_GIFT_GATE_UNLOCK, TextIds::MB_MESSAGES_GIFT_GATE_UNLOCK_DESC,
     Ids::IMG_SCREEN_MAP_GATE_UNLOCK_ID, 64},
    {MessageRequest::TYPE_INVITE_FRIEND, TextIds::MB_MESSAGES_INVITE_FRIEND_DESC, Ids::IMG_ALWAYS_LOADED_INVITE_ICON_ID,
     56},
};

std::string firstName(const std::string& fbid)
{
    const auto sender = FacebookUsers::getInstance().getFBUser(fbid);
    const std::string name = sender ? sender->name.substr(0, sender->name.find(' ')) : "";
    return name.empty() ? "???" : name;
}

} // namespace

void MessageItemView::init()
{
    setWidth(BG_WIDTH);
    setHeight(BG_HEIGHT);
    setBackground(AssetManager::getScale9Images(mMessage->isGift() ? Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX2_ID
                                                                   : Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX_ID));
    addCheckbox();
    addPortrait();
    const auto* kind = std::ranges::find(KINDS, mMessage->getType(), &Kind::type);
    // A type that KINDS doesn't list leaves the row with tick and portrait only, so a new type
    // needs an entry there.
    if (kind == std::end(KINDS))
        return;
    addText(kind->text);
    addPicture(AssetManager::getImageByID(kind->icon), ICON_X, kind->iconSize);
}

// Forces the picture into a square and centres it: size 60 at middle 106 puts its corner at x =
// 106 - 30 = 76 and y = 49 - 30 = 19.
void MessageItemView::addPicture(const Ref<DisplayObject>& picture, double middle, double size)
{
    picture->setWidth(size);
    picture->setHeight(size);
    picture->setPosition(middle - size / 2, MIDDLE - size / 2);
    addChild(picture);
}

void MessageItemView::addCheckbox()
{
    mCheckbox = addChild(ControlCheckboxFactory::createDefaultCheckbox());
    mCheckbox->touchable = false; // the whole row is
    // The scale needs the real width: a box 92 wide gets 46 / 92 = 0.5.
    mCheckbox->validate();
    mCheckbox->setScale(CHECKBOX_SIZE / mCheckbox->width());
    mCheckbox->setPosition(CHECKBOX_X - CHECKBOX_SIZE / 2, MIDDLE - CHECKBOX_SIZE / 2);
    // The row may be built for a message that is ticked already, so the box takes over its state
    // here; the callback then brings later changes. Both need mCheckbox to be set.
    setSelected(mMessage->isSelected());
    mMessage->setMessageItemView(Callback<bool>(this, &MessageItemView::setSelected));
}

void MessageItemView::addPortrait()
{
    // Three layers around one middle, so their order counts: default picture, photo, and last the
    // frame, which at 72 against 60 reaches 6 beyond them on each side.
    addPicture(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_DEFAULT_ID), PROFILE_X, PROFILE_SIZE);
    const auto sender = FacebookUsers::getInstance().getFBUser(mMessage->getFbid());
    if (sender && !sender->picture.empty()) {
        const auto photo = create<KSImageLoader>(sender->picture); // covers the other one when it has come
        // Fills the square even if the photo isn't one, so that nothing of the default picture
        // shows beside it.
        photo->setKeepAspect(false);
        addPicture(photo, PROFILE_X, PROFILE_SIZE);
    }
    addPicture(AssetManager::getImageByID(mMessage->isGift() ? Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX_OVERLAY2_ID
                                                             : Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX_OVERLAY_ID),
               PROFILE_X, FRAME_SIZE);
}

void MessageItemView::addText(int textId)
{
    const std::string text = KSString::format(AssetManager::getTextFromId(textId), firstName(mMessage->getFbid()));
    const Ref<Label> label =
        addChild(mMessage->isGift() ? ControlLabelFactory::createPaperLabel(text, HAlign::Left, TEXT_WIDTH)
                                    : ControlLabelFactory::createBodyLabel(text, HAlign::Left, TEXT_WIDTH));
    TextFormat format = label->format();
    format.size = TEXT_SIZE;
    label->setFormat(format);
    label->setFit(3);
    // middleY is an offset from the row's middle: 49 - 50 = -1, just above it.
    anchor(label.get(), {.left = TEXT_X, .middleY = MIDDLE - BG_HEIGHT / 2}); // names of some scripts come later
}
