/*
 * Describes one key going down or up: character, key and shift state are fixed when it is made,
 * while defaultPrevented can still be set afterwards.
 */
#pragma once

#include "base/Event.h"

class KeyboardEvent : public Event {
public:
    static constexpr auto KEY_DOWN = "keyDown";
    static constexpr auto KEY_UP = "keyUp";

    KeyboardEvent(std::string_view type, int charCode_, int keyCode_, bool shiftKey_ = false)
        : Event(type), charCode(charCode_), keyCode(keyCode_), shiftKey(shiftKey_)
    {
    }

    const int charCode;
    const int keyCode; // letters and digits as upper-case characters, see KeyCodeUtils
    const bool shiftKey;
    bool defaultPrevented = false;
};
