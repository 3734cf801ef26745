/*
 * Tells the locked gate's screen which gate to show, and holds the ids by which the screen and its
 * view both know the three buttons.
 */
#pragma once

#include "framework/stack/KSScreenDef.h"

class GateLockedScreenDefinition : public KSScreenDef {
public:
    static constexpr std::string_view BTN_ID_GATE_LOCKED_BACK = "BTN_ID_GATE_LOCKED_BACK";
    static constexpr std::string_view BTN_ID_GATE_LOCKED_UNLOCK = "BTN_ID_GATE_LOCKED_UNLOCK";
    static constexpr std::string_view BTN_ID_GATE_LOCKED_FRIEND_REQUEST = "BTN_ID_GATE_LOCKED_FRIEND_REQUEST";

    std::string mObjectiveId{ID_UNDEFINED}; // the gate

    HAS_FIELDS(GateLockedScreenDefinition)
};
