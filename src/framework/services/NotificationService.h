// Messages that reach the player while the game is away. As it stands none do.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"

class NotificationService : public Object, public Replaceable<NotificationService> {
public:
    virtual void initialise() {}
    // Hears the token under which servers reach this device, once there is one.
    virtual void subscribe(Callback<const std::string&> /*onToken*/) {}
    virtual void setIsAppInForeground(bool) {}

    // Only when the player wants them. The sound is a path among the assets; milliseconds from now.
    virtual void sendLocalNotification(const std::string& /*title*/, const std::string& /*message*/,
                                       const std::string& /*sound*/ = {}, double /*delay*/ = 0)
    {
    }
    // Adds the token to what the game's server is sent.
    virtual void setDeviceInfo(Value& /*record*/) const {}
};
