// Which font, size and colour each kind of text has.
#pragma once

#include "configs/FontDeclarations.h"

#include <cstdint>
#include <limits>

class FontConstants {
public:
    // The font's own look.
    static constexpr double FONT_SIZE_NATIVE_SCENE = -1;                                         // of text fields
    static constexpr double FONT_SIZE_NATIVE_CONTROL = std::numeric_limits<double>::quiet_NaN(); // of labels
    static constexpr std::uint32_t FONT_COLOUR_NATIVE = 0xFFFFFF;

    static constexpr std::uint32_t COLOR_LIGHT_BLUE = 0x4994A9;
    static constexpr std::uint32_t COLOR_DARK_ORANGE = 0x784400;
    static constexpr std::uint32_t COLOR_RED = 0xBB0000;
    static constexpr std::uint32_t COLOR_GREEN = 0x2B7342;
    static constexpr std::uint32_t COLOR_DARK_RED = 0x782900;
    static constexpr std::uint32_t COLOR_DARK_GREEN = 0x02754E;
    static constexpr std::uint32_t COLOR_WHITE = 0xFFFFFF;
    static constexpr std::uint32_t COLOR_YELLOW = 0xFAE111;
    static constexpr std::uint32_t COLOR_DARK_PURPLE_INSET = 0x5C3672;
    static constexpr std::uint32_t COLOR_DARK_PURPLE = 0x311644;
    static constexpr std::uint32_t COLOR_LOBBY_GREEN = 0x2C5502;
    static constexpr std::uint32_t COLOR_LOBBY_PURPLE = 0x64077B;
    static constexpr std::uint32_t COLOR_LOBBY_ORANGE = 0x583915;
    static constexpr std::uint32_t COLOR_TAB_SELECTED = 0xFFFFFF;
    static constexpr std::uint32_t COLOR_TAB_UNSELECTED = 0x07B8EB;
    static constexpr std::uint32_t COLOR_SHOP_YELLOW = 0xFAE111;

    static constexpr int FONT_BODY_ID = FontDeclarations::FONT_SMALL_ID;
    static constexpr double FONT_BODY_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_BODY_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_PAPER_ID = FontDeclarations::FONT_PAPER_ID;

    static constexpr int FONT_MAIN_ID = FontDeclarations::FONT_MEDIUM_DECORATIVE_ID;
    static constexpr double FONT_MAIN_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_MAIN_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_HEADER_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_HEADER_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_HEADER_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_FLAT_ID = FontDeclarations::FONT_MEDIUM_ID;

    static constexpr int FONT_SCORE_STROKE_ID = FontDeclarations::FONT_BIG_DECORATIVE_ID;

    static constexpr int FONT_SCORE_ID = FontDeclarations::FONT_BIG_DECORATIVE_ID;
    static constexpr double FONT_SCORE_SIZE = FONT_SIZE_NATIVE_SCENE;

    static constexpr int FONT_BUTTON_ID = FontDeclarations::FONT_MEDIUM_ID;
    static constexpr double FONT_BUTTON_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_BUTTON_COLOR = 0x311644;

    static constexpr int FONT_TOPBAR_COINS_ID = FontDeclarations::FONT_SMALL_ID;
    static constexpr double FONT_TOPBAR_COINS_SIZE = FONT_SIZE_NATIVE_CONTROL;

    static constexpr int FONT_TOPBAR_BUTTON_ID = FontDeclarations::FONT_MEDIUM_ID;
    static constexpr double FONT_TOPBAR_BUTTON_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_TOPBAR_BUTTON_COLOR = 0x05564D;

    static constexpr int FONT_INTRO_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_INTRO_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_INTRO_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_HUD_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_HUD_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_HUD_COLOR = FONT_COLOUR_NATIVE;

    static constexpr double FONT_HUD_SCORE_COMPONENT_SIZE = 72;
    static constexpr std::uint32_t FONT_HUD_SCORE_COMPONENT_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_SUBMENU_HEADER_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_SUBMENU_HEADER_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_SUBMENU_HEADER_COLOR = 0x05564D;

    static constexpr int FONT_SUBMENU_BUTTON_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_SUBMENU_BUTTON_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_SUBMENU_BUTTON_COLOR = 0x04564D;

    static constexpr int FONT_CHECKBOX_ID = FontDeclarations::FONT_MEDIUM_ID;

    static constexpr int FONT_ALPHABET_WIDGET_ID = FontDeclarations::FONT_MEDIUM_ID;
    static constexpr double FONT_ALPHABET_WIDGET_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_ALPHABET_WIDGET_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_MENU_HEADER_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_MENU_HEADER_SIZE = FONT_SIZE_NATIVE_CONTROL;
    static constexpr std::uint32_t FONT_MENU_HEADER_COLOR = 0x311644;

    static constexpr int FONT_COUNTDOWN_ID = FontDeclarations::FONT_BIG_DECORATIVE_ID;
    static constexpr double FONT_COUNTDOWN_SIZE = FONT_SIZE_NATIVE_SCENE;
    static constexpr std::uint32_t FONT_COUNTDOWN_COLOR = 0x311644;

    static constexpr int FONT_ACHIEVEMENT_HEADER_ID = FontDeclarations::FONT_MEDIUM_ID;
    static constexpr double FONT_ACHIEVEMENT_HEADER_SIZE = FONT_SIZE_NATIVE_CONTROL;
    static constexpr std::uint32_t FONT_ACHIEVEMENT_HEADER_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_ACHIEVEMENT_DESC_ID = FontDeclarations::FONT_SMALL_ID;
    static constexpr double FONT_ACHIEVEMENT_DESC_SIZE = 20;
    static constexpr std::uint32_t FONT_ACHIEVEMENT_DESC_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_ACHIEVEMENT_WIDGET_ID = FontDeclarations::FONT_BIG_ID;

    static constexpr int FONT_OBJECTIVE_ID = FontDeclarations::FONT_MEDIUM_ID;
    static constexpr double FONT_OBJECTIVE_SIZE = 23;
    static constexpr std::uint32_t FONT_OBJECTIVE_COLOR = FONT_COLOUR_NATIVE;

    static constexpr int FONT_BANNER_ID = FontDeclarations::FONT_BIG_ID;
    static constexpr double FONT_BANNER_SIZE = 35;
    static constexpr std::uint32_t FONT_BANNER_COLOR = FONT_COLOUR_NATIVE;

    static constexpr double FONT_BLITZ_TITLE_SIZE = 65;

    static constexpr double FONT_BLITZ_SUB_SIZE = 40;

    static constexpr double FONT_SIZE_TIMER_LABEL = 50;
};
