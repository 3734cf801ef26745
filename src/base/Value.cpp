#include "base/Value.h"

#include "base/Text.h"

#include <algorithm>
#include <cmath>

namespace {

const Value NONE;

template <class... Cases>
struct Match : Cases... {
    using Cases::operator()...;
};
template <class... Cases>
Match(Cases...) -> Match<Cases...>; // Clang needs it

} // namespace

Value::List* Value::list() const
{
    const auto held = get<Ref<List>>();
    return held ? held->get() : nullptr;
}

Value::Record* Value::record() const
{
    const auto held = get<Ref<Record>>();
    return held ? held->get() : nullptr;
}

Value Value::copy() const
{
    if (const List* from = list()) {
        List to;
        to.reserve(from->size());
        for (const Value& each : *from)
            to.push_back(each.copy());
        return to;
    }
    if (const Record* from = record()) {
        Record to;
        to.reserve(from->size());
        for (const auto& [key, each] : *from)
            to.emplace_back(key, each.copy());
        return to;
    }
    return *this;
}

const Value& Value::operator[](std::string_view key) const
{
    if (const Record* members = record())
        for (const auto& [name, value] : *members)
            if (name == key)
                return value;
    return NONE;
}

const Value& Value::operator[](std::size_t index) const
{
    const List* values = list();
    return values && index < values->size() ? (*values)[index] : NONE;
}

bool Value::has(std::string_view key) const
{
    const Record* members = record();
    return members && std::ranges::any_of(*members, [&](const auto& member) { return member.first == key; });
}

void Value::set(std::string_view key, Value value)
{
    if (!record())
        mHeld = std::make_shared<Record>();
    for (auto& [name, held] : *record())
        if (name == key) {
            held = std::move(value);
            return;
        }
    record()->emplace_back(key, std::move(value));
}

double Value::number(double otherwise) const
{
    const double number = std::visit(
        Match{[](bool value) { return value ? 1.0 : 0.0; },
              [](std::int32_t value) { return static_cast<double>(value); }, [](double value) { return value; },
              [](const std::string& value) { return textNumber(value); }, [](const auto&) { return std::nan(""); }},
        mHeld);
    return std::isnan(number) ? otherwise : number;
}

std::int32_t Value::integer(std::int32_t otherwise) const
{
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<double>(number(otherwise), Limits::min(), Limits::max()));
}

bool Value::truth() const
{
    return std::visit(Match{[](std::monostate) { return false; }, [](bool value) { return value; },
                            [](std::int32_t value) { return value != 0; },
                            [](double value) { return value != 0 && !std::isnan(value); },
                            [](const std::string& value) { return !value.empty(); }, [](const auto&) { return true; }},
                      mHeld);
}

std::string Value::text() const
{
    return std::visit(Match{[](bool value) { return std::string(value ? "true" : "false"); },
                            [](std::int32_t value) { return std::to_string(value); },
                            [](double value) { return numberText(value); },
                            [](const std::string& value) { return value; }, [](const auto&) { return std::string(); }},
                      mHeld);
}

bool operator==(const Value& a, const Value& b)
{
    if (const auto* left = a.list(), *right = b.list(); left && right)
        return *left == *right;
    if (const auto* left = a.record(), *right = b.record(); left && right)
        return *left == *right;
    return a.mHeld == b.mHeld;
}
