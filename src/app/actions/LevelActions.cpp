// Opening, starting, restarting and leaving a level; the pet for it; what it achieved.
#include "app/actions/ActionHandlerMossbud.h"
#include "base/Log.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/AchievementsManager.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"

namespace {

// Whatever lies over it; none outside a level.
Ref<CoreGameScreen> playedGame()
{
    // The screen is looked up by its view and then cast without a check, so a CoreGameView may
    // belong only to a CoreGameScreen. A null result stays null through the cast, and callers have
    // to test for it.
    return std::static_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getScreenType<CoreGameView>());
}

// Opening and starting

void gotoLevel(const Value& levelId)
{
    // The pregame screen gets the definition of the game itself as its data, already set to this
    // level. An unknown id leaves the player where he is.
    if (ObjectivesConfig::getInstance().getObjectives(levelId.text()))
        sendAction(ScreenData::ID_PREGAME,
                   ScreenData::getChangedDef(ScreenData::ID_CORE_GAME, {{"mObjectivesId", levelId.text()}}));
    else
        trace("LEVELS: there is no level", levelId.text());
}

void startLevel(const Value& definition)
{
    const auto wanted = definition.object<CoreGameScreenDefinition>();
    if (!wanted)
        return trace(Actions::START_LEVEL, "needs the definition of a game");
    // Comes before the counting below, so a start refused for want of lives is no attempt and
    // leaves the last level's id alone.
    if (!LivesController::getInstance().canPlay())
        return sendAction(Actions::GOTO_SHOP, ShopTypes::TYPE_LIVES);

    const Ref<CoreGameScreenDefinition> game = copyOf(*wanted); // an open game may still have the other one
    const std::string& levelId = game->mObjectivesId;
    SessionData::getInstance().mLastLevelId = levelId;
    SessionData::getInstance().incNumLevelAttempts(levelId);
    LevelController::getInstance().startLevel(levelId);
    // Read after the calls above, so the event includes whatever they have counted for this start.
    const int attempts = profile().getNumAttempts(levelId);
    sendAction(Actions::SWRVE_MISSION_START_EVENT, Value::Record{{"levelId", levelId}, {"numAttempts", attempts}});
    // Changed on the copy only; the definition that came with the action keeps its own value.
    game->mShowPregameScreen = false;
    AppStateManager::getInstance().gotoNewScreen(game);
}

// Once more, and leaving

void restart(std::string_view analyticsAction, bool skipPetsMenu)
{
    // Holding the screen here keeps it and its record alive while the actions below are handled
    // and a new game is opened. Outside a level nothing is counted or sent.
    const Ref<CoreGameScreen> played = playedGame();
    if (!played)
        return;
    SessionData::getInstance().incLevelsRetried(1);
    // An empty name means a restart without an analytics event. The check of the achievements
    // below takes place either way.
    if (!analyticsAction.empty())
        sendAction(analyticsAction, played->mEndGameData);
    sendAction(Actions::ACHIEVEMENTS_RETRY_LEVEL, played->mEndGameData);
    ActionHandlerMossbud::open(ScreenData::ID_CORE_GAME,
                               {{"mObjectivesId", played->levelId()},
                                {"mSkipPetsMenu", skipPetsMenu},
                                {"mShowPregameScreen", true},
                                {"mClearAssetManager", false}});
    profile().incNumRetries();
}

void restartGame(const Value& analyticsAction)
{
    // Only a string is taken as the name of an event. Any other data restarts just the same, but
    // without one.
    const auto name = analyticsAction.get<std::string>(); // a question's button sends the game's record
    restart(name ? *name : "", false);
}

void restartGameSkipPetsMenu() { restart(Actions::SWRVE_MISSION_RETRY_EVENT, true); }

// Leaving before the first match costs nothing: with mNumMatchesMade 0 levelFail isn't called,
// with 1 it is. Data without an EndGameData also opens the map and sends the event, but never
// reaches levelFail.
void quitGame(const Value& record)
{
    ActionHandlerMossbud::open(ScreenData::ID_MAP, {{"mRemoveAll", true}});
    sendAction(Actions::SWRVE_PAUSE_GAME_QUIT, record);
    if (const auto end = record.object<EndGameData>(); end && end->mNumMatchesMade > 0)
        LivesController::getInstance().levelFail();
}

// After a gate has opened.
void walkToNextLevel()
{
    // The map gets the highest level as the place to go on from, so the profile has to know the
    // new level before this action is sent.
    ActionHandlerMossbud::open(ScreenData::ID_MAP, {{"mAutoStartLevelOrGate", profile().getHighestLevelId()}});
}

void startNextMission(const Value& screen)
{
    // The game comes with the action and goes on in its own screen; no new one is opened, and
    // neither canPlay nor the count of attempts in startLevel is involved.
    if (const auto game = screen.object<CoreGameScreen>())
        game->startNextObjective();
}

// The pet

void choosePet()
{
    PetController& pets = PetController::getInstance();
    // The menu is skipped only if both families are locked; one that is open is enough to give the
    // player a choice. The feed screen then opens directly, with family 1 selected beforehand.
    if (pets.isPetFamilyLocked(PetConfig::ID_PET_FAMILY_2) && pets.isPetFamilyLocked(PetConfig::ID_PET_FAMILY_7)) {
        pets.setSelectedPetFamilyId(PetConfig::ID_PET_FAMILY_1); // the only one there is
        return ActionHandlerMossbud::open(ScreenData::ID_FEED_SCREEN,
                                          {{"mPetFamilyId", PetConfig::ID_PET_FAMILY_1}, {"mRemoveCurrent", false}});
    }
    constexpr std::string_view HIDE = "BTN_ID_PETS_HIDE"; // shows the board again, and doesn't leave the menu
    ActionHandlerMossbud::open(ScreenData::ID_PETS,
                               {{"mRemoveCurrent", false},
                                {"mCloseBtnId", HIDE},
                                {"mBackButtonId", HIDE},
                                {"mFromMap", false},
                                {"mFromInGame", true}});
}

void returnToGame()
{
    // The game was left in place under the pet screens by mRemoveCurrent false, so it can be found
    // again here. If there is none, nothing happens.
    if (const Ref<CoreGameScreen> game = playedGame())
        game->setPetAndReturnToGame();
}

// Achievements

void checkLevel(const Value& played)
{
    // Serves a completed level as well as a retried one; in the second case restart sends the
    // record of the game being given up.
    if (const auto end = played.object<EndGameData>())
        AchievementsManager::checkLevel(end->mLevelId);
}

void checkPetLevel(const Value& petLevelId) { AchievementsManager::checkPetLevel(petLevelId.text()); }

} // namespace

// ACHIEVEMENTS_RETRY_LEVEL is sent by restart above, so removing its entry would drop that check
// without an error in restart itself.
const ActionTable ActionHandlerMossbud::LEVEL = {
    // Opening and starting.
    {Actions::GOTO_LEVEL, gotoLevel},
    {Actions::START_LEVEL, startLevel},
    {Actions::START_NEXT_MISSION_NO_TRANSITION, startNextMission},

    // Once more, and leaving.
    {Actions::RESTART_GAME, restartGame},
    {Actions::RESTART_GAME_SKIP_PETS_MENU, restartGameSkipPetsMenu},
    {Actions::QUIT_GAME, quitGame},
    {Actions::GOTO_MAP_UNLOCK_GATE, walkToNextLevel},

    // The pet.
    {Actions::CHOOSE_PET_IN_GAME, choosePet},
    {Actions::RETURN_TO_GAME_AFTER_PET_CHOICE, returnToGame},

    // What it achieved.
    {Actions::ACHIEVEMENTS_LEVEL_COMPLETE, checkLevel},
    {Actions::ACHIEVEMENTS_RETRY_LEVEL, checkLevel},
    {Actions::ACHIEVEMENTS_PET_LEVEL_UP, checkPetLevel},
    {Actions::ACHIEVEMENTS_CHECK_ALL, AchievementsManager::checkAll},
};
