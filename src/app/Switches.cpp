/*
 * Turns the command line's pairs of name and value into a Switches object and puts its settings
 * into force. read() finds each name in ROWS, whose function stores the value and tells whether it
 * will do; the first problem ends the reading and is returned as a sentence, while an empty string
 * means success. Only when all pairs are read does apply() hand the settings to Settings.
 * disguise() is separate: the game calls it to have a desktop pass for the chosen phone.
 */
#include "app/Switches.h"

#include "base/Json.h"
#include "framework/settings/Settings.h"
#include "metagame/catalogue/ObjectivesConfig.h"

#include <algorithm>
#include <charconv>

namespace {

struct Phone {
    std::string_view platform;
    const char *manufacturer, *version, *system;
};
constexpr Phone PHONES[] = {
    {"android", "Android Linux", "AND 14", "Android 14"},
    {"ios", "iOS", "IOS 17", "iOS 17"},
};

// The whole text has to be a number: "12" and "-3" are read, while "12a", "+5", an empty text and
// one too large for an int give none.
std::optional<int> readNumber(const std::string& text)
{
    int number = 0;
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    return result.ec == std::errc() && result.ptr == end ? std::optional(number) : std::nullopt;
}

bool set(Switches& switches, const std::string& value)
{
    const auto setting = readSetting(value);
    if (setting)
        switches.settings.push_back(*setting);
    return setting.has_value();
}

// Stored before it is checked. An unknown platform makes read() stop with a problem, and
// disguise() would find no phone for it.
bool as(Switches& switches, const std::string& value)
{
    switches.platform = value;
    return std::ranges::find(PHONES, value, &Phone::platform) != std::end(PHONES);
}

// Points the game's services to one address by adding a setting for each. Every path begins with a
// slash, so the address should end without one. The check comes last and only looks at the
// beginning, which lets https through as well; if it fails, read() returns before these settings
// are applied.
bool server(Switches& switches, const std::string& value)
{
    constexpr std::pair<std::string_view, std::string_view> PLACES[] = {
        {"USER_SERVER", "/v1/user"},
        {"GAME_SERVER", "/v1/game"},
        {"SOCIAL_SERVER", "/v1/social"},
        {"LEADERBOARD_SERVER", "/v1/leaderboard"},
        {"ECOMMERCE_SERVER", "/v1/ecommerce"},
        {"CONFIG_INDEX_URL_OVERWRITE", "/config/config_urls.json"},
        {"SWRVE_LIVE_DOMAIN", "/analytics/{app_id}"},
        {"SWRVE_DEBUG_DOMAIN", "/analytics/{app_id}"},
        {"SWRVE_ABTEST_DOMAIN", "/analytics/{app_id}/api/1/"},
    };
    for (const auto& [setting, path] : PLACES)
        switches.settings.push_back({"CONFIG_FRAMEWORK." + std::string(setting), value + std::string(path)});
    switches.settings.push_back({"CONFIG.AUTO_TESTS_URL", value + "/config/autotests"});
    switches.settings.push_back({"CONFIG_FRAMEWORK.SWRVE_ENABLED", true});
    switches.settings.push_back({"FACEBOOK.GRAPH_URL", value + "/graph"});
    switches.settings.push_back({"FACEBOOK.SITE_URL", value + "/facebook"});
    switches.settings.push_back({"FACEBOOK.APP_ID", "mossbud"}); // as the stand-in calls the game
    return value.starts_with("http");
}

// Text that isn't a number counts as 0, which elsewhere means that no level was asked for. The
// number must belong to a level in ObjectivesConfig.
bool level(Switches& switches, const std::string& value)
{
    switches.level = readNumber(value).value_or(0);
    return ObjectivesConfig::getLevelIndex(ObjectivesConfig::levelId(switches.level)) >= 0;
}

bool seed(Switches& switches, const std::string& value)
{
    switches.seed = readNumber(value);
    return switches.seed.has_value();
}

// Adds to the list instead of replacing it, so the buttons are pressed in the order of the command
// line.
bool press(Switches& switches, const std::string& value)
{
    switches.presses.push_back(value);
    return !value.empty();
}

// A new switch needs one function and one row. The last field completes the sentence "... needs
// ..." when the function refuses a value.
struct Row {
    std::string_view name;
    bool (*read)(Switches& switches, const std::string& value); // whether it is a value for this switch
    std::string_view values;
};
constexpr Row ROWS[] = {
    {"--set", set, "SECTION.NAME=JSON"}, {"--as", as, "android or ios"},
    {"--server", server, "an address"},  {"--level", level, "a level's number"},
    {"--seed", seed, "a whole number"},  {"--press", press, "a button's id"}, // once for each button
};

// The second half of the sentence that apply() builds. Done has no reason, and apply() doesn't ask
// for one.
std::string_view reason(Write result)
{
    switch (result) {
    case Write::NoSuchField:
        return "there is no such setting";
    case Write::Fixed:
        return "nobody may change it";
    case Write::WrongKind:
        return "it needs another kind of value";
    case Write::OutOfRange:
        return "it doesn't allow this value";
    case Write::Done:
        break;
    }
    return "";
}

} // namespace

std::optional<Switches::Setting> readSetting(const std::string& text)
{
    // The first equals sign splits the text, so the value may contain more of them.
    const std::size_t equals = text.find('=');
    if (equals == std::string::npos)
        return std::nullopt;
    const std::string value = text.substr(equals + 1);
    // Text that isn't JSON is taken as a plain string: A.B=5 gives a number, A.B=true a bool, and
    // A.B=moss the word itself, without quotes around it.
    return Switches::Setting{text.substr(0, equals), readJson(value).value_or(value)};
}

std::string Switches::read(std::string_view name, const std::string& value)
{
    const auto* row = std::ranges::find(ROWS, name, &Row::name);
    if (row == std::end(ROWS))
        return "There is no switch " + std::string(name) + ".";
    // Comes after the search, so a mistyped name is reported as such in every build.
    if (!Settings::MAKERS)
        return std::string(name) + " is for makers, and this build is for players.";
    return row->read(*this, value) ? "" : std::string(name) + " needs " + std::string(row->values) + ".";
}

std::string Switches::read(std::span<const char* const> arguments)
{
    std::string problem;
    // Goes in steps of two. A last name without a value gets an empty one, so "--level 3 --seed"
    // ends with "--seed needs a whole number."
    for (std::size_t i = 0; i < arguments.size() && problem.empty(); i += 2)
        problem = read(arguments[i], i + 1 < arguments.size() ? arguments[i + 1] : "");
    // Checked after the loop, because the two may come in either order.
    if (problem.empty() && seed && level == 0)
        problem = "--seed needs a --level.";
    return problem.empty() ? apply() : problem;
}

// Stops at the first setting that is refused and names it; those before it stay in force. It
// changes nothing in the object, so it can run again, as it does in Mossbud::readAndSetConfigs().
std::string Switches::apply() const
{
    for (const Setting& each : settings)
        if (const Write result = Settings::hold(each.place, each.value); result != Write::Done)
            return each.place + " can't be " + writeJson(each.value) + ": " + std::string(reason(result)) + ".";
    return "";
}

// Works on its own copy of the info and replaces three fields; the others remain the real
// machine's. Without --as the platform is empty, matches no phone, and the info comes back
// unchanged.
DeviceInfo Switches::disguise(DeviceInfo machine) const
{
    const auto* phone = std::ranges::find(PHONES, platform, &Phone::platform);
    if (phone != std::end(PHONES)) {
        machine.manufacturer = phone->manufacturer;
        machine.version = phone->version;
        machine.operatingSystem = phone->system;
    }
    return machine;
}
