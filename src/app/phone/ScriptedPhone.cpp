/*
 * Plays the part of a phone: it registers extensions that answer the game's calls from tables of
 * names and functions. Answers that a phone would give later go through the window's timer and
 * come back as reports. How videos end is read from the VIDEOS setting, one outcome per video, and
 * all networks move through the same list. An extension must exist before its table is filled,
 * since many rows keep a reference to it for their reports.
 */
#include "app/phone/ScriptedPhone.h"

#include "base/Log.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"

#include <sstream>

FIELDS(ScriptedPhone, Object, FIELD(VIDEOS, Settings::CHEAT), FIELD(TOKEN_SECONDS, Within{0, 3600}))

namespace {

constexpr int VIDEO_TIME = 3000, LONG_VIDEO_TIME = 100'000, A_MOMENT = 400; // milliseconds

// Does what its table says, and knows nothing else. Arguments hold keys and receipts: the log has none of them.
class ScriptedExtension : public NativeExtension {
public:
    using Row = std::pair<std::string_view, std::function<Value(const Value::List& arguments)>>;

    ScriptedExtension(std::string_view name, Ref<Window> window) : mName(name), mWindow(std::move(window)) {}

    // Filled after creation, because rows may refer to the extension itself. As they belong to it,
    // such a reference can't outlive it.
    std::vector<Row> rows;

    Value call(std::string_view function, const Value::List& arguments) override
    {
        if (function != "hasConnection") // the game asks again and again
            trace("PHONE:", mName, function);
        // The first row with the name answers. A function without a row gives an empty Value, so a
        // call that isn't scripted does no harm beyond its line in the log.
        for (const auto& [name, answer] : rows)
            if (name == function)
                return answer(arguments);
        return {};
    }
    void reportLater(int milliseconds, const std::string& code, const std::string& level = {})
    {
        mWindow->timer().after(milliseconds, Callback<>(this, [this, code, level] { report(code, level); }));
    }

private:
    const std::string mName;
    const Ref<Window> mWindow;
};

// What every network of videos goes by.
class Videos {
public:
    std::string next()
    {
        std::istringstream all(ScriptedPhone::VIDEOS);
        std::string outcome;
        // The list is read from its start each time, up to the entry whose turn it is. With
        // "watched,refused" the first call gives watched and the second refused. From the third on
        // getline fails at the end and leaves the text as it was, so refused repeats. A comma at
        // the end would make the later outcomes empty instead.
        for (int i = 0; i <= mNumShown && std::getline(all, outcome, ','); ++i)
            ;
        ++mNumShown;
        trace("PHONE: the video is", outcome);
        return outcome;
    }

private:
    int mNumShown = 0;
};

// A long video is a watched one that takes 100 seconds instead of 3. A word that none of the
// checks know counts as skipped after 3 seconds.
bool isWatched(const std::string& outcome) { return outcome == "watched" || outcome == "long"; }
int timeOf(const std::string& outcome) { return outcome == "long" ? LONG_VIDEO_TIME : VIDEO_TIME; }

Value always(const Value& answer, const Value::List&) { return answer; }
// The value is stored in the function, which ignores its arguments and gives the same answer each
// time.
auto answer(const Value& value) { return std::bind_front(always, value); }

std::vector<ScriptedExtension::Row> device(const Ref<Window>& window, const std::filesystem::path& folder)
{
    const auto share = [window, folder](const Value::List& arguments) {
        trace("PHONE: shares", (folder / arguments.at(0).text()).string());
        // Sharing takes the player to another app; the window's ACTIVATE event, 400 milliseconds
        // later, stands for the return.
        const auto comeBack = [window] { window->dispatchEventWith(Window::ACTIVATE); };
        window->timer().after(A_MOMENT, Callback<>(comeBack));
        return Value();
    };
    return {
        {"getInformation", answer("Scripted OS 14 : sdk 34\n\tScripted Phone")},
        {"getDeviceId", answer("scripted-phone")},
        {"getDevicePlatform", answer("Scripted Phone")},
        {"connectionInformation", answer("scripted")},
        {"hasConnection", answer(true)},
        {"isVibrateSupported", answer(true)},
        {"getWriteableDir", answer(folder.string())},
        {"getFilepath", [folder](const Value::List& names) { return Value((folder / names.at(0).text()).string()); }},
        {"shareScreenshot", share},
        {"backButton", [window](const Value::List&) { return window->close(), Value(); }},
    };
}

std::vector<ScriptedExtension::Row> notifications(ScriptedExtension& phone, const std::string& code)
{
    const auto getToken = [&phone, code](const Value::List&) {
        // At the limit of 3600 seconds this is 3,600,000 milliseconds, which still fits an int.
        // The code differs between the two push extensions and is given by addTo.
        phone.reportLater(ScriptedPhone::TOKEN_SECONDS * 1000, code, "scripted-token");
        return Value();
    };
    const auto remind = [](const Value::List& arguments) {
        // The delay arrives in milliseconds: 1,800,000 is logged as 30 minutes. Nothing is shown
        // when it is over.
        trace("PHONE: will say", arguments.at(1).text(), "in", arguments.at(3).number() / 60'000, "minutes");
        return Value();
    };
    return {{"isSupported", answer(true)},
            {"registerPush", getToken},
            {"subscribe", getToken},
            {"localNotification", remind}};
}

// Here a video that can't be shown is asked for all the same.
std::vector<ScriptedExtension::Row> publisher(ScriptedExtension& phone, const Ref<Videos>& videos)
{
    const auto fetch = [&phone](const Value::List&) {
        phone.reportLater(A_MOMENT, "UNITY_ADS_FETCH_COMPLETED");
        return Value();
    };
    // "refused" reports a failure after 400 milliseconds, and "silent" reports nothing at all,
    // which shows how the game copes with a network that never answers. "hidden" reports only the
    // closing, without saying whether the video was watched.
    const auto show = [&phone, videos](const Value::List&) {
        const std::string outcome = videos->next();
        if (outcome == "refused")
            phone.reportLater(A_MOMENT, "UNITY_ADS_COULDNT_SHOW");
        else if (outcome != "silent") {
            if (outcome != "hidden")
                phone.reportLater(timeOf(outcome),
                                  isWatched(outcome) ? "UNITY_ADS_VIDEO_COMPLETED" : "UNITY_ADS_VIDEO_SKIPPED");
            // It has the same delay as the result above and is queued after it, so the result is
            // meant to arrive first.
            phone.reportLater(timeOf(outcome), "UNITY_ADS_HIDE");
        }
        return Value();
    };
    return {{"initUnityAds", fetch},
            {"hasUnityAds", answer(true)},
            {"canShowUnityAds", answer(true)},
            {"showUnityAds", show}};
}

std::vector<ScriptedExtension::Row> adColony(ScriptedExtension& phone, const Ref<Videos>& videos)
{
    // Shared by the two functions below: isVideoReady draws the outcome and showVideo plays it.
    // Each question about readiness uses up an entry of the list, even if no video follows.
    const auto next = std::make_shared<std::string>();
    const auto isReady = [next, videos](const Value::List&) {
        *next = videos->next();
        return Value(*next != "refused");
    };
    const auto show = [&phone, next](const Value::List&) {
        // "hidden" has no meaning of its own here and ends as a video without a reward, like a
        // skipped one.
        if (*next != "silent")
            phone.reportLater(timeOf(*next), isWatched(*next) ? "V4VCReward|true|1" : "V4VCReward|false|0");
        return Value();
    };
    return {{"isSupported", answer(true)},
            {"zoneStatus", answer(ConfigFramework::isIos() ? "3" : "active")},
            {"isVideoReady", isReady},
            {"showVideo", show}};
}

} // namespace

void ScriptedPhone::addTo(NativeExtensions& extensions, const Ref<Window>& window, const std::filesystem::path& folder)
{
    const auto add = [&](std::string_view name) {
        const auto extension = create<ScriptedExtension>(name, window);
        extensions.add(name, extension);
        return extension;
    };
    // A folder that exists already is no failure. If it can't be created, the device gets an empty
    // path instead of one that leads nowhere.
    std::error_code failed;
    if (!folder.empty())
        std::filesystem::create_directories(folder, failed);
    // One object for both networks: with "watched,refused", a video from the first uses up
    // watched, and the other network's next one is refused.
    const auto videos = std::make_shared<Videos>();
    const auto push = add(BUILD.PUSH_EXTENSION), notifier = add(BUILD.REMOTE_NOTIFIER);
    const auto ads = add(BUILD.DUNMARROW_EXTENSION), otherAds = add(BUILD.ADCOLONY_EXTENSION);
    add(BUILD.DEVICE_EXTENSION)->rows = device(window, failed ? std::filesystem::path() : folder);
    push->rows = notifications(*push, "TOKEN_SUCCESS");
    notifier->rows = notifications(*notifier, "TOKEN");
    ads->rows = publisher(*ads, videos);
    otherAds->rows = adColony(*otherAds, videos);
    // These have no rows: they can be opened like the others, and each call gets an empty Value.
    for (const std::string_view name : {BUILD.ANALYTICS_EXTENSION, BUILD.APPSFLYER_EXTENSION, BUILD.MAT_EXTENSION})
        add(name);
}
