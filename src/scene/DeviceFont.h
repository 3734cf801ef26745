// Text in the fonts of the device, which between them know every script. Safe to call from any thread; the first text
// of a script takes longer than a frame has.
#pragma once

#include "platform/Renderer.h"

#include <compare>
#include <string_view>

namespace DeviceFont {

struct Style { // in pixels
    double size = 0;
    double outline = 0, drop = 0; // a dark line around the letters, wider below
    auto operator<=>(const Style&) const = default;
};

struct Drawn {
    Pixels pixels;            // white, but for pictures such as emoji
    double left = 0, top = 0; // of the pixels, from the pen on the baseline
    double advance = 0;
    bool hasColors = false;
};

// A piece of one line; none when no font of the device has it.
std::optional<Drawn> draw(std::string_view text, const Style& style);

} // namespace DeviceFont
