// The game's side of a phone's own services, each against one that notes what it is asked for.
#include "framework/services/AdColony.h"
#include "framework/services/DeviceController.h"
#include "framework/services/ExtAnalytics.h"
#include "framework/services/ExtDunmarrow.h"
#include "framework/services/NotificationService.h"
#include "framework/services/PushNotificationEvent.h"
#include "framework/services/VolumeEvent.h"

#include "base/Json.h"
#include "base/Log.h"
#include "platform/RecordingExtension.h"

#include <cmath>
#include <gtest/gtest.h>

namespace {

class PhoneServices : public testing::Test {
protected:
    // Reports to the phone's extension and then updates it, so listeners have run when this
    // returns. It serves only `phone`; a test with another extension has to do both steps itself.
    void report(std::string_view code, std::string_view level = {})
    {
        phone->report(code, level);
        phone->update();
    }
    std::string asked() // since the last question: "setVolume[1]; "
    {
        std::string all;
        for (const auto& call : phone->calls)
            all += call.function + writeJson(call.arguments) + "; ";
        // Forgetting the calls makes each answer cover only what came since the last one. Tests
        // also call this just to drop the calls made while setting up.
        phone->calls.clear();
        return all;
    }

    CaughtLog log;
    Ref<RecordingExtension> phone = create<RecordingExtension>();
};

} // namespace

TEST_F(PhoneServices, TheVolumeStaysWithinItsLimits)
{
    const auto device = create<DeviceController>(phone);
    // A phone that gives no answer leaves the volume unknown, which is NaN; without any phone it
    // is 0.
    EXPECT_TRUE(std::isnan(device->getSystemVolume()));
    EXPECT_EQ(create<DeviceController>()->getSystemVolume(), 0);
    // Values are brought into 0 to 1, and NaN becomes 1. The phone has to be given the limited
    // value, not the wanted one.
    for (const auto& [wanted, volume] : {std::pair(std::nan(""), 1.0), {-0.5, 0.0}, {1.7, 1.0}, {0.3, 0.3}}) {
        device->setVolume(wanted);
        EXPECT_EQ(device->getSystemVolume(), volume);
        EXPECT_EQ(phone->calls.back().arguments, Value::List{volume});
    }
    std::vector<double> heard;
    device->addEventListener(VolumeEvent::VOLUME_CHANGED, Listener([&](Event& event) {
                                 heard.push_back(dynamic_cast<VolumeEvent&>(event).volume);
                             }));
    // The level arrives as text and is turned into a number, both for the listeners and for the
    // next getSystemVolume().
    report("VOLUME_CHANGED", "0.25");
    EXPECT_EQ(heard, std::vector{0.25});
    EXPECT_EQ(device->getSystemVolume(), 0.25);
}

TEST_F(PhoneServices, ADeviceAnswersOnlyWhatItKnows)
{
    // Without an extension a connection is assumed, but no place to write. With an extension that
    // doesn't answer, the connection counts as missing.
    const DeviceController none;
    EXPECT_TRUE(none.hasConnection());
    EXPECT_FALSE(none.canWrite());
    const auto device = create<DeviceController>(phone);
    EXPECT_FALSE(device->hasConnection());
    EXPECT_FALSE(device->canOpenURL(""));
    asked();
    // Answers of the wrong kind count as none: a number isn't a version text, and the text "null"
    // isn't a directory.
    phone->answers = {{"hasConnection", true}, {"getVersion", 3}, {"getWriteableDir", "null"}};
    EXPECT_TRUE(device->hasConnection());
    EXPECT_EQ(device->getVersion(), ""); // no text
    EXPECT_FALSE(device->canWrite());
    phone->answers["getWriteableDir"] = "/shared";
    EXPECT_TRUE(device->canWrite());
}

TEST_F(PhoneServices, EventsAreFlattenedForAnalytics)
{
    const auto analytics = create<ExtAnalytics>(phone);
    // Holds one value of each awkward kind: a fraction, a flag, a null and a nested record.
    const Value payload = Value::Record{{"time", 1.5}, {"won", true}, {"none", {}}, {"more", Value::Record()}};
    analytics->logEvent("event",
                        Value::Record{{"type", "event"}, {"name", "level.won"}, {"time", 1}, {"payload", payload}});
    // An "event" goes out under its name and loses its type; the session below goes out under its
    // type and keeps it. The outer time is dropped in both. Fields of the payload get the prefix
    // "payload_" and all values become text, with no second level: a nested record is only
    // "[object Object]".
    EXPECT_EQ(asked(),
              R"(logEvent["level.won",[["name","level.won"],["payload_time","1.5"],["payload_won","true"],)"
              R"(["payload_none","null"],["payload_more","[object Object]"]]]; )");
    analytics->logEvent("session_start", Value::Record{{"type", "session_start"}, {"time", 1}});
    EXPECT_EQ(asked(), R"(logEvent["session_start",[["type","session_start"]]]; )");
    // Only the exact words "male" and "female" are passed on, so five attempts make two calls.
    for (const char* gender : {"male", "female", "unknown", "", "Male"})
        analytics->setGender(gender);
    EXPECT_EQ(asked(), R"(setGender["m"]; setGender["f"]; )");
}

TEST_F(PhoneServices, AVideoEndsOnceAsItsNetworkTells)
{
    std::string ends;
    // The separator makes an empty end visible as ";" and a second call as a second entry.
    const auto hear = [&](const std::string& end) { ends += end + ";"; };
    const auto ads = create<ExtDunmarrow>(phone);
    ads->showUnityAds(hear); // it can't
    EXPECT_EQ(asked(), "canShowUnityAds[]; ");
    phone->answers["canShowUnityAds"] = true;
    // The end is told once, with what was reported about the video before it was hidden. SHOW
    // isn't such an end, a second HIDE adds nothing, and a HIDE on its own tells an empty text.
    const std::pair<std::vector<std::string_view>, std::string> CASES[] = {
        {{"UNITY_ADS_SHOW", "UNITY_ADS_VIDEO_COMPLETED", "UNITY_ADS_HIDE", "UNITY_ADS_HIDE"},
         "UNITY_ADS_VIDEO_COMPLETED;"},
        {{"UNITY_ADS_VIDEO_SKIPPED", "UNITY_ADS_HIDE"}, "UNITY_ADS_VIDEO_SKIPPED;"},
        {{"UNITY_ADS_HIDE"}, ";"},
        {{"UNITY_ADS_COULDNT_SHOW", "UNITY_ADS_HIDE"}, "UNITY_ADS_COULDNT_SHOW;"},
    };
    for (const auto& [codes, end] : CASES) {
        ends.clear();
        ads->showUnityAds(hear);
        for (const std::string_view code : codes)
            report(code);
        EXPECT_EQ(ends, end);
    }

    const auto other = create<AdColony>(phone);
    // Replaces all earlier answers. An active zone and a ready video don't count until configure()
    // has found the device supported, so it is called again below.
    phone->answers = {{"zoneStatus", "active"}, {"isVideoReady", true}};
    other->configure({});
    EXPECT_FALSE(other->isAdColonyAdsAvailable("food") || other->isVideoReady("food")); // the device isn't supported
    phone->answers["isSupported"] = true;
    other->configure({});
    EXPECT_TRUE(other->isAdColonyAdsAvailable("food") && other->isVideoReady("food"));
    ends.clear();
    // Only the first field after the name decides: "false|true" is skipped, and so is a reward
    // without fields. The change of availability in between doesn't end the video, and the
    // repeated reward isn't told twice.
    for (const char* code : {"V4VCReward|true|3", "V4VCReward|false|true", "V4VCReward"}) {
        other->showVideo("food", [&](bool isRewarded) { ends += isRewarded ? "paid;" : "skipped;"; });
        report("AdAvailabilityChange|true");
        report(code);
        report(code);
    }
    EXPECT_EQ(ends, "paid;skipped;skipped;");
}

TEST_F(PhoneServices, NotificationsAreThePlayersChoice)
{
    bool isWanted = false;
    std::string token;
    const auto service =
        create<NotificationService>(create<PushNotification>(PushNotification::System::Android, phone),
                                    NotificationService::Player{[&] { return isWanted; }, [&] { return token; }});
    service->initialise("project", false);
    asked();
    service->sendLocalNotification("Game", "Come back", {}, 5000);
    report("COMING_FROM_NOTIFICATION", R"({"title": "Game", "message": "Hello"})");
    EXPECT_EQ(asked(), "");
    isWanted = true;
    service->sendLocalNotification("Game", "Come back", {}, 5000);
    report("COMING_FROM_NOTIFICATION", R"({"title": "Game", "message": "Hello"})");
    report("COMING_FROM_NOTIFICATION", "no JSON");
    // The first is the game's own notification. The second comes from the report and is shown at
    // once, with 0 in place of the 5000. The report that isn't JSON adds nothing.
    EXPECT_EQ(asked(),
              R"(localNotification["Game","Come back","",5000,0]; localNotification["Game","Hello","",0,0]; )");

    Value record = Value::Record();
    service->setDeviceInfo(record);
    // Without a token the record stays untouched.
    EXPECT_EQ(writeJson(record), "{}");
    // Appends instead of assigning, so a second call would show as "abcdef" in the record below.
    service->subscribe([&](const std::string& given) { token += given; });
    report("TOKEN_SUCCESS", "abc");
    report("TOKEN_SUCCESS", "def"); // nobody waits any more
    service->setDeviceInfo(record);
    EXPECT_EQ(writeJson(record), R"({"device_tokens":{"abc":"android"}})");

    // iOS registers elsewhere, and never hears whether the game is open.
    const auto notifier = create<RecordingExtension>();
    notifier->answers["isSupported"] = true;
    const auto ios =
        create<NotificationService>(create<PushNotification>(PushNotification::System::IOS, phone, notifier));
    asked();
    ios->subscribe([&](const std::string& given) { token = given; });
    ios->setIsAppInForeground(false);
    // Comes from the notifier under another code than on Android, and `phone` has to stay without
    // a single call.
    notifier->report("TOKEN", "xyz");
    notifier->update();
    EXPECT_EQ(token, "xyz");
    EXPECT_EQ(asked(), "");
}
