/*
 * Moves a maker forward through levels and gates by changing the profile as play would, then
 * mostly opens the map to show it. A constant table leads from action to function, so nothing has
 * to be set up first. The handler keeps no state of its own: what changes is the profile, the
 * levels, the pets and the currencies.
 */
#include "app/actions/ActionHandlerCheats.h"

#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/CalloutDefinition.h"
#include "framework/stack/ScreenData.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/friends/SendLivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/level/CoreGameScreen.h"

namespace {

void cheatUnlockEverything()
{
    constexpr int GIFT = 1000; // of food and of gold
    // Pushing to the server is off while the many changes are made and comes on again in the last
    // line. A return added in between would leave it off.
    profile().setCanPushDataToServer(false);
    for (const std::string& id : ObjectivesConfig::SEQUENCE_LEVELS) {
        // Unlocking comes first, since at() needs an entry for the level. The count goes up by one
        // with each run of the cheat, also for levels already completed.
        profile().unlockLevel(id);
        profile().change([&](GameSave& save) { ++save.mLevelsSaveData.at(id).mNumTimesCompleted; });
    }
    for (const std::string& gate : ObjectivesConfig::SEQ_GATES) {
        levels().unlockNextGate(gate);
        profile().change([](GameSave& save) { save.mGateRewardOwed.clear(); }); // the gift stands for it
    }
    for (const std::string_view family : PetConfig::SEQ_PET_FAMILIES)
        PetController::getInstance().unlockPetFamily(family);
    if (GameSettings::SAVE_CALLOUTS_AS_SHOWN)
        for (const Ref<CalloutDefinition>& callout : CalloutConfig::all())
            profile().setCalloutShown(callout->mId);
    sendAction(ScreenData::ID_MAP);
    for (const Currency* currency : Currency::all())
        CurrencyController::pay(currency->name, GIFT);
    PetController::getInstance().ensureEggHatches();
    profile().setCanPushDataToServer(true);
}

void cheatUnlockNextLevelOrGate(const Value& stars)
{
    // If the current gate stands at the highest level, that gate is opened and no level is
    // unlocked; the next call then goes on to the level behind it.
    const std::string highest = profile().getHighestLevelId();
    const Ref<ObjectivesDef> gate = ObjectivesConfig::getInstance().getObjectives(levels().getCurrentGateId());
    if (gate && gate->mGateLevel == highest) {
        levels().openGate(gate->mId);
        return sendAction(ScreenData::ID_MAP);
    }
    const std::string next = levels().getNextLevelId(highest);
    // The same id back means that no level follows, so nothing changes.
    if (next == highest)
        return;
    const Ref<ObjectivesDef> level = ObjectivesConfig::getInstance().getObjectives(highest);
    // The score goes to the level being left, not to the new one. With three tiers, 2 stars set
    // the score of tiers[1], while 0, -1 or 4 set none; the next level is unlocked all the same.
    // Testing star > 0 first keeps star - 1 from wrapping round.
    if (const auto star = static_cast<std::size_t>(std::max(stars.integer(), 0));
        star > 0 && level && star <= level->getScoreTiers().size())
        levels().setScore(highest, static_cast<int>(level->getScoreTiers()[star - 1]));
    profile().unlockLevel(next);
    sendAction(ScreenData::ID_MAP);
}

void cheatSkipToNextLevelInGame(const Value& screen)
{
    // Data that holds no game screen gives none, and the cheat does nothing; so does a last level,
    // whose next id is empty or its own.
    const auto game = screen.object<CoreGameScreen>();
    const std::string next = game ? levels().getNextLevelId(game->levelId()) : "";
    if (!game || next.empty() || next == game->levelId())
        return;
    // Set on the screen being left, before the next one opens over it.
    game->mDefinition->mDisableTransition = true;
    if (levels().isLevelLocked(next))
        profile().unlockLevel(next);
    MBScreen::open(ScreenData::ID_CORE_GAME, {{"mObjectivesId", next}, {"mSkipPetsMenu", true}});
}

const ActionTable CHEATS = {
    {Actions::CHEAT_UNLOCK_EVERYTHING, cheatUnlockEverything},
    {Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, cheatUnlockNextLevelOrGate},
    {Actions::CHEAT_SKIP_TO_NEXT_LEVEL_IN_GAME, cheatSkipToNextLevelInGame},
    {Actions::CHEAT_SHOW_SEND_LIVES_SCREEN, [] { SendLivesController::getInstance().showPopup(); }},
};

} // namespace

bool ActionHandlerCheats::handleAction(std::string_view action, const Value& data)
{
    CHEATS.handleAction(action, data);
    return false;
}
