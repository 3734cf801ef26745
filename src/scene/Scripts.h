// What a text's layout must know of the world's scripts.
#pragma once

#include <string_view>

namespace Scripts {

// Marks and signs that change their neighbours, or nothing.
bool takesNoRoom(char32_t character);
// Lines may break after each of its letters.
bool needsNoBlanks(char32_t character);
bool runsToTheLeft(char32_t character);
// The letter that begins here with its marks; a whole word where letters join or change their places.
std::size_t endOfSign(std::u32string_view text, std::size_t begin);

} // namespace Scripts
