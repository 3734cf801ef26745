// Sessions, the device, loading times, and where players leave the game.
#include "app/actions/ActionHandlerSwrve.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/Device.h"
#include "framework/stack/PreviousScreensData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"

using namespace SwrveEvents;

namespace {

std::string gender()
{
    const auto me = FacebookUsers::getInstance().me();
    // No user and a user without a gender give the same answer, so the field is never empty.
    return me && !me->gender.empty() ? me->gender : "unknown";
}

void sessionStart()
{
    const IFBInteraction& facebook = IFBInteraction::getInstance();
    // A dummy connection doesn't count as a log-in; then the gender isn't looked up at all.
    const bool isKnown = !facebook.isDummyConnection() && facebook.isFacebookLogin();
    // The service gets a function and not a finished record: profile and gender are read when it
    // calls that, while isKnown is settled now.
    service().sessionStart([isKnown] {
        return Record{{"paid", profile().mPaidUser}, {"client", "mobile"}, {"gender", isKnown ? gender() : "unknown"}};
    });
    event("session.start", {{"numSessions", profile().getNumSessions()}});
    event("session.app_version", {{"version", ConfigFramework::APP_VERSION}});
}

void sessionEnd()
{
    const SessionData& session = SessionData::getInstance();
    // Read once, so the payload and the choice between the two events below rest on the same
    // number.
    const double numSessions = profile().getNumSessions();
    // Both end events share this record: the general one, and the one that tells a first session
    // from a later one.
    const Record payload = {{"livesUsed", session.getLivesUsed()},
                            {"sessionTime", session.getSessionTimeSeconds()},
                            {"sessionTimeBucketed", session.getSessionTimeSecondsBucketed()},
                            {"levelsPassed", session.getLevelsPassed()},
                            {"levelsFailed", session.getLevelsFailed()},
                            {"levelsRetried", session.getLevelsRetried()},
                            {"numSessions", numSessions}};
    event("session.end", payload);
    event(numSessions == 1 ? "session.first_end" : "session.return_user_end", payload); // this one counts already
    service().sessionEnd([] { return Record{{"gender", gender()}}; });
}

void sessionDayRetention()
{
    event("session.daily_retention", {{"day", SessionData::getInstance().getCurrentDayRetention()}});
}

void userDeviceInfo(const Value& info)
{
    // System and model come with the action, the size of the screen from the device itself.
    service().userEvent(true, {},
                        Record{{"deviceOS", info["deviceOS"]},
                               {"deviceModel", info["deviceModel"]},
                               {"deviceWidth", Device::getScreenResolutionX()},
                               {"deviceHeight", Device::getScreenResolutionY()}});
}

void crashOccurred(const Value& crash)
{
    event("crash.occurred", {{"id", crash["id"]}});
    // The id is also part of the name, so each kind of crash has an event of its own: id 7 gives
    // crash.id_7, with system and model as payload.
    event("crash.id_" + crash["id"].text(), {{"deviceOS", crash["deviceOS"]}, {"deviceModel", crash["deviceModel"]}});
}

void doLoadingTimeEvent(const Value& loaded)
{
    const int time = loaded["timeMillisecs"].integer();
    const std::string screen = loaded["screenName"].text();
    // A time of zero or less is no measurement, and then neither event goes out.
    if (time <= 0)
        return;
    // The screen's name is the key and the time its value; in the event below the name is the
    // value and the time is in the event's name.
    event("loading.loading_time", {{screen, time}});
    // The limits are milliseconds and strict: 30'001 is greater_than_30_secs, exactly 30'000 is
    // greater_than_20_secs, and exactly 10'000 is still less_than_10_secs.
    const std::string bucket = time > 30'000 ? "greater_than_30_secs"
        : time > 20'000                      ? "greater_than_20_secs"
        : time > 10'000                      ? "greater_than_10_secs"
                                             : "less_than_10_secs";
    event("loading." + bucket, {{"screenName", screen}});
}

void doExitGameEvents(const Value& data)
{
    // An action without this data sends nothing. The pointer lives to the end of the function, and
    // so does the reference to the last screen's name taken from it.
    const auto screens = data.object<PreviousScreensData>();
    if (!screens)
        return;
    const std::string& last = screens->mLastScreen;
    // Kept as a table because a new player sends the same rows twice under different names. A row
    // added here goes out in both forms.
    const std::pair<std::string, Record> EVENTS[] = {
        {"last_screen_time", {{last, Value(screens->mLastScreenTime).integer()}}},
        {"last_screen", {{"lastScreen", last}}},
        {"last_3_screens", {{"last3Screens", screens->mLastThreeScreens}}},
        {"highest_level", {{"highestLevel", highestLevelId()}}},
        {"last_level", {{"lastLevel", SessionData::getInstance().mLastLevelId}}},
    };
    for (const auto& [name, payload] : EVENTS)
        event("game_exit." + name, payload);
    // Stands outside the table, so it has no form for new users.
    event("game_exit.last_screen_fps", {{last, Value(screens->mLastScreenFPS).integer()}});
    // Here 0 means the first session, whereas sessionEnd finds 1 for it. A new player sends eleven
    // events, the five rows twice and the frame rate once; others send six. The row last_screen
    // goes out as game_exit.last_screen and as game_exit.new_user_last_screen.
    if (profile().getNumSessions() == 0) // the first one hasn't ended yet
        for (const auto& [name, payload] : EVENTS)
            event("game_exit.new_user_" + name, payload);
}

void doBackPressedEvent(const Value& screenId) { event("mobile.back_pressed", {{"ScreenId", screenId}}); }

} // namespace

// Handlers with and without a parameter may stand side by side: the first three don't look at the
// action's data.
const ActionTable ActionHandlerSwrve::SESSION = {
    {Actions::ANALYTICS_SESSION_START, sessionStart},
    {Actions::ANALYTICS_SESSION_END, sessionEnd},
    {Actions::SWRVE_SESSION_DAY_RETENTION, sessionDayRetention},
    {Actions::SWRVE_USER_DEVICE_INFO, userDeviceInfo},
    {Actions::SWRVE_CRASH_OCCURRED, crashOccurred},
    {Actions::SWRVE_LOADING_TIME_EVENT, doLoadingTimeEvent},
    {Actions::SWRVE_ANDROID_BACK_PRESSED, doBackPressedEvent},
    {Actions::SWRVE_EXIT_GAME_EVENT, doExitGameEvents},
};
