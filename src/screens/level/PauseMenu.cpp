/*
 * Offers what a player can do with a paused level: go on, share a picture, switch the sound, start
 * again or leave. It works on the record that the game screen sent along, which names the level
 * and the goals being played. The buttons either send an action directly or call a method here,
 * and those that would give up the game normally open a question first.
 */
#include "screens/level/PauseMenu.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "scene/Stage.h"
#include "screens/level/ShareScreenshot.h"

namespace {

void ask(std::string_view question, std::string_view yes, const Ref<EndGameData>& game)
{
    // Does nothing to the game itself. The action for yes goes into the definition of the
    // question, together with the record.
    MBScreen::send(Actions::GOTO_SCREEN_DEFINITION,
                   AppStateManager::getConfirmDefinition(question, {std::string(yes)}, game));
}

} // namespace

void PauseMenu::setDefinition(const Ref<KSScreenDef>& definition)
{
    MBScreen::setDefinition(definition);
    mEndGameData = definition->mData.object<EndGameData>();
    // A missing record and an unknown level both end in the exception below, so the other methods
    // use mLevel and mEndGameData without a test.
    mLevel = mEndGameData ? ObjectivesConfig::getInstance().getObjectives(mEndGameData->mLevelId) : nullptr;
    if (!mLevel)
        throw std::runtime_error("there is no level to pause");
}

std::string PauseMenu::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::MB_PREGAME_TITLE) + mLevel->getNameText();
}

std::string PauseMenu::getBodyText() const
{
    // The title names the level that was opened, but this shows the goals being played, which may
    // have followed on the same board.
    return (mEndGameData->mObjective ? mEndGameData->mObjective : mLevel)->getDescrptionText();
}

std::vector<MenuButton> PauseMenu::getButtons() const
{
    // Read each time the buttons are built; toggleSound() counts on that.
    const int sound =
        AudioManager::getInstance().isMuted() ? TextIds::MB_OPTIONS_SOUND_OFF : TextIds::MB_OPTIONS_SOUND_ON;
    return {
        {BTN_ID_PAUSE_RESUME, TextIds::ALL_RESUME, Actions::GOTO_PREVIOUS_POP_CURRENT},
        {BTN_ID_PAUSE_SHARE_SCREENSHOT, TextIds::ALL_SHARE_SCREENSHOT, &PauseMenu::shareScreenshot,
         canShareScreenshot()},
        {BTN_ID_PAUSE_SOUND_TOGGLE, sound, &PauseMenu::toggleSound},
        {BTN_ID_PAUSE_RESTART, TextIds::ALL_RETRY, &PauseMenu::restart},
        {BTN_ID_PAUSE_QUICK_RESTART, TextIds::ALL_QUICK_RESTART, Actions::RESTART_GAME_SKIP_PETS_MENU, Config::CHEAT},
        {BTN_ID_PAUSE_QUIT, TextIds::MB_MAP, &PauseMenu::quit},
    };
}

void PauseMenu::toggleSound()
{
    // Switches first, because the refresh asks whether the sound is muted to choose the text.
    send(Actions::TOGGLE_MUSIC);
    mView->refreshButtons();
}

// Whoever has done it often isn't asked any more.
void PauseMenu::restart()
{
    // If the limit were 3, a player with 2 retries would still be asked and one with 3 not.
    if (profile().getNumRetries() >= Config::NUM_RETRIES_WARNING_LIMIT)
        send(Actions::RESTART_GAME, Actions::SWRVE_MISSION_RETRY_EVENT);
    else
        ask(ScreenData::ID_PAUSE_CONFIRM_RESTART, Actions::RESTART_GAME, mEndGameData);
}

// Unlike a restart, leaving asks each time, however often it has been done.
void PauseMenu::quit() { ask(ScreenData::ID_PAUSE_CONFIRM_QUIT, Actions::QUIT_GAME, mEndGameData); }

// The picture shows the board, so the menu goes first.
void PauseMenu::shareScreenshot()
{
    const Value picture = screenshotToShare(TextIds::MB_SHARE_SCREENSHOT_PAUSE, ScreenData::ID_PAUSE);
    // The listener must be there before the menu is popped, or its removal could be missed. It
    // holds its own copy of the picture and nothing of this menu, which is going away.
    mViewContainer->addEventListener(Stage::REMOVED_FROM_STAGE,
                                     Listener([picture](Event&) { send(Actions::SHARE_SCREENSHOT, picture); }));
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}

void PauseMenuView::addGroup()
{
    // Set before the base builds the group, so that it can use this width.
    mBoxWidth = 560;
    MBScreenView::addGroup();
}

Ref<DisplayObject> PauseMenuView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // The buttons that give up the running game look different from those that keep it.
    const bool leadsAway = buttonId == PauseMenu::BTN_ID_PAUSE_RESTART || buttonId == PauseMenu::BTN_ID_PAUSE_QUIT
        || buttonId == PauseMenu::BTN_ID_PAUSE_QUICK_RESTART;
    return leadsAway ? makeNegativeButton(buttonId, text) : MBScreenView::makeButton(buttonId, text);
}
