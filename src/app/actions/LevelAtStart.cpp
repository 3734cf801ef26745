/*
 * Waits for the action that says errors can be shown, then lets a timer start one given level and
 * open its game screen.
 */
#include "app/actions/LevelAtStart.h"

#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/progression/LevelController.h"
#include "screens/dialogs/MBScreen.h"

bool LevelAtStart::handleAction(std::string_view action, const Value&)
{
    if (mLevel > 0 && action == Actions::APP_CAN_HANDLE_ERRORS) // from here on everything can be shown
        AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &LevelAtStart::open), 0);
    return false;
}

void LevelAtStart::open()
{
    // Clears mLevel while reading it, so a later APP_CAN_HANDLE_ERRORS fails the test in
    // handleAction.
    const std::string id = ObjectivesConfig::levelId(std::exchange(mLevel, 0));
    LevelController& levels = LevelController::getInstance();
    // An unknown id or a missing seed leaves the objectives as they are.
    if (const auto level = ObjectivesConfig::getInstance().getObjectives(id); level && mSeed)
        level->mSeed = *mSeed;
    levels.startLevel(id);
    MBScreen::open(ScreenData::ID_CORE_GAME, {{"mObjectivesId", id}, {"mSkipPetsMenu", true}});
}
