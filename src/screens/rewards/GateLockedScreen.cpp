/*
 * Supplies the texts, stars, friend slots and actions for a gate that is still locked. The gate's
 * definition is looked up once when the screen opens, and the other methods read it from there.
 * Gold and friends both work by sending an action; this code does not open the gate itself. When
 * news comes, onNews checks the profile again and either closes the screen or refreshes it.
 */
#include "screens/rewards/GateLockedScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"

#include <algorithm>

FIELDS(GateLockedScreenDefinition, KSScreenDef, FIELD(mObjectiveId))

using Definition = GateLockedScreenDefinition;

void GateLockedScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    const std::string& id = static_cast<const Definition&>(*definition).mObjectiveId;
    // Settled before the base class gets the definition, because the getters use mObjectiveDef
    // without a test. An unknown id gets a definition made from the id alone, so the pointer is
    // never null afterwards.
    mObjectiveDef = ObjectivesConfig::getInstance().getObjectives(id);
    if (!mObjectiveDef) // a document's
        mObjectiveDef = create<ObjectivesDef>(id);
    MBScreen::setDefinition(definition);
}

void GateLockedScreen::onNews()
{
    const auto& gates = ObjectivesConfig::SEQ_GATES;
    // The position in the sequence tells whether the gate lies behind the player: at index 2 it is
    // passed once the current gate index is 3. An id outside the sequence yields the sequence's
    // length.
    const auto index = std::ranges::find(gates, mObjectiveDef->mId) - gates.begin();
    if (index < profile().getCurrentGateIndex() || !levels().checkNextGateUnlocked().empty()
        || profile().getCurGateFriendReqFbids().size() >= NUM_FRIEND_REQS)
        AppStateManager::getInstance().popScreen(ScreenData::ID_GATE_LOCKED);
    else
        refreshScreen();
}

std::string GateLockedScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_GATE_LOCKED); }

std::string GateLockedScreen::getBodyText() const
{
    // Surplus stars must not give a negative number: with 45 of 40 the text says 0, not -5.
    return KSString::format(AssetManager::getTextFromId(TextIds::MB_GATE_BODY_LOCKED),
                            std::max(getNeededStars() - getCurrentStars(), 0));
}

std::vector<MenuButton> GateLockedScreen::getButtons() const
{
    return {{Definition::BTN_ID_GATE_LOCKED_BACK, -1, Actions::GOTO_PREVIOUS_POP_CURRENT},
            {Definition::BTN_ID_GATE_LOCKED_UNLOCK, -1, &GateLockedScreen::buyUnlock, getUnlockItem() != nullptr},
            {Definition::BTN_ID_GATE_LOCKED_FRIEND_REQUEST, -1, &GateLockedScreen::askFriends}};
}

int GateLockedScreen::getCurrentStars() const { return LevelController::getInstance().getTotalStars(); }

int GateLockedScreen::getNeededStars() const
{
    return static_cast<int>(mObjectiveDef->getGoal(ObjectivesConfig::REQ_STARS));
}

// Gold.

Ref<ShopItemData> GateLockedScreen::getUnlockItem()
{
    const ShopConfigManager& shop = ShopConfigManager::getInstance();
    return shop.isLoaded() ? shop.getShopItemById(ShopConfig::GATE_UNLOCK_ID) : nullptr;
}

void GateLockedScreen::buyUnlock()
{
    // Looked up anew at the press, as the item may be gone since the rows were made.
    const Ref<ShopItemData> item = getUnlockItem();
    if (!item)
        return;
    // The item carries its own callback and tracking ids, so these are set before it is sent; a
    // callback left from another use must not run for this purchase.
    item->mPurchaseCallback = {};
    item->mPurchaseSwrveInitId = Actions::SWRVE_BUY_GATE_UNLOCK_INIT;
    item->mPurchaseSwrveSuccessId = Actions::SWRVE_BUY_GATE_UNLOCK_SUCCESS;
    send(Actions::BUY_ITEM_WITH_GOLD, item);
}

// Friends.

std::vector<FriendRequestObj> GateLockedScreen::getFriendReqObjs() const
{
    const auto& helpers = profile().getCurGateFriendReqFbids();
    // There are three slots whatever the profile holds. One helper fills slot 0 and leaves 1 and 2
    // as free places; a fourth helper would be left out.
    std::vector<FriendRequestObj> slots(NUM_FRIEND_REQS);
    for (std::size_t i = 0; i < std::min(helpers.size(), NUM_FRIEND_REQS); ++i)
        slots[i] = {FacebookUsers::getInstance().getUidFromFbid(helpers[i]), helpers[i], true};
    return slots;
}

void GateLockedScreen::askFriends()
{
    send(Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_INIT);
    // Without a login there is nobody to ask, so the press leads to the login offer instead, and
    // the request is not taken up again from here.
    if (FacebookUsers::getInstance().isLoggedIn())
        return send(Actions::ASK_FOR_GATE_UNLOCK_FB_POPUP, Value::Function(this, &GateLockedScreen::onFriendsAsked));
    send(Actions::OFFER_LOGIN);
}

void GateLockedScreen::onFriendsAsked(const Value& reply)
{
    // A reply without "to" counts as a failure, and its error message is passed on.
    if (!reply.has("to"))
        return send(Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_FAIL, reply["error"]["message"].text());
    // The recipients come as one text separated by commas, so "a,b,c" has two commas and counts as
    // 3. Nothing is reported when "to" is not a text.
    if (const auto* friends = reply["to"].get<std::string>())
        send(Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_SUCCESS, std::ranges::count(*friends, ',') + 1);
}
