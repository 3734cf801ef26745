#pragma once

#include "framework/stack/KSScreenDef.h"

// Its data is the record of the game that has ended.
class PostgameMenuDefinition : public KSScreenDef {
public:
    bool mAutoTest = false; // the automatic player has played

    HAS_FIELDS(PostgameMenuDefinition)
};
