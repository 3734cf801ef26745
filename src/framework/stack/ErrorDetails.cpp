/*
 * Gathers what is known about an error into labelled lines, once, in the constructor, and then
 * builds the different reports from them. Credentials are taken out of the lines at that point, so
 * the methods that read them through value() or getKey() needn't do it again. The file, line and
 * function of the error come straight from mStackTrace instead. The two error logs carry much the
 * same content, one in nested records and one flat.
 */
#include "framework/stack/ErrorDetails.h"

#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Device.h"
#include "framework/utils/Credentials.h"
#include "framework/utils/KSUtils.h"
#include "platform/Date.h"

#include <array>

namespace {

// Each of these must also be a label in mLines, because value() doesn't check whether it found
// one.
constexpr std::array<std::string_view, 6> SERVICE_LABELS = {
    "Last Action",          "Last Actions", "Connection Information",
    "Last Image Processed", "Screen Trace", "PlayerType (debugger)"};

std::string toUpper(std::string text)
{
    // The parameter is unsigned because std::toupper is undefined for negative values, which a
    // plain char can have.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
    return text;
}

// Empty texts keep their place: "a", "" and "c" with " | " give "a |  | c". The first text is
// known by its address, so an equal text later on still gets its separator.
std::string join(std::initializer_list<std::string> texts, std::string_view separator)
{
    std::string all;
    for (const std::string& text : texts)
        all.append(&text == texts.begin() ? "" : separator).append(text);
    return all;
}

// Returns what follows the first mark, or, without one, what is left after the first "otherwise"
// characters. "f at g" with " at " gives "g". The cap at the size matters, since substr throws
// when it starts beyond the end: "ab" with 3 gives "".
std::string after(const std::string& text, std::string_view mark, std::size_t otherwise)
{
    const std::size_t found = text.find(mark);
    return text.substr(found == text.npos ? std::min(otherwise, text.size()) : found + mark.size());
}

// Empty before the first action or without a window, and so "null" in the report.
std::string sinceLastAction()
{
    const auto& time = ActionsManager::getInstance().mLastActionsTime;
    const Ref<Window>& window = AppManager::getInstance().getStage();
    return time && window ? KSUtils::getTimeFromMillisecs(window->clock().milliseconds() - *time) : "";
}

// For the name "Game", the device "ab" and version 1.2 this is "Game (AB - v1.2)".
std::string gameName()
{
    return ConfigFramework::APP_NAME + " (" + toUpper(ConfigFramework::DEVICE_TYPE_SHORT) + " - v"
        + ConfigFramework::APP_VERSION + ")";
}

std::string buildName() { return ConfigFramework::APP_VERSION + " - " + ConfigFramework::DEVICE_TYPE_SHORT; }

// An error can come while there is no window, so the system clock stands in for the window's.
std::int64_t now()
{
    const Ref<Window>& window = AppManager::getInstance().getStage();
    return window ? window->clock().deviceTime() : SystemClock().deviceTime();
}

} // namespace

ErrorDetails::ErrorDetails(const ErrorInfo& error, const Facts& facts)
    : mStackTrace(error.mStackTrace.value_or(StackTrace())), mFacts(facts)
{
    const ActionsManager& actions = ActionsManager::getInstance();
    const DeviceInfo& device = Device::info();
    // The order here is the order in the whole report. The two last texts of a line are breaks for
    // that report only: "\n" before a value puts it beneath its label, and "\n\n" after it leaves
    // two blank lines.
    mLines = {
        {"Error Text", error.mExtra.empty() ? mStackTrace.title : error.mExtra, "", "\n\n"},
        {"Stack Trace", mStackTrace.toString(), "\n", "\n\n"},
        {"Last Image Processed", facts.lastImageProcessed.empty() ? "NONE" : facts.lastImageProcessed},
        {"Screen Trace", facts.screenTrace, "\n", "\n"},
        {"Last Action", actions.mLastAction},
        {"Last Actions", actions.mLastActions},
        {"Last Actions Time", sinceLastAction(), "", "\n\n"},
        {"OS", device.operatingSystem},
        {"Manufacturer", device.manufacturer},
        {"PlayerType (debugger)", std::string("native (") + (device.isDebugging ? "true" : "false") + ")"},
        {"Device UID", facts.deviceUid},
        {"Device Information", facts.deviceInformation},
        {"Connection Information", facts.connectionInformation},
        {"Client UID", facts.clientUid},
        {"Browser Info", ""},
    };
    // From here on the name carries the id too, in clientDetails() and in feedback().
    if (!facts.fbid.empty())
        mFacts.name += " | " + facts.fbid;
    // An address in a message can hold a token as well as a request can.
    for (Line& line : mLines)
        line.value = withoutCredentials(line.value);
    // These two are also sent on their own, apart from the lines, so they need the same treatment.
    mStackTrace.title = withoutCredentials(mStackTrace.title);
    mStackTrace.errorName = withoutCredentials(mStackTrace.errorName);
}

// The label must be one of those set in the constructor: an unknown one would dereference the end
// of the list.
const std::string& ErrorDetails::value(std::string_view label) const
{
    return std::ranges::find(mLines, label, &Line::label)->value;
}

std::string ErrorDetails::getKey(std::string_view label, std::string_view before, std::string_view after,
                                 std::string_view separator) const
{
    const std::string& text = value(label);
    // A value that is empty still gives a full line, as in "OS: null" and a break.
    return std::string(label)
        .append(separator)
        .append(before)
        .append(text.empty() ? "null" : text)
        .append("\n")
        .append(after);
}

std::string ErrorDetails::toString() const
{
    std::string report;
    for (const Line& line : mLines)
        report += getKey(line.label, line.before, line.after);
    return report;
}

// The first two lines of the stack, with a space between them; fewer if there aren't two.
std::string ErrorDetails::shortStack() const
{
    std::string stack;
    for (std::size_t i = 0; i < std::min<std::size_t>(mStackTrace.lines.size(), 2); ++i)
        stack.append(i > 0 ? " " : "").append(mStackTrace.lines[i].toString());
    return stack;
}

Value ErrorDetails::crash() const
{
    // Drops everything up to the first " at ", or three characters if there is none.
    const std::string stack = after(shortStack(), " at ", 3);
    // The id leaves out what follows the first '[', so errors that differ only there share one id.
    // Version 1.2 and "Main/run()[7]" give "1.2_Main/run()", which becomes "1_2_Main_run__" below.
    // Without a '[' the whole stack is used.
    std::string id = ConfigFramework::APP_VERSION + "_" + stack.substr(0, stack.find('['));
    for (char& c : id)
        if (!std::isalnum(static_cast<unsigned char>(c)))
            c = '_';
    const std::string& device = mFacts.deviceInformation;
    // The device information is read as the system, " : sdk", and further on the model after a
    // line break and a tab. "X 9 : sdk 5\n\tY2" gives the system "X 9" and the model "Y2". Without
    // the first mark the system is empty; without the second the model is all but the first
    // character.
    const std::size_t sdk = device.find(" : sdk");
    return Value::Record{{"id", id},
                         {"deviceOS", sdk == device.npos ? "" : device.substr(0, sdk)},
                         {"deviceModel", after(device, "\n\t", 1)}};
}

Value ErrorDetails::feedback() const
{
    Value message =
        Value::Record{{"game_name", gameName()}, {"bit", "with"}, {"short_stack", shortStack()}, {"error", toString()}};
    // What isn't known of the player is left out, not sent as an empty field.
    for (const auto& [key, text] : {std::pair("name", mFacts.name), {"email", mFacts.email}, {"fbid", mFacts.fbid}})
        if (!text.empty())
            message.set(key, text);
    return message;
}

std::string ErrorDetails::userAgent() const
{
    return join({value("Manufacturer"), value("OS"), value("Device Information")}, "; ");
}

std::string ErrorDetails::clientDetails() const
{
    return join({value("Client UID"), value("Device UID"), mFacts.name, mFacts.email}, " | ");
}

// getKey ends each entry with a break, so every entry after the first begins a new line with " |
// ".
std::string ErrorDetails::additionalInfo() const
{
    std::string info = getKey("Error Text");
    for (const std::string_view label : SERVICE_LABELS)
        info += " | " + getKey(label);
    return info;
}

// These go in as fields of their own, with the bare value: an unknown one is empty here, not
// "null" as in getKey.
void ErrorDetails::addLabels(Value& payload) const
{
    for (const std::string_view label : SERVICE_LABELS)
        payload.set(label, value(label));
}

Value ErrorDetails::errorLog() const
{
    // The setting holds one project for each game, under the game's name.
    const auto project = [](const Value& map) { return map[ConfigFramework::APP_NAME]; };
    Value::List trace;
    for (const StackTraceLine& line : mStackTrace.lines)
        trace.push_back(line.toValue());
    // The title, not the "Error Text" line, is the message; an mExtra given with the error appears
    // in additional_info.
    Value payload = Value::Record{{"project_id", project(GameSettings::SNOWY_PROJECT_ID_MAP)},
                                  {"application",
                                   Value::Record{{"name", ConfigFramework::APP_NAME},
                                                 {"version", ConfigFramework::APP_VERSION},
                                                 {"build", buildName()}}},
                                  {"error",
                                   Value::Record{{"timestamp", Date(now()).text("%Y-%m-%dT%H:%M:%S")},
                                                 {"message", mStackTrace.title},
                                                 {"filepath", mStackTrace.getFile()},
                                                 {"line", mStackTrace.getLine()}}},
                                  {"trace", trace},
                                  {"error_type", mStackTrace.errorName},
                                  {"error_no", mStackTrace.errorId},
                                  {"method", mStackTrace.getFunction()},
                                  {"user_agent", userAgent()},
                                  {"client_details", clientDetails()},
                                  {"additional_info", additionalInfo()}};
    addLabels(payload);
    return payload;
}

Value ErrorDetails::legacyErrorLog() const
{
    constexpr auto PATTERN = "%Y-%m-%d %H:%M:%S";
    // The same facts without nesting: the trace is one text instead of a list, the function goes
    // in under two names, and visitor_ip carries the client details. The time is given twice, the
    // second time in UTC.
    Value payload = Value::Record{{"application", ConfigFramework::APP_NAME},
                                  {"version_complete", gameName()},
                                  {"version", ConfigFramework::APP_VERSION},
                                  {"build", buildName()},
                                  {"date", Date(now()).text(PATTERN)},
                                  {"gmdate", Date(now(), Date::Zone::Utc).text(PATTERN)},
                                  {"user_agent", userAgent()},
                                  {"error_message", mStackTrace.title},
                                  {"error_type", mStackTrace.errorName},
                                  {"error_no", mStackTrace.errorId},
                                  {"file", mStackTrace.getFile()},
                                  {"line", mStackTrace.getLine()},
                                  {"function", mStackTrace.getFunction()},
                                  {"method", mStackTrace.getFunction()},
                                  {"trace", mStackTrace.toString()},
                                  {"visitor_ip", clientDetails()},
                                  {"additional_info", additionalInfo()}};
    addLabels(payload);
    return payload;
}
