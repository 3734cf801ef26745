#pragma once

#include "framework/stack/KSScreenDef.h"
#include "metagame/catalogue/PetConfig.h"

class PetsMenuDefinition : public KSScreenDef {
public:
    std::string mPetFamilyId{PetConfig::ID_NONE}; // shown first; none: the selected one
    Value mCoreGameDef;                           // of a level to start: the feed screen gets it

    // Where the player comes from. In a level he picks the pet for it.
    bool mFromMap = true;
    bool mFromInGame = false;
    bool mFromOptions = false;

    HAS_FIELDS(PetsMenuDefinition)
};
