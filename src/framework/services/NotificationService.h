// Messages that reach the player while the game is away. Where the device has none, none do.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/PushNotification.h"

#include <functional>

class NotificationService : public Object, public Replaceable<NotificationService> {
public:
    // What it asks about the player.
    struct Player {
        std::function<bool()> wantsNotifications;
        std::function<std::string()> currentDeviceToken; // learnt in this run; else empty
    };
    explicit NotificationService(Ref<PushNotification> push = create<PushNotification>(), Player player = {})
        : mPush(std::move(push)), mPlayer(std::move(player))
    {
    }

    virtual void initialise(const std::string& projectId = {}, bool debuggable = false);
    // Hears the token under which servers reach this device, once there is one.
    virtual void subscribe(Callback<const std::string&> onToken = {});
    virtual void unsubscribe() { mPush->unregisterForPushNotification(); }
    virtual void setIsAppInForeground(bool value) { mPush->setIsAppInForeground(value); }

    // Only when the player wants them. The sound is a path among the assets; milliseconds from now.
    virtual void sendLocalNotification(const std::string& title, const std::string& message,
                                       const std::string& soundPath = {}, double delay = 0, int recurrenceType = 0);
    // Adds the token to what the game's server is sent.
    virtual void setDeviceInfo(Value& record) const;

private:
    void onToken(Event& event);
    void onNotification(Event& event);
    static void onError(Event& event);

    Ref<PushNotification> mPush;
    Player mPlayer;
    Callback<const std::string&> mSubscribeCallback;
};
