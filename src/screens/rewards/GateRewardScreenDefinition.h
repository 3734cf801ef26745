#pragma once

#include "framework/stack/KSScreenDef.h"

class GateRewardScreenDefinition : public KSScreenDef {
public:
    static constexpr std::string_view BTN_ID_GATE_REWARD_CONTINUE = "BTN_ID_GATE_REWARD_CONTINUE";

    std::string mObjectiveId{ID_UNDEFINED}; // the gate, or the reward for an update

    HAS_FIELDS(GateRewardScreenDefinition)
};
