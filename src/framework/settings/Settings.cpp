#include "framework/settings/Settings.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"

#include <algorithm>
#include <array>

namespace Settings {

Write set(const ClassInfo& settings, std::string_view name, const Value& value, Convert convert)
{
    const std::string place = std::string(settings.name) + "." + std::string(name);
    const Field* field = settings.find(name);
    if (field && field->isSecret()) {
        trace("couldn't set", place);
        return Write::Fixed;
    }
    const Value old = field ? field->get(nullptr) : Value();
    const Write result = field ? field->set(nullptr, value, convert) : Write::NoSuchField;
    if (result == Write::Done)
        trace("changed", place, "from", writeJson(old), "to", writeJson(field->get(nullptr)));
    else
        trace("couldn't set", place, "to", writeJson(value));
    return result;
}

void apply(const Value& overrides)
{
    if (!overrides.record())
        return;
    for (const auto& [section, settings] : *overrides.record()) {
        const auto found = ConfigFramework::CONFIG_CLASSES.find(section);
        if (found == ConfigFramework::CONFIG_CLASSES.end())
            trace("no key of '" + section + "' found in CONFIG_CLASSES");
        else if (settings.record())
            for (const auto& [name, value] : *settings.record())
                set(*found->second, name, value);
    }
}

bool isAddress(const Value& value)
{
    const std::string address = value.text();
    constexpr std::array<std::string_view, 3> BEGINNINGS = {"https://", "http://", "//"};
    return address.empty() || std::ranges::any_of(BEGINNINGS, [&](auto begin) { return address.starts_with(begin); });
}

} // namespace Settings
