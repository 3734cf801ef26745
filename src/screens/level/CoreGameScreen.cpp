#include "screens/level/CoreGameScreen.h"

#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "game/hud/PetHudView.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/level/CoreGameView.h"

using Goal = ObjectivesConfig;

FIELDS(CoreGameScreenDefinition, KSScreenDef, FIELD_EACH(mObjectivesId, mShowPregameScreen, mSkipPetsMenu, mAutoTest))

namespace {

void send(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

} // namespace

void CoreGameScreen::init()
{
    KSScreen::init();
    mObjectivesManager = create<ObjectivesManager>(*this);
    mEndGameData = create<EndGameData>();
    KSConfigManager::holdSettings(this); // the level ends by the rules that it began with
}

void CoreGameScreen::postDispose() { KSConfigManager::releaseSettings(this); }

void CoreGameScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    KSScreen::setDefinition(definition);
    mObjectivesManager->setDefinition(this->definition().mObjectivesId); // seeds the board that comes
}

const CoreGameScreenDefinition& CoreGameScreen::definition() const
{
    return static_cast<const CoreGameScreenDefinition&>(*mDefinition);
}

CoreGameView& CoreGameScreen::view() const { return static_cast<CoreGameView&>(*mView); }
Board& CoreGameScreen::board() const { return *view().mBoard; }

void CoreGameScreen::onLoadingComplete()
{
    KSScreen::onLoadingComplete();
    if (definition().mShowPregameScreen)
        send(ScreenData::ID_PREGAME, mDefinition);
}

void CoreGameScreen::update()
{
    KSScreen::update();
    if (!isDisposed()) // a board that has been taken away has nothing left to clear
        mObjectivesManager->update();
}

// -- Pauses --

void CoreGameScreen::focusLost()
{
    KSScreen::focusLost();
    pauseAlone();
}

void CoreGameScreen::focusReceived()
{
    KSScreen::focusReceived();
    unpauseAlone();
    if (view().mHud) // it may still be loading
        view().mHud->getPetHud().getPetView().restorePet();
}

void CoreGameScreen::handleViewInput(const std::string& buttonId)
{
    if (buttonId == CoreGameScreenDefinition::BTN_ID_GAME_PAUSE)
        board().pauseButtonPress();
}

void CoreGameScreen::openPauseMenu()
{
    setEndGameData(EndGameData::END_TYPE_UNCOMPLETED);
    send(ScreenData::ID_PAUSE, mEndGameData);
    send(Actions::SWRVE_PAUSE_GAME, mEndGameData);
}

// -- The level's goals --

double CoreGameScreen::getScore() const { return std::trunc(board().getScore()); }

void CoreGameScreen::updateGameSpecificMissionLogic(std::string_view)
{
    const BoardGame& game = board().game();
    mObjectivesManager->setObjectiveReq(Goal::REQ_MATCHES, game.mMatches);
    const std::pair<std::string_view, int> leftOnBoard[] = {
        {Goal::REQ_OIL, game.getOilCount()},
        {Goal::REQ_CRABS, game.getSpiderCount()},
        {Goal::REQ_DESTRUCTABLE, game.getDestructableCount()},
        {Goal::REQ_TRAPPED_BERRYS, game.getTrappedBerryCount()},
        {Goal::REQ_EGGS, game.getEggCount(false)},
    };
    for (const auto& [goal, left] : leftOnBoard)
        if (left == 0)
            mObjectivesManager->setObjectiveReq(goal, 1);
}

void CoreGameScreen::updateEndGameQualifyingMissionLogic(std::string_view)
{
    if (board().getNumInvalidMatches() == 0)
        mObjectivesManager->setObjectiveReq(Goal::REQ_NO_MISSES, 1);
}

void CoreGameScreen::setCalloutQueue(const std::vector<std::string>& calloutIds)
{
    mCalloutManager->setCalloutQueue(calloutIds);
}

void CoreGameScreen::startNextObjective()
{
    mObjectivesManager->setDefinition(level()->mNextObjectiveId);
    view().startNextObjective();
}

void CoreGameScreen::onGameEnded(bool noMoreTime, bool noMoreTurns)
{
    mObjectivesManager->onGameEnded(noMoreTime, noMoreTurns);
}

// -- The end --

void CoreGameScreen::setEndGameData(int levelEndType, Resource resource)
{
    if (levelEndType != EndGameData::END_TYPE_IGNORE)
        mEndGameData->mLevelEndType = levelEndType;
    mEndGameData->mLevelId = levelId();
    mEndGameData->mScore = board().getScore();
    mEndGameData->mPreBlitzScore = board().getPreBlitzScore();
    mEndGameData->mTargetRemaining = board().getTargetRemaining();
    mEndGameData->mNumMatchesMade = board().game().mMatches;
    if (resource == Resource::Take)
        mEndGameData->mResourceRemaining = board().getResourceRemaining();
}

void CoreGameScreen::onObjectivesEnded(int endType)
{
    setEndGameData(endType); // the bonus run is about to spend what is left
    if (mEndGameData->success())
        board().doLevelObjectivesCompleted();
    else
        board().doLevelLose();
}

// More turns wouldn't help, so nobody offers them.
void CoreGameScreen::onNoMovePossible()
{
    mObjectivesManager->mObjectivesEnded = true;
    onObjectivesEnded(EndGameData::END_TYPE_FAIL);
}

void CoreGameScreen::onLevelComplete()
{
    calloutEvent(CalloutConfig::EVENT_CORE_LEVEL_COMPLETE);
    setEndGameData(EndGameData::END_TYPE_IGNORE, Resource::Keep);
    if (mEndGameData->success())
        LevelController::getInstance().levelComplete(levelId(), mEndGameData);
    else
        LivesController::getInstance().levelFail();
    send(Actions::SWRVE_MISSION_END_EVENT, mEndGameData);
    send(Actions::ACHIEVEMENTS_LEVEL_COMPLETE, mEndGameData);
    send(ScreenData::ID_POSTGAME, mEndGameData);
}

void CoreGameScreen::doMoreTurns(int numExtraTurns)
{
    mObjectivesManager->resetAfterMoreTurns();
    board().doMoreTurns(numExtraTurns); // which may find no move, and end the level again
}

// -- What the board wants to know or to show --

bool CoreGameScreen::isFirstAttempt() const { return !LevelController::getInstance().isLevelCompleted(levelId()); }

void CoreGameScreen::startLevelRemoveLife() { LivesController::getInstance().startLevelRemoveLife(); }

void CoreGameScreen::showObjectiveBanner(Callback<> onComplete) { view().showObjectiveBanner(onComplete); }

void CoreGameScreen::showBlitzBanner(const std::string& title, const std::string& subtitle, Callback<> onComplete)
{
    view().showBlitzBanner(title, subtitle, onComplete);
}

BoardOwner::Struggle CoreGameScreen::struggleBegins() const
{
    return {CalloutConfig::CORE_CRAP_PLAYER_TURNS_PERC, CalloutConfig::CORE_CRAP_PLAYER_REQ_PERC};
}

// -- The pet --

bool CoreGameScreen::arePetsActive() const
{
    constexpr std::string_view LAST_LEVEL_WITHOUT = "ID_LEVEL_2";
    return ProfileMossbud::getInstance().getHighestLevelIndex() > Goal::getLevelIndex(LAST_LEVEL_WITHOUT);
}

bool CoreGameScreen::choosePet()
{
    if (!definition().mSkipPetsMenu)
        send(Actions::CHOOSE_PET_IN_GAME);
    return !definition().mSkipPetsMenu;
}

void CoreGameScreen::setPetAndReturnToGame()
{
    board().resetPet();
    board().setState(Board::STATE_PET_SELECTED);
}

int CoreGameScreen::getCurrentPetPower() const { return PetController::getInstance().getPetSelectedLevelPower(); }

int CoreGameScreen::getCurrentPetBlocksToActivate() const
{
    const PetController& pets = PetController::getInstance();
    return pets.isValidPet() ? pets.getNumBlocksToActivate() : 0;
}

std::string CoreGameScreen::getCurrentPetBoltColor() const
{
    const PetController& pets = PetController::getInstance();
    return pets.getPetFamily(pets.getSelectedPetFamilyId())->mBoltColorStr;
}

void CoreGameScreen::petPowerAvailable()
{
    setEndGameData(EndGameData::END_TYPE_IGNORE);
    send(Actions::SWRVE_PET_POWER_AVAILABLE, mEndGameData);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_READY_AUTO);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_READY_MANUAL);
}

void CoreGameScreen::petPowerActivate()
{
    setEndGameData(EndGameData::END_TYPE_IGNORE);
    send(Actions::SWRVE_PET_POWER_ACTIVATE, mEndGameData);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_TRIGGERED);
}

// The pet that has just been introduced shows at once what it can do.
void CoreGameScreen::onCalloutComplete(const std::string& calloutId)
{
    if (calloutId != CalloutConfig::ID_CORE_PET_INTRO)
        return;
    board().touchable = false;
    view().mHud->getPetHud().setPetChargedCallback({&board(), &Board::doPowerReadyAllowTouches});
    board().forceChargePower();
}

// -- Keys for makers and testers --

void CoreGameScreen::handleKeyUp(const KeyboardEvent& event)
{
    KSScreen::handleKeyUp(event);
    if (Config::CHEAT && !isDisposed())
        handleCheatKey(event.keyCode);
}

void CoreGameScreen::handleCheatKey(int keyCode)
{
    constexpr int BACKSPACE = 8, SPACE = 32;
    constexpr int POINTS = 5000;
    BoardGame& game = board().game();
    if (game.mEditor.isEditorMode() && keyCode != 'L')
        return game.mEditor.handleKeyUp(keyCode);
    switch (keyCode) {
    case SPACE:
        return cheatFinishLevel(true);
    case BACKSPACE:
        return cheatFinishLevel(true, true);
    case 'Z':
        return cheatFinishLevel(false);
    case '1':
    case '2':
    case '3':
        return cheatFinishLevel(true, false, keyCode - '0');
    case 'C':
        return board().forceChargePower();
    case 'A':
        return board().initAutoTest(!board().autoTesting());
    case 'V':
        return game.mPowerController.cheatChangePower();
    case 'L':
        return board().toggleEditorMode();
    case 'Q':
        return game.mScoreLogic.incScore(POINTS);
    case 'T':
        return board().updateTurnsRemaining();
    case 'N':
        return send(Actions::CHEAT_SKIP_TO_NEXT_LEVEL_IN_GAME, getScreen());
    default:
        break;
    }
}

void CoreGameScreen::cheatFinishLevel(bool success, bool doBlitz, int numStars)
{
    if (!success)
        return onGameEnded(false, true);
    const std::vector<double>& tiers = level()->getScoreTiers();
    const auto star = std::min(static_cast<std::size_t>(numStars), tiers.size());
    ScoreLogic& score = board().game().mScoreLogic;
    if (star > 0 && tiers[star - 1] > score.getScore())
        score.incScore(tiers[star - 1] - score.getScore());
    mObjectivesManager->updateObjectivesComplete(true, true);
    if (!doBlitz && level()->mNumTurns > 0)
        board().finishGame();
}
