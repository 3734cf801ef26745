/*
 * Answers the base class's questions about buttons from the list that getButtons() returns. The
 * list is asked for anew each time, so a subclass describes its buttons by the present state and
 * has nothing to keep up to date. The rest is shared service for menus: sending actions, opening
 * screens, logging in, and raising callout events once a view has come in.
 */
#include "screens/dialogs/MBScreen.h"

#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "screens/callouts/CalloutConfig.h"

namespace {

// Returns a copy, because the list is a temporary that is gone after the loop. If an id occurs
// twice, the first one counts; isThere is not looked at.
std::optional<MenuButton> find(const MBScreen& screen, std::string_view id)
{
    for (const MenuButton& each : screen.getButtons())
        if (each.id == id)
            return each;
    return {};
}

} // namespace

// Captures the view and not the characters, so the action's name must outlive the press, as a
// constant does.
Press::Press(std::string_view action) : run([action](MBScreen&) { MBScreen::send(action); }) {}

void MBScreen::send(std::string_view action, const Value& data) { sendAction(action, data); }

// An id without a definition is itself sent as an action, and the changes are then dropped.
void MBScreen::open(std::string_view screenId, const Value::Record& changes)
{
    if (ScreenData::exists(screenId))
        send(Actions::GOTO_SCREEN_DEFINITION, ScreenData::getChangedDef(screenId, changes));
    else // somebody may stand in for it
        send(screenId);
}

void MBScreen::logInToFacebook()
{
    // Uses nothing of the screen, as send() is static. After a failure it sends nothing; the
    // message is left to the login through showErrorPopup.
    const auto onComplete = [](const Value& success) {
        if (success.truth())
            send(Actions::LOGIN_REFRESH_MENUS);
    };
    send(Actions::ADD_LOADING_ANIM);
    send(Actions::LOGIN_TO_FB,
         Value::Record{{"callback", Value::Function(this, onComplete)}, {"showErrorPopup", true}});
}

std::vector<std::string> MBScreen::getButtonIds() const
{
    std::vector<std::string> ids;
    for (const MenuButton& each : getButtons())
        if (each.isThere)
            ids.emplace_back(each.id);
    return ids;
}

std::string MBScreen::getButtonText(const std::string& buttonId) const
{
    const auto button = find(*this, buttonId);
    return button ? AssetManager::getTextFromId(button->text) : KSScreen::getButtonText(buttonId);
}

bool MBScreen::isButtonActive(const std::string& buttonId) const
{
    const auto button = find(*this, buttonId);
    // An id that is not in the list counts as active, though handleViewInput() does nothing for
    // it.
    return !button || button->isActive;
}

void MBScreen::handleViewInput(const std::string& buttonId)
{
    // The local copy keeps the operation alive while it runs, even if it changes what getButtons()
    // returns next.
    if (const auto button = find(*this, buttonId))
        button->press.run(*this);
}

bool MBScreen::isFoodActive() const { return FoodController::getInstance().showBar(); }

void MBScreen::handleKeyUp(const KeyboardEvent& event)
{
    KSScreen::handleKeyUp(event);
    if (GameSettings::CHEAT && (event.keyCode == 'A' || event.keyCode == 'R'))
        LivesController::getInstance().incLivesRemaining(event.keyCode == 'A' ? 1 : -1);
}

void MBScreen::onTransitionOnComplete()
{
    const std::string level = profile().getHighestLevelId();
    const int attempts = profile().getNumAttempts(level);
    const bool isCompleted = profile().getNumTimeCompleted(level) > 0;
    if (ConfigFramework::TRACE_CALLOUTS)
        trace("CALLOUTS::", profile().getHighestLevelIndex(), attempts, isCompleted);
    // Help is only for a highest level that has not been completed yet.
    if (isCompleted)
        return;
    // The two tests are independent: with enough attempts and enough food both events go out, this
    // one first.
    if (attempts >= CalloutConfig::CHANGE_PET_ON_FAIL_NUM_FAILS)
        mCalloutManager->calloutEvent(
            CalloutConfig::EVENT_SCREEN_TRANSITION_COMPLETE_AND_FAILED_X_TIME_ON_CURRENT_LEVEL);
    if (attempts >= CalloutConfig::PETS_LEVELUP_PROMPT_FAILS
        && PetController::getInstance().haveEnoughFoodToLevelSelectedPet())
        mCalloutManager->calloutEvent(CalloutConfig::EVENT_SCREEN_TRANSITION_COMPLETE_AND_ENOUGH_FOOD_TO_FEED_PET);
}
