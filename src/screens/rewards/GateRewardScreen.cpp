/*
 * Hands out what lay behind a gate, and in UpdateRewardScreen what comes with an update. Both
 * follow the same course: the definition is set, the reward is paid once loading is complete, the
 * view shows it, and Continue leaves. The update's screen replaces only the payment, the texts and
 * the way out.
 */
#include "screens/rewards/GateRewardScreen.h"

#include "configs/CalloutConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/rewards/GateRewardScreenView.h"

FIELDS(GateRewardScreenDefinition, KSScreenDef, FIELD(mObjectiveId))

using Catalogue = ObjectivesConfig;

void GateRewardScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    const std::string& id = static_cast<const GateRewardScreenDefinition&>(*definition).mObjectiveId;
    mObjectiveDef = Catalogue::getInstance().getObjectives(id);
    if (!mObjectiveDef) // a document's: there is no reward, and the player goes on
        mObjectiveDef = create<ObjectivesDef>(id);
    MBScreen::setDefinition(definition);
    // Only a pet gets this callout; a currency or a gate without a reward raises none.
    if (petRewarded())
        mCalloutManager->calloutEvent(CalloutConstants::EVENT_GATE_PET_AWARDED);
}

void GateRewardScreen::onLoadingComplete()
{
    MBScreen::onLoadingComplete();
    // Paid before the view shows anything, so mPaidReward is already set when showReward runs.
    mPaidReward = pay();
    static_cast<GateRewardScreenView&>(*mView).showReward();
}

PaidReward GateRewardScreen::pay() const
{
    // The save names the gate whose reward is still owed. If it names another one, nothing is paid
    // and an empty PaidReward comes back, so opening the screen does not earn anything by itself.
    const bool isOwed = profile().getSave().mGateRewardOwed == mObjectiveDef->mId;
    return isOwed ? LevelController::getInstance().payGateReward() : PaidReward();
}

bool GateRewardScreen::petRewarded() const
{
    // Whatever is neither "none" nor a known currency is taken for a pet.
    return getRewardType() != Catalogue::REWARD_TYPE_NONE && !Currency::find(getRewardType());
}

std::string GateRewardScreen::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::MB_GATE_TITLE_UNLOCKED);
}

std::string GateRewardScreen::getBodyText() const
{
    // A currency brings its own text, a pet the usual one. What remains is a gate without a
    // reward, where the text speaks of the end of the content.
    const Currency* currency = Currency::find(getRewardType());
    return AssetManager::getTextFromId(currency            ? currency->behindGate
                                           : petRewarded() ? TextIds::MB_GATE_BODY_UNLOCKED
                                                           : TextIds::MB_GATE_BODY_UNLOCKED_END_OF_CONTENT);
}

std::vector<MenuButton> GateRewardScreen::getButtons() const
{
    return {{GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE, TextIds::ALL_CONTINUE,
             &GateRewardScreen::onContinue}};
}

void GateRewardScreen::onContinue()
{
    CurrencyController::catchUpAll(); // the pieces may still fly
    leave();
}

void GateRewardScreen::leave() const { send(Actions::GOTO_MAP_UNLOCK_GATE); }

// For an update.

PaidReward UpdateRewardScreen::pay() const
{
    // No check for a debt here: the id goes to LevelController, and its answer is what the screen
    // shows as paid.
    return LevelController::getInstance().payUpdateReward(mObjectiveDef->mId);
}

// There is no gate to open on the map, so this just returns to the previous screen.
void UpdateRewardScreen::leave() const { send(Actions::GOTO_PREVIOUS_POP_CURRENT); }

std::string UpdateRewardScreen::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::MB_UPDATE_REWARD_SCREEN_TITLE);
}

std::string UpdateRewardScreen::getBodyText() const
{
    const Currency* currency = Currency::find(getRewardType());
    // The amount fills the first place in the text and the currency's title the second. A reward
    // that is no currency leaves the body empty.
    return currency ? KSString::format(AssetManager::getTextFromId(TextIds::MB_UPDATE_REWARD_SCREEN_BODY),
                                       getRewardAmount(), AssetManager::getTextFromId(currency->title))
                    : "";
}
