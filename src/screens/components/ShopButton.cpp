/*
 * Builds the row out of parts that are anchored to its edges: panel, icon, text, badge and button,
 * each added in front of the ones before. The content is fixed at construction, and init() makes
 * everything from it. The button exists only from then on, so init() has to run before
 * setEnabled(), setLabel() or label().
 */
#include "screens/components/ShopButton.h"

#include "framework/assets/AssetManager.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr std::uint32_t PANEL_COLOR = 0x9C63C1;
constexpr double PANEL_HEIGHT = 80, PANEL_START = 60; // the icon overlaps it
constexpr double ICON_WIDTH = 120;
constexpr double TEXT_MARGIN = 6;
constexpr Point BADGE_MIDDLE = {32, 32}; // of its text

} // namespace

ShopButton::ShopButton(const std::string& id, Content content)
    : KSRow(id, Layout{.kind = Layout::Anchored}), mContent(std::move(content))
{
}

void ShopButton::init()
{
    KSRow::init();
    setWidth(mContent.width);
    setHeight(HEIGHT);

    const Ref<NineSliceImage> panel = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID);
    panel->color = PANEL_COLOR;
    panel->setHeight(PANEL_HEIGHT);
    // With the default sizes the panel reaches from 60 to 516 - 90 = 426, which is the middle of
    // the button, so its right end is hidden behind it.
    anchor(addChild(panel).get(), {.left = PANEL_START, .right = mContent.buttonWidth / 2, .middleY = 0});
    if (mContent.icon)
        anchor(addChild(mContent.icon).get(), {.left = 0, .middleY = 0});

    // What icon and button leave for the text, with a margin on both sides: 516 - 120 - 180 - 12 =
    // 204 by default.
    const double room = mContent.width - ICON_WIDTH - mContent.buttonWidth - 2 * TEXT_MARGIN;
    const Ref<Label> text =
        addChild(ControlLabelFactory::createBodyLabel(mContent.text, HAlign::Center, ControlLabelFactory::NO_WRAP));
    text->setWidth(room);
    text->setFit(2);
    anchor(text.get(), {.left = ICON_WIDTH + TEXT_MARGIN, .middleY = 0});
    if (!mContent.discount.empty())
        addBadge();

    // The two factories take text and icon in opposite order.
    mButton = mContent.isFacebook
        ? ControlButtonFactory::createFacebookButton("", mContent.buttonText, ControlButtonFactory::WHITE,
                                                     mContent.buttonIcon)
        : ControlButtonFactory::createIconButton("", mContent.buttonIcon, mContent.buttonText);
    mButton->setWidth(mContent.buttonWidth);
    anchor(addChild(mButton).get(), {.right = 0, .middleY = 0});
}

void ShopButton::addBadge()
{
    // The badge is a group of its own, so that picture and text keep their places to each other
    // wherever it is anchored.
    const Ref<LayoutGroup> badge = addChild(create<LayoutGroup>(Layout{.kind = Layout::Anchored}));
    const Ref<Image> picture = badge->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_SHOP_DISCOUNT_BADGE_ID));
    badge->anchor(picture.get(), {.left = 0, .top = 0});
    const Ref<Label> text = badge->addChild(ControlLabelFactory::createPaperLabel(mContent.discount, HAlign::Center));
    TextFormat format = text->format();
    format.size = 19;
    format.leading = -9;
    text->setFormat(format);
    // Middle anchors count from the centre, while BADGE_MIDDLE counts from the picture's upper
    // left corner. For a picture 80 wide, 32 becomes 32 - 40 = -8.
    badge->anchor(
        text.get(),
        {.middleX = BADGE_MIDDLE.x - picture->width() / 2, .middleY = BADGE_MIDDLE.y - picture->height() / 2});
    // Negative distances let the badge stick out over the row's corner.
    anchor(badge.get(), {.left = -8, .top = -4});
}

void ShopButton::setEnabled(bool enabled) { mButton->setEnabled(enabled); }
