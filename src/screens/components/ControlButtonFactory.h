// The game's buttons, each style with its skins, font and icon. Whoever asks for one adds it to a parent, and listens
// for "triggered". Skins and icons show the pictures that are loaded at that moment.
#pragma once

#include "framework/assets/Ids.h"
#include "framework/graphics/KSControlButton.h"

class ControlButtonFactory {
public:
    static constexpr std::uint32_t INK = 0x311644, WHITE = 0xFFFFFF;

    using Button = Ref<KSControlButton>;

    // Yellow, for whatever the player may do.
    static Button createDefaultButton(const std::string& id, const std::string& text = {}, std::uint32_t color = INK);
    static Button createLargeButton(const std::string& id, const std::string& text = {});
    static Button createInverseButton(const std::string& id); // looks pressed at rest

    // Pink, for what leads away.
    static Button createNegativeButton(const std::string& id, const std::string& text = {},
                                       std::uint32_t color = WHITE);

    // To log in somewhere. The icon stands left of the text; -1: none.
    static Button createFacebookButton(const std::string& id, const std::string& text = {}, std::uint32_t color = WHITE,
                                       int iconImageId = Ids::IMG_ALWAYS_LOADED_FACEBOOK_ICON_ID, bool large = false);
    static Button createGooglePlayLoginButton(const std::string& id, const std::string& text = {},
                                              std::uint32_t color = WHITE,
                                              int iconImageId = Ids::IMG_ALWAYS_LOADED_GOOGLEPLAY_CONTROLLER__ID,
                                              bool large = false);
    static Button createSpecialOfferButton(const std::string& id, int iconImageId = -1, const std::string& text = {},
                                           std::uint32_t color = WHITE);

    // Yellow, with something on the right of the text: a heart that the game costs, any picture, any object, honey.
    static Button createPlayButton(const std::string& id, const std::string& text = {}, std::uint32_t color = INK,
                                   bool large = false);
    static Button createIconButton(const std::string& id, int iconImageId = -1, const std::string& text = {},
                                   std::uint32_t color = INK);
    static Button createIconImgButton(const std::string& id, const Ref<DisplayObject>& icon = nullptr,
                                      const std::string& text = {}, std::uint32_t color = INK);
    static Button createFoodButton(const std::string& id, const std::string& text = {}, std::uint32_t color = INK);

    static Button createPetButton(const std::string& id, const std::string& text = {}, std::uint32_t color = INK);

    // Nothing but pictures. Without one of its own a disabled button looks as at rest.
    static Button createImgButton(const std::string& id, int normalImageId, int pressedImageId,
                                  int disabledImageId = -1);
};
