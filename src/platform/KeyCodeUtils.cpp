/*
 * Turns a character into the code of the key that types it, shifted or not. Letters and the
 * numpad's digits are computed, everything else is looked up in two tables, and a text is decoded
 * first so that its first character decides.
 */
#include "platform/KeyCodeUtils.h"

#include "base/Text.h"

#include <array>

namespace {

struct Key {
    std::u32string_view characters;
    int code;
};

constexpr std::array KEYS = std::to_array<Key>({
    {U"0)", '0'}, {U"1!", '1'},  {U"2@", '2'}, {U"3#", '3'},  {U"4$", '4'},  {U"5%", '5'},  {U"6^", '6'},
    {U"7&", '7'}, {U"8*", '8'},  {U"9(", '9'}, {U"`~", 192},  {U"-_", 189},  {U"=+", 187},  {U"[{", 219},
    {U"]}", 221}, {U"\\|", 220}, {U";:", 186}, {U"'\"", 222}, {U",<", 188},  {U".>", 190},  {U"/?", 191},
    {U" ", 32},   {U"\r", 13},   {U"\b", 8},   {U"\t", 9},    {U"\x1B", 27}, {U"\x7F", 46},
});
constexpr std::array NUMPAD_KEYS = std::to_array<Key>({
    {U"+", 107},
    {U".", 110},
    {U"/", 111},
    {U"\r", 108},
    {U"*", 106},
    {U"-", 109},
});

// Goes through the keys in order; -1 can't be mistaken for a key, as the codes in both tables are
// positive.
template <class Keys>
int find(const Keys& keys, char32_t character)
{
    for (const Key& key : keys)
        if (key.characters.find(character) != key.characters.npos)
            return key.code;
    return -1;
}

} // namespace

int KeyCodeUtils::keyCodeOf(char32_t character, bool numpad)
{
    // On the numpad '5' gives 96 + 5 = 101. What the numpad lacks falls through to the main keys,
    // so 'a' still gives 65.
    if (numpad) {
        if (character >= U'0' && character <= U'9')
            return 96 + static_cast<int>(character - U'0');
        if (const int code = find(NUMPAD_KEYS, character); code >= 0)
            return code;
    }
    if (character >= U'a' && character <= U'z')
        return static_cast<int>(character - U'a') + 'A';
    if (character >= U'A' && character <= U'Z')
        return static_cast<int>(character);
    return find(KEYS, character);
}

int KeyCodeUtils::keyCodeOf(std::string_view character, bool numpad)
{
    const std::u32string characters = utf32(character);
    return characters.empty() ? -1 : keyCodeOf(characters.front(), numpad);
}
