/*
 * Writes values into the fields of the classes listed in CONFIG_CLASSES, found by section and
 * name, and logs each change. A field set through hold() is closed to later writes through set()
 * until release(). The checks at the end serve as rules for single fields.
 */
#include "framework/settings/Settings.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"

#include <algorithm>
#include <array>
#include <set>

namespace {

// Fields that set() refuses with Write::Fixed.
std::set<const Field*> sHeld;
bool sIsHolding = false;

} // namespace

namespace Settings {

Write set(const ClassInfo& settings, std::string_view name, const Value& value, Convert convert)
{
    const std::string place = std::string(settings.name) + "." + std::string(name);
    const Field* field = settings.find(name);
    // Turned away before any value is read or logged, so that keys stay out of the log.
    if (field && field->isSecret()) {
        trace("couldn't set", place);
        return Write::Fixed;
    }
    const Value old = field ? field->get(nullptr) : Value();
    Write result = field ? Write::Fixed : Write::NoSuchField;
    if (field && !sHeld.contains(field))
        result = field->set(nullptr, value, convert);
    // The field is read again, because a lenient conversion may store something other than what
    // was given.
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

Write hold(std::string_view place, const Value& value)
{
    const std::string_view section = place.substr(0, place.find('.'));
    // For "A.b" the section is "A" and the name starts at 2. Without a dot the name is empty; the
    // minimum keeps the start within the text, where substr would otherwise throw.
    const std::string_view name = place.substr(std::min(section.size() + 1, place.size()));
    const auto settings = ConfigFramework::CONFIG_CLASSES.find(section);
    const Field* field = settings == ConfigFramework::CONFIG_CLASSES.end() ? nullptr : settings->second->find(name);
    if (!field)
        return Write::NoSuchField;
    // A field held earlier must be freed first, or set() would refuse the new value.
    sHeld.erase(field);
    sIsHolding = true;
    // A secret is written directly, since set() turns secrets away; so it isn't logged here
    // either.
    const Write result =
        field->isSecret() ? field->set(nullptr, value, Convert::Lenient) : set(*settings->second, name, value);
    sIsHolding = false;
    if (result == Write::Done)
        sHeld.insert(field);
    return result;
}

// Only the protection ends: the values stay until something else writes them.
void release() { sHeld.clear(); }

bool isAddress(const Value& value)
{
    const std::string address = value.text();
    constexpr std::array<std::string_view, 3> BEGINNINGS = {"https://", "http://", "//"};
    // Empty passes as well, meaning no address at all.
    return address.empty() || std::ranges::any_of(BEGINNINGS, [&](auto begin) { return address.starts_with(begin); });
}

// True only during the write inside hold(), so a field under this rule can't be changed by a
// document.
bool isForSwitches(const Value&) { return sIsHolding; }

// Turning a cheat off is allowed in every build, turning it on only where MAKERS is set.
bool allowsCheat(const Value& value) { return MAKERS || !value.truth(); }

} // namespace Settings
