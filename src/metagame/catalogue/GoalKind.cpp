/*
 * Holds a constant table with a row for each kind of goal and finds rows by their name in records
 * or by their Goal. A search by name falls back to OTHER, while a search by Goal has no fallback.
 * The order of the rows carries meaning, so a new row has to go where its weight belongs. All
 * results refer to constants that live as long as the program, so callers may keep them.
 */
#include "metagame/catalogue/GoalKind.h"

#include "configs/CalloutConstants.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "metagame/catalogue/ObjectivesConfig.h"

#include <algorithm>

using Catalogue = ObjectivesConfig;
using Callouts = CalloutConstants;
using T = TextIds;

namespace {

// clang-format off
constexpr GoalKind KINDS[] = {
    {"REQ_OIL",            Goal::Oil,           "oil",      "",
     Ids::IMG_ALWAYS_LOADED_OIL_ID,            -1,
     T::MB_LEVEL_DESC_OIL,                      T::MB_HUD_OIL,
     T::MB_LEVEL_FAIL_PROGRESS_OIL,             T::MB_LEVEL_FAIL_PROGRESS_OIL},
    {"REQ_CRABS",          Goal::Crabs,         "claws",    "",
     Ids::IMG_ALWAYS_LOADED_CRAB_ID,           Ids::IMG_ALWAYS_LOADED_BASECRAB_ID,
     T::MB_LEVEL_DESC_CRAB,                     T::MB_HUD_RUVIV,
     T::MB_LEVEL_FAIL_PROGRESS_CRAB,            T::MB_LEVEL_FAIL_PROGRESS_CRAB_PL},
    {"REQ_DESTRUCTABLE",   Goal::Destructable,  "blockers", Callouts::ID_CORE_BLOCKER_INTRO,
     Ids::IMG_ALWAYS_LOADED_DESTRUCTABLE_ID,   -1,
     T::MB_LEVEL_DESC_DESCTRUCTABLE,            -1,
     T::MB_LEVEL_FAIL_PROGRESS_DESCTRUCTABLE,   T::MB_LEVEL_FAIL_PROGRESS_DESCTRUCTABLE_PL},
    {Catalogue::REQ_STARS, std::nullopt,        "stars",    "",
     -1,                                       -1,
     T::MB_LEVEL_DESC_SCORE,                    -1,
     T::MB_LEVEL_FAIL_PROGRESS_SCORE,           T::MB_LEVEL_FAIL_PROGRESS_SCORE},
    {Catalogue::REQ_SCORE, Goal::Score,         "score",    "",
     Ids::IMG_ALWAYS_LOADED_STAR_ID,           -1,
     T::MB_LEVEL_DESC_SCORE,                    T::MB_HUD_GOAL,
     T::MB_LEVEL_FAIL_PROGRESS_SCORE,           T::MB_LEVEL_FAIL_PROGRESS_SCORE},
    {"REQ_TRAPPED_BERRYS", Goal::TrappedBerrys, "trapped",  Callouts::ID_CORE_FREE_TRAPPED_BERRY,
     Ids::IMG_ALWAYS_LOADED_TRAPPED_BERRY_ID,  Ids::IMG_ALWAYS_LOADED_BASETRAPPED_ID,
     T::MB_LEVEL_DESC_TRAPPED_BERRIES,          T::MB_HUD_TRAPPED_BERRYS,
     T::MB_LEVEL_FAIL_PROGRESS_TRAPPED_BERRIES, T::MB_LEVEL_FAIL_PROGRESS_TRAPPED_BERRIES_PL},
    {"REQ_EGGS",           Goal::Eggs,          "eggs",     "",
     Ids::IMG_ALWAYS_LOADED_EGG_ID,            Ids::IMG_ALWAYS_LOADED_BASEGG_ID,
     T::MB_LEVEL_DESC_EGGS,                     T::MB_HUD_EGGS,
     T::MB_LEVEL_FAIL_PROGRESS_EGGS,            T::MB_LEVEL_FAIL_PROGRESS_EGGS_PL},
};
// Stands apart from KINDS, so all() doesn't list it. It has no goal, which makes clears() false,
// and it borrows the texts of the score.
constexpr GoalKind OTHER =
    {"",                   std::nullopt,        "",         "",
     -1,                                       -1,
     T::MB_LEVEL_DESC_SCORE,                    -1,
     T::MB_LEVEL_FAIL_PROGRESS_SCORE,           T::MB_LEVEL_FAIL_PROGRESS_SCORE};
// clang-format on

} // namespace

std::span<const GoalKind> GoalKind::all() { return KINDS; }

// The name must match exactly, including upper and lower case. A caller that has to tell an
// unknown name from a known one can test whether the name of the row is empty.
const GoalKind& GoalKind::of(std::string_view requirement)
{
    const auto* kind = std::ranges::find(KINDS, requirement, &GoalKind::requirement);
    return kind == std::end(KINDS) ? OTHER : *kind;
}

// The result of the search is used without a check for the end, so each Goal passed in must have a
// row; a new Goal needs its row first. The row for stars has no goal and never matches here.
const GoalKind& GoalKind::of(Goal goal) { return *std::ranges::find(KINDS, goal, &GoalKind::goal); }
