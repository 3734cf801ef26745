/*
 * Builds the game's push buttons by layering changes on a common base. Except for the picture-only
 * kind, each button starts as the default one, with skins, font, arrangement and label set, and
 * the other builders then replace what differs. The order matters: the base writes a whole
 * arrangement, while later steps read it, change some fields and write it back. Nothing is kept
 * between calls, so a button belongs to whoever asked for it.
 */
#include "screens/components/ControlButtonFactory.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"

namespace {

constexpr double DEFAULT_BTN_HORZ_PADDING = 24;
constexpr Point DEFAULT_BTN_LABEL_OFFSET = {0, -4}; // the face ends above its shadow
constexpr Point DEFAULT_BTN_ICON_OFFSET = {0, -5};
constexpr double LOGIN_BTN_ICON_SCALE = 0.8;
constexpr double OUTLINED_SIZE = 33; // looks as large as the others
constexpr double LARGE_BTN_HORZ_PADDING = 35;
constexpr double LARGE_BTN_VERT_PADDING = 20;
constexpr double FACEBOOK_BTN_HORZ_PADDING = 30;
constexpr double GOOGLE_PLAY_BTN_HORZ_PADDING = 40;
constexpr double LOGIN_BTN_LABEL_OFFSET_X = 4;
constexpr double FACEBOOK_BTN_ICON_OFFSET_X = -3;
constexpr double GOOGLE_PLAY_BTN_ICON_OFFSET_X = -10;
constexpr double PLAY_BTN_ICON_SCALE = 0.4, PLAY_BTN_ICON_SCALE_LARGE = 0.8;
constexpr double PLAY_BTN_ICON_PAD = 5, PLAY_BTN_ICON_PAD_LARGE = 15;
constexpr double RIGHT_ICON_GAP = 5, WIDE_RIGHT_ICON_GAP = 20;

constexpr Point PRESSED_SHIFT = {0, 4}; // the face of a pressed button stands lower in its picture

// Image ids for the states of a button. Hover has none of its own, because setSkins shows the down
// picture for it.
struct Style {
    int up, down, disabled;
};
constexpr Style DEFAULT = {Ids::IMG_ALWAYS_LOADED_MENU_BTN_UP_ID, Ids::IMG_ALWAYS_LOADED_MENU_BTN_DOWN_ID,
                           Ids::IMG_ALWAYS_LOADED_MENU_BTN_DISABLED_ID};
// Swaps up and down of the default style, so a change of the default pictures carries over to this
// one.
constexpr Style INVERSE = {DEFAULT.down, DEFAULT.up, DEFAULT.disabled};
constexpr Style NEGATIVE = {Ids::IMG_ALWAYS_LOADED_PINK_BTN_UP_ID, Ids::IMG_ALWAYS_LOADED_PINK_BTN_DOWN_ID,
                            Ids::IMG_ALWAYS_LOADED_PINK_BTN_DISABLED_ID};
constexpr Style FACEBOOK = {Ids::IMG_ALWAYS_LOADED_FACEBOOK_BTN_UP_ID, Ids::IMG_ALWAYS_LOADED_FACEBOOK_BTN_DOWN_ID,
                            Ids::IMG_ALWAYS_LOADED_FACEBOOK_BTN_DISABLED_ID};
constexpr Style GOOGLE_PLAY = {Ids::IMG_ALWAYS_LOADED_GOOGLE_PLAY_BTN_UP_ID,
                               Ids::IMG_ALWAYS_LOADED_GOOGLE_PLAY_BTN_DOWN_ID,
                               Ids::IMG_ALWAYS_LOADED_GOOGLE_PLAY_BTN_DISABLED_ID};
// The disabled state repeats the resting picture, so a disabled pet button looks no different from
// one at rest.
constexpr Style PET = {Ids::IMG_ALWAYS_LOADED_PET_BUTTON_OFF_ID, Ids::IMG_ALWAYS_LOADED_PET_BUTTON_ON_ID,
                       Ids::IMG_ALWAYS_LOADED_PET_BUTTON_OFF_ID};

// Replaces the skins of all four states, so it can be called again on a finished button to give it
// another style. Font, label and arrangement stay as they are.
void setSkins(PushButton& button, const Style& style)
{
    const auto skin = [](int image) { return AssetManager::getScale9Images(image); };
    button.setSkin(PushButton::Up, skin(style.up));
    button.setSkin(PushButton::Down, skin(style.down), PRESSED_SHIFT);
    // Down and hover share picture and shift; with the shift on one alone, the label would jump
    // between hovering and pressing.
    button.setSkin(PushButton::Hover, skin(style.down), PRESSED_SHIFT);
    button.setSkin(PushButton::Disabled, skin(style.disabled));
}

// Sets the whole label format at once, so a later call overrides font, size and colour together.
// The alignment is centred whatever the style.
void setFont(PushButton& button, int font, std::uint32_t color, double size = -1)
{
    button.setLabelFormat(
        {.font = AssetManager::getFontName(font), .size = size, .color = color, .align = HAlign::Center});
}

// White needs a line around it.
void setColor(PushButton& button, std::uint32_t color)
{
    // The colour picks the font as well: exactly WHITE gets the main font at size 33, while any
    // other value, even a near white, gets the flat font without a size of its own.
    if (color == ControlButtonFactory::WHITE)
        setFont(button, FontConstants::FONT_MAIN_ID, color, OUTLINED_SIZE);
    else
        setFont(button, FontConstants::FONT_FLAT_ID, color);
}

// Changes some fields of the arrangement and keeps the rest. It works on a copy, so nothing
// reaches the button until setArrangement hands the copy back.
template <class Change>
void rearrange(PushButton& button, Change change)
{
    PushButton::Arrangement arrangement = button.arrangement();
    change(arrangement);
    button.setArrangement(arrangement);
}

// Puts an icon on the button and moves it by the offset. With a null icon it leaves the button
// alone, so callers may pass on the result of image() unchecked.
void setIcon(PushButton& button, const Ref<DisplayObject>& icon, Point offset)
{
    if (!icon)
        return;
    button.setIcon(icon);
    rearrange(button, [&](PushButton::Arrangement& arrangement) { arrangement.iconOffset = offset; });
}

// Without an icon, the side and the gap are still written to the arrangement; only the icon and
// its offset are skipped.
void setIconOnRight(PushButton& button, const Ref<DisplayObject>& icon, double gap)
{
    setIcon(button, icon, DEFAULT_BTN_ICON_OFFSET);
    rearrange(button, [&](PushButton::Arrangement& arrangement) {
        arrangement.iconOnRight = true;
        arrangement.gap = gap;
    });
}

// Any negative id means no picture and gives null. Ids from 0 up are looked up, so 0 isn't a way
// to say none.
Ref<Image> image(int id) { return id < 0 ? nullptr : AssetManager::getImageByID(id); }

// Shared by the login styles, which differ in skins, side padding and the icon's horizontal
// offset. It takes a default or large button and then overrides what the style changes.
Ref<KSControlButton> createLogin(const Style& style, const std::string& id, const std::string& text,
                                 std::uint32_t color, int icon, bool large, double padding, double iconOffset)
{
    const Ref<KSControlButton> button = large ? ControlButtonFactory::createLargeButton(id, text)
                                              : ControlButtonFactory::createDefaultButton(id, text, color);
    setSkins(*button, style);
    // A large button arrives in the header font and INK, so font and colour are chosen anew here.
    // For a default button this repeats what it already has.
    setColor(*button, color);
    const Ref<Image> picture = image(icon);
    if (picture)
        picture->setScale(LOGIN_BTN_ICON_SCALE);
    // Only the horizontal offset depends on the style: with -3 the icon is moved by {-3, -5}.
    setIcon(*button, picture, {iconOffset, DEFAULT_BTN_ICON_OFFSET.y});
    // Just the sides of the padding are replaced, so a large button keeps its 20 above and below;
    // that is what still sets it apart. The label offset goes from {0, -4} to {4, -4}.
    rearrange(*button, [&](PushButton::Arrangement& arrangement) {
        arrangement.padding.left = arrangement.padding.right = padding;
        arrangement.labelOffset.x = LOGIN_BTN_LABEL_OFFSET_X;
    });
    return button;
}

} // namespace

// The base of the labelled buttons. Whatever it sets here reaches all of them, unless their own
// builder overrides it afterwards.
Ref<KSControlButton> ControlButtonFactory::createDefaultButton(const std::string& id, const std::string& text,
                                                               std::uint32_t color)
{
    const auto button = create<KSControlButton>(id);
    button->handCursor = true;
    setSkins(*button, DEFAULT);
    setColor(*button, color);
    // This writes a complete arrangement, so it has to come before any rearrange call, whose
    // changes it would wipe out.
    button->setArrangement({.padding = Insets::sides(DEFAULT_BTN_HORZ_PADDING, 0),
                            .labelOffset = DEFAULT_BTN_LABEL_OFFSET,
                            .iconOffset = DEFAULT_BTN_ICON_OFFSET});
    button->setLabel(text);
    return button;
}

Ref<KSControlButton> ControlButtonFactory::createLargeButton(const std::string& id, const std::string& text)
{
    const Button button = createDefaultButton(id, text);
    // Replaces the font that INK chose in the default button. The skins and the offsets of label
    // and icon remain those of the default.
    setFont(*button, FontConstants::FONT_HEADER_ID, INK);
    rearrange(*button, [](PushButton::Arrangement& arrangement) {
        arrangement.padding = Insets::sides(LARGE_BTN_HORZ_PADDING, LARGE_BTN_VERT_PADDING);
    });
    return button;
}

// Takes no text, so the label is empty.
Ref<KSControlButton> ControlButtonFactory::createInverseButton(const std::string& id)
{
    const Button button = createDefaultButton(id);
    setSkins(*button, INVERSE);
    return button;
}

Ref<KSControlButton> ControlButtonFactory::createNegativeButton(const std::string& id, const std::string& text,
                                                                std::uint32_t color)
{
    const Button button = createDefaultButton(id, text, color);
    setSkins(*button, NEGATIVE);
    return button;
}

Ref<KSControlButton> ControlButtonFactory::createFacebookButton(const std::string& id, const std::string& text,
                                                                std::uint32_t color, int iconImageId, bool large)
{
    return createLogin(FACEBOOK, id, text, color, iconImageId, large, FACEBOOK_BTN_HORZ_PADDING,
                       FACEBOOK_BTN_ICON_OFFSET_X);
}

Ref<KSControlButton> ControlButtonFactory::createGooglePlayLoginButton(const std::string& id, const std::string& text,
                                                                       std::uint32_t color, int iconImageId, bool large)
{
    return createLogin(GOOGLE_PLAY, id, text, color, iconImageId, large, GOOGLE_PLAY_BTN_HORZ_PADDING,
                       GOOGLE_PLAY_BTN_ICON_OFFSET_X);
}

// A Google Play button under another name. It always passes its icon id on, so its default of -1
// shows no icon instead of the controller picture.
Ref<KSControlButton> ControlButtonFactory::createSpecialOfferButton(const std::string& id, int iconImageId,
                                                                    const std::string& text, std::uint32_t color)
{
    return createGooglePlayLoginButton(id, text, color, iconImageId);
}

Ref<KSControlButton> ControlButtonFactory::createPlayButton(const std::string& id, const std::string& text,
                                                            std::uint32_t color, bool large)
{
    const Button button = large ? createLargeButton(id, text) : createDefaultButton(id, text, color);
    const Ref<Image> heart = image(Ids::IMG_ALWAYS_LOADED_HEART_PARTICLE_ID);
    // With the pivot in the middle, the heart scales around its centre. Width and height are read
    // before the scale is set, so they are those of the unscaled picture.
    heart->pivotX = heart->width() / 2;
    heart->pivotY = heart->height() / 2;
    heart->setScale(large ? PLAY_BTN_ICON_SCALE_LARGE : PLAY_BTN_ICON_SCALE);
    setIconOnRight(*button, heart, large ? PLAY_BTN_ICON_PAD_LARGE : PLAY_BTN_ICON_PAD);
    // The only builder here that validates its button before returning it.
    button->validate();
    return button;
}

// With the default id of -1 this is a default button with text alone, as setIcon skips the null
// picture.
Ref<KSControlButton> ControlButtonFactory::createIconButton(const std::string& id, int iconImageId,
                                                            const std::string& text, std::uint32_t color)
{
    const Button button = createDefaultButton(id, text, color);
    setIconOnRight(*button, image(iconImageId), RIGHT_ICON_GAP);
    return button;
}

// Takes a ready object instead of an image id and leaves a wider gap than createIconButton: 20
// against 5. The object is used as it comes, without scaling.
Ref<KSControlButton> ControlButtonFactory::createIconImgButton(const std::string& id, const Ref<DisplayObject>& icon,
                                                               const std::string& text, std::uint32_t color)
{
    const Button button = createDefaultButton(id, text, color);
    setIconOnRight(*button, icon, WIDE_RIGHT_ICON_GAP);
    return button;
}

Ref<KSControlButton> ControlButtonFactory::createFoodButton(const std::string& id, const std::string& text,
                                                            std::uint32_t color)
{
    return createIconImgButton(id, image(Ids::IMG_ALWAYS_LOADED_FOOD1_ID), text, color);
}

Ref<KSControlButton> ControlButtonFactory::createPetButton(const std::string& id, const std::string& text,
                                                           std::uint32_t color)
{
    const Button button = createDefaultButton(id, text, color);
    setSkins(*button, PET);
    // Resets the padding, so the 24 that the default button keeps on either side is gone.
    rearrange(*button, [](PushButton::Arrangement& arrangement) { arrangement.padding = {}; });
    return button;
}

// Doesn't start from the default button, so it has no label format, offsets or padding and must
// set the hand cursor itself. The pictures are plain images, not nine-slice ones, and a pressed
// one isn't shifted.
Ref<KSControlButton> ControlButtonFactory::createImgButton(const std::string& id, int normalImageId, int pressedImageId,
                                                           int disabledImageId)
{
    const auto button = create<KSControlButton>(id);
    button->handCursor = true;
    button->setSkin(PushButton::Up, image(normalImageId));
    button->setSkin(PushButton::Down, image(pressedImageId));
    button->setSkin(PushButton::Hover, image(pressedImageId));
    // With -1 this passes a null skin.
    button->setSkin(PushButton::Disabled, image(disabledImageId));
    return button;
}
