#pragma once

#include "framework/stack/KSScreenDef.h"
#include "metagame/catalogue/PetConfig.h"

class FeedScreenDef : public KSScreenDef {
public:
    std::string mPetFamilyId{PetConfig::ID_NONE}; // none: the selected one
    Value mCoreGameDef;                           // that of the pets menu before

    HAS_FIELDS(FeedScreenDef)
};
