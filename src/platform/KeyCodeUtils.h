// Which key types a character, by the code that key events carry.
#pragma once

#include <string_view>

class KeyCodeUtils {
public:
    static constexpr int BACK = 0x10000; // the phone's back key; Escape on a keyboard

    // On a United States keyboard; -1 when no key types it. The first character of a text counts.
    static int keyCodeOf(char32_t character, bool numpad = false);
    static int keyCodeOf(std::string_view character, bool numpad = false);
};
