/*
 * Gathers independent helpers for chance, texts, times and loosely typed values. The random ones
 * share generators chosen by Chance: seeded draws advance SEEDED_RAND, the others go to one of two
 * sources in RANDOM_SOURCES. Number and time texts are built on KSString, whose "n" format in turn
 * calls formatNumber(). The helpers for objects take a Value and return the changed one, so
 * callers should go on with the result.
 */
#include "framework/utils/KSUtils.h"

#include "base/Log.h"
#include "base/Text.h"
#include "framework/utils/KSString.h"
#include "framework/utils/StackTrace.h"
#include "platform/Digest.h"

#include <cmath>
#include <regex>

namespace KSUtils {

std::int32_t randRangeInt(std::int32_t min, std::int32_t max, Chance from)
{
    // An empty or reversed range gives min without drawing, so the seeded series doesn't advance.
    if (min >= max)
        return min;
    if (from == Chance::Seeded)
        return SEEDED_RAND.nextMinMax(min, max);
    const double range = static_cast<double>(max) - min;
    // From 3 to 7 a fraction of 0.6 gives 3 + trunc(2.4) = 5. The range is a double because the
    // difference of two ints may not fit in one.
    return static_cast<std::int32_t>(min + std::trunc(randRangeNumber(0, 1, from) * range));
}

double randRangeNumber(double min, double max, Chance from)
{
    // Written as a negation so that a NaN on either side ends here too.
    if (!(min < max))
        return min;
    if (from == Chance::Seeded)
        return SEEDED_RAND.nextMinMaxNumber(min, max);
    return (from == Chance::Rules ? RANDOM_SOURCES.rules : RANDOM_SOURCES.looks).between(min, max);
}

std::vector<std::string> ChooseRandomItems(std::span<const std::string> items, int count,
                                           std::span<const std::string> exclusions, Chance from)
{
    // What is chosen leaves this list, so no entry is drawn twice; equal texts in the items are
    // separate entries. If the count is larger than what is left after the exclusions, the caller
    // gets fewer items and a warning is traced.
    std::vector<std::string> left;
    std::ranges::copy_if(items, std::back_inserter(left), [&](const std::string& item) {
        return std::ranges::find(exclusions, item) == exclusions.end();
    });
    std::vector<std::string> chosen;
    for (; count > 0; --count) {
        if (left.empty()) {
            trace("WARNING CHOOSE RANDOM ITEMS TRYING TO CHOOSE A NUMBER OF ITEMS THAT IS BIGGER THAN ARRAY SIZE");
            break;
        }
        const auto next = left.begin() + randInt(static_cast<std::int32_t>(left.size()), from);
        chosen.push_back(std::move(*next));
        left.erase(next);
    }
    return chosen;
}

std::string generateRandomString(int length)
{
    constexpr std::string_view LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    std::string text;
    for (; length > 0; --length)
        text += LETTERS[static_cast<std::size_t>(randInt(LETTERS.size()))];
    return text;
}

std::string generateRandomUid(std::string_view id, std::int64_t time, int randomLength)
{
    return encodeBase64(std::string(id) + std::to_string(time) + generateRandomString(randomLength));
}

std::string encodeBase64(std::string_view bytes) { return toBase64(bytes); }

std::uint32_t modColor(std::uint32_t color, double brightness)
{
    const auto channel = [&](std::uint32_t bits) {
        // Brightness is relative: 0 changes nothing, -1 gives black, and 0.5 turns 100 into 150.
        // 200 would become 300 and is held at 255.
        return static_cast<std::uint32_t>(clamp(bits + bits * brightness, 0, 255));
    };
    return createColor(channel(getRedBits(color)), channel(getGreenBits(color)), channel(getBlueBits(color)));
}

// Added as doubles, so the addition itself can't overflow an int; Value::integer() brings the sum
// back to 32 bits.
std::int32_t sum(std::int32_t a, std::int32_t b) { return Value(static_cast<double>(a) + b).integer(); }

std::string formatNumber(double number)
{
    std::string text = numberText(number);
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    std::size_t end = std::min(text.find_first_not_of("0123456789", first), text.size());
    // Commas go in from the right, which keeps the positions still to come valid: "1234567.5" gets
    // one at 4, then at 1, and becomes "1,234,567.5". The sign and the decimals are left out of
    // the count.
    while (end > first + 3)
        text.insert(end -= 3, 1, ',');
    return text;
}

std::string formatTimeString(std::int64_t milliseconds)
{
    const std::int64_t seconds = milliseconds / 1000;
    // Minutes don't turn into hours: 3,661,000 milliseconds give "61:01".
    return KSString::format("%02d:%02d", seconds / 60, seconds % 60);
}

std::string getTimeFromMillisecs(std::int64_t milliseconds)
{
    const std::int64_t seconds = milliseconds / 1000;
    // Only the seconds are padded: 3,661,000 milliseconds give "1:1:01".
    return KSString::format("%d:%d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// The distance counts in both directions, so a clock set back far enough also makes this true.
bool hasPassed(double duration, double since, double now) { return std::fabs(now - since) >= duration; }

std::int32_t timeToMilleseconds(double hours, double minutes, double seconds)
{
    return Value((hours * 3600 + minutes * 60 + seconds) * 1000).integer();
}

std::string substitute(std::string_view text, std::span<const Value> values)
{
    std::string result(text);
    for (std::size_t i = 0; i < values.size(); ++i) {
        const std::string hole = "{" + std::to_string(i) + "}";
        // Each value fills the first hole with its number; a second "{0}" stays. Values go in one
        // after another, so a "{1}" brought in by value 0 can be filled next.
        if (const auto at = result.find(hole); at != result.npos)
            result.replace(at, hole.size(), values[i].text());
    }
    return result;
}

std::string replaceSpaceWithUnderscore(std::string_view text)
{
    std::string result(text);
    std::ranges::replace(result, ' ', '_');
    return result;
}

int countInString(const std::string& pattern, const std::string& text)
{
    // The pattern is a regular expression: "." counts every sign but line breaks, and a malformed
    // one throws std::regex_error. Matches don't overlap, so "aa" is found twice in "aaaa".
    const std::regex expression(pattern);
    return static_cast<int>(std::distance(std::sregex_iterator(text.begin(), text.end(), expression), {}));
}

// A single blank stands for no address; nothing else about the text is tested.
std::string getValidURL(std::string_view url) { return std::string(url == " " ? "" : url); }

bool looselyEqual(const Value& a, const Value& b)
{
    const auto isPlain = [](const Value& value) {
        return value.get<bool>() || value.get<std::int32_t>() || value.get<double>() || value.get<std::string>();
    };
    // Two texts are compared as texts, so "1" and "1.0" differ. Other plain pairs are compared as
    // numbers, where NaN as the fallback equals nothing, not even another NaN.
    const bool areTexts = a.get<std::string>() && b.get<std::string>();
    if (!areTexts && isPlain(a) && isPlain(b))
        return a.number(std::nan("")) == b.number(std::nan(""));
    return a == b;
}

bool EqualToAny(const Value& needle, std::span<const Value> values)
{
    return std::ranges::any_of(values, [&](const Value& value) { return looselyEqual(needle, value); });
}

bool Contains(const Value& listOrText, const Value& needle)
{
    // Elements are compared strictly here, unlike in EqualToAny(). In a text the needle's own text
    // is sought, and anything that is neither list nor text contains nothing.
    if (const Value::List* list = listOrText.list())
        return std::ranges::find(*list, needle) != list->end();
    const auto* text = listOrText.get<std::string>();
    return text && text->find(needle.text()) != text->npos;
}

bool SpliceObj(Value::List& list, const Value& needle)
{
    const auto found = std::ranges::find(list, needle);
    if (found == list.end())
        return false;
    // Only the first match goes; equal ones behind it stay.
    list.erase(found);
    return true;
}

Value setDefault(Value object, std::string_view key, const Value& value, bool isList)
{
    // With isList a missing key gets a new list holding the value, and an existing list grows by
    // it. Any other existing value stays as it is.
    if (!object.has(key))
        object.set(key, isList ? Value(Value::List{value}) : value);
    else if (Value::List* list = object[key].list(); isList && list)
        list->push_back(value);
    return object;
}

Value setDefaults(Value object, std::span<const std::string> keys, std::span<const Value> values)
{
    for (std::size_t i = 0; i < keys.size(); ++i)
        object = setDefault(object, keys[i], i < values.size() ? values[i] : Value());
    return object;
}

Value AlterDict(Value object, std::span<const std::string_view> keys, const Value& value)
{
    if (keys.empty())
        return value;
    // Follows the keys inwards and sets the changed parts on the way back, so neighbouring fields
    // stay. What is missing or counts as false on the path is replaced by an empty Value.
    const Value inner = object[keys.front()].truth() ? object[keys.front()] : Value();
    object.set(keys.front(), AlterDict(inner, keys.subspan(1), value));
    return object;
}

std::vector<std::string> getObjectKeys(const Value& object)
{
    std::vector<std::string> keys;
    if (const Value::Record* record = object.record())
        std::ranges::transform(*record, std::back_inserter(keys), &std::pair<std::string, Value>::first);
    return keys;
}

void concatVectors(std::span<const int> source, std::vector<int>& target, bool unique)
{
    for (const int number : source)
        if (!unique || std::ranges::find(target, number) == target.end())
            target.push_back(number);
}

void printStackTrace() { trace(StackTrace::GenerateNew().toString()); }

} // namespace KSUtils
