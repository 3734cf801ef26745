// What a phone's service for notifications has to tell.
#pragma once

#include "base/Event.h"

class PushNotificationEvent : public Event {
public:
    static constexpr std::string_view PERMISSION_GIVEN_WITH_TOKEN_EVENT = "permissionGivenWithTokenEvent";
    static constexpr std::string_view COMING_FROM_NOTIFICATION_EVENT = "comingFromNotificationEvent";
    static constexpr std::string_view RECOVERABLE_ERROR = "recoverableError";
    static constexpr std::string_view ERROR = "error";

    using Event::Event;

    std::string token;
    std::string errorCode, errorMessage;
    std::string parameters; // a record as JSON: title, message, soundPath, delay
};
