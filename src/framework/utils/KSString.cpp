/*
 * Reads a text from percent sign to percent sign, copies what lies between the holes and puts a
 * formatted value into each hole. readHole() takes a hole apart, fill() chooses the format by its
 * letter, and formatArray() decides which value belongs to it. Whether values are taken by name or
 * by place is settled once for the whole text. A Hole only views the raw text, which must outlive
 * it.
 */
#include "framework/utils/KSString.h"

#include "framework/utils/KSUtils.h"
#include "platform/Date.h"

#include <charconv>

namespace {

constexpr int MAX_HOLES = 10001; // a text with more is no text for players
constexpr int MAX_PRECISION = 20;

// Signs, not bytes: a name may hold any letter.
int lengthOf(std::string_view text)
{
    // Continuation bytes of UTF-8 look like 10xxxxxx and are left out, so "é" with its two bytes
    // counts as one.
    return static_cast<int>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isNamePart(char c) { return isDigit(c) || c == '_' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

struct Hole {
    std::size_t begin = 0, end = 0;
    std::string_view name;
    std::string_view width;
    std::string_view precision;
    char type = 0;

    int widthNumber() const
    {
        // Two digits other than "0w" multiply: texts were laid out with that.
        const auto digit = [&](std::size_t i) { return width[i] - '0'; };
        // "5" gives 5, "08" gives 8 and "25" gives 2 * 5 = 10.
        return width.empty() ? 0 : width.size() == 1 ? digit(0) : width[0] == '0' ? digit(1) : digit(0) * digit(1);
    }
    char fill() const { return width.size() == 2 && width[0] == '0' ? '0' : ' '; }
};

// Reads the hole that begins at this percent sign, if it is one.
std::optional<Hole> readHole(std::string_view text, std::size_t begin)
{
    std::size_t at = begin + 1;
    const auto take = [&](auto&& belongs, std::size_t most) {
        const std::size_t from = at;
        while (at < text.size() && at - from < most && belongs(text[at]))
            ++at;
        return text.substr(from, at - from);
    };
    // At the text's end this gives a zero, which is no type, so a hole that is cut off stays plain
    // text.
    const auto next = [&] { return at < text.size() ? text[at] : '\0'; };

    Hole hole{begin};
    if (next() == '(') {
        ++at;
        hole.name = take(isNamePart, text.size());
        // A name needs at least two signs: "%(a)d" is no hole.
        if (hole.name.size() < 2 || next() != ')')
            return std::nullopt;
        ++at;
    }
    // After two digits the type has to follow, so "%100d" is no hole: its second zero is not a
    // type.
    hole.width = take(isDigit, 2);
    if (next() == '.') {
        ++at;
        hole.precision = take(isDigit, text.size());
        if (hole.precision.empty())
            return std::nullopt;
    }
    hole.type = next();
    hole.end = at + 1;
    // A letter from this list makes a hole even if fill() has no format for it; the hole then
    // turns into an empty text.
    constexpr std::string_view TYPES = "abcdfhijmnopsuwxyzABCDFHIJMNOPSUWXYZ";
    return hole.type && TYPES.find(hole.type) != TYPES.npos ? std::optional(hole) : std::nullopt;
}

// Whether "%(name)" stands anywhere in the text, blanks around the name allowed.
bool isNamed(std::string_view text)
{
    for (auto at = text.find("%("); at != text.npos; at = text.find("%(", at + 1)) {
        const auto name = std::min(text.find_first_not_of(' ', at + 2), text.size());
        auto end = name;
        while (end < text.size() && isNamePart(text[end]))
            ++end;
        const auto close = text.find_first_not_of(' ', end);
        if (end > name && close != text.npos && text[close] == ')')
            return true;
    }
    return false;
}

std::string fixedText(double number, std::string_view precision)
{
    int digits = MAX_PRECISION;
    // A number too large for an int leaves the preset 20 in place; smaller ones above 20 are cut
    // down to it below.
    std::from_chars(precision.data(), precision.data() + precision.size(), digits);
    // The largest double has 309 digits before the point; with sign, point and 20 decimals that
    // makes 331.
    char text[400];
    const auto end =
        std::to_chars(text, text + sizeof text, number, std::chars_format::fixed, std::min(digits, MAX_PRECISION));
    return {text, end.ptr};
}

std::string wholeText(const Value& value, int base)
{
    char text[16];
    // The cast shows negative numbers as their 32 bits: -1 becomes "ffffffff". In octal that is 11
    // digits at most, so 16 are enough.
    return {text, std::to_chars(text, text + sizeof text, static_cast<std::uint32_t>(value.integer()), base).ptr};
}

std::string dateText(const Date& date, char type)
{
    switch (type) {
    case 'D':
        return std::to_string(date.day());
    case 'm':
        return std::to_string(date.month());
    case 'Y':
        return std::to_string(date.year());
    case 'y':
        return std::to_string(date.year()).substr(2, 2);
    case 'H':
        return std::to_string(date.hour());
    case 'I':
        // Midnight and noon are both 12: hour 0 gives 11 % 12 + 1 = 12, hour 13 gives 24 % 12 + 1
        // = 1.
        return std::to_string((date.hour() + 11) % 12 + 1);
    case 'M':
        return std::to_string(date.minute());
    case 'S':
        return std::to_string(date.second());
    case 'p':
        return date.hour() >= 12 ? "p.m" : "a.m";
    case 'c':
        return date.text();
    default:
        return "";
    }
}

std::string fill(const Hole& hole, const Value& value)
{
    const auto padded = [&](std::string text) {
        return KSString::padString(std::move(text), hole.widthNumber(), hole.fill());
    };
    // Width and fill work for s, d, n and f only; o, x and the parts of a date come without
    // padding.
    switch (hole.type) {
    case 's':
        return padded(value.text());
    case 'd':
        return padded(std::to_string(value.integer()));
    case 'n':
        return padded(KSUtils::formatNumber(value.number()));
    case 'f':
        return padded(hole.precision.empty() ? value.text() : fixedText(value.number(), hole.precision));
    case 'o':
        return "0" + wholeText(value, 8);
    case 'x':
        return "0x" + wholeText(value, 16);
    default:
        // What holds no Date gives an empty text.
        const Ref<Date> date = value.object<Date>();
        return date ? dateText(*date, hole.type) : "";
    }
}

} // namespace

namespace KSString {

std::string formatArray(std::string_view rawText, const Value::List& values)
{
    const bool named = isNamed(rawText);
    const auto valueOf = [&](const Hole& hole, std::size_t place) {
        // With names in use, the first value is the only one read, and a hole without a name gets
        // an empty Value.
        if (named)
            return hole.name.empty() || values.empty() ? Value() : values[0][hole.name];
        return place < values.size() ? values[place] : Value();
    };

    std::string result;
    std::size_t done = 0;
    std::size_t holes = 0;
    for (auto at = rawText.find('%'); at != rawText.npos && holes < MAX_HOLES; at = rawText.find('%', at)) {
        const std::optional<Hole> hole = readHole(rawText, at);
        if (!hole) {
            // Only this percent sign is passed over, so in "%%d" the first one stays and the
            // second begins a hole.
            ++at;
            continue;
        }
        result.append(rawText.substr(done, at - done)).append(fill(*hole, valueOf(*hole, holes++)));
        // The search goes on behind the hole in the raw text, so percent signs within an inserted
        // value are never read as holes.
        at = done = hole->end;
    }
    return result.append(rawText.substr(done));
}

std::string padString(std::string text, int width, char fill)
{
    // Width 0 makes this negative, so a hole without a width leaves its text alone. "7" at width 3
    // gives min(2, 2), two signs.
    const int missing = std::min(width - lengthOf(text), width - 1);
    return missing > 0 ? std::string(static_cast<std::size_t>(missing), fill) + text : text;
}

std::string zeroPad(const Value& value, int width)
{
    const std::string text = value.text();
    // Unlike padString(), this fills an empty text to the full width: "00" at width 2. Longer
    // texts aren't cut.
    const auto missing = width - lengthOf(text);
    return missing > 0 ? std::string(static_cast<std::size_t>(missing), '0') + text : text;
}

} // namespace KSString
