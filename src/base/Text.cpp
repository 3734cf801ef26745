#include "base/Text.h"

#include <glib.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <memory>

std::string numberText(double value)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value > 0 ? "Infinity" : "-Infinity";
    if (value == 0)
        return "0";
    const double size = std::fabs(value);
    const auto format = size >= 1e-6 && size < 1e21 ? std::chars_format::fixed : std::chars_format::scientific;
    char text[64];
    return {text, std::to_chars(text, text + sizeof text, value, format).ptr};
}

double textNumber(std::string_view text)
{
    constexpr auto BLANKS = " \t\r\n\f\v";
    const auto first = text.find_first_not_of(BLANKS);
    if (first == text.npos)
        return 0;
    text = text.substr(first, text.find_last_not_of(BLANKS) + 1 - first);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);

    const auto read = [](std::string_view digits, auto& value, auto format) {
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, format);
        return error == std::errc() && end == digits.data() + digits.size();
    };
    if (text.starts_with("0x") || text.starts_with("0X")) {
        if (std::uint64_t whole = 0; read(text.substr(2), whole, 16))
            return static_cast<double>(whole);
    } else if (double value = 0; read(text, value, std::chars_format::general) && std::isfinite(value))
        return value;
    return std::numeric_limits<double>::quiet_NaN();
}

std::string lowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& each : lower)
        if (each >= 'A' && each <= 'Z')
            each = static_cast<char>(each - 'A' + 'a');
    return lower;
}

std::string searchForm(std::string_view text)
{
    using Held = std::unique_ptr<char, decltype(&g_free)>;
    const std::string valid = utf8(utf32(text)); // the next would stop at anything else
    const Held apart(g_utf8_normalize(valid.data(), static_cast<gssize>(valid.size()), G_NORMALIZE_ALL), g_free);
    const Held folded(g_utf8_casefold(apart.get(), -1), g_free);
    std::u32string letters = utf32(folded.get());
    std::erase_if(letters, [](char32_t each) { return each >= 0x300 && each <= 0x36F; }); // accents stand alone now
    constexpr std::u32string_view STROKED = U"łøđħŧı", PLAIN = U"lodhti";
    for (char32_t& each : letters)
        if (const auto at = STROKED.find(each); at != STROKED.npos)
            each = PLAIN[at];
    return utf8(letters);
}

std::u32string utf32(std::string_view text)
{
    constexpr char32_t UNKNOWN = 0xFFFD;
    std::u32string characters;
    characters.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        const int following = first < 0x80 ? 0
            : first < 0xC2                 ? -1
            : first < 0xE0                 ? 1
            : first < 0xF0                 ? 2
            : first < 0xF5                 ? 3
                                           : -1;
        char32_t character = following < 0 ? UNKNOWN : following == 0 ? first : first & (0x3Fu >> following);
        for (int left = following; left > 0; --left) {
            if (i == text.size() || (text[i] & 0xC0) != 0x80) {
                character = UNKNOWN;
                break;
            }
            character = character << 6 | (text[i++] & 0x3Fu);
        }
        const bool overlong = (following == 2 && character < 0x800) || (following == 3 && character < 0x10000);
        const bool surrogate = character >= 0xD800 && character < 0xE000;
        characters.push_back(overlong || surrogate || character > 0x10FFFF ? UNKNOWN : character);
    }
    return characters;
}

std::string utf8(std::u32string_view characters)
{
    std::string text;
    const auto add = [&](char32_t bits) { text.push_back(static_cast<char>(bits)); };
    for (const char32_t each : characters) {
        if (each < 0x80)
            add(each);
        else if (each < 0x800)
            add(0xC0 | each >> 6), add(0x80 | (each & 0x3F));
        else if (each < 0x10000)
            add(0xE0 | each >> 12), add(0x80 | (each >> 6 & 0x3F)), add(0x80 | (each & 0x3F));
        else
            add(0xF0 | each >> 18), add(0x80 | (each >> 12 & 0x3F)), add(0x80 | (each >> 6 & 0x3F)),
                add(0x80 | (each & 0x3F));
    }
    return text;
}

std::string percentEncoded(std::string_view text)
{
    constexpr std::string_view DIGITS = "0123456789ABCDEF", PLAIN = "-_.~";
    std::string encoded;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (std::isalnum(byte) || PLAIN.find(c) != PLAIN.npos)
            encoded += c;
        else
            encoded.append({'%', DIGITS[byte / 16], DIGITS[byte % 16]});
    }
    return encoded;
}
