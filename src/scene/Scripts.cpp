/*
 * Sorts characters by tables of code point ranges, and finds where a sign ends that mustn't be
 * torn apart. Each table is searched from the front with both ends of a range counted in, so the
 * order of its entries doesn't matter.
 */
#include "scene/Scripts.h"

#include <algorithm>
#include <span>

namespace {

struct Range {
    char32_t first, last;
};

bool isIn(std::span<const Range> ranges, char32_t character)
{
    return std::ranges::any_of(ranges,
                               [&](const Range& each) { return character >= each.first && character <= each.last; });
}

constexpr char32_t JOINER = 0x200D, NO_JOINER = 0x200C;

// The tab, 0x0009, is left out between the first two ranges and so takes room.
constexpr Range ROOMLESS[] = {
    {0x0000, 0x0008}, {0x000A, 0x001F}, {0x00AD, 0x00AD}, {0x0300, 0x036F}, {0x200B, 0x200F},
    {0x202A, 0x202E}, {0x2060, 0x206F}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF},
};
// The last two are colours of skin and flags of regions.
constexpr Range MARKS[] = {
    {0x0300, 0x036F}, {0x0483, 0x0489}, {0x1AB0, 0x1AFF}, {0x1DC0, 0x1DFF},   {0x20D0, 0x20FF},   {0x302A, 0x302F},
    {0x3099, 0x309A}, {0xFE00, 0xFE0F}, {0xFE20, 0xFE2F}, {0x1F3FB, 0x1F3FF}, {0xE0020, 0xE007F},
};
constexpr Range TO_THE_LEFT[] = {
    {0x0590, 0x08FF}, {0xFB1D, 0xFDFF}, {0xFE70, 0xFEFC}, {0x10800, 0x10FFF}, {0x1E800, 0x1EFFF},
};
// From Hebrew over India's and Burma's scripts to Khmer and Mongolian; two of the last range's letters make a flag.
constexpr Range JOINED[] = {
    {0x0590, 0x109F}, {0x1700, 0x18AF},   {0x1900, 0x1CFF},   {0xA800, 0xABFF},   {0xFB1D, 0xFDFF},
    {0xFE70, 0xFEFC}, {0x10800, 0x11FFF}, {0x1E800, 0x1EFFF}, {0x1F1E6, 0x1F1FF},
};
constexpr Range BLANKLESS[] = {
    {0x2E80, 0x9FFF},
    {0xF900, 0xFAFF},
    {0xFF00, 0xFF60},
    {0x20000, 0x3FFFF},
};

} // namespace

bool Scripts::takesNoRoom(char32_t character) { return isIn(ROOMLESS, character); }
bool Scripts::needsNoBlanks(char32_t character) { return isIn(BLANKLESS, character); }
bool Scripts::runsToTheLeft(char32_t character) { return isIn(TO_THE_LEFT, character); }

std::size_t Scripts::endOfSign(std::u32string_view text, std::size_t begin)
{
    // Reads the character without a check: begin must lie inside the text.
    const bool isWord = isIn(JOINED, text[begin]);
    // Begins one further on, so a sign holds at least one character and a caller that steps by
    // signs moves on.
    std::size_t end = begin + 1;
    // A joiner takes in whatever follows it, so two emoji with a joiner between them are one sign
    // of three characters. The non-joiner counts only inside a word.
    while (end < text.size()
           && (isIn(MARKS, text[end]) || text[end] == JOINER || text[end - 1] == JOINER
               || (isWord && (isIn(JOINED, text[end]) || text[end] == NO_JOINER))))
        ++end;
    return end;
}
