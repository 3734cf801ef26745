/*
 * Fills an analytics event from a record whose keys are the members' own names, and lists the
 * configuration's field of events.
 */
#include "framework/services/SwrveEventDefinition.h"

FIELDS(SwrveEventsConfig, Object, FIELD(SWRVE_EVENT_DICT))

void SwrveEventDefinition::fromObj(const Value& swrveDefObj)
{
    mName = swrveDefObj["mName"].text();
    mType = swrveDefObj["mType"].text();
    mAction = swrveDefObj["mAction"].text();
    mDefaultParams = swrveDefObj["mDefaultParams"];
    mPayload = swrveDefObj["mPayload"];
}
