#include "base/Field.h"

#include <algorithm>
#include <cmath>

namespace {

// A document's value as a number: none for text that is no number.
std::optional<double> lenientNumber(const Value& value)
{
    if (value.list() || value.record())
        return std::nullopt;
    return value.number(std::nan(""));
}

template <class Whole>
bool wholeFromValue(const Value& value, Whole& out, Convert convert)
{
    using Limits = std::numeric_limits<Whole>;
    if (convert == Convert::Strict && !value.get<std::int32_t>())
        return false;
    const std::optional<double> number = lenientNumber(value);
    if (number)
        out = std::isnan(*number) ? 0 : static_cast<Whole>(std::clamp<double>(*number, Limits::min(), Limits::max()));
    return number.has_value();
}

} // namespace

Value toValue(bool value) { return value; }
Value toValue(std::int32_t value) { return value; }
Value toValue(std::uint32_t value) { return value; }
Value toValue(double value) { return value; }
Value toValue(const std::string& value) { return value; }
Value toValue(const Value& value) { return value; }

bool fromValue(const Value& value, bool& out, Convert convert)
{
    if (convert == Convert::Strict && !value.get<bool>())
        return false;
    out = value.truth();
    return true;
}

bool fromValue(const Value& value, std::int32_t& out, Convert convert) { return wholeFromValue(value, out, convert); }
bool fromValue(const Value& value, std::uint32_t& out, Convert convert) { return wholeFromValue(value, out, convert); }

bool fromValue(const Value& value, double& out, Convert convert)
{
    if (convert == Convert::Strict && !value.get<double>() && !value.get<std::int32_t>())
        return false;
    const double number = value.isNull() ? 0 : lenientNumber(value).value_or(std::nan(""));
    if (std::isnan(number))
        return false;
    out = number;
    return true;
}

bool fromValue(const Value& value, std::string& out, Convert convert)
{
    const bool isText = value.get<std::string>();
    if (!isText && (convert == Convert::Strict || !(value.get<std::int32_t>() || value.get<double>())))
        return false;
    out = value.text();
    return true;
}

bool fromValue(const Value& value, Value& out, Convert)
{
    out = value;
    return true;
}

const ClassInfo& Object::info()
{
    static const ClassInfo info{"Object", nullptr, nullptr, {}};
    return info;
}
