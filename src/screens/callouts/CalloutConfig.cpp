/*
 * Holds the built-in table of callouts and looks them up by id. Each row states only what differs
 * from the usual callout; makeDefinition copies it into a CalloutDefinition, and makeTable does so
 * for all rows in their order. The first call of all builds the list and keeps it in sCallouts,
 * and getDef searches that list. The definitions are shared, so a change made to one through
 * either method is seen by everybody who asks later.
 */
#include "screens/callouts/CalloutConfig.h"

#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"

#include <algorithm>

// Names the values that can be set and the bounds for each. The two that end in PERC run from 0 to
// 1, so a quarter is 0.25 and not 25. The numbers of fails begin at 1. CHANGE_PET_ON_FAIL_LEVEL is
// also copied into a row of the table, so it has to have its final value before the first call of
// all; a later change wouldn't reach that callout.
FIELDS(CalloutConfig, Object, FIELD(CHANGE_PET_ON_FAIL_LEVEL, Within{0, 1000}),
       FIELD(CHANGE_PET_ON_FAIL_NUM_FAILS, Within{1, 1000}), FIELD(PETS_LEVELUP_PROMPT_FAILS, Within{1, 1000}),
       FIELD(CORE_CRAP_PLAYER_TURNS_PERC, Within{0, 1}), FIELD(CORE_CRAP_PLAYER_REQ_PERC, Within{0, 1}))

namespace {

using Callouts = CalloutConfig;

// Used instead of the usual 30 for targets such as the goal, the timer, the lives and the pet,
// where a wider hole would take in their neighbours.
constexpr int HUD_PADDING = 4; // the parts of the HUD stand close together
// A name for the reason, so that the rows don't just say "right". If the pet moved to the other
// side, this one constant would turn all the strips that avoid it.
constexpr int AWAY_FROM_PET = CalloutDefinition::ALIGN_RIGHT;

// A plain aggregate, so that rows can name their fields and leave out the rest. C++ wants the
// names in the order of declaration: moving a field here breaks the rows that use it, and a new
// one needs a default that suits all the present rows. The id, the text and the event have no
// default of their own, and each row gives them.
struct Row {
    std::string_view id;
    // The rows that need no darkened surroundings choose another type, such as TYPE_HORIZ_STRIP.
    std::string_view type = Callouts::TYPE_HORIZ_STRIP_WITH_ALPHA_BLOCK;
    int text;
    std::string_view target = Callouts::TARGET_NONE;
    // Goes with TARGET_CORE_CURSOR and TARGET_CORE_SINGLE_BERRY, which alone don't say which place
    // on the board is meant. Cell 0 is a real one, used by ID_CORE_FIRST_MATCH_PRE, so "none" has
    // to be -1.
    int cell = -1;
    // The first brings the callout, the second takes it away. A row usually has a tap or a
    // removeOn to end it, and may have both, as ID_CORE_SECOND_MATCH_POST does. ID_MAP_LEVEL_1 has
    // neither, so nothing in its row closes it.
    std::string_view event, removeOn = Callouts::EVENT_NONE;
    bool tap = false;         // closes it
    bool touchTarget = false; // the player may
    // Not on the scale of startDelay: the rows give 500 to 2000 here and 0.75 there. Both are
    // passed on without conversion, so a number must not be carried from one to the other.
    double inputDelay = 0;
    // Two separate conditions, both passed on. ID_PETS_INTRO sets only onLevel,
    // ID_CHANGE_PET_ON_FAIL's row only fromLevel, and ID_PETS_USE_FOOD sets both to 2. The -1
    // keeps "no certain level" apart from level 0.
    int fromLevel = 0, onLevel = -1;
    double startDelay = 0;
    bool above = false;                       // its target
    // Matters where a strip would cover something. Most rows leave the choice to ALIGN_AUTO; those
    // for the goal and the timer fix it with AWAY_FROM_PET.
    int side = CalloutDefinition::ALIGN_AUTO; // that the strip comes from; the character stands at its other end
    bool always = false;
    // Room between the target and the edge of the hole. Zero is a value like any other and doesn't
    // fall back to 30: the two rows for the stars use it.
    int padding = 30;
    // Set by ID_PETS_INTRO and ID_PETS_USE_FOOD. It is phrased as the exception, so that a row
    // which says nothing leaves its target touchable when the callout ends.
    bool untouchableAfter = false;
    // Needed where the game would run on behind the text; in the table only ID_CORE_BLITZ_INTRO,
    // which points at the timer, asks for it.
    bool pauses = false;
    std::string_view action = {};
};

// Carries one row over, field by field. A new field in Row has no effect until it is copied here,
// and nothing warns of a forgotten one. For ID_CORE_MOVE_LIMIT the result is a strip from the
// right and below its target, with a padding of 4, no cell, closed by a tap, and a hole that takes
// no input.
Ref<CalloutDefinition> makeDefinition(const Row& row)
{
    const auto callout = create<CalloutDefinition>(std::string(row.id), std::string(row.type), row.text);
    // The same for all: a row has no field for the picture, so a callout with another one has to
    // be changed after it is made.
    callout->mImageId = Ids::IMG_ALWAYS_LOADED_TUTORIAL_CHAR_ID;
    callout->mAlign = row.side;
    // There is no automatic choice here as there is for the side. A target near the lower edge
    // needs "above" in its row, or the strip goes below it.
    callout->mVAlign = row.above ? CalloutDefinition::VALIGN_TOP : CalloutDefinition::VALIGN_BOT;
    callout->mTargetID = row.target;
    callout->mTargetBlockPos = row.cell;
    callout->mAlphaHolePadding = row.padding;
    callout->mEvent = row.event;
    callout->mDelayStartSecs = row.startDelay;
    // The names differ on the two sides: fromLevel becomes "show after", and onLevel in the next
    // line becomes "appear on". Both are level indices and are handed over unchanged.
    callout->mShowAfterLevelIndex = row.fromLevel;
    callout->mAppearOnLevelIndex = row.onLevel;
    callout->mAlwaysShow = row.always;
    callout->mRemoveOnEvent = row.removeOn;
    callout->mClickToContinue = row.tap;
    callout->mInputDelay = row.inputDelay;
    callout->mPauseScreen = row.pauses;
    // Turned round: the row says what the player may do, the definition what is blocked. A callout
    // that ends when its target is pressed, such as ID_SHOP_LIVES_REFILL_USING_GOLD, needs
    // touchTarget, or the press could never reach the target.
    callout->mBlockHoleInput = !row.touchTarget;
    // Turned round as well, so false in the row means true here.
    callout->mSetTouchableAtEnd = !row.untouchableAfter;
    // Without the test each callout would carry an action without a name. Only ID_POSTGAME_STARS
    // gives one, which fills the food bar's place in the list of actions to run when it is viewed.
    if (!row.action.empty())
        callout->mOnViewActions.emplace_back(row.action);
    return callout;
}

// Screens and levels name those that they show. A few are named by none: they wait for a document that does, by
// mCallouts.
std::vector<Ref<CalloutDefinition>> makeTable()
{
    // Read a row as a small story. ID_CORE_FIRST_MATCH_PRE waits for the board to be ready, points
    // at cell 0, lets the player touch there and goes when the match is complete;
    // ID_CORE_FIRST_MATCH_POST comes with the match itself and points at cell 13. Several rows may
    // wait for the same event, as the three about levelling up a pet do, so the event alone
    // doesn't tell which callout is meant. Ids must differ: getDef finds only the first of two
    // equal ones.
    const Row ROWS[] = {
        {.id = Callouts::ID_CORE_WELCOME,
         .type = Callouts::TYPE_CHARACTER_SPEECH,
         .text = TextIds::MB_CALLOUT_MAP_WELCOME,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true},
        {.id = Callouts::ID_CORE_FIRST_MATCH_PRE,
         .text = TextIds::MB_CALLOUT_FIRST_MATCH_PRE,
         .target = Callouts::TARGET_CORE_CURSOR,
         .cell = 0,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .touchTarget = true,
         .always = true},
        {.id = Callouts::ID_CORE_FIRST_MATCH_POST,
         .text = TextIds::MB_CALLOUT_FIRST_MATCH_POST,
         .target = Callouts::TARGET_CORE_CURSOR,
         .cell = 13,
         .event = Callouts::EVENT_CORE_MATCH,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .touchTarget = true,
         .always = true},
        {.id = Callouts::ID_CORE_SECOND_MATCH_POST,
         .text = TextIds::MB_CALLOUT_SECOND_MATCH_POST,
         .target = Callouts::TARGET_HUD_GOAL,
         .event = Callouts::EVENT_CORE_MATCH_2,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .tap = true,
         .inputDelay = 600,
         .side = AWAY_FROM_PET,
         .always = true,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_LEVEL_1_COMPLETE,
         .text = TextIds::MB_CALLOUT_LEVEL_1_COMPLETE,
         .event = Callouts::EVENT_CORE_LEVEL_COMPLETE,
         .tap = true,
         .inputDelay = 600},
        {.id = Callouts::ID_CORE_MOVE_LIMIT,
         .text = TextIds::MB_CALLOUT_CORE_MOVE_LIMIT,
         .target = Callouts::TARGET_HUD_TIMER,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .inputDelay = 600,
         .side = AWAY_FROM_PET,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_EGG_INTRO,
         .text = TextIds::MB_CALLOUT_CORE_EGG_INTRO,
         .target = Callouts::TARGET_CORE_PET,
         .event = Callouts::EVENT_CORE_BOARD_TOUCHED_PET_FIRST_ATTEMPT,
         .tap = true,
         .inputDelay = 600,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_PET_INTRO,
         .text = TextIds::MB_CALLOUT_CORE_PET_INTRO,
         .target = Callouts::TARGET_CORE_PET,
         .event = Callouts::EVENT_CORE_PET_READY_IN_HUD,
         .tap = true,
         .inputDelay = 600,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_PET_POWER_READY_AUTO,
         .type = Callouts::TYPE_HORIZ_STRIP,
         .text = TextIds::MB_CALLOUT_CORE_PET_POWER_READY_AUTO,
         .target = Callouts::TARGET_CORE_PET,
         .event = Callouts::EVENT_CORE_PET_POWER_READY_AUTO,
         .removeOn = Callouts::EVENT_CORE_BEGIN_MATCH,
         .touchTarget = true,
         .inputDelay = 600,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_PET_POWER_READY_MANUAL,
         .text = TextIds::MB_CALLOUT_CORE_PET_POWER_READY_MANUEL,
         .target = Callouts::TARGET_CORE_PET,
         .event = Callouts::EVENT_CORE_PET_POWER_READY_MANUAL,
         .removeOn = Callouts::EVENT_CORE_PET_POWER_TRIGGERED,
         .touchTarget = true,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_PET_POWER_OIL_INTRO,
         .type = Callouts::TYPE_HORIZ_STRIP,
         .text = TextIds::MB_CALLOUT_CORE_PET_POWER_OIL_INTRO,
         .target = Callouts::TARGET_CORE_CURSOR,
         .cell = 39,
         .event = Callouts::EVENT_CORE_PET_POWER_READY_AUTO,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .always = true},
        {.id = Callouts::ID_CORE_PET_POWER_OIL_OUTRO,
         .type = Callouts::TYPE_HORIZ_STRIP,
         .text = TextIds::MB_CALLOUT_CORE_PET_POWER_OIL_OUTRO,
         .event = Callouts::EVENT_CORE_MATCH,
         .tap = true,
         .touchTarget = true,
         .inputDelay = 600,
         .always = true},
        {.id = Callouts::ID_CORE_PET_POWER_USED,
         .text = TextIds::MB_CALLOUT_CORE_PET_POWER_USED,
         .target = Callouts::TARGET_CORE_PET,
         .event = Callouts::EVENT_CORE_PET_POWER_USED,
         .tap = true,
         .inputDelay = 600,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_OIL_MATCH,
         .text = TextIds::MB_CALLOUT_CORE_OIL_MATCH,
         .target = Callouts::TARGET_CORE_CURSOR,
         .cell = 49,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .touchTarget = true,
         .side = AWAY_FROM_PET,
         .always = true},
        {.id = Callouts::ID_CORE_OIL_GOAL,
         .text = TextIds::MB_CALLOUT_CORE_OIL_GOAL,
         .target = Callouts::TARGET_HUD_GOAL,
         .event = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .tap = true,
         .inputDelay = 600,
         .side = AWAY_FROM_PET,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_BLOCKER_INTRO,
         .text = TextIds::MB_CALLOUT_CORE_BLOCKER_INTRO,
         .target = Callouts::TARGET_CORE_BLOCKER,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .inputDelay = 600,
         .above = true},
        {.id = Callouts::ID_CORE_CLAW_INTRO,
         .text = TextIds::MB_CALLOUT_CORE_CLAW_INTRO,
         .target = Callouts::TARGET_CORE_CLAW,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .inputDelay = 600},
        {.id = Callouts::ID_CORE_CLAW_INTRO_GOAL,
         .text = TextIds::MB_CALLOUT_CORE_CLAW_INTRO_GOAL,
         .target = Callouts::TARGET_HUD_GOAL,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .inputDelay = 600,
         .side = AWAY_FROM_PET,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_CORE_FREE_TRAPPED_BERRY,
         .text = TextIds::MB_CALLOUT_CORE_FREE_TRAPPED_BERRIES,
         .target = Callouts::TARGET_CORE_CURSOR,
         .cell = 56,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .removeOn = Callouts::EVENT_CORE_MATCH_COMPLETE,
         .touchTarget = true,
         .always = true},
        {.id = Callouts::ID_CORE_BLITZ_INTRO,
         .text = TextIds::MB_CALLOUT_CORE_BLITZ_INTRO,
         .target = Callouts::TARGET_HUD_TIMER,
         .event = Callouts::EVENT_CORE_BLITZ,
         .tap = true,
         .inputDelay = 600,
         .side = AWAY_FROM_PET,
         .padding = HUD_PADDING,
         .pauses = true},
        {.id = Callouts::ID_CORE_VUZOV_TARGET_BLOCK_POWER,
         .text = TextIds::MB_CALLOUT_CORE_VUZOV_TARGET_BLOCK_POWER,
         .target = Callouts::TARGET_CORE_SINGLE_BERRY,
         .cell = 40,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_CORE_FELINE_TARGET_BLOCK_POWER,
         .text = TextIds::MB_CALLOUT_CORE_FELINE_TARGET_BLOCK_POWER,
         .target = Callouts::TARGET_CORE_SINGLE_BERRY,
         .cell = 40,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_CORE_LEVEL_EGG_TYPE,
         .text = TextIds::MB_CALLOUT_CORE_LEVEL_EGG_TYPE,
         .target = Callouts::TARGET_CORE_EGG,
         .event = Callouts::EVENT_CORE_BOARD_READY,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_CORE_REMIND_OBJECTIVE_OIL,
         .text = TextIds::MB_CALLOUT_CORE_REMIND_OBJECTIVE_OIL,
         .target = Callouts::TARGET_CORE_OIL,
         .event = Callouts::EVENT_CORE_POST_MATCH_CRAP_PLAYER,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_CORE_REMIND_OBJECTIVE_RUVIV,
         .text = TextIds::MB_CALLOUT_CORE_REMIND_OBJECTIVE_CLAW,
         .target = Callouts::TARGET_CORE_CLAW,
         .event = Callouts::EVENT_CORE_POST_MATCH_CRAP_PLAYER,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_CORE_REMIND_OBJECTIVE_TRAPPED_BERRY,
         .text = TextIds::MB_CALLOUT_CORE_REMIND_OBJECTIVE_TRAPPED_BERRY,
         .target = Callouts::TARGET_CORE_SINGLE_BERRY,
         .cell = 40,
         .event = Callouts::EVENT_CORE_POST_MATCH_CRAP_PLAYER,
         .tap = true,
         .always = true},
        {.id = Callouts::ID_POSTGAME_FIRST_REWARD,
         .text = TextIds::MB_CALLOUT_POSTGAME_FIRST_REWARD,
         .target = Callouts::TARGET_POSTGAME_STARS,
         .event = Callouts::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD,
         .tap = true,
         .inputDelay = 2000,
         .padding = 0}, // a title stands close above
        {.id = Callouts::ID_POSTGAME_STARS,
         .text = TextIds::MB_CALLOUT_POSTGAME_STARS_INTRO,
         .target = Callouts::TARGET_POSTGAME_STARS,
         .event = Callouts::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD,
         .tap = true,
         .inputDelay = 2000,
         .padding = 0,
         .action = Actions::ADD_FOOD_BAR_POSTGAME},
        {.id = Callouts::ID_MAP_LEVEL_1,
         .text = TextIds::MB_CALLOUT_MAP_LEVEL_1,
         .target = Callouts::TARGET_MAP_LEVEL_5,
         .event = Callouts::MAP_TRANSITION_COMPLETE_TUTORIAL_LEVEL_5,
         .touchTarget = true,
         .above = true},
        {.id = Callouts::ID_SHOP_LIVES_REFILL_USING_GOLD,
         .text = TextIds::MB_CALLOUT_SHOP_LIVES_REFILL_WITH_GOLD,
         .target = Callouts::TARGET_SHOP_LIVES_REFILL,
         .event = Callouts::EVENT_IN_SHOP_WITH_NO_LIVES_AND_ENOUGH_GOLD_FOR_REFILL,
         .removeOn = Callouts::EVENT_SHOP_LIVES_ITEM_PRESSED,
         .touchTarget = true,
         .inputDelay = 500},
        {.id = Callouts::ID_LIVES_INTRO,
         .text = TextIds::MB_CALLOUT_PREGAME_LIVES,
         .target = Callouts::TARGET_LIVES,
         .event = Callouts::EVENT_SCREEN_TRANSITION_COMPLETE_AND_LIVES_TUTORIAL_LEVEL,
         .tap = true,
         .inputDelay = 2000,
         .padding = HUD_PADDING},
        {.id = Callouts::ID_GATE_NEW_PET,
         .text = TextIds::MB_CALLOUT_GATE_NEW_PET,
         .target = Callouts::TARGET_GATE_CONTINUE_BTN,
         .event = Callouts::EVENT_GATE_PET_AWARDED,
         .tap = true,
         .inputDelay = 1500,
         .startDelay = 0.75},
        {.id = Callouts::ID_PETS_INTRO,
         .type = Callouts::TYPE_HORIZ_STRIP,
         .text = TextIds::MB_CALLOUT_PETS_INTRO,
         .target = Callouts::TARGET_FEED_CONTINUE_BTN,
         .event = Callouts::EVENT_SCREEN_TRANSITION_COMPLETE,
         .removeOn = Callouts::EVENT_PETS_USE_BTN_TRIGGERED,
         .touchTarget = true,
         .onLevel = 1,
         .startDelay = 0.75,
         .above = true,
         .always = true,
         .padding = 15,
         .untouchableAfter = true},
        {.id = Callouts::ID_PETS_USE_FOOD,
         .text = TextIds::MB_CALLOUT_PETS_FOOD_INTRO,
         .target = Callouts::TARGET_PETS_FOOD_BUTTON,
         .event = Callouts::EVENT_SCREEN_TRANSITION_COMPLETE,
         .removeOn = Callouts::EVENT_PETS_FOOD_BUTTON_CLICKED,
         .touchTarget = true,
         .fromLevel = 2,
         .onLevel = 2,
         .startDelay = 0.75,
         .padding = 15,
         .untouchableAfter = true},
        {.id = Callouts::ID_PETS_USE_BTN_INTRO, // for a document that gives it another event: this one never comes
         .text = TextIds::MB_CALLOUT_PETS_USE_BTN_INTRO,
         .target = Callouts::TARGET_PETS_SELECT_CURRENT_PET,
         .event = Callouts::EVENT_PETS_EVOLVE_COMPLETE,
         .removeOn = Callouts::EVENT_PETS_USE_BTN_TRIGGERED,
         .touchTarget = true,
         .onLevel = 2,
         .above = true},
        {.id = Callouts::ID_PETS_USE_FOOD_LEVEL_UP,
         .text = TextIds::MB_CALLOUT_PETS_FOOD_LEVEL_UP,
         .target = Callouts::TARGET_PETS_LEVEL_DESC,
         .event = Callouts::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD_LEVELUP_PET,
         .removeOn = Callouts::EVENT_PETS_LEVEL_UP_COMPLETE,
         .tap = true,
         .touchTarget = true,
         .onLevel = 3,
         .padding = 9},
        {.id = Callouts::ID_PETS_USE_FOOD_LEVEL_UP_COMPLETE,
         .text = TextIds::MB_CALLOUT_PETS_FOOD_LEVEL_UP_COMPLETE,
         .target = Callouts::TARGET_PETS_POWER_DESC,
         .event = Callouts::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD_LEVELUP_PET,
         .tap = true,
         .inputDelay = 600,
         .onLevel = 3,
         .padding = 9},
        {.id = Callouts::ID_PETS_USE_FOOD_LEVEL_UP_COMPLETE2,
         .text = TextIds::MB_CALLOUT_PETS_FOOD_LEVEL_UP_COMPLETE2,
         .event = Callouts::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD_LEVELUP_PET,
         .tap = true,
         .inputDelay = 600,
         .onLevel = 3,
         .padding = 9},
        {.id = Callouts::ID_PETS_CHANGE_PET_ON_FAIL,
         .text = TextIds::MB_CALLOUT_PETS_CHANGE_PET_ON_FAIL,
         .target = Callouts::TARGET_PETS_PET_ANIM,
         .event = Callouts::EVENT_SCREEN_TRANSITION_COMPLETE_AND_FAILED_X_TIME_ON_CURRENT_LEVEL,
         .tap = true,
         .inputDelay = 600,
         .fromLevel = Callouts::CHANGE_PET_ON_FAIL_LEVEL},
        {.id = Callouts::ID_PETS_FEED_PET_ON_FAIL,
         .text = TextIds::MB_CALLOUT_PETS_FEED_ON_FAIL,
         .target = Callouts::TARGET_PETS_FOOD_BUTTON,
         .event = Callouts::EVENT_SCREEN_TRANSITION_COMPLETE_AND_ENOUGH_FOOD_TO_FEED_PET,
         .removeOn = Callouts::EVENT_PETS_FOOD_BUTTON_CLICKED,
         .touchTarget = true,
         .inputDelay = 600,
         .fromLevel = 6},
    };
    // The rows live only as long as this function; what lasts are the definitions made from them,
    // in the same order.
    std::vector<Ref<CalloutDefinition>> callouts;
    for (const Row& row : ROWS)
        callouts.push_back(makeDefinition(row));
    return callouts;
}

} // namespace

// Builds on demand, so the rows read CHANGE_PET_ON_FAIL_LEVEL at the first call and not when the
// program starts. The list is const, but the definitions in it are not. Two threads must not make
// the first call at the same time.
const std::vector<Ref<CalloutDefinition>>& CalloutConfig::all()
{
    // The table is never empty, so this happens once as long as nobody clears sCallouts. Clearing
    // it would bring new definitions, while those handed out before live on apart from the list.
    if (sCallouts.empty())
        sCallouts = makeTable();
    return sCallouts;
}

// Null for an unknown id, so callers have to check before they use it. A known id gives the shared
// definition itself and not a copy.
Ref<CalloutDefinition> CalloutConfig::getDef(std::string_view id)
{
    // Goes through the list from the start, which is enough for a table of this size. all returns
    // a reference to the same vector each time, so the iterator may be compared with the end from
    // the second call.
    const auto found = std::ranges::find(all(), id, &CalloutDefinition::mId);
    return found == all().end() ? nullptr : *found;
}
