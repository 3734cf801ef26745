// A value whose kind is known only at run time: documents, saved data, the data of an action.
#pragma once

#include "base/Callback.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// Formatted by hand: older versions of clang-format tear "requires" apart.
// clang-format off

class Value {
public:
    using List = std::vector<Value>;
    using Record = std::vector<std::pair<std::string, Value>>; // keeps the order of its keys
    using Function = Callback<const Value&>;

    Value() = default;
    Value(std::nullptr_t) {}
    template <std::same_as<bool> T> // nothing else turns into a switch by accident
    Value(T value) : mHeld(value)
    {
    }
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    Value(T value)
    {
        if (std::in_range<std::int32_t>(value))
            mHeld = static_cast<std::int32_t>(value);
        else
            mHeld = static_cast<double>(value);
    }
    template <std::floating_point T>
    Value(T value) : mHeld(static_cast<double>(value))
    {
    }
    Value(const char* value) : mHeld(std::string(value)) {}
    Value(std::string_view value) : mHeld(std::string(value)) {}
    Value(std::string value) : mHeld(std::move(value)) {}
    Value(List value) : mHeld(std::make_shared<List>(std::move(value))) {}
    Value(Record value) : mHeld(std::make_shared<Record>(std::move(value))) {}
    Value(Function value)
    {
        if (value)
            mHeld = std::move(value);
    }
    template <std::derived_from<Object> T>
    Value(Ref<T> object)
    {
        if (object)
            mHeld = Ref<Object>(std::move(object));
    }

    bool isNull() const { return std::holds_alternative<std::monostate>(mHeld); }

    // The value when it is of just this kind, else none.
    template <class T>
    const T* get() const
    {
        return std::get_if<T>(&mHeld);
    }
    // The object when it is of this class, else none.
    template <std::derived_from<Object> T>
    Ref<T> object() const
    {
        auto held = get<Ref<Object>>();
        return held ? std::dynamic_pointer_cast<T>(*held) : nullptr;
    }
    // Lists and records are shared by copies of a value, as the data of an action is; copy() parts them.
    // Functions and objects stay shared.
    List* list() const;
    Record* record() const;
    Value copy() const;
    // A member of a record or of a list; none when it is missing or this is neither.
    const Value& operator[](std::string_view key) const;
    const Value& operator[](std::size_t index) const;
    bool has(std::string_view key) const;
    // Makes this a record when it is none yet.
    void set(std::string_view key, Value value);

    // Readings that never fail, as documents written by hand need them.
    double number(double otherwise = 0) const;
    std::int32_t integer(std::int32_t otherwise = 0) const; // cut toward zero, kept within range
    bool truth() const; // false for false, 0, none, not-a-number and the empty text
    std::string text() const; // the empty text for none

    // The same kind and content; lists and records member by member, functions and objects by identity.
    friend bool operator==(const Value& a, const Value& b);

private:
    std::variant<std::monostate, bool, std::int32_t, double, std::string, Ref<List>, Ref<Record>, Function, Ref<Object>>
        mHeld;
};
