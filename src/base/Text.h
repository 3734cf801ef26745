// Text and numbers, the same everywhere: in documents, logs and on the screen.
#pragma once

#include <string>
#include <string_view>

// Whole numbers without a point, others as the shortest decimal that reads back the same.
std::string numberText(double value);

// Not-a-number when the text is none; blanks around it don't matter, and the empty text is 0.
double textNumber(std::string_view text);

// With small letters in place of the capitals A to Z; all others stay.
std::string lowerCase(std::string_view text);

// As a part of an address or a field of a form: nothing in it parts anything any more.
std::string percentEncoded(std::string_view text);

// What a search compares: the same for capitals and small letters of every script, with accents and without.
std::string searchForm(std::string_view text);

// The characters of a UTF-8 text and back. What is no character becomes U+FFFD.
std::u32string utf32(std::string_view text);
std::string utf8(std::u32string_view characters);
