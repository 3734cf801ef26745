// One key of the save, the field that it keeps, and what the field holds for a new player. A field is a single value, a
// list of texts, a record, or a map of any of them.
#pragma once

#include "base/Field.h"
#include "metagame/profile/ISaveable.h"
#include "metagame/profile/SavedMap.h"
#include "platform/Date.h"

// Reading a stored value of another kind gives the field's empty one.
namespace Saved {

// So far from overflow that whoever counts on needs no care.
constexpr std::int32_t MOST = 2'000'000'000;

inline bool isNumber(const Value& value) { return value.get<std::int32_t>() || value.get<double>(); }
inline void read(const Value& value, bool& field) { field = value.get<bool>() && value.truth(); }
inline void read(const Value& value, std::int32_t& field)
{
    field = isNumber(value) ? std::clamp(value.integer(), -MOST, MOST) : 0;
}
inline void read(const Value& value, std::uint32_t& field)
{
    field = static_cast<std::uint32_t>(isNumber(value) ? value.integer() : 0);
}
inline void read(const Value& value, double& field) { field = isNumber(value) ? value.number() : 0; }
inline void read(const Value& value, std::string& field) { field = value.get<std::string>() ? value.text() : ""; }
inline void read(const Value& value, Ref<Date>& field) { field = value.object<Date>(); }
inline void read(const Value& value, std::vector<std::string>& field)
{
    field.clear();
    if (value.list())
        for (const Value& each : *value.list())
            if (each.get<std::string>())
                field.push_back(each.text());
}
inline void read(const Value& value, Value& field) // always a record
{
    field = value.record() ? value.copy() : Value(Value::Record());
}

inline void read(const Value& value, ISaveable& field) { field.fromObj(value); }

inline Value write(const Value& field) { return field.copy(); }
inline Value write(const std::vector<std::string>& field) { return Value::List(field.begin(), field.end()); }
inline Value write(const ISaveable& field) { return field.toObj(); }

template <class Map, class T = typename Map::mapped_type>
void read(const Value& value, Map& field)
{
    constexpr bool OF_RECORDS = std::derived_from<T, ISaveable>; // those that the save lacks or spoils stay as they are
    if (!OF_RECORDS)
        field.clear();
    if (value.record())
        for (const auto& [id, each] : *value.record())
            if (!OF_RECORDS || each.record())
                read(each, field[id]);
}
template <class Map, class T = typename Map::mapped_type>
Value write(const Map& field)
{
    Value::Record all;
    all.reserve(field.size());
    for (const auto& [id, each] : field)
        all.emplace_back(id, write(each));
    return all;
}

} // namespace Saved

struct SavedField {
    // A secret is kept apart from the save, and never logged. What is the device's own is kept there too: the server
    // never gets it.
    enum Kind { Plain, Secret, OfDevice };

    template <class T>
    SavedField(std::string_view key, T& field, std::type_identity_t<T> initial, Kind kind = Plain)
        : key(key), kind(kind), reset([&field, initial] { field = initial; }),
          read([&field](const Value& value) { Saved::read(value, field); }),
          write([&field] { return Saved::write(field); })
    {
    }
    // What is outside the range, or no number, reads as a new player's.
    template <class T>
    SavedField(std::string_view key, T& field, std::type_identity_t<T> initial, Within range)
        : SavedField(key, field, initial)
    {
        read = [&field, initial, range](const Value& value) {
            const double number = value.number();
            const bool fits = Saved::isNumber(value) && number >= range.least && number <= range.most;
            field = fits ? static_cast<T>(number) : initial;
        };
    }

    std::string_view key;
    Kind kind;
    std::function<void()> reset;
    std::function<void(const Value&)> read;
    std::function<Value()> write;
};
