// The player's finger, and the pet that lends its power to a match.
#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "game/view/BoardAnim.h"

namespace {

void playSound(int sound) { AudioManager::getInstance().playSound(sound); }

} // namespace

// -- Touches --

void Board::handleTouch(TouchEvent& event)
{
    const Touch& touch = event.touches().front(); // the one that has changed
    // The pet is asked first, so a touch on it never draws. It counts only when the finger is
    // lifted while the board is idle.
    if (mHud && mHud->isPet(touch.target.get())) {
        if (touch.phase == TouchPhase::Ended && isIdle())
            touchPet();
    } else if (touch.target == mImgBg || mFinger == touch.id) {
        if (mState == STATE_BLITZ_COUNT_UP)
            return skipCountUp(touch.phase);
        // One finger draws; whatever else touches the board meanwhile is a hand that holds the phone. That it has gone
        // isn't heard while something lies over the board.
        const bool isStillDown = std::ranges::any_of(
            event.touches(), [&](const Touch& each) { return each.id == mFinger && each.phase != TouchPhase::Hover; });
        // A new finger takes over if the old one is no longer among the touches or merely hovers.
        // If finger 1 was lifted unheard, finger 2 can draw at its first touch instead of being
        // ignored for good.
        if (touch.phase == TouchPhase::Began && !isStillDown)
            mFinger = touch.id;
        if (mFinger != touch.id)
            return;
        // Forgotten before the board is asked whether it accepts matches; otherwise a finger
        // lifted at a busy moment would stay the drawing one.
        if (touch.phase == TouchPhase::Ended)
            mFinger.reset();
        if (!canAcceptMatches() || mPetComing)
            return;
        // A cancelled touch takes the path back without a sound and without counting as an invalid
        // match.
        if (touch.cancelled)
            dropPath();
        else
            handleTouchMatching(touch.phase, touch.location(mCells.get()), touch.previousLocation(mCells.get()));
    }
}

void Board::skipCountUp(TouchPhase phase)
{
    if (phase == TouchPhase::Ended)
        mBlitzLogic->doScoreSkip();
}

// Does by the number of a cell what handleTouch does by a point. The centre serves as both the old
// and the new place, so a move has no length of its own.
void Board::touchCell(TouchPhase phase, int position)
{
    if (mState == STATE_BLITZ_COUNT_UP)
        return skipCountUp(phase);
    const Point where = mCells->getBlockInitCenterPosition(position);
    if (canAcceptMatches())
        handleTouchMatching(phase, where, where);
}

void Board::handleTouchMatching(TouchPhase phase, Point where, Point previous)
{
    switch (phase) {
    case TouchPhase::Began:
        mHint->resetHintBlocks();
        dropPath();
        mPath->begin(where);
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_BEGIN_MATCH);
        break;
    case TouchPhase::Moved:
        mHint->resetHintBlocks();
        mPath->move(previous, where);
        break;
    case TouchPhase::Ended:
        mHint->resetHintCountdown();
        // Leaves before showPath below, as releasePath itself sees to what is shown of the path.
        return releasePath();
    default:
        return;
    }
    mBoardAnim->showPath(path());
}

void Board::dropPath()
{
    mPath->clear();
    mBoardAnim->showPath({});
}

void Board::releasePath()
{
    // In a hurry the hint isn't asked at all, and any valid path will do.
    const bool isWanted = isHurried() || mHint->checkMatchedCursorBlocks(path());
    if (!mPath->isValid() || !isWanted) {
        dropPath();
        playSound(AudioConstants::CORE_INVALID_MATCH_ID);
        ++mNumInvalidMatches;
        return;
    }
    mHint->finishCursor();
    // With the pet's power active, the path is neither played nor cleared yet. It waits through
    // the darkening and the pet's jump until finishPowerActivation plays it.
    if (!mGame->mPowerController.isActive() || isHurried())
        return playPath();
    mState = STATE_POWER_ACTIVATE;
    if (mHud)
        mHud->doPowerActivatePreAnim();
    mBoardAnim->doBoardDarken(0.5, 0, 0.75, Callback<>(this, &Board::doPetPowerActivationAnim));
}

void Board::playPath()
{
    // The game has to get the path before the next line empties it.
    mGame->playPath(path());
    mPath->clear();
    mBoardAnim->leavePath();
    mIsResolving = true;
    mIsReady = false;
    goOn();
    mOwner.calloutEvent(CalloutConstants::EVENT_CORE_MATCH_COMPLETE);
    checkForCrapPlayerCallout();
}

void Board::checkForCrapPlayerCallout() const
{
    const BoardOwner::Struggle struggle = mOwner.struggleBegins();
    // Comes when few turns are left but much of the goal. With 20 turns, a goal of 40 and shares
    // of 0.25 and 0.5, it starts at 5 turns left, provided that at least 20 of the goal remain.
    // Levels without a limit of turns never get here.
    if (mLevel->mNumTurns != BoardGame::NO_LIMIT && mGame->mTurnsRemaining <= mLevel->mNumTurns * struggle.turnsLeft
        && std::trunc(mGame->getTargetRemaining()) >= mObjectiveInitialTargetRemaining * struggle.goalLeft)
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_POST_MATCH_CRAP_PLAYER);
}

// -- The pet's power --

void Board::touchPet()
{
    // On a first attempt at such a level the power can't be switched by hand, but the callouts
    // below are still sent.
    const bool isTutorial = !mLevel->mCanDeactivatePetPowerOnFirstAttempt && mOwner.isFirstAttempt();
    const bool isAboutToJump = mState == STATE_POWER_ACTIVATE;
    if (Config::CHEAT_DEACTIVATE_PET_POWER && !isTutorial && !isAboutToJump) {
        if (mGame->mPowerController.isActive())
            deActivatePower();
        else if (canActivatePet())
            activatePower();
    }
    if (mOwner.isFirstAttempt())
        mOwner.calloutEvent(CalloutConstants::EVENT_CORE_BOARD_TOUCHED_PET_FIRST_ATTEMPT);
    mOwner.calloutEvent(CalloutConstants::EVENT_CORE_BOARD_TOUCHED_PET);
}

// A path being drawn forbids it, so the power can't come on in the middle of a match.
bool Board::canActivatePet() const { return mGame->mPowerController.isPowerReady() && path().empty(); }

void Board::playPowerSound(int sound) const
{
    const AudioManager& audio = AudioManager::getInstance();
    // Neither sound cuts into the other. When doPowerReady goes straight on to activatePower, the
    // second request stays silent while the first is heard.
    if (!audio.isPlaying(AudioConstants::CORE_POWER_READY) && !audio.isPlaying(AudioConstants::CORE_POWER_DEACTIVATE))
        playSound(sound);
}

void Board::doPowerReady()
{
    // Taking the flag down at once makes the show come a single time, however often this is
    // called.
    if (!std::exchange(mIsPowerToShow, false))
        return;
    mBoardAnim->finishCharge();
    if (mHud)
        mHud->showFullPetProgress();
    mBoardAnim->doSkyFlash(1, 1);
    mHint->resetHintBlocks();
    playPowerSound(AudioConstants::CORE_POWER_READY);
    mOwner.petPowerAvailable();
    if (mGame->mPowerController.isActive())
        activatePower();
}

void Board::doPowerReadyAllowTouches()
{
    doPowerReady();
    // Touches are let in again even if there was nothing to show.
    touchable = true;
}

void Board::activatePower()
{
    mGame->mPowerController.activatePower();
    mBoardAnim->doSkyFlash(3, 1);
    playPowerSound(AudioConstants::CORE_POWER_READY);
    mOwner.petPowerActivate();
    mBoardAnim->doPowerGridAnimations(true);
    mBoardAnim->showWhatPathTakes();
}

void Board::deActivatePower()
{
    mGame->mPowerController.deActivatePower();
    mBoardAnim->doBoardUnDarken();
    mBoardAnim->doSkyFlash(3, 1);
    playPowerSound(AudioConstants::CORE_POWER_DEACTIVATE);
    mBoardAnim->showWhatPathTakes();
}

void Board::doPetPowerActivationAnim()
{
    const Callback<> undarken(mBoardAnim.get(), &BoardAnim::doBoardUnDarken);
    const Callback<> finish(this, &Board::finishPowerActivation);
    // The display calls the first when the pet jumps and the second at the end. Without a display
    // both run at once, in the same order.
    if (mHud)
        return mHud->doPowerActivate(undarken, finish);
    undarken();
    finish();
}

// The level may have been decided meanwhile.
void Board::finishPowerActivation()
{
    // Set back even if the level has ended, so that the board doesn't remain in
    // STATE_POWER_ACTIVATE.
    mState = STATE_PLAYING;
    if (mEnd == End::None)
        playPath();
}

void Board::forceChargePower()
{
    PowerController& pet = mGame->mPowerController;
    // Adds the whole amount needed, whatever has been gathered before.
    pet.incPetProgress(pet.mBlocksToActivatePet);
    goOn();
    doPowerReadyAllowTouches();
}

void Board::takePet()
{
    PowerController& pet = mGame->mPowerController;
    pet.mBlocksToActivatePet = mOwner.getCurrentPetBlocksToActivate();
    // Without a power of the player's own, the one already set in the controller stays.
    if (const int power = mOwner.getCurrentPetPower(); power != PowerController::TYPE_NONE)
        pet.mCurrentPower = power;
    mBoardAnim->setBoltTextures(mOwner.getCurrentPetBoltColor());
}

void Board::resetPet()
{
    takePet();
    // Keeps touches from drawing until doEventPetReadyInHud clears it. Without a display nobody
    // would report the pet, so it isn't set then. It has to be set before setPet, which might
    // report at once.
    mPetComing = mHud && mLevel->mForceChargePetPower;
    if (mHud)
        mHud->setPet();
}

void Board::doEventPetReadyInHud()
{
    mPetComing = false;
    mOwner.calloutEvent(CalloutConstants::EVENT_CORE_PET_READY_IN_HUD);
    if (mLevel->mForceChargePetPower)
        forceChargePower();
    mBoardAnim->highlightOils();
}
