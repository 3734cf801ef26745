/*
 * Opens the phone's native extensions by name, wraps each in its service and installs that with
 * use(), where the rest of the game finds it. An extension that can't be opened is logged and
 * passed on as null, so its service is installed all the same.
 */
#include "app/phone/PhoneServices.h"

#include "base/Log.h"
#include "framework/services/AdColony.h"
#include "framework/services/DeviceController.h"
#include "framework/services/ExtAnalytics.h"
#include "framework/services/ExtDunmarrow.h"
#include "framework/services/NotificationService.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/ConfigFramework.h"
#include "metagame/profile/ProfileMossbud.h"

void usePhoneServices(const NativeExtensions& extensions, SoundDevice& sound)
{
    const auto open = [&](std::string_view name) {
        const Ref<NativeExtension> extension = extensions.open(name);
        if (!extension)
            trace(name, "Error - Extension Context is null.");
        return extension;
    };
    const bool isIos = ConfigFramework::isIos();
    DeviceController::use(create<DeviceController>(open(BUILD.DEVICE_EXTENSION), &sound));
    ExtAnalytics::use(create<ExtAnalytics>(open(BUILD.ANALYTICS_EXTENSION)));
    ExtDunmarrow::use(create<ExtDunmarrow>(open(BUILD.DUNMARROW_EXTENSION)));
    AdColony::use(create<AdColony>(open(BUILD.ADCOLONY_EXTENSION), isIos ? "3" : "active"));
    // The second extension is for iOS only. Android gets nullptr without trying to open it, so the
    // log shows no error there.
    const auto push =
        create<PushNotification>(isIos ? PushNotification::System::IOS : PushNotification::System::Android,
                                 open(BUILD.PUSH_EXTENSION), isIos ? open(BUILD.REMOTE_NOTIFIER) : nullptr);
    // The player's wish and token are passed as functions, so each question reads the profile as
    // it is then, and a change needs no new service.
    NotificationService::use(create<NotificationService>(
        push,
        NotificationService::Player{.wantsNotifications = [] { return profile().mWantNotifications; },
                                    .currentDeviceToken = [] { return profile().mCurrentDeviceToken; }}));
}
