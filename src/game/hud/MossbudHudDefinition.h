// The components around the board.
#pragma once

#include "game/hud/HudDefinition.h"

#include <string_view>

// The ids tie the HUD together: the constructor registers the components under them, and the view
// tells the pet and the timer from the rest by them when laying out.
struct MossbudHudDefinition : HudDefinition {
    static constexpr std::string_view COMP_ID_GOAL = "COMP_ID_GOAL";
    static constexpr std::string_view COMP_ID_PROGRESS_BAR = "COMP_ID_PROGRESS_BAR";
    static constexpr std::string_view COMP_ID_MOVES = "COMP_ID_MOVES";
    static constexpr std::string_view COMP_ID_PET = "COMP_ID_PET";
    static constexpr std::string_view COMP_ID_TIMER = "COMP_ID_TIMER"; // only with Config::TIMER_HUD
    static constexpr std::string_view BTN_ID_PAUSE = "BTN_ID_PAUSE";

    MossbudHudDefinition();
};
