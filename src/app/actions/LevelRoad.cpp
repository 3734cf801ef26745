/*
 * Turns the map, the screen after a game and a restart into the start of the next level, and the
 * pause screen into a question. The next level follows from the locks, wins and stars that
 * LevelController keeps; openGate runs before chooseLevel, so the choice sees a gate that has just
 * been opened. Both ways to a level end in startLevel, which feeds the egg if need be and sends
 * the filled game screen off as an action. The class keeps no state of its own.
 */
#include "app/actions/LevelRoad.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/level/CoreGameScreenDefinition.h"

namespace {

LevelController& levels() { return LevelController::getInstance(); }

void send(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

bool loadLevels()
{
    // Each call tries the file again until the levels are there. If they still aren't, both starts
    // give up without a word.
    if (!levels().isDefaultLoaded())
        levels().initLevelsFromJsonFile();
    return levels().isDefaultLoaded();
}

} // namespace

bool LevelRoad::handleAction(std::string_view action, const Value& data)
{
    constexpr std::string_view ROAD[] = {ScreenData::ID_MAP, ScreenData::ID_POSTGAME, Actions::RESTART_GAME};
    if (action == ScreenData::ID_PAUSE)
        askForRestart();
    else if (action == Actions::GOTO_LEVEL)
        startLevel(data.text());
    else if (std::ranges::find(ROAD, action) != std::end(ROAD))
        startNextLevel();
    else
        return false;
    return true;
}

std::string LevelRoad::chooseLevel()
{
    // With levels 1 to 3 won, 2 short of stars and 4 locked, the answer is 2. If 4 were open and
    // not yet won, it would be 4.
    std::string leastStars;
    for (const std::string& level : ObjectivesConfig::SEQUENCE_LEVELS) {
        if (levels().isLevelLocked(level))
            break;
        if (!levels().isLevelCompleted(level))
            return level;
        if (leastStars.empty() && levels().getNumLevelStarsHighscore(level) < ObjectivesConfig::NUM_SCORE_TIERS)
            leastStars = level;
    }
    // Nothing is left to improve, or the first level is locked: then it is the first one again.
    return leastStars.empty() ? ObjectivesConfig::SEQUENCE_LEVELS.front() : leastStars;
}

void LevelRoad::startNextLevel()
{
    if (!loadLevels())
        return;
    openGate();
    startLevel(chooseLevel());
}

void LevelRoad::startLevel(const std::string& level)
{
    if (!loadLevels())
        return;
    constexpr std::string_view FIRST_LEVEL_WITH_PET = "ID_LEVEL_3";
    if (ObjectivesConfig::getLevelIndex(level) >= ObjectivesConfig::getLevelIndex(FIRST_LEVEL_WITH_PET))
        feedEgg();

    const auto game = std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
    game->mObjectivesId = level;
    game->mSkipPetsMenu = true;
    levels().startLevel(level);
    send(Actions::GOTO_SCREEN_DEFINITION, game);
}

void LevelRoad::openGate()
{
    if (const std::string gate = levels().checkNextGateUnlocked(); !gate.empty()) {
        levels().unlockNextGate(gate);
        levels().payGateReward();
    }
}

void LevelRoad::feedEgg()
{
    PetController& pets = PetController::getInstance();
    const Ref<PetLevel> egg = pets.getPetLevel(PetConfig::ID_PET_FAMILY_1);
    // A pet past its first level has hatched, so later starts take no food.
    if (egg->mId != PetConfig::ID_PET_0_LEVEL_1)
        return;
    FoodController& food = FoodController::getInstance();
    // Takes no more than there is: with 30 units and a need of 50, 30 go. The pet is still fed the
    // full 50 below, so a lack of food can't hold up the road.
    food.setFoodUnits(-std::min(food.getFoodUnits(), egg->mFoodNeededToLevelUp), true, false);
    pets.incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, egg->mFoodNeededToLevelUp);
}

void LevelRoad::askForRestart()
{
    const std::vector<std::string> restart = {std::string(Actions::RESTART_GAME)};
    if (const auto question = AppStateManager::getConfirmDefinition(ScreenData::ID_PAUSE_CONFIRM_RESTART, restart))
        send(Actions::GOTO_SCREEN_DEFINITION, question);
}
