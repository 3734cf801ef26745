/*
 * Gives the shared menu what is special before a level: the title, the buttons, the stars and the
 * level itself. The definition that opens the menu carries the game's definition as its data. The
 * level's id is read from there, and play sends the same data on to start the game.
 */
#include "screens/level/PregameMenu.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/progression/LevelController.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/level/CoreGameScreenDefinition.h"
#include "screens/level/PostgameMenuView.h"
#include "screens/level/PregameMenuDefinition.h"

FIELDS(PregameMenuDefinition, KSScreenDef, FIELD(mFromMap))

void PregameMenu::setDefinition(const Ref<KSScreenDef>& definition)
{
    IPrePostGameScreen::setDefinition(definition);
    const auto game = definition->mData.object<CoreGameScreenDefinition>();
    setLevel(game ? game->mObjectivesId : "");
}

std::string PregameMenu::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::MB_PREGAME_TITLE) + mObjectivesDef->getNameText();
}

std::vector<MenuButton> PregameMenu::getButtons() const
{
    // The cast is unchecked, so the menu must be opened with a PregameMenuDefinition. The first
    // two buttons get opposite conditions: from the map there is a way back, over a level there is
    // the way to the map.
    const bool fromMap = static_cast<const PregameMenuDefinition&>(*mDefinition).mFromMap;
    return {
        {BTN_ID_PREGAME_BACK_FROM_MAP, TextIds::ALL_BACK, Actions::GOTO_PREVIOUS_POP_CURRENT, fromMap},
        {BTN_ID_PREGAME_MAP_INGAME, TextIds::MB_MAP, ScreenData::ID_MAP, !fromMap},
        {BTN_ID_PREGAME_PLAY, TextIds::ALL_PLAY, &PregameMenu::play},
    };
}

int PregameMenu::getNumStars() const { return LevelController::getInstance().getNumLevelStarsHighscore(levelId()); }

void PregameMenu::play() { send(Actions::START_LEVEL, mDefinition->mData); }

void PregameMenu::onTransitionOnComplete()
{
    if (LivesController::getInstance().isLivesTutorialLevel(levelId()))
        mCalloutManager->calloutEvent(CalloutConfig::EVENT_SCREEN_TRANSITION_COMPLETE_AND_LIVES_TUTORIAL_LEVEL);
    IPrePostGameScreen::onTransitionOnComplete();
}
