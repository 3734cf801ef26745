/*
 * Passes the state of a level on to the components of its HUD and answers where things are on it.
 * initLevel() comes first: it stores the listeners that the pet methods use later, and sets up
 * score, moves and time. startGame() and stopClock() then run the clock, while the setters bring
 * the score, goal, moves and charge up to date. The timer may be missing from the definition, so
 * each use of it checks for null; the other components are taken for granted. Positions are given
 * in the space of the HUD's view.
 */
#include "game/hud/MossbudHudController.h"

#include "configs/CalloutConstants.h"
#include "game/hud/GoalHudController.h"
#include "game/hud/MossbudHudView.h"
#include "game/hud/MovesHudView.h"
#include "game/hud/PetHudView.h"
#include "game/hud/ProgressBarHudController.h"
#include "game/hud/TimerHudController.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/progression/PetController.h"

#include <cmath>

using Hud = MossbudHudDefinition;

// Goal, bar, moves and pet are dereferenced unchecked, so a definition for this controller must
// have all four.
GoalHudController& MossbudHudController::getGoalHud() const { return *component<GoalHudController>(Hud::COMP_ID_GOAL); }
ProgressBarHudController& MossbudHudController::getProgressBarHud() const
{
    return *component<ProgressBarHudController>(Hud::COMP_ID_PROGRESS_BAR);
}
MovesHudController& MossbudHudController::getMovesHud() const
{
    return *component<MovesHudController>(Hud::COMP_ID_MOVES);
}
PetHudController& MossbudHudController::getPetHud() const { return *component<PetHudController>(Hud::COMP_ID_PET); }
TimerHudController* MossbudHudController::getTimerHud() const
{
    return component<TimerHudController>(Hud::COMP_ID_TIMER);
}
// The cast holds because initHudView() makes this very class.
MossbudHudView& MossbudHudController::getHudView() const { return static_cast<MossbudHudView&>(*getView()); }

Ref<HudView> MossbudHudController::initHudView() { return create<MossbudHudView>(*this); }

void MossbudHudController::initLevel(ObjectivesDef& level, Listeners listeners)
{
    constexpr int NO_LIMIT = ObjectivesConfig::UNDEFINED_INT;
    mListeners = std::move(listeners);
    getHudView().setPauseCallback(mListeners.onPause);
    getProgressBarHud().setScoreTiers(level.getScoreTiers());
    getMovesHud().setValue(level.mNumTurns);
    // A level without a limit on turns hides the counter altogether.
    getMovesHud().setEnabled(level.mNumTurns != NO_LIMIT, level.mNumTurns != NO_LIMIT);
    if (TimerHudController* timer = getTimerHud())
        timer->setCountdownCompleteCallback(mListeners.onOutOfTime);
    getPetHud().setPetChargedCallback(mListeners.onPetCharged);
    showObjective(level);
}

void MossbudHudController::showObjective(const ObjectivesDef& objective)
{
    const std::string_view type = objective.getObjectiveType();
    getGoalHud().setTargetType(objective.getGoal(type), type);
    if (TimerHudController* timer = getTimerHud()) {
        const bool hasTime = objective.mTime != ObjectivesConfig::UNDEFINED_INT;
        // mSeconds keeps the full time, from which startGame() can fill the clock again.
        timer->setValue(mSeconds = objective.mTime);
        timer->setEnabled(hasTime, hasTime);
    }
    // The timer may just have come or gone, so the components are laid out anew after it.
    getHudView().positionHudComponents();
}

void MossbudHudController::startGame()
{
    TimerHudController* timer = getTimerHud();
    if (!timer)
        return;
    // Only a clock that has run out is filled again. With 60 seconds for the level, one at 0
    // starts from 60, but one stopped at 12 goes on from 12.
    if (timer->getValue() == 0)
        timer->setValue(mSeconds);
    timer->setPaused(false);
}

void MossbudHudController::stopClock()
{
    if (TimerHudController* timer = getTimerHud())
        timer->setPaused(true);
}

std::optional<int> MossbudHudController::getSecondsLeft() const
{
    const TimerHudController* timer = getTimerHud();
    // Rounded up, so 0.2 seconds left still count as 1, and 0 means that the time is really over.
    // No value means that nothing is timed.
    return timer && timer->isEnabled() ? std::optional(static_cast<int>(std::ceil(timer->getValue()))) : std::nullopt;
}

void MossbudHudController::setGoal(int left) { getGoalHud().setValueGoal(left); }

void MossbudHudController::setScore(double score) { getProgressBarHud().setValue(score); }

void MossbudHudController::setMoves(int turnsLeft, bool isInBlitz)
{
    MovesHudController& moves = getMovesHud();
    moves.setValue(turnsLeft);
    // Blitz is switched on once and not off again here; later calls change only the number.
    if (isInBlitz && !moves.inBlitz())
        moves.setInBlitz(true);
}

void MossbudHudController::setPetProgress(double charge) { getPetHud().setValue(charge); }

void MossbudHudController::showFinalScore() { getProgressBarHud().setValueDisplay(getProgressBarHud().getValue()); }

void MossbudHudController::setGameOver(bool win) { getPetHud().setGameOver(win); }

void MossbudHudController::doMoreTurns() { getPetHud().doMoreTurns(); }

void MossbudHudController::setPet()
{
    // The selected family is read at each call, so a new choice shows only after the next one.
    // Unlike showPet(), this also passes the listener for the pet's entrance.
    getPetHud().setPet(PetController::getInstance().getSelectedPetFamilyId(), mListeners.onPetCharged, true,
                       mListeners.onPetEntered);
}

void MossbudHudController::showPet()
{
    getPetHud().setPet(PetController::getInstance().getSelectedPetFamilyId(), mListeners.onPetCharged);
}

void MossbudHudController::showFullPetProgress()
{
    // Both the value and the displayed value are set, so that neither is left behind the other.
    getPetHud().setValue(1);
    getPetHud().setValueDisplay(1);
}

void MossbudHudController::doPowerActivatePreAnim()
{
    // Nothing happens while the view has no pet.
    if (const Ref<PetAnim>& pet = getPetHud().getPetView().getPetAnim())
        pet->doPowerActivatePreAnim();
}

void MossbudHudController::doPowerActivate(Callback<> onJump, Callback<> onComplete)
{
    // Another screen may have shown a pet meanwhile, and only the latest lives.
    if (const Ref<PetAnim>& pet = getPetHud().getPetView().getPetAnim(); pet && !pet->isDisposed())
        getPetHud().getPetView().doPowerActivate(std::move(onJump), onComplete);
    else
        BoardHud::doPowerActivate(std::move(onJump), std::move(onComplete));
}

bool MossbudHudController::isPet(const DisplayObject* touched) const
{
    // A touch on anything inside the pet's view counts, but none does while the component is
    // disabled.
    return getPetHud().isEnabled() && getPetHud().getView()->contains(touched);
}

Rectangle MossbudHudController::getPetBounds() const
{
    return getPetHud().getPetView().getBox()->bounds(getView().get());
}

Point MossbudHudController::getPetPowerCenter() const
{
    const PetHudView& view = getPetHud().getPetView();
    const Ref<PetAnim>& pet = view.getPetAnim();
    // Without a pet the position of its view stands in. HudView adds that view as its direct
    // child, so x and y are in the same space as the pet's own centre.
    return pet ? pet->getPowerCenter(getView().get()) : Point{view.x, view.y};
}

Rectangle MossbudHudController::getMovesBounds() const
{
    return static_cast<MovesHudView&>(*getMovesHud().getView()).getMovesBounds(getView().get());
}

Ref<DisplayObject> MossbudHudController::getCalloutTarget(std::string_view target) const
{
    if (target == CalloutConstants::TARGET_CORE_PET)
        return getPetHud().getPetView().getBox();
    // Built on each call, since the second entry depends on whether moves are limited at this
    // moment. The timer's name leads to the moves when they are, and otherwise to the timer, which
    // gives null if the HUD has none.
    const std::pair<std::string_view, std::string_view> TARGETS[] = {
        {CalloutConstants::TARGET_HUD_GOAL, Hud::COMP_ID_GOAL},
        // What runs out. Where both do, it is moves that hints speak of.
        {CalloutConstants::TARGET_HUD_TIMER, getMovesHud().isEnabled() ? Hud::COMP_ID_MOVES : Hud::COMP_ID_TIMER},
    };
    for (const auto& [name, component] : TARGETS)
        if (name == target)
            return getView()->getCompViewById(component);
    return nullptr;
}
