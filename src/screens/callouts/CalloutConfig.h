// The game's callouts.
#pragma once

#include "base/Field.h"

class CalloutConfig : public Object {
public:
    // So many failed attempts at a level, and the player is told of other pets, or of feeding the present one.
    static inline int CHANGE_PET_ON_FAIL_NUM_FAILS = 5;
    static inline int PETS_LEVELUP_PROMPT_FAILS = 1;
};
