/*
 * Turns requests into named calls of a native extension, and the extension's status reports into
 * events for listeners. Android registers through that extension, iOS through mRemoteNotifier,
 * whose token is passed on under the extension's own code so that both ways meet in onStatus. The
 * constructor settles mIsSupported, and the calls that follow do nothing where it is false.
 */
#include "framework/services/PushNotification.h"

#include "base/Log.h"
#include "framework/services/PushNotificationEvent.h"

#include <algorithm>

namespace {

constexpr std::string_view TOKEN_SUCCESS = "TOKEN_SUCCESS", LOGGING = "LOGGING";

// Which event each report becomes, and where its text goes.
struct Report {
    std::string_view code, event;
    std::string PushNotificationEvent::*text;
};
// A report with one text needs just a row here: the member pointer says which field onStatus
// fills. A row that points to errorMessage also gets an error code there.
constexpr Report REPORTS[] = {
    {TOKEN_SUCCESS, PushNotificationEvent::PERMISSION_GIVEN_WITH_TOKEN_EVENT, &PushNotificationEvent::token},
    {"COMING_FROM_NOTIFICATION", PushNotificationEvent::COMING_FROM_NOTIFICATION_EVENT,
     &PushNotificationEvent::parameters},
    {"ERROR", PushNotificationEvent::ERROR, &PushNotificationEvent::errorMessage},
    {"RECOVERABLE_ERROR", PushNotificationEvent::RECOVERABLE_ERROR, &PushNotificationEvent::errorMessage},
};

} // namespace

// Members are set in the order of their declaration, and isIOS() reads mSystem, so mSystem and
// mRemoteNotifier must stay declared before mIsSupported. On iOS support needs a notifier that
// says yes; Android counts as supported even without an extension.
PushNotification::PushNotification(System system, Ref<NativeExtension> extension, Ref<NativeExtension> remoteNotifier)
    : NativeBinding(std::move(extension)), mSystem(system), mRemoteNotifier(std::move(remoteNotifier)),
      mIsSupported(isIOS() ? mRemoteNotifier && mRemoteNotifier->call("isSupported").truth()
                           : system == System::Android)
{
}

void PushNotification::init()
{
    // Support on Android doesn't prove that there is an extension, so the pointer is tested too.
    if (mExtension && mIsSupported)
        mExtension->onStatus = {this, &PushNotification::onStatus};
}

void PushNotification::onStatus(const std::string& code, const std::string& level)
{
    const auto* report = std::ranges::find(REPORTS, code, &Report::code);
    if (report == std::end(REPORTS)) {
        // Log lines make no event, and a code that is neither this nor in the table is dropped in
        // silence.
        if (code == LOGGING)
            trace("NOTIFICATIONS:", level);
        return;
    }
    PushNotificationEvent event(report->event);
    // The arrow binds first: this is the field of event that the row's pointer names.
    event.*report->text = level;
    if (report->text == &PushNotificationEvent::errorMessage)
        event.errorCode = "NativeCodeError";
    dispatchEvent(event);
}

void PushNotification::onRemoteStatus(const std::string& code, const std::string& level)
{
    if (code == "TOKEN")
        onStatus(std::string(TOKEN_SUCCESS), level);
    else
        trace("NOTIFICATIONS:", code, level);
}

void PushNotification::initialise(const std::string& projectId, bool debuggable)
{
    if (mIsSupported)
        call("initialise", {projectId, debuggable});
}

void PushNotification::registerForPushNotification()
{
    // On iOS this test also proves that mRemoteNotifier isn't null, as the constructor demands
    // both.
    if (!mIsSupported)
        return;
    if (!isIOS()) {
        call("registerPush");
        return;
    }
    // The handler is in place before the call, so that an answer given during it is heard.
    mRemoteNotifier->onStatus = {this, &PushNotification::onRemoteStatus};
    mRemoteNotifier->call("subscribe");
}

void PushNotification::unregisterForPushNotification()
{
    if (!mIsSupported)
        return;
    if (!isIOS()) {
        call("unregisterPush");
        return;
    }
    // Unhooked first: whatever the notifier says while it unsubscribes is neither passed on nor
    // logged.
    mRemoteNotifier->onStatus = {};
    mRemoteNotifier->call("unsubscribe");
}

void PushNotification::setBadgeNumberValue(int value)
{
    if (mIsSupported)
        call("setBadgeNb", {value});
}

void PushNotification::setIsAppInForeground(bool value)
{
    // With iOS left out, only Android is told.
    if (mIsSupported && !isIOS())
        call("setIsAppInForeground", {value});
}

void PushNotification::sendLocalNotification(const std::string& title, const std::string& message,
                                             const std::string& pathSound, double delay, int recurrenceType)
{
    if (mIsSupported)
        call("localNotification", {title, message, pathSound, delay, recurrenceType});
}
