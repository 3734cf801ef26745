#pragma once

#include "framework/stack/KSScreenDef.h"

class CoreGameScreenDefinition : public KSScreenDef {
public:
    static constexpr std::string_view BTN_ID_GAME_PAUSE = "BTN_ID_GAME_PAUSE"; // also the phone's back key

    std::string mObjectivesId{ID_UNDEFINED}; // the level
    bool mShowPregameScreen = false;         // over the board, once it is there
    bool mSkipPetsMenu = false;              // the player has chosen his pet before
    bool mAutoTest = false;                  // the automatic player plays

    HAS_FIELDS(CoreGameScreenDefinition)
};
