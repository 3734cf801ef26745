// The game's callouts. Screens and levels list the ids of those that may come up on them.
#pragma once

#include "configs/CalloutConstants.h"
#include "framework/stack/CalloutDefinition.h"

class CalloutConfig : public Object, public CalloutConstants {
public:
    static Ref<CalloutDefinition> getDef(std::string_view id); // none for an unknown one
    static const std::vector<Ref<CalloutDefinition>>& all();   // in the table's order
    static void reset() { sCallouts.clear(); }                 // as they were before any document changed them

    // So many failed attempts at a level, and the player is told of other pets, or of feeding the present one.
    static inline int CHANGE_PET_ON_FAIL_LEVEL = 11; // and not before this one; read when the table is made
    static inline int CHANGE_PET_ON_FAIL_NUM_FAILS = 5;
    static inline int PETS_LEVELUP_PROMPT_FAILS = 1;
    // A player who has no more than this share of the moves left, and still this share of the goal before him, is
    // reminded of it.
    static inline double CORE_CRAP_PLAYER_TURNS_PERC = 0.5;
    static inline double CORE_CRAP_PLAYER_REQ_PERC = 0.5;

    HAS_FIELDS(CalloutConfig)

private:
    static inline std::vector<Ref<CalloutDefinition>> sCallouts;
};
