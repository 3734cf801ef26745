/*
 * Lets the player feed a pet and shows what comes of it. feed() either sends the player to the
 * food shop or calls feedPet(), which pays the food, raises the pet's progress and starts one of
 * three animations: evolving, levelling up or plain eating. The first two block input until
 * onEvolveComplete() or onLevelupComplete() is called. goOn() leaves the screen, and the game
 * resumes once the transition is over.
 */
#include "screens/pets/FeedScreen.h"

#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSString.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/progression/PetController.h"
#include "screens/pets/FeedScreenView.h"

FIELDS(FeedScreenDef, KSScreenDef, FIELD_EACH(mPetFamilyId), FIELD(mCoreGameDef, Shared{}))

namespace {

FoodController& food() { return FoodController::getInstance(); }

} // namespace

void FeedScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    definition->mDisableTransition = true; // the pet stays while the player is in the food shop
    // Has to precede canFeed(), which finds the pet's family through mDefinition.
    mDefinition = definition;
    if (!canFeed()) // the hint would wait for it for ever
        std::erase(definition->mCallouts, CalloutConstants::ID_PETS_USE_FOOD);
    MBScreen::setDefinition(definition);
}

// The cast is to a reference, so a view of another kind throws std::bad_cast.
FeedScreenView& FeedScreen::view() const { return dynamic_cast<FeedScreenView&>(*mView); }

// The pet.

std::string FeedScreen::getPetFamilyId() const
{
    const std::string& family = std::static_pointer_cast<FeedScreenDef>(mDefinition)->mPetFamilyId;
    // A definition that names no family means the pet selected at present, so the answer can
    // change with the selection.
    return family == PetConfig::ID_NONE ? pets().getSelectedPetFamilyId() : family;
}

std::string FeedScreen::getPetLvlText() const { return pets().getPetLevelText(getPetFamilyId()); }

std::string FeedScreen::getActivateText() const { return pets().getActivateText(getPetFamilyId()); }

int FeedScreen::getPetProgress() const { return pets().getPetLevelProgress(getPetFamilyId()); }

int FeedScreen::getPetGoal() const { return pets().getPetLevelGoal(getPetFamilyId()); }

bool FeedScreen::isPetMaxedOut() const { return pets().getPetLevel(getPetFamilyId())->isMaxLevel(); }

int FeedScreen::getFeedAmount() const { return pets().getPetLevel(getPetFamilyId())->mFeedAmount; }

int FeedScreen::getMaxRemainingFeedAmount(int btnAmount) const
{
    constexpr int LAST_LEVEL_WITH_A_GOAL = 8; // on earlier ones the rest counts for the next
    const bool isLast = pets().getPetLevelNum(getPetFamilyId()) == LAST_LEVEL_WITH_A_GOAL;
    // At level 8 no more is taken than the goal still needs: with a goal of 100, a progress of 90
    // and a portion of 25 it is 10. At other levels it is the whole portion.
    return isLast ? std::min(getPetGoal() - getPetProgress(), btnAmount) : btnAmount;
}

bool FeedScreen::hasEnoughFoodToFeedPet() const
{
    return food().getFoodUnits() >= getFeedAmount() && !pets().isPetFamilyLocked(getPetFamilyId()) && !isPetMaxedOut();
}

bool FeedScreen::hasEnoughFoodForLevel() const { return pets().haveEnoughFoodToLevelPet(getPetFamilyId()); }

// Buttons.

std::vector<MenuButton> FeedScreen::getButtons() const
{
    const bool canEat = !isPetMaxedOut() && !pets().isPetFamilyLocked(getPetFamilyId()) && isFoodActive();
    // Unless the flag is set, the button can be pressed without enough food, and feed() then leads
    // to the shop. A locked or fully grown pet turns it off in either case.
    const bool isThereFood = !Config::DISABLE_FEED_BTN_WHEN_OUT_OF_FOOD || hasEnoughFoodToFeedPet();
    return {
        {BTN_ID_FEED_SCREEN_FEED, TextIds::MB_PETS_BTN_FEED, &FeedScreen::feed, isFoodActive(), canEat && isThereFood},
        {BTN_ID_FEED_SCREEN_CONTINUE, TextIds::MB_PETS_BTN_CONTINUE, &FeedScreen::goOn},
    };
}

std::string FeedScreen::getButtonText(const std::string& buttonId) const
{
    const std::string text = MBScreen::getButtonText(buttonId);
    // The feed button's text has a place for the size of the portion.
    return buttonId == BTN_ID_FEED_SCREEN_FEED ? KSString::format(text, getFeedAmount()) : text;
}

bool FeedScreen::canFeed() const { return isFoodActive() && hasEnoughFoodToFeedPet(); }

void FeedScreen::feed()
{
    if (!hasEnoughFoodToFeedPet())
        return send(Actions::GOTO_SHOP, ShopTypes::TYPE_FOOD);
    feedPet();
    AudioManager::getInstance().playSound(AudioConstants::PET_FEED);
    // Told only after a real feeding; the way to the shop returns above and doesn't count for the
    // hint.
    mCalloutManager->calloutEvent(CalloutConstants::EVENT_PETS_FOOD_BUTTON_CLICKED);
}

void FeedScreen::feedPet()
{
    const std::string family = getPetFamilyId();
    // Stage and level are kept from before the feeding, as the only way to see below whether they
    // have changed.
    const Ref<Pet> stage = pets().getCurPet(family);
    const Ref<PetLevel> level = pets().getPetLevel(family);
    // Worked out before the progress is raised, since it depends on it. The same amount is then
    // taken from the stock and given to the pet.
    const int amount = getMaxRemainingFeedAmount(getFeedAmount());
    food().setFoodUnits(-amount, true);
    pets().incPetFamilyFeedLevel(family, amount);

    FeedScreenView& view = this->view();
    view.updateAfterFeeding();
    const bool hasLevelledUp = pets().getPetLevel(family) != level;
    view.updateFill(hasLevelledUp);
    // The stage is asked first: a pet that evolves shows only that, even if its level has changed
    // too.
    if (pets().getCurPet(family) != stage) {
        setTransitioning(true);
        view.doPetEvolve(pets().getCurPet(family)->mId);
    } else if (hasLevelledUp) {
        // Tells onCalloutComplete() not to make the screen touchable while the animation runs.
        mIsLevellingUp = true;
        setTouchable(false);
        view.doPetLevelUp();
    } else
        view.doFeedPet();
}

void FeedScreen::onLevelupComplete()
{
    mIsLevellingUp = false;
    setTouchable(true);
}

void FeedScreen::onEvolveComplete()
{
    // The level is asked for after the feeding, so it is the new one that the pop-up gets.
    send(ScreenData::ID_LEVELUP, pets().getPetLevel(getPetFamilyId()));
    setTransitioning(false);
}

// The hint leaves it to the screen whether it can be touched again.
void FeedScreen::onCalloutComplete(const std::string&)
{
    // A hint can end in the middle of an animation or when another screen has the focus, and touch
    // must stay off then.
    setTouchable(mHasFocus && !mIsLevellingUp && !isTransitioning());
}

void FeedScreen::goOn()
{
    // The phone's back key gets here also when nothing can be touched.
    const bool mustFeed = mCalloutManager->getCurrentCalloutID() == CalloutConstants::ID_PETS_USE_FOOD && canFeed();
    if (!mViewContainer->touchable || mustFeed)
        return;
    // Remembered until the transition has ended, where onTransitionOffComplete() takes it as the
    // sign that the player left by this button.
    mIsPetChosen = true;
    mCalloutManager->calloutEvent(CalloutConstants::EVENT_PETS_USE_BTN_TRIGGERED);
    // Undoes what setDefinition() set: this time the player leaves for good, and the transition is
    // wanted.
    mDefinition->mDisableTransition = false;
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}

void FeedScreen::onTransitionOffComplete()
{
    // The flag is cleared as it is read, so one choice resumes the game once. Leaving in another
    // way, as for the shop, sends nothing.
    if (std::exchange(mIsPetChosen, false))
        send(Actions::RETURN_TO_GAME_AFTER_PET_CHOICE);
}

void FeedScreen::handleTouch(TouchEvent& event)
{
    for (const Touch& touch : event.touches())
        if (touch.phase == TouchPhase::Began)
            view().touchPet(touch);
}

void FeedScreen::focusReceived()
{
    MBScreen::focusReceived();
    view().focusReceived();
}

void FeedScreen::focusLost()
{
    MBScreen::focusLost();
    view().focusLost();
}
