// Tests that give some of the players other settings and texts.
#include "backend/analytics/SwrveClient.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view DIFF_KEY = "diff";

std::string upperCase(std::string text)
{
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::toupper(c); });
    return text;
}

// The service writes each value as JSON inside JSON. What isn't any stays the text that it is.
Value decoded(const Value& value)
{
    const auto inner = readJson(value.text());
    return value.get<std::string>() && inner ? *inner : value;
}

Value decodedResources(const Value& resources)
{
    Value::List decodedOnes;
    const auto add = [&](const Value& resource) {
        Value diffs = Value::Record();
        if (const Value::Record* all = resource["diff"].record())
            for (const auto& [name, diff] : *all)
                diffs.set(name, Value::Record{{"new", decoded(diff["new"])}, {"old", decoded(diff["old"])}});
        decodedOnes.emplace_back(Value::Record{{"uid", resource["uid"]}, {"diff", diffs}});
    };
    if (const Value::List* list = resources.list())
        std::ranges::for_each(*list, add);
    else if (const Value::Record* record = resources.record())
        for (const auto& [name, resource] : *record)
            add(resource);
    return decodedOnes;
}

enum class Kind { None, Switch, Whole, Real, Text, List, Record, Other };

// By the value itself: 60.0 is a whole number.
Kind kindOf(const Value& value)
{
    if (value.isNull())
        return Kind::None;
    if (value.get<bool>())
        return Kind::Switch;
    if (value.get<std::int32_t>() || value.get<double>())
        return value.number() == std::trunc(value.number()) ? Kind::Whole : Kind::Real;
    return value.get<std::string>() ? Kind::Text
        : value.list()              ? Kind::List
        : value.record()            ? Kind::Record
                                    : Kind::Other;
}

bool mayReplace(const Value& now, const Value& next)
{
    return kindOf(now) == kindOf(next) || (kindOf(now) == Kind::Real && kindOf(next) == Kind::Whole);
}

} // namespace

void SwrveClient::applyDiffs(Callback<> onApplied)
{
    std::string base = ConfigFramework::SWRVE_ABTEST_DOMAIN;
    const std::string& id = ConfigFramework::SWRVE_REPLACE_KEY;
    if (const auto at = id.empty() ? base.npos : base.find(id); at != base.npos)
        base.replace(at, id.size(), mAccount.appId);
    if (base.empty())
        return applyDiffsOffline(std::move(onApplied));
    const std::string query = "user_resources_diff?api_key=" + percentEncoded(mAccount.apiKey)
        + "&user=" + percentEncoded(mHelper.getUid()) + "&app_version=" + percentEncoded(mAppVersion)
        + "&joined=" + std::to_string(static_cast<std::int64_t>(mHelper.getJoinedTime()));
    mHttp.send({.address = base + query},
               HttpClient::Answered(this, [this, onApplied = std::move(onApplied)](const HttpAnswer& answer) {
                   const auto resources =
                       answer.result == HttpResult::Complete ? answer.document : std::optional<Value>();
                   if (resources && (resources->list() || resources->record()))
                       mHelper.writeToSO(DIFF_KEY, decodedResources(*resources));
                   applyDiffsOffline(onApplied);
               }));
}

void SwrveClient::applyDiffsOffline(Callback<> onApplied)
{
    parseResourcesData(mHelper.getFromSO(DIFF_KEY));
    onApplied();
}

void SwrveClient::parseResourcesData(const Value& resources)
{
    const Value::List* list = resources.list();
    for (const Value& resource : list ? *list : Value::List()) {
        const std::string uid = upperCase(resource["uid"].text());
        constexpr std::string_view OURS = "FRONTEND.";
        const Value::Record* diffs = resource["diff"].record();
        if (!uid.starts_with(OURS) || !diffs)
            continue;
        const std::string rest = uid.substr(OURS.size());
        for (const auto& [name, diff] : *diffs)
            applyDiff(rest.substr(0, rest.find('.')), upperCase(name), diff);
    }
}

void SwrveClient::applyDiff(const std::string& section, const std::string& name, const Value& diff)
{
    const bool isText = section == ConfigFramework::CONFIG_TEXT_IDS_CLASSNAME;
    const auto settings = ConfigFramework::CONFIG_CLASSES.find(section);
    // A text is found by the name of its id, which is the old value.
    const std::string field = isText ? diff["old"].text() : name;
    const Field* found = settings == ConfigFramework::CONFIG_CLASSES.end() ? nullptr : settings->second->find(field);
    if (!found)
        return trace("SWRVE: there is no setting", section + "." + field);
    const Value before = found->get(nullptr), &next = diff["new"];
    if (!mayReplace(before, next))
        return trace("SWRVE:", section + "." + field, "is of another kind than", writeJson(next));
    if (Settings::set(*settings->second, field, next) != Write::Done)
        return;
    Value ofSection = mDiffs[section];
    ofSection.set(name, Value::Record{{"new", next}, {"old", before}});
    mDiffs.set(section, ofSection);
}

Value SwrveClient::getDiffParamVals(std::string_view section, std::string_view name) const
{
    return mDiffs[section][name];
}
