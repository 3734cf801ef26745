/*
 * Carries one play of a level between the board, its goals and the rest of the game. While the
 * board runs, update() drives the objectives manager; once the goals have ended, onObjectivesEnded
 * records how and lets the board win or lose, and onLevelComplete books the result and opens the
 * menu that shows it. All stages refill the same mEndGameData through setEndGameData and hand it
 * on to menus and actions. init() must run before setDefinition(), which needs the manager made
 * there, and the board exists only after loading.
 */
#include "screens/level/CoreGameScreen.h"

#include "base/Log.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ScreenData.h"
#include "game/hud/MossbudHudView.h"
#include "game/hud/PetHudView.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/level/CoreGameView.h"

FIELDS(CoreGameScreenDefinition, KSScreenDef, FIELD_EACH(mObjectivesId, mShowPregameScreen, mSkipPetsMenu, mAutoTest))

void CoreGameScreen::init()
{
    KSScreen::init();
    mObjectivesManager = create<ObjectivesManager>(*this);
    mEndGameData = create<EndGameData>();
    KSConfigManager::holdSettings(this); // the level ends by the rules that it began with
}

// Gives back the hold on the settings that init() took, under the same key, this screen.
void CoreGameScreen::postDispose() { KSConfigManager::releaseSettings(this); }

void CoreGameScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    // The base goes first, because definition() reads the stored mDefinition.
    KSScreen::setDefinition(definition);
    mObjectivesManager->setDefinition(this->definition().mObjectivesId); // seeds the board that comes
    if (!level()->isPlayable())                                          // it would never end
        throw std::runtime_error("there is no level " + this->definition().mObjectivesId);
}

const CoreGameScreenDefinition& CoreGameScreen::definition() const
{
    // The cast isn't checked, so the screen has to be opened with a CoreGameScreenDefinition.
    return static_cast<const CoreGameScreenDefinition&>(*mDefinition);
}

CoreGameView& CoreGameScreen::view() const { return static_cast<CoreGameView&>(*mView); }
// Needs a finished board. Whatever may run during loading tests view().mBoard or mFailed before it
// comes here.
Board& CoreGameScreen::board() const { return *view().mBoard; }

void CoreGameScreen::onLoadingComplete()
{
    // If the base call throws, the flag stays set, and update() and handleKeyUp() keep away from a
    // board that may be missing.
    mFailed = true; // until the board stands
    KSScreen::onLoadingComplete();
    mFailed = false;
    if (!definition().mShowPregameScreen)
        return;
    // The counters would show beside the menu; focusReceived() brings them back.
    view().mHud->getHudView().showCounters(false);
    MBScreen::open(
        ScreenData::ID_PREGAME,
        {{"mData", mDefinition}, {"mFromMap", false}, {"mAlphaBg", KSScreenDef::BG_ALPHA_DEFAULT_ALWAYS_ON}});
}

void CoreGameScreen::update()
{
    KSScreen::update();
    // Tested after the base update, so that a screen which was disposed of during it isn't
    // touched.
    if (!isDisposed() && !mFailed && !board().isEdited()) // a board that has been taken away has nothing left to clear
        mObjectivesManager->update();
}

// -- Pauses --

void CoreGameScreen::focusLost()
{
    KSScreen::focusLost();
    if (view().mBoard) // else it is still loading
        board().loseFinger();
    pauseAlone();
}

void CoreGameScreen::focusReceived()
{
    KSScreen::focusReceived();
    // Stands before the test for the HUD, because the pause made by focusLost() has to end even
    // while loading.
    unpauseAlone();
    if (!view().mHud) // it is still loading
        return;
    view().mHud->getPetHud().getPetView().restorePet();
    view().mHud->getHudView().showCounters(true);
}

void CoreGameScreen::pauseForCallout()
{
    KSScreen::pauseForCallout();
    // Asks mPaused, as the base decides whether a callout pauses at all. The texts fade on the
    // app's juggler, since the clock of a paused board stands still.
    if (mPaused)
        board().letTextsFade(AppManager::getInstance().getJuggler());
}

void CoreGameScreen::unpauseAfterCallout()
{
    KSScreen::unpauseAfterCallout();
    if (view().mBoard)
        board().holdTexts(AppManager::getInstance().getJuggler());
}

void CoreGameScreen::handleViewInput(const std::string& buttonId)
{
    // The press only goes to the board. The menu comes with openPauseMenu(), which is a call of
    // its own.
    if (buttonId == CoreGameScreenDefinition::BTN_ID_GAME_PAUSE)
        board().pauseButtonPress();
}

void CoreGameScreen::openPauseMenu()
{
    // Fills the record before it is sent: PauseMenu finds its level by the mLevelId in it and
    // throws without one.
    setEndGameData(EndGameData::END_TYPE_UNCOMPLETED);
    sendAction(ScreenData::ID_PAUSE, mEndGameData);
    sendAction(Actions::SWRVE_PAUSE_GAME, mEndGameData);
}

// -- The level's goals --

double CoreGameScreen::getScore() const { return std::trunc(board().game().mScoreLogic.mScore); }

// A goal to clear something is all or nothing here: with 3 pieces left nothing is reported, with 0
// left its requirement gets 1. A kind that counts 0 from the start is reported as well.
void CoreGameScreen::updateGameSpecificMissionLogic(std::string_view)
{
    const BoardGame& game = board().game();
    mObjectivesManager->setObjectiveReq(ObjectivesConfig::REQ_MATCHES, game.mMatches);
    for (const GoalKind& kind : GoalKind::all())
        if (kind.clears() && game.getObjectiveCount(*kind.goal) == 0)
            mObjectivesManager->setObjectiveReq(kind.requirement, 1);
}

// One invalid match is enough to leave the requirement unreported.
void CoreGameScreen::updateEndGameQualifyingMissionLogic(std::string_view)
{
    if (board().getNumInvalidMatches() == 0)
        mObjectivesManager->setObjectiveReq(ObjectivesConfig::REQ_NO_MISSES, 1);
}

void CoreGameScreen::setCalloutQueue(const std::vector<std::string>& calloutIds)
{
    mCalloutManager->setCalloutQueue(calloutIds);
}

void CoreGameScreen::startNextObjective()
{
    // The manager must change first, because the view reads level() again and has to find the new
    // goals there. levelId() stays the one that was opened.
    mObjectivesManager->setDefinition(level()->mNextObjectiveId);
    view().startNextObjective();
}

// The HUD's clock and the losing cheat key come here too. The board isn't told of the end here but
// in onObjectivesEnded().
void CoreGameScreen::onGameEnded(int endType) { mObjectivesManager->onGameEnded(endType); }

// -- The end --

void CoreGameScreen::setEndGameData(int levelEndType, Resource resource)
{
    // END_TYPE_IGNORE renews the figures and keeps the end type of an earlier call. So
    // onLevelComplete() still finds what onObjectivesEnded() has set.
    if (levelEndType != EndGameData::END_TYPE_IGNORE)
        mEndGameData->mLevelEndType = levelEndType;
    // The id and the goals may belong to different levels: after startNextObjective() the id is
    // still the opened one, while mObjective holds the goals now played.
    mEndGameData->mLevelId = levelId();
    mEndGameData->mObjective = level();
    const BoardGame& game = board().game();
    mEndGameData->mScore = game.mScoreLogic.mScore;
    mEndGameData->mPreBlitzScore = game.mScoreLogic.mPreBlitzScore;
    // For a score goal the manager knows what is missing; for other goals the board's game counts
    // it.
    mEndGameData->mTargetRemaining =
        game.mLevel.mGoal == Goal::Score ? mObjectivesManager->getMissing() : game.getTargetRemaining();
    mEndGameData->mNumMatchesMade = game.mMatches;
    // Keep leaves the amount from the last call with Take. A level won with 7 turns left keeps 7
    // in the record, even when the bonus run has spent them all.
    if (resource == Resource::Take)
        mEndGameData->mResourceRemaining = getResourceRemaining();
}

int CoreGameScreen::getResourceRemaining() const
{
    const int turns = board().game().mTurnsRemaining;
    // Time goes before turns: 12 seconds left give 12, whatever the turns are. Without a clock 7
    // turns give 7, and no limit gives -1.
    return view().mHud->getSecondsLeft().value_or(turns == BoardGame::NO_LIMIT ? -1 : turns);
}

void CoreGameScreen::onObjectivesEnded(int endType)
{
    // Stops first, since a clock that ran out now would report another end for a level that is
    // already decided.
    view().mHud->stopClock();
    setEndGameData(endType); // the bonus run is about to spend what is left
    if (mEndGameData->success())
        board().doLevelObjectivesCompleted();
    else
        board().doLevelLose(endType);
}

// Whoever closes the game during the bonus run keeps what he has won.
void CoreGameScreen::onLevelWon()
{
    setEndGameData(EndGameData::END_TYPE_IGNORE, Resource::Keep);
    LevelController::getInstance().saveWin(levelId(), mEndGameData);
}

void CoreGameScreen::onLevelComplete()
{
    calloutEvent(CalloutConfig::EVENT_CORE_LEVEL_COMPLETE);
    setEndGameData(EndGameData::END_TYPE_IGNORE, Resource::Keep);
    // Rests on the end type that onObjectivesEnded() has stored, as the call above doesn't change
    // it.
    if (mEndGameData->success())
        LevelController::getInstance().levelComplete(levelId(), mEndGameData);
    else
        LivesController::getInstance().levelFail();
    sendAction(Actions::SWRVE_MISSION_END_EVENT, mEndGameData);
    sendAction(Actions::ACHIEVEMENTS_LEVEL_COMPLETE, mEndGameData);
    view().mHud->getHudView().showCounters(false);
    if (mEndGameData->success()) // the result shows the score; the board under it stands still, and so does its clock
        AppManager::getInstance().getJuggler().tween(board().mGameTextHandler, 0.3, {{"alpha", 0}});
    MBScreen::open(ScreenData::ID_POSTGAME, {{"mData", mEndGameData}, {"mAutoTest", view().mAutoTest != nullptr}});
}

void CoreGameScreen::doMoreTurns(int numExtraTurns)
{
    // Takes a finished level up again. The goals forget their end before the board gets its turns,
    // and the HUD starts last, as onObjectivesEnded() has stopped its clock.
    mObjectivesManager->resetAfterMoreTurns();
    board().doMoreTurns(numExtraTurns);
    view().mHud->startGame();
}

// -- What the board wants to know or to show --

bool CoreGameScreen::isFirstAttempt() const { return !LevelController::getInstance().isLevelCompleted(levelId()); }

void CoreGameScreen::startLevelRemoveLife() { LivesController::getInstance().startLevelRemoveLife(); }

void CoreGameScreen::showObjectiveBanner(Callback<> onComplete)
{
    // Without the banner onComplete isn't called either, so what waits for it doesn't go on.
    if (!definition().mShowPregameScreen) // else this board only lies behind the menu, which starts another
        view().showObjectiveBanner(onComplete);
}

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
    // The comparison is strict: a player whose highest level is LAST_LEVEL_WITHOUT itself has no
    // pets yet, one with the next level has.
    return profile().getHighestLevelIndex() > ObjectivesConfig::getLevelIndex(LAST_LEVEL_WITHOUT);
}

bool CoreGameScreen::choosePet()
{
    // True tells the caller that the pet menu has been asked for, and that play starts later
    // through setPetAndReturnToGame(). False means that no menu comes and nothing has been
    // changed.
    const bool isAsked = arePetsActive() && !definition().mSkipPetsMenu;
    if (isAsked) {
        view().mHud->getHudView().showCounters(false); // the top bar comes in their place
        sendAction(Actions::CHOOSE_PET_IN_GAME);
    }
    return isAsked;
}

void CoreGameScreen::setPetAndReturnToGame()
{
    // The pet is reset before play starts, so that the first move already counts for the chosen
    // one.
    board().resetPet();
    board().startPlaying();
}

int CoreGameScreen::getCurrentPetPower() const { return PetController::getInstance().getPetSelectedLevelPower(); }

int CoreGameScreen::getCurrentPetBlocksToActivate() const
{
    const PetController& pets = PetController::getInstance();
    // Without a valid pet the number isn't looked up, and 0 stands for none.
    return pets.isValidPet() ? pets.getNumBlocksToActivate() : 0;
}

std::string CoreGameScreen::getCurrentPetBoltColor() const
{
    const PetController& pets = PetController::getInstance();
    return pets.getPetFamily(pets.getSelectedPetFamilyId())->mBoltColorStr;
}

void CoreGameScreen::petPowerAvailable()
{
    // In the middle of play this takes the turns or seconds left at this moment, but sets no end.
    setEndGameData(EndGameData::END_TYPE_IGNORE);
    sendAction(Actions::SWRVE_PET_POWER_AVAILABLE, mEndGameData);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_READY_AUTO);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_READY_MANUAL);
}

void CoreGameScreen::petPowerActivate()
{
    setEndGameData(EndGameData::END_TYPE_IGNORE);
    sendAction(Actions::SWRVE_PET_POWER_ACTIVATE, mEndGameData);
    calloutEvent(CalloutConfig::EVENT_CORE_PET_POWER_TRIGGERED);
}

// The pet that has just been introduced shows at once what it can do.
void CoreGameScreen::onCalloutComplete(const std::string& calloutId)
{
    if (calloutId != CalloutConfig::ID_CORE_PET_INTRO)
        return;
    // Touches are off before the charge begins, and the callback is in place before
    // forceChargePower(), which may lead to it at once.
    board().touchable = false;
    view().mHud->getPetHud().setPetChargedCallback({&board(), &Board::doPowerReadyAllowTouches});
    board().forceChargePower();
}

// -- Keys for makers and testers --

// Each key has one meaning while a board is drawn.
void CoreGameScreen::handleKeyUp(const KeyboardEvent& event)
{
    if (!Config::CHEAT || mFailed)
        return;
    if (!board().isEdited())
        KSScreen::handleKeyUp(event);
    // The base may have closed the screen on this very key, and then there is no board to ask.
    if (!isDisposed())
        handleCheatKey(event.keyCode);
}

// The keys named here work in both modes. The others go either to the editor or to handleEndKey(),
// so a digit typed while drawing can't finish the level.
void CoreGameScreen::handleCheatKey(int keyCode)
{
    constexpr int POINTS = 5000;
    BoardGame& game = board().game();
    PowerController& pet = game.mPowerController;
    switch (keyCode) {
    case 'C':
        board().forceChargePower();
        return board().clearFirstOil();
    case 'A':
        return view().initAutoTest(!view().mAutoTest);
    case 'V':
        // After the last type comes 0 again.
        pet.mCurrentPower = (pet.mCurrentPower + 1) % PowerController::NUM_TYPES;
        return trace("new power:", pet.mCurrentPower);
    case 'L':
        if (!board().isIdle()) // what pops is still shown, but gone
            return;
        mCalloutManager->removeCallout(); // it points at the board as it was
        view().mEditor->toggleEditorMode();
        // Takes the mode from the editor after the switch, so that board and editor agree.
        return board().setEdited(view().mEditor->isEditorMode());
    case 'Q':
        game.mScoreLogic.mScore += POINTS;
        break;
    case 'T':
        // Only a positive count goes down: 1 becomes 0, while 0 or a negative number stays as it
        // is.
        game.mTurnsRemaining -= game.mTurnsRemaining > 0 ? 1 : 0;
        break;
    case 'N':
        return sendAction(Actions::CHEAT_SKIP_TO_NEXT_LEVEL_IN_GAME, getScreen());
    default:
        return board().isEdited() ? editBoard(keyCode) : handleEndKey(keyCode);
    }
}

void CoreGameScreen::editBoard(int keyCode)
{
    if (board().isIdle()) // what falls has its place already
        view().mEditor->handleKeyUp(keyCode);
}

void CoreGameScreen::handleEndKey(int keyCode)
{
    constexpr int BACKSPACE = 8, ENTER = 13, SPACE = 32;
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
        // The character less '0' is the number of stars, so '2' gives 2.
        return cheatFinishLevel(true, false, keyCode - '0');
    case 'X': // the graphics device is lost, as a phone may do, and all pictures with it
        AppManager::getInstance().getStage()->dropContext();
        return AppManager::getInstance().getStage()->restoreContext();
    case ENTER:
        // Does nothing when no manager has that name.
        if (KSConfigManager* levels = KSConfigManager::getManager(Config::OBJECTIVES_CONFIG_NAME))
            levels->getConfig({}, true);
        return;
    default:
        break;
    }
}

void CoreGameScreen::cheatFinishLevel(bool success, bool doBlitz, int numStars)
{
    // A finished board must not end a second time.
    if (board().getState() == Board::STATE_FINISHED)
        return;
    if (!success)
        return onGameEnded(EndGameData::END_TYPE_OUT_OF_TURNS);
    const std::vector<double>& tiers = level()->getScoreTiers();
    // With tiers 1000, 2000 and 3000, two stars lift a score of 500 to 2000, and a score of 2500
    // stays. Three stars on a level with two tiers count as two, and without tiers the score isn't
    // touched.
    const auto star = std::min(static_cast<std::size_t>(numStars), tiers.size());
    ScoreLogic& score = board().game().mScoreLogic;
    if (star > 0)
        score.mScore = std::max(score.mScore, tiers[star - 1]);
    mObjectivesManager->updateObjectivesComplete(true, true);
    // Finishes at once only if the manager agrees that the goals have ended. With doBlitz, or
    // without a limit of turns, the board is left to come to its end by itself.
    if (mObjectivesManager->mObjectivesEnded && !doBlitz && board().game().mTurnsRemaining != BoardGame::NO_LIMIT)
        board().finishGame();
}
