// A phone's notifications: those of servers, and those that the game leaves behind for later. Does nothing where there
// are none.
#pragma once

#include "base/EventDispatcher.h"
#include "framework/services/NativeBinding.h"

class PushNotification : public EventDispatcher, private NativeBinding {
public:
    enum class System { Other, Android, IOS };

    // Phones with iOS register at a service of the system's own.
    explicit PushNotification(System system = System::Other, Ref<NativeExtension> extension = {},
                              Ref<NativeExtension> remoteNotifier = {});
    void init() override;

    bool isPushNotificationSupported() const { return mIsSupported; }
    bool isIOS() const { return mSystem == System::IOS; }

    void initialise(const std::string& projectId, bool debuggable = false);
    void registerForPushNotification();
    void unregisterForPushNotification();
    void setBadgeNumberValue(int value);
    void setIsAppInForeground(bool value);

    enum Recurrence {
        RECURRENCE_NONE = 0,
        RECURRENCE_DAILY = 1,
        RECURRENCE_WEEK = 2,
        RECURRENCE_MONTH = 3,
        RECURRENCE_YEAR = 4
    };
    // Milliseconds from now. The latest takes the place of one that still waits.
    void sendLocalNotification(const std::string& title, const std::string& message, const std::string& pathSound = {},
                               double delay = 0, int recurrenceType = RECURRENCE_NONE);

private:
    void onStatus(const std::string& code, const std::string& level);
    void onRemoteStatus(const std::string& code, const std::string& level);

    const System mSystem;
    const Ref<NativeExtension> mRemoteNotifier;
    bool mIsSupported;
};
