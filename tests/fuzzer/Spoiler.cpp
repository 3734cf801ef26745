/*
 * Damages documents by chance while keeping the original whole. spoil() copies a value and lets
 * change() walk down from the root to one member per change, where nearby() alters what is there
 * and anything() puts in something unrelated. fields() does the same for the members of a class,
 * reading their present values through its Field list. All draws come from one mRandom, so results
 * depend on the order of calls.
 */
#include "Spoiler.h"

#include "base/Json.h"

#include <limits>

namespace {

// Ordinary amounts beside extremes: both ends of a 32-bit int, 4e9 beyond them, 1e300, and
// fractions close to zero.
constexpr double NUMBERS[] = {
    0,   1,    -1,    2,    3,     7,   10,   81,  100,  255, 1000, 1e5,  1e6,       2147483647., -2147483648.,
    4e9, 1e15, 1e300, 1e-9, -1e-9, 0.1, 0.33, 0.5, 0.99, 1.5, -0.5, -1e9, -123456789};
// Used as values and as member names. Among them are printf directives, a JSON text that breaks
// off, bytes that aren't UTF-8 and a very long word.
const std::string TEXTS[] = {"",
                             " ",
                             "NONE",
                             "UNDEFINED",
                             "%s%n%d",
                             "true",
                             "-1",
                             "1e99",
                             "ID_NONE",
                             "{\"a\"",
                             "ID_LEVEL_999999",
                             "\x01\xff\xc3",
                             std::string(3000, 'W')};

} // namespace

Value Spoiler::spoil(const Value& document, int changes)
{
    Value copy = document.copy();
    while (changes-- > 0)
        change(copy);
    return copy;
}

// Goes down to a member somewhere, and changes that.
void Spoiler::change(Value& value)
{
    constexpr double STOPS = 0.1;
    Value::Record* record = value.record();
    Value::List* list = value.list();
    const auto size = static_cast<int>(record ? record->size() : list ? list->size() : 0);
    // A plain value or an empty container has no members, so the walk must end here; elsewhere it
    // ends one time in ten. At the root that replaces the whole document.
    if (size == 0 || chance(STOPS)) {
        value = chance(0.5) ? nearby(value) : anything();
        return;
    }
    const int place = below(size);
    // One deed in twelve removes the member and one doubles it, in lists only; for a record that
    // one goes further down like the rest.
    const int deed = below(12);
    if (deed == 0)
        record ? void(record->erase(record->begin() + place)) : void(list->erase(list->begin() + place));
    else if (deed == 1 && list)
        list->insert(list->begin() + place, Value((*list)[static_cast<std::size_t>(place)]).copy());
    else
        change(record ? (*record)[static_cast<std::size_t>(place)].second : (*list)[static_cast<std::size_t>(place)]);
}

Value Spoiler::nearby(const Value& value)
{
    if (const auto* text = value.get<std::string>())
        switch (below(4)) {
        case 0:
            return text->substr(0, text->size() / 2);
        case 1:
            return *text + *text;
        case 2:
            // The text gives way to a number, so the type changes too.
            return value.number(0) + below(3) - 1;
        default:
            return TEXTS[below(std::size(TEXTS))];
        }
    if (value.get<bool>())
        return !value.truth();
    constexpr double FACTORS[] = {-1, 0, 0.01, 0.5, 2, 10, 1000};
    // From 10 with the factor 0.5 come 4, 5 or 6. Lists, records and null get here as well and
    // turn into numbers.
    return value.number() * FACTORS[below(std::size(FACTORS))] + below(3) - 1;
}

Value Spoiler::anything(int depth)
{
    constexpr int DEEPEST = 3;
    // At depth 3 only 0 to 5 are drawn, which leaves out the list and the record and so ends the
    // recursion. Three of the cases are numbers.
    switch (below(depth < DEEPEST ? 8 : 6)) {
    case 0:
        return nullptr;
    case 1:
        return chance(0.5);
    case 2:
        return TEXTS[below(std::size(TEXTS))];
    case 6: {
        Value::List list;
        for (int i = below(20); i > 0; --i)
            list.push_back(anything(depth + 1));
        return list;
    }
    case 7: {
        Value::Record record;
        // Names are drawn independently, so one may occur twice in a record.
        for (int i = below(5); i > 0; --i)
            record.emplace_back(TEXTS[below(std::size(TEXTS))], anything(depth + 1));
        return record;
    }
    default:
        return NUMBERS[below(std::size(NUMBERS))];
    }
}

Value Spoiler::fields(const ClassInfo& info, const Object* object, int count)
{
    std::vector<const Field*> all;
    // Inherited fields count too; fixed and secret ones are never touched.
    for (const ClassInfo* each = &info; each; each = each->parent)
        for (const Field& field : each->fields)
            if (!field.isFixed() && !field.isSecret())
                all.push_back(&field);
    Value::Record record;
    // A class without eligible fields gives an empty record. The same field may be drawn twice and
    // then stands in the record twice.
    for (; count > 0 && !all.empty(); --count) {
        const Field& field = *all[static_cast<std::size_t>(below(static_cast<int>(all.size())))];
        const Value now = field.get(object);
        // In 40 of 100 cases a near value, in 30 a copy with one change, in 30 something
        // unrelated.
        record.emplace_back(field.name(), chance(0.4) ? nearby(now) : chance(0.5) ? spoil(now, 1) : anything());
    }
    return record;
}
