/*
 * Pairs each HUD component's controller with its view under an id, so that the HUD's other classes
 * can look the component up by that id.
 */
#include "game/hud/MossbudHudDefinition.h"

#include "configs/Config.h"
#include "game/hud/GoalHudView.h"
#include "game/hud/MovesHudView.h"
#include "game/hud/PetHudView.h"
#include "game/hud/ProgressBarHudView.h"
#include "game/hud/TimerHudView.h"

MossbudHudDefinition::MossbudHudDefinition()
{
    using Comp = HudCompDefinition;
    sComponentDefs = {
        Comp::of<GoalHudController, GoalHudView>(std::string(COMP_ID_GOAL)),
        Comp::of<ProgressBarHudController, ProgressBarHudView>(std::string(COMP_ID_PROGRESS_BAR)),
        Comp::of<MovesHudController, MovesHudView>(std::string(COMP_ID_MOVES)),
        Comp::of<PetHudController, PetHudView>(std::string(COMP_ID_PET)),
    };
    // Appended to the freshly assigned list, so building a second definition doubles no entries.
    if (Config::TIMER_HUD)
        sComponentDefs.push_back(Comp::of<TimerHudController, TimerHudView>(std::string(COMP_ID_TIMER)));
}
