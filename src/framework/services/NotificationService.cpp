/*
 * Carries the player's notifications both ways: calls go down to mPush, and what the phone reports
 * comes back as events to the listeners set here. A token reaches the subscriber once, through
 * onToken. A server's message becomes a local notification, by the same check of the player's wish
 * as one the game sends itself.
 */
#include "framework/services/NotificationService.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/services/PushNotificationEvent.h"

using Told = PushNotificationEvent;

void NotificationService::initialise(const std::string& projectId, bool debuggable)
{
    mPush->initialise(projectId, debuggable);
    mPush->addEventListener(Told::COMING_FROM_NOTIFICATION_EVENT, Listener(this, &NotificationService::onNotification));
    mPush->addEventListener(Told::ERROR, Listener(&NotificationService::onError));
    mPush->addEventListener(Told::RECOVERABLE_ERROR, Listener(&NotificationService::onError));
}

// Both kinds of error end here, where they are logged and change no state. The cast to a reference
// throws std::bad_cast for an event of another class.
void NotificationService::onError(Event& event)
{
    const auto& told = dynamic_cast<const Told&>(event);
    trace("NOTIFICATIONS:", told.errorCode, told.errorMessage);
}

void NotificationService::subscribe(Callback<const std::string&> onToken)
{
    // One callback is kept: a second call before the token comes takes the place of the first.
    mSubscribeCallback = std::move(onToken);
    mPush->addEventListener(Told::PERMISSION_GIVEN_WITH_TOKEN_EVENT, Listener(this, &NotificationService::onToken));
    mPush->registerForPushNotification();
}

void NotificationService::onToken(Event& event)
{
    mPush->removeEventListener(Told::PERMISSION_GIVEN_WITH_TOKEN_EVENT, Listener(this, &NotificationService::onToken));
    // The member is emptied before the callback runs, so a callback that subscribes again doesn't
    // lose its new one.
    std::exchange(mSubscribeCallback, {})(dynamic_cast<const Told&>(event).token);
}

// A server's message that came while the game was open: the system shows only those of a closed one.
void NotificationService::onNotification(Event& event)
{
    const auto message = readJson(dynamic_cast<const Told&>(event).parameters);
    // Text that yields no record is dropped. The recurrence isn't read from the message and stays
    // 0.
    if (message && message->record())
        sendLocalNotification((*message)["title"].text(), (*message)["message"].text(), (*message)["soundPath"].text(),
                              (*message)["delay"].number());
}

void NotificationService::sendLocalNotification(const std::string& title, const std::string& message,
                                                const std::string& soundPath, double delay, int recurrenceType)
{
    // An empty std::function throws when called, hence the first test; with no function handed in,
    // nothing is sent.
    if (mPlayer.wantsNotifications && mPlayer.wantsNotifications())
        mPush->sendLocalNotification(title, message, soundPath, delay, recurrenceType);
}

void NotificationService::setDeviceInfo(Value& record) const
{
    const std::string token = mPlayer.currentDeviceToken ? mPlayer.currentDeviceToken() : "";
    // The token is the key and the system its value: "abc" on iOS gives device_tokens {"abc":
    // "ios"}. With no token the record stays as it was.
    if (!token.empty())
        record.set("device_tokens", Value::Record{{token, mPush->isIOS() ? "ios" : "android"}});
}
