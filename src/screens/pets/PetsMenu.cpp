/*
 * Runs a screen that shows one pet family at a time, held in mPetFamilyId, from which titles,
 * texts and buttons are worked out afresh on each call. When a head comes to rest the view calls
 * petSelected here and then redraws itself from these getters. The button handlers turn the
 * carousel through the view, leave the screen or start an unlock. Leaving and picking wait for the
 * view's mLoadingSecondRoundComplete, while hiding marks its slide with setTransitioning so that
 * touches and settling heads are passed over until it ends.
 */
#include "screens/pets/PetsMenu.h"

#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/pets/PetsMenuView.h"

FIELDS(PetsMenuDefinition, KSScreenDef, FIELD_EACH(mPetFamilyId, mFromMap, mFromInGame, mFromOptions),
       FIELD(mCoreGameDef, Shared{}))

namespace {

// That unlocks the family for gold; or none.
Ref<ShopItemData> itemFor(std::string_view familyId)
{
    // The map leads from the family id to a shop item id, and that id to the item. Callers test
    // the result before they use it.
    return ShopConfigManager::getInstance().getShopItemById(ShopConfig::PET_PREMIUM_UNLOCK_IDS_MAP[familyId].text());
}

} // namespace

void PetsMenu::setDefinition(const Ref<KSScreenDef>& definition)
{
    // Only the first definition chooses the family. One that is set later finds mPetFamilyId
    // filled and leaves the player at the pet he has scrolled to. An id that isn't a pet family,
    // such as the default, falls back to the selected one.
    if (mPetFamilyId.empty()) {
        const std::string& wanted = static_cast<const PetsMenuDefinition&>(*definition).mPetFamilyId;
        mPetFamilyId = PetConfig::isPetFamily(wanted) ? wanted : pets().getSelectedPetFamilyId();
    }
    MBScreen::setDefinition(definition);
}

// It may have been opened without a transition, but leaves with one.
void PetsMenu::onLoadingComplete()
{
    MBScreen::onLoadingComplete();
    if (mDefinition->mDisableTransition)
        mView->enableTransitions();
}

PetsMenuView& PetsMenu::view() const { return dynamic_cast<PetsMenuView&>(*mView); }

// The shown family.

bool PetsMenu::isPetLocked() const { return pets().isPetFamilyLocked(mPetFamilyId); }

std::string PetsMenu::getTitleText() const
{
    // Locked families share one title, so the name of a pet appears only once it is unlocked.
    return isPetLocked() ? AssetManager::getTextFromId(TextIds::MB_PETS_TITLE_LOCKED) : pets().getPetName(mPetFamilyId);
}

std::string PetsMenu::getPetLevelText() const { return pets().getPetLevelText(mPetFamilyId); }

std::string PetsMenu::getPowerDesc() const { return pets().getActivateText(mPetFamilyId); }

std::string PetsMenu::getPowerDescAnimTrackId() const { return pets().getPetLevel(mPetFamilyId)->mPowerDescImgId; }

std::string PetsMenu::getPetUnlockText() const { return pets().getPetUnlockText(mPetFamilyId); }

std::vector<std::string> PetsMenu::getUnlockButtonIds() const
{
    // The order here is the order in the panel: an invite reward gives invites, then premium; a
    // premium pet gives premium alone. Any other type gives an empty list, which makes the view
    // show the unlock text instead.
    const std::string& type = pets().getPetFamily(mPetFamilyId)->getUnlockType();
    std::vector<std::string> ids;
    if (type == PetConfig::PET_UNLOCK_INVITE_REWARD)
        ids.emplace_back(BTN_ID_PETS_UNLOCK_INVITES);
    if (type == PetConfig::PET_UNLOCK_INVITE_REWARD || type == PetConfig::PET_UNLOCK_PREMIUM)
        ids.emplace_back(BTN_ID_PETS_UNLOCK_PREMIUM);
    return ids;
}

void PetsMenu::petSelected(const std::string& petFamilyId)
{
    // The shown family changes even when it is locked, but the stored selection doesn't. Scrolling
    // from an unlocked pet to a locked one and leaving therefore keeps the unlocked one selected.
    mPetFamilyId = petFamilyId;
    if (!isPetLocked())
        pets().setSelectedPetFamilyId(petFamilyId, false);
}

// Buttons.

std::string_view PetsMenu::getMainButtonId() const
{
    return definition().mFromOptions ? BTN_ID_PETS_CONTINUE : BTN_ID_PETS_SELECT_CURRENT_PET;
}

std::vector<MenuButton> PetsMenu::getButtons() const
{
    const bool isOwn = !isPetLocked();
    // An own pet is never unlockable here, and a locked one only if its family accepts the
    // player's highest level. The premium button needs a shop item besides.
    const bool canBeUnlocked = !isOwn && pets().getPetFamily(mPetFamilyId)->isUnlockable(profile().getHighestLevelId());
    // Exactly one of select and continue is the main button, since getMainButtonId returns one of
    // these two ids. Back and hide exclude each other in the same way.
    const auto isMain = [main = getMainButtonId()](std::string_view id) { return id == main; };
    return {
        {BTN_ID_PETS_NEXT, TextIds::MB_PETS_BTN_NEXT, &PetsMenu::next, Config::PETS_SCROLL_BUTTONS_ON},
        {BTN_ID_PETS_PREV, TextIds::MB_PETS_BTN_PREVIOUS, &PetsMenu::previous, Config::PETS_SCROLL_BUTTONS_ON},
        {BTN_ID_PETS_SELECT_CURRENT_PET, TextIds::MB_PETS_BTN_SELECT_PET, &PetsMenu::pick,
         isMain(BTN_ID_PETS_SELECT_CURRENT_PET), isOwn},
        {BTN_ID_PETS_CONTINUE, TextIds::MB_PETS_BTN_CONTINUE, &PetsMenu::goBack, isMain(BTN_ID_PETS_CONTINUE), isOwn},
        {BTN_ID_PETS_BACK, TextIds::ALL_BACK, &PetsMenu::goBack, !hasHideBtn()},
        {BTN_ID_PETS_HIDE, -1, &PetsMenu::hideOrShow, hasHideBtn()},
        // The view shows these in its panel.
        {BTN_ID_PETS_UNLOCK_PREMIUM, -1, &PetsMenu::unlockPremium, false, canBeUnlocked && itemFor(mPetFamilyId)},
        {BTN_ID_PETS_UNLOCK_INVITES, TextIds::MB_UNLOCK_VIA_INVITES, &PetsMenu::invite, false, canBeUnlocked},
    };
}

std::string PetsMenu::getButtonText(const std::string& buttonId) const
{
    // The premium button alone has a text that depends on the shown family: the item's description
    // is the pattern and its price is put into it. Without an item the text is empty.
    if (buttonId != BTN_ID_PETS_UNLOCK_PREMIUM)
        return MBScreen::getButtonText(buttonId);
    const Ref<ShopItemData> item = itemFor(mPetFamilyId);
    return item ? KSString::format(item->mDesc, item->getPriceText()) : "";
}

void PetsMenu::next() { view().scrollPets(1); }

void PetsMenu::previous() { view().scrollPets(-1); }

void PetsMenu::goBack()
{
    // Does nothing while the pictures of a newly shown pet are loading. The flag starts as true,
    // so a player who hasn't scrolled can leave at once.
    if (view().mLoadingSecondRoundComplete)
        send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}

void PetsMenu::pick()
{
    if (!view().mLoadingSecondRoundComplete)
        return;
    mCalloutManager->calloutEvent(CalloutConstants::EVENT_PETS_USE_BTN_TRIGGERED);
    // Selects again although petSelected has done so before, this time with the second argument
    // left at its default.
    pets().setSelectedPetFamilyId(mPetFamilyId);
    open(ScreenData::ID_FEED_SCREEN, {{"mPetFamilyId", mPetFamilyId}, {"mCoreGameDef", definition().mCoreGameDef}});
}

// Unlocking.

void PetsMenu::invite() { InviteRewardsConfigManager::getInstance().showPopup(); }

void PetsMenu::unlockPremium()
{
    // The item is looked up at the press, for the family shown at that moment.
    const Ref<ShopItemData> item = itemFor(mPetFamilyId);
    if (!item)
        return;
    // Callback and tracking ids have to be on the item before it is sent, because the action is
    // given nothing but the item.
    item->mPurchaseCallback = Callback<>(this, &PetsMenu::onUnlockPremiumPet);
    item->mPurchaseSwrveInitId = Actions::SWRVE_BUY_PREMIUM_PET_INIT;
    item->mPurchaseSwrveSuccessId = Actions::SWRVE_BUY_PREMIUM_PET_SUCCESS;
    send(Actions::BUY_ITEM_WITH_GOLD, item);
}

// Goes through the view rather than straight to petSelected above: if the lock is gone by now, the
// family becomes the selected one, and texts, buttons and the pet's picture are renewed as well.
void PetsMenu::onUnlockPremiumPet() { view().petSelected(mPetFamilyId); }

// Hiding, to have a look at the board.

void PetsMenu::hideOrShow()
{
    // mMenuIsHidden keeps its old value during the slide and changes only in onHiddenOrShown.
    // Until then the transitioning flag holds off further touches.
    const Callback<> onComplete(this, &PetsMenu::onHiddenOrShown);
    setTransitioning(true);
    mMenuIsHidden ? view().doShowMenuTransition(onComplete) : view().doHideMenuTransition(onComplete);
}

void PetsMenu::onHiddenOrShown()
{
    // The transitioning flag must be cleared before showSettledPet, which returns without doing
    // anything as long as it is set.
    mMenuIsHidden = !mMenuIsHidden;
    setTransitioning(false);
    view().showSettledPet(); // the heads may have come to rest meanwhile
}

void PetsMenu::handleTouch(TouchEvent& event)
{
    // Any finger lifted brings a hidden menu back. The test sits inside the loop because the first
    // lifted finger starts the transition; a second one in the same event must not start another.
    for (const Touch& touch : event.touches())
        if (mMenuIsHidden && touch.phase == TouchPhase::Ended && !isTransitioning())
            hideOrShow();
}

void PetsMenu::focusReceived()
{
    view().updateText(); // what the player has bought may have unlocked it
    view().restorePetAnim();
    MBScreen::focusReceived();
}

// The view stays: its carousel may move, and the menu may be hidden.
void PetsMenu::onNews()
{
    // The texts and the pet are renewed in place, and a top bar is built anew only where there
    // already is one.
    view().updateText();
    view().restorePetAnim();
    if (view().mTopBar)
        view().createTopBar(true);
}

void PetsMenu::onTransitionOnComplete()
{
    MBScreen::onTransitionOnComplete();
    // The callout is for one pet at its first level, once the food suffices for the next. If that
    // took 50 units, 50 would do and 49 would not.
    const PetLevel& level = *pets().getPetLevel(mPetFamilyId);
    if (level.mId == "ID_PET_1_LEVEL_1" && FoodController::getInstance().getFoodUnits() >= level.mFoodNeededToLevelUp)
        mCalloutManager->calloutEvent(CalloutConstants::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD_LEVELUP_PET);
}
