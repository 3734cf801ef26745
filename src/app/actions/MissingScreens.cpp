// What happens in place of screens that don't exist yet: the game goes on as if the player had closed them. The table
// of screens comes first, so a row here counts until the screen has its own there; then it goes.
#include "app/actions/ActionHandlerMossbud.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"

namespace {

void fire(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

void feedEgg()
{
    PetController& pets = PetController::getInstance();
    if (const Ref<PetLevel> egg = pets.getPetLevel(PetConfig::ID_PET_FAMILY_1); egg->mId == PetConfig::ID_PET_0_LEVEL_1) {
        FoodController& food = FoodController::getInstance();
        food.setFoodUnits(-std::min(food.getFoodUnits(), egg->mFoodNeededToLevelUp), true, false);
        pets.incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, egg->mFoodNeededToLevelUp);
    }
    fire(Actions::RETURN_TO_GAME_AFTER_PET_CHOICE);
}

} // namespace

const ActionTable ActionHandlerMossbud::MISSING = {
    {ScreenData::ID_FEED_SCREEN, feedEgg},
    {ScreenData::ID_PETS, [] { fire(Actions::RETURN_TO_GAME_AFTER_PET_CHOICE); }},
};
