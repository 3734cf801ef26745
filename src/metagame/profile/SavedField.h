// One key of the save, the field that it keeps, and what the field holds for a new player.
#pragma once

#include "base/Value.h"
#include "platform/Date.h"

#include <functional>

// Reading a stored value of another kind gives the field's empty one.
namespace Saved {

inline bool isNumber(const Value& value) { return value.get<std::int32_t>() || value.get<double>(); }
inline void read(const Value& value, bool& field) { field = value.get<bool>() && value.truth(); }
inline void read(const Value& value, std::int32_t& field) { field = isNumber(value) ? value.integer() : 0; }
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

inline Value write(const Value& field) { return field.copy(); }
inline Value write(const std::vector<std::string>& field) { return Value::List(field.begin(), field.end()); }

template <class T>
void assign(T& field, const T& initial)
{
    if constexpr (std::same_as<T, Value>)
        field = initial.copy(); // copies of a value share their record
    else
        field = initial;
}

} // namespace Saved

struct SavedField {
    enum Kind { Plain, Secret }; // a secret is kept apart from the save, and never logged

    template <class T>
    SavedField(std::string_view key, T& field, std::type_identity_t<T> initial, Kind kind = Plain)
        : key(key), kind(kind), reset([&field, initial] { Saved::assign(field, initial); }),
          read([&field](const Value& value) { Saved::read(value, field); }),
          write([&field] { return Saved::write(field); })
    {
    }

    std::string_view key;
    Kind kind;
    std::function<void()> reset;
    std::function<void(const Value&)> read;
    std::function<Value()> write;
};
