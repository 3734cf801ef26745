// An analytics event that the remote configuration ties to an action.
#pragma once

#include "base/Field.h"

class SwrveEventDefinition : public Object {
public:
    static constexpr std::string_view SWRVE_EVENT_TYPE_CUSTOM = "SWRVE_EVENT_TYPE_CUSOM"; // so spelled in documents
    static constexpr std::string_view SWRVE_EVENT_TYPE_PURCHASE = "SWRVE_EVENT_TYPE_PURCHASE";
    static constexpr std::string_view SWRVE_EVENT_TYPE_BUY_IN = "SWRVE_EVENT_TYPE_BUY_IN";
    static constexpr std::string_view SWRVE_EVENT_TYPE_IAP = "SWRVE_EVENT_TYPE_IAP";
    static constexpr std::string_view SWRVE_EVENT_TYPE_CURRENCY_GIVEN = "SWRVE_EVENT_TYPE_CURRENCY_GIVEN";
    static constexpr std::string_view SWRVE_EVENT_TYPE_USER = "SWRVE_EVENT_TYPE_USER";

    void fromObj(const Value& swrveDefObj); // a record with the fields below; a missing one becomes empty

    std::string mName;
    std::string mType;
    std::string mAction;  // fires the event
    Value mDefaultParams; // the event's own arguments, by name
    Value mPayload;
};

// The events of the remote configuration: a record of records, by names that mean nothing.
class SwrveEventsConfig : public Object {
public:
    static inline Value SWRVE_EVENT_DICT = Value::Record();
    HAS_FIELDS(SwrveEventsConfig)
};
