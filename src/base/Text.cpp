#include "base/Text.h"

#include <charconv>
#include <cmath>
#include <limits>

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
