#include "screens/dialogs/MBScreen.h"

#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "screens/callouts/CalloutConfig.h"

bool MBScreen::isFoodActive() const { return FoodController::getInstance().showFoodBar(); }

bool MBScreen::isGoldActive() const { return GoldController::getInstance().showGoldBar(); }

bool MBScreen::isLivesActive() const { return LivesController::getInstance().livesActive(); }

void MBScreen::handleKeyUp(const KeyboardEvent& event)
{
    KSScreen::handleKeyUp(event);
    if (GameSettings::CHEAT && (event.keyCode == 'A' || event.keyCode == 'R'))
        LivesController::getInstance().incLivesRemaining(event.keyCode == 'A' ? 1 : -1);
}

void MBScreen::onTransitionOnComplete()
{
    const ProfileMossbud& profile = ProfileMossbud::getInstance();
    const std::string level = profile.getHighestLevelId();
    const int attempts = profile.getNumAttempts(level);
    const bool isCompleted = profile.getNumTimeCompleted(level) > 0;
    if (ConfigFramework::TRACE_CALLOUTS)
        trace("CALLOUTS::", profile.getHighestLevelIndex(), attempts, isCompleted);
    if (isCompleted)
        return;
    if (attempts >= CalloutConfig::CHANGE_PET_ON_FAIL_NUM_FAILS)
        mCalloutManager->calloutEvent("EVENT_SCREEN_TRANSITION_COMPLETE_AND_FAILED_X_TIME_ON_CURRENT_LEVEL");
    if (attempts >= CalloutConfig::PETS_LEVELUP_PROMPT_FAILS
        && PetController::getInstance().haveEnoughFoodToLevelSelectedPet())
        mCalloutManager->calloutEvent("EVENT_SCREEN_TRANSITION_COMPLETE_AND_ENOUGH_FOOD_TO_FEED_PET");
}
