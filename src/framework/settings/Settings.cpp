#include "framework/settings/Settings.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Overrides.h"

#include <algorithm>
#include <array>
#include <set>

namespace {

struct Layer {
    std::vector<Value> wanted;
    Overrides written;
};
std::array<Layer, 2> sLayers; // one for each author

Overrides sWrittenByMaker;
std::set<const Field*> sHeld;
bool sIsHolding = false;

Write write(Overrides& layer, const ClassInfo& settings, std::string_view name, const Value& value)
{
    const std::string place = std::string(settings.name) + "." + std::string(name);
    const Field* field = settings.find(name);
    if (field && field->isSecret()) {
        trace("couldn't set", place);
        return Write::Fixed;
    }
    const Value old = field ? field->get(nullptr) : Value();
    Write result = field ? Write::Fixed : Write::NoSuchField;
    if (field && !sHeld.contains(field))
        result = layer.set(nullptr, *field, value);
    if (result == Write::Done)
        trace("changed", place, "from", writeJson(old), "to", writeJson(field->get(nullptr)));
    else
        trace("couldn't set", place, "to", writeJson(value));
    return result;
}

void write(Overrides& layer, const Value& set)
{
    if (!set.record())
        return;
    for (const auto& [section, settings] : *set.record()) {
        const auto found = ConfigFramework::CONFIG_CLASSES.find(section);
        if (found == ConfigFramework::CONFIG_CLASSES.end())
            trace("no key of '" + section + "' found in CONFIG_CLASSES");
        else if (settings.record())
            for (const auto& [name, value] : *settings.record())
                write(layer, *found->second, name, value);
    }
}

} // namespace

namespace Settings {

void apply(Author author, std::vector<Value> sets)
{
    const auto changed = sLayers.begin() + static_cast<int>(author);
    changed->wanted = std::move(sets);
    for (auto layer = sLayers.end(); layer != changed;)
        (--layer)->written.takeBack();
    for (auto layer = changed; layer != sLayers.end(); ++layer)
        for (const Value& set : layer->wanted)
            write(layer->written, set);
    if (onApplied)
        onApplied();
}

Write hold(std::string_view place, const Value& value)
{
    const std::string_view section = place.substr(0, place.find('.'));
    const std::string_view name = place.substr(std::min(section.size() + 1, place.size()));
    const auto settings = ConfigFramework::CONFIG_CLASSES.find(section);
    const Field* field = settings == ConfigFramework::CONFIG_CLASSES.end() ? nullptr : settings->second->find(name);
    if (!field)
        return Write::NoSuchField;
    sHeld.erase(field);
    sIsHolding = true;
    const Write result = field->isSecret() ? sWrittenByMaker.set(nullptr, *field, value)
                                           : write(sWrittenByMaker, *settings->second, name, value);
    sIsHolding = false;
    if (result == Write::Done)
        sHeld.insert(field);
    return result;
}

void release()
{
    for (auto layer = sLayers.end(); layer != sLayers.begin();) {
        (--layer)->written.takeBack();
        layer->wanted.clear();
    }
    sWrittenByMaker.takeBack();
    sHeld.clear();
}

bool isAddress(const Value& value)
{
    const std::string address = value.text();
    constexpr std::array<std::string_view, 3> BEGINNINGS = {"https://", "http://", "//"};
    return address.empty() || std::ranges::any_of(BEGINNINGS, [&](auto begin) { return address.starts_with(begin); });
}

bool isForSwitches(const Value&) { return sIsHolding; }

bool allowsCheat(const Value& value) { return MAKERS || !value.truth(); }

} // namespace Settings
