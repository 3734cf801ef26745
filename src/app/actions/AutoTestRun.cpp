/*
 * Plays a level repeatedly for an AutoTestDef and stores each result in its mLevels. start changes
 * the settings and the pet, then play sends the action that opens the game; the hook set in init
 * hands the result to handleGameComplete, which restarts the level, starts the following test or
 * calls end. The running test is shared through current(), while mBefore holds what end has to put
 * back.
 */
#include "app/actions/AutoTestRun.h"

#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/level/PostgameMenu.h"

namespace {

Ref<AutoTestDef>& current() { return AutoTestConfig::getInstance().mCurrentAutoTestDef; }

} // namespace

void AutoTestRun::init()
{
    mActions = {
        {Actions::START_AUTO_TEST, {this, &AutoTestRun::start}},
        {Actions::RESTART_GAME_AUTO_TEST, [this] { play(Actions::GOTO_SCREEN_DEFINITION); }},
    };
    PostgameMenu::sOnAutoTestEnd = [this](const Ref<EndGameData>& play) { return handleGameComplete(*play); };
}

void AutoTestRun::onDispose()
{
    // The hook holds this object's pointer, so it has to go before the object does.
    PostgameMenu::sOnAutoTestEnd = nullptr;
    end();
}

bool AutoTestRun::handleAction(std::string_view action, const Value& data)
{
    const auto screen = data.object<KSScreenDef>();
    if (action == ScreenData::ID_MAP || action == Actions::QUIT_GAME
        || (screen && screen->mId == ScreenData::ID_MAP)) // the maker has seen enough
        end();
    return mActions.handleAction(action, data);
}

void AutoTestRun::start(const Value& testId)
{
    const Ref<AutoTestDef> test = AutoTestConfig::getInstance().getAutoTestDef(testId.text());
    if (!test)
        return trace("there is no test", testId.text());
    PetController& pets = PetController::getInstance();
    // Saved only once per run: a following test starts while the changed settings are still in
    // force, and saving again would take those for the player's own.
    if (!mBefore)
        mBefore = {GameSettings::ENABLE_SUSPEND_RESUME, ConfigFramework::SKIP_TUTORIALS, pets.getSelectedPetFamilyId()};
    GameSettings::ENABLE_SUSPEND_RESUME = false; // it goes on behind other windows
    ConfigFramework::SKIP_TUTORIALS = true;
    current() = test;
    // handleGameComplete compares the size of this list with mNumIterations, so results of an
    // earlier run would cut this one short.
    test->mLevels.clear();
    if (test->mPetFamilyId != "ID_NONE") {
        pets.setSelectedPetFamilyId(test->mPetFamilyId, false);
        pets.overridePetAndPetLevel(test->mPetFamilyId, test->mPetId, test->mPetLevelId);
    }
    play(Actions::START_LEVEL);
}

void AutoTestRun::play(std::string_view action)
{
    const Ref<AutoTestDef> test = current();
    if (!test)
        return;
    // Set before the action goes out, because startLevel asks canPlay and would open the shop
    // instead of the game.
    profile().setLivesRemaining(5);
    profile().unlockLevel(test->mLevelId, false);
    sendAction(action,
               ScreenData::getChangedDef(ScreenData::ID_CORE_GAME,
                                         {{"mObjectivesId", test->mLevelId},
                                          {"mSkipPetsMenu", true},
                                          {"mAutoTest", true},
                                          {"mClearAssetManager", false}}));
}

bool AutoTestRun::handleGameComplete(const EndGameData& play)
{
    const Ref<AutoTestDef> test = current();
    if (!test)
        return false;
    const int stars = play.success() ? LevelController::getNumLevelStars(play.mLevelId, play.mScore) : 0;
    test->mLevels.push_back({play.success(), play.mScore, play.mTargetRemaining, stars, play.mResourceRemaining});
    ActionsManager& actions = ActionsManager::getInstance();
    // The play just finished is already in the list: with mNumIterations 3, the first two plays
    // lead to a restart and the third goes on to onComplete.
    if (static_cast<int>(test->mLevels.size()) < test->mNumIterations) {
        SessionData::getInstance().incLevelsRetried(1);
        actions.handleAction(Actions::RESTART_GAME_AUTO_TEST);
        return true;
    }
    test->onComplete();
    // An id without a definition ends the chain, and the false below says that no other play has
    // begun.
    if (AutoTestConfig::getInstance().getAutoTestDef(test->mNextAutoTestId)) {
        actions.handleAction(Actions::START_AUTO_TEST, test->mNextAutoTestId);
        return true;
    }
    end();
    return false;
}

void AutoTestRun::end()
{
    if (!mBefore)
        return;
    // Empties mBefore first, so a second call of end returns at once and the next start saves
    // afresh.
    const Before before = *std::exchange(mBefore, std::nullopt);
    GameSettings::ENABLE_SUSPEND_RESUME = before.suspends;
    ConfigFramework::SKIP_TUTORIALS = before.skipsTutorials;
    PetController::getInstance().overridePetAndPetLevel({}, {}, {});
    PetController::getInstance().setSelectedPetFamilyId(before.petFamilyId, false);
    CurrencyController::showAll(); // nobody has shown what the test has earned
    current() = nullptr;
}
