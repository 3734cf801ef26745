// Small functions that every floor above needs: chance, numbers, colours, times as text, plain data.
#pragma once

#include "base/Value.h"
#include "framework/utils/Rand.h"
#include "platform/Random.h"

#include <algorithm>
#include <span>

namespace KSUtils {

// Chance. Each kind draws from a source of its own, so that a particle more or less never changes a game.
enum class Chance {
    Looks, // effects, ids: whatever decides nothing
    Rules, // spreading, power marks, the bonus run
    Seeded // the colours of new blocks and the side they slide to; levels seed it
};
inline RandomSources RANDOM_SOURCES;
inline Rand SEEDED_RAND(static_cast<std::int32_t>(std::random_device{}()));

// From min up to, but never, max. Min, without a draw, when there is nothing between them.
std::int32_t randRangeInt(std::int32_t min, std::int32_t max, Chance from = Chance::Looks);
double randRangeNumber(double min, double max, Chance from = Chance::Looks);
inline std::int32_t randInt(std::int32_t max, Chance from = Chance::Looks) { return randRangeInt(0, max, from); }
inline double randNumber(double max, Chance from = Chance::Looks) { return randRangeNumber(0, max, from); }

// Puts a list in random order.
template <class T>
void sortRand(std::vector<T>& list, Chance from = Chance::Looks)
{
    for (std::size_t left = list.size(); left > 1; --left)
        std::swap(list[left - 1], list[static_cast<std::size_t>(randInt(static_cast<std::int32_t>(left), from))]);
}

// So many different items in the order drawn, none of the excluded ones; fewer when there aren't enough.
std::vector<std::string> ChooseRandomItems(std::span<const std::string> items, int count = 1,
                                           std::span<const std::string> exclusions = {}, Chance from = Chance::Looks);

std::string generateRandomString(int length); // of letters and digits
// Base64 of the id, the time and a random text of this length.
std::string generateRandomUid(std::string_view id, std::int64_t time, int randomLength = 20);
std::string encodeBase64(std::string_view bytes);

// Numbers.
constexpr double clamp(double value, double min, double max) { return value > max ? max : value < min ? min : value; }
constexpr double lerp(double a, double b, double amount) { return a + (b - a) * amount; }
std::int32_t sum(std::int32_t a, std::int32_t b); // kept within range: a fortune never turns into a debt

// Colours: 0xRRGGBB.
constexpr std::uint32_t createColor(std::uint32_t red, std::uint32_t green, std::uint32_t blue)
{
    return (red << 16) + (green << 8) + blue;
}
constexpr std::uint32_t getRedBits(std::uint32_t color) { return color >> 16 & 0xFF; }
constexpr std::uint32_t getGreenBits(std::uint32_t color) { return color >> 8 & 0xFF; }
constexpr std::uint32_t getBlueBits(std::uint32_t color) { return color & 0xFF; }
std::uint32_t modColor(std::uint32_t color, double brightness); // 0.5: half as bright again; -1: black

// Numbers and times.
std::string formatNumber(double number);                     // 1234567.5: "1,234,567.5"
std::string formatTimeString(std::int64_t milliseconds);     // minutes and seconds: "01:05"
std::string getTimeFromMillisecs(std::int64_t milliseconds); // with hours: "1:2:03"
std::int32_t timeToMilleseconds(double hours, double minutes, double seconds);
// By the device's clock, in milliseconds. A moment that lies further ahead than the duration has passed as well: the
// clock was set back, and nobody shall wait until it is there again.
bool hasPassed(double duration, double since, double now);

// Texts.
std::string substitute(std::string_view text, std::span<const Value> values); // the first {0}, the first {1}, ...
std::string replaceSpaceWithUnderscore(std::string_view text);
int countInString(const std::string& pattern, const std::string& text); // matches of a regular expression
std::string getValidURL(std::string_view url);                          // a single blank is no address

// Plain data. A number equals its decimal text where it says "loosely", otherwise only a number.
bool looselyEqual(const Value& a, const Value& b);
bool EqualToAny(const Value& needle, std::span<const Value> values); // loosely
bool Contains(const Value& listOrText, const Value& needle);
bool SpliceObj(Value::List& list, const Value& needle); // removes the first; tells whether there was one

// Sets what is missing. With isList the value is added to the key's list.
Value setDefault(Value object, std::string_view key, const Value& value, bool isList = false);
Value setDefaults(Value object, std::span<const std::string> keys, std::span<const Value> values);
// A record in a record, one for each key; the last one holds the value. Without an object it starts a new one.
Value AlterDict(Value object, std::span<const std::string_view> keys, const Value& value);
inline Value MakeDict(std::span<const std::string_view> keys, const Value& value) { return AlterDict({}, keys, value); }
std::vector<std::string> getObjectKeys(const Value& object);

// Adds the source's numbers to the target; when unique, only those that it lacks.
void concatVectors(std::span<const int> source, std::vector<int>& target, bool unique = false);

void printStackTrace(); // to the log

} // namespace KSUtils
