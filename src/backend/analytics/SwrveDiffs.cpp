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

// applyDiffs writes the service's answer under this key and applyDiffsOffline reads it back, so
// both must use the same one.
constexpr std::string_view DIFF_KEY = "diff";

std::string upperCase(std::string text)
{
    // The lambda takes an unsigned char because toupper is undefined for the negative values that
    // a plain char can have.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::toupper(c); });
    return text;
}

// The service writes each value as JSON inside JSON. What isn't any stays the text that it is, and so does what shall
// become a text: "12" may be a number, and "1.50" would lose its end. But null is none.
Value decoded(const Value& value, bool isText)
{
    // Without isText, "12" becomes the number 12 and "hello", which is no JSON, stays a text. With
    // isText, "12" stays as it is, and only a text in quotes of its own is unpacked.
    const auto inner = readJson(value.text());
    const bool isMeant = inner && (!isText || inner->isNull() || inner->get<std::string>());
    return value.get<std::string>() && isMeant ? *inner : value;
}

enum class Kind { None, Switch, Whole, Real, Text, List, Record, Other };

// By the value itself: 60.0 is a whole number.
Kind kindOf(const Value& value)
{
    // The order counts: null and switches are sorted out before numbers are looked at.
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

// A setting of 0.5 may become 2, but one of 2 can't become 2.5, since code that counts on a whole
// number may read it.
bool mayReplace(const Value& now, const Value& next)
{
    return kindOf(now) == kindOf(next) || (kindOf(now) == Kind::Real && kindOf(next) == Kind::Whole);
}

} // namespace

// Both a good and a failed answer end in applyDiffsOffline, so there is one way in which settings
// are changed. Without an address that happens before this returns, otherwise when the answer
// comes.
void SwrveClient::applyDiffs(Callback<> onApplied)
{
    std::string base = ConfigFramework::SWRVE_ABTEST_DOMAIN;
    const std::string& id = ConfigFramework::SWRVE_REPLACE_KEY;
    // An empty id has to be left out: find would report it at 0, and replace would then put the
    // app id in front of the address.
    if (const auto at = id.empty() ? base.npos : base.find(id); at != base.npos)
        base.replace(at, id.size(), mAccount.appId);
    if (base.empty())
        return applyDiffsOffline(std::move(onApplied));
    // Encoding keeps an & or = within a value from starting another parameter. The cast makes the
    // time go out without decimals.
    const std::string query = "user_resources_diff?api_key=" + percentEncoded(mAccount.apiKey)
        + "&user=" + percentEncoded(mHelper.getUid()) + "&app_version=" + percentEncoded(mAppVersion)
        + "&joined=" + std::to_string(static_cast<std::int64_t>(mHelper.getJoinedTime()));
    mHttp.send({.address = base + query},
               HttpClient::Answered(this, [this, onApplied = std::move(onApplied)](const HttpAnswer& answer) {
                   const auto resources =
                       answer.result == HttpResult::Complete ? answer.document : std::optional<Value>();
                   // Only a list or a record replaces what is kept. A broken answer, or one that
                   // is a mere text, leaves the settings of the last time.
                   if (resources && (resources->list() || resources->record()))
                       mHelper.writeToSO(DIFF_KEY, *resources);
                   applyDiffsOffline(onApplied);
               }));
}

void SwrveClient::applyDiffsOffline(Callback<> onApplied)
{
    parseResourcesData(mHelper.getFromSO(DIFF_KEY));
    onApplied();
}

// Each test is compared with what the setting is without tests.
void SwrveClient::parseResourcesData(const Value& resources)
{
    // This has to come before readDiff looks at the settings. Otherwise, on a second call, a
    // setting that a test had raised from 10 to 20 would have 20 as its old value, and the test
    // would drop out of mDiffs.
    Settings::apply(Settings::Author::Test, {});
    std::vector<Change> changes;
    const auto read = [&](const Value& resource) {
        // "Frontend.Shop.2" becomes "FRONTEND.SHOP.2", of which "SHOP" is the section. Without a
        // further dot the whole rest is the section.
        const std::string uid = upperCase(resource["uid"].text());
        constexpr std::string_view OURS = "FRONTEND.";
        const Value::Record* diffs = resource["diff"].record();
        if (!uid.starts_with(OURS) || !diffs)
            return;
        const std::string rest = uid.substr(OURS.size());
        for (const auto& [name, diff] : *diffs)
            if (const auto change = readDiff(rest.substr(0, rest.find('.')), upperCase(name), diff))
                changes.push_back(*change);
    };
    // In a record the names of the entries don't matter, since each resource carries its own uid.
    if (const Value::List* list = resources.list())
        std::ranges::for_each(*list, read);
    else if (const Value::Record* record = resources.record())
        for (const auto& [name, resource] : *record)
            read(resource);

    // Applied only after all have been read, so that no test sees the change of another as its old
    // value.
    std::vector<Value> sets;
    // The field's own name is used here, because the name of a text's test needn't be that of the
    // text's id.
    for (const Change& each : changes)
        sets.emplace_back(Value::Record{{each.section, Value::Record{{std::string(each.field->name()), each.next}}}});
    Settings::apply(Settings::Author::Test, std::move(sets));

    // Built from what the settings hold now, not from what the tests asked for.
    mDiffs = Value::Record();
    for (const Change& each : changes) {
        const Value now = each.field->get(nullptr);
        // A test whose new value equals the old one is left out here too.
        if (now == each.before) // it wasn't allowed
            continue;
        // The section is taken as it stands and put back with one more name, so several tests in a
        // section add up.
        Value ofSection = mDiffs[each.section];
        ofSection.set(each.name, Value::Record{{"new", now}, {"old", each.before}});
        mDiffs.set(each.section, ofSection);
    }
}

std::optional<SwrveClient::Change> SwrveClient::readDiff(const std::string& section, const std::string& name,
                                                         const Value& diff)
{
    const bool isText = section == ConfigFramework::CONFIG_TEXT_IDS_CLASSNAME;
    const auto settings = ConfigFramework::CONFIG_CLASSES.find(section);
    // A text is found by the name of its id, which is the old value.
    const std::string id = isText ? decoded(diff["old"], true).text() : name;
    // The search for a field needs a known section; an unknown one ends like an unknown name, with
    // a line in the log and no change.
    const Field* field = settings == ConfigFramework::CONFIG_CLASSES.end() ? nullptr : settings->second->find(id);
    if (!field) {
        trace("SWRVE: there is no setting", section + "." + id);
        return std::nullopt;
    }
    // A text's old value is made a plain text, so that the new one is decoded as a text below.
    const Value before = isText ? Value(field->get(nullptr).text()) : field->get(nullptr);
    const Value next = decoded(diff["new"], kindOf(before) == Kind::Text);
    // With 10 as the old value, "20" is decoded to a number and passes, while "fast" stays a text
    // and is refused.
    if (!isText && !mayReplace(before, next)) {
        trace("SWRVE:", section + "." + id, "is of another kind than", writeJson(next));
        return std::nullopt;
    }
    return Change{section, name, field, before, next};
}

// Sections and names are stored in capitals and have to be asked for like that. What is found
// holds "new" and "old".
Value SwrveClient::getDiffParamVals(std::string_view section, std::string_view name) const
{
    return mDiffs[section][name];
}
