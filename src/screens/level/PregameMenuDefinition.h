#pragma once

#include "framework/stack/KSScreenDef.h"

// Its data is the definition of the game that it leads to.
class PregameMenuDefinition : public KSScreenDef {
public:
    bool mFromMap = true; // else over a level

    HAS_FIELDS(PregameMenuDefinition)
};
