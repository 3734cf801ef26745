// Pets, gates, friends, videos, and the events that documents tie to actions.
#include "app/actions/ActionHandlerSwrve.h"
#include "configs/Config.h"
#include "framework/services/SwrveEventDefinition.h"
#include "framework/shell/Actions.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/friends/LeaderboardData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/EconomyConfig.h"

using namespace SwrveEvents;

namespace {

// Pets.

void feedPet(const Value& food)
{
    // The action's data is only the amount of food and names no pet, so the event goes to
    // whichever family is selected when the action is handled. A change of selection in between
    // would put the meal down to the wrong family.
    const PetController& pets = PetController::getInstance();
    const std::string& id = pets.getSelectedPetFamilyId();
    // Two of the keys are built from the family's id: for a family "owl" they are owl_feedTotal
    // and owl_level. Both values are read now, so the total counts this meal only if the
    // controller has already added it.
    consume(
        "food.consume", EconomyConfig::CURRENCY_FOOD, food.integer(),
        {{"petId", id}, {id + "_feedTotal", pets.getPetFamilyFeedLevel(id)}, {id + "_level", pets.getPetLevelId(id)}});
}

// Shared by levelling up and evolving, which differ in the event's name alone. The level is read
// at the time of the call, so whoever sends the action must raise the pet first, or _newLevel
// holds the old one.
void growPet(const std::string& name)
{
    const PetController& pets = PetController::getInstance();
    const std::string& id = pets.getSelectedPetFamilyId();
    event(name, {{"petId", id}, {id + "_newLevel", pets.getPetLevelId(id)}});
}
void levelUpPet() { growPet("pet_n.level_up"); }
void evolvePet() { growPet("pet_n.evolve"); }
// The family comes from the sender here, not from the selection as in the events above: the pet
// just unlocked needn't be the selected one.
void unlockPet(const Value& familyId) { event("pet_n.unlock", {{"petId", familyId}}); }

// Gates.

void gate(const std::string& name, const Value& data)
{
    // Both gate events expect the gate's definition as their data. Anything else gives null here,
    // and no event is sent.
    const auto gate = data.object<ObjectivesDef>();
    if (!gate)
        return;
    const std::string& id = gate->mId;
    // For a gate "g5" the payload has gateId = g5 and the keys g5_reqType, g5_reqAmount and
    // g5_playerStars. The requirements come from the definition, the stars from the player's total
    // at this moment, so the two can be compared for each gate.
    event(name,
          {{"gateId", id},
           {id + "_reqType", gate->getReqKeysString()},
           {id + "_reqAmount", gate->getReqValuesString()},
           {id + "_playerStars", LevelController::getInstance().getTotalStars()}});
}
void gateNotify(const Value& data) { gate("gate.notify", data); }
void unlockGate(const Value& data) { gate("gate.unlock_success", data); }

// Asked anew for each of the three events below, so they name the gate that is current when each
// is sent. If the player moves on between asking and the answer, the first and the last of them
// name different gates.
std::string gateId() { return LevelController::getInstance().getCurrentGateId(); }
void doAskFriendsForGateUnlockInit() { event("gate.ask_friend_init", {{"gateId", gateId()}}); }
void doAskFriendsForGateUnlockFail(const Value& problem)
{
    // The data of a failure is its message, while the success below takes the number of friends
    // asked.
    event("gate.ask_friend_fail", {{"gateId", gateId()}, {"errorMsg", problem.text()}});
}
void doAskFriendsForGateUnlockSuccess(const Value& friends)
{
    event("gate.ask_friend_success", {{"gateId", gateId()}, {"numFriendsAsked", friends.integer()}});
}

// Friends.

void loggedInToFBSuccess()
{
    // The amount is the configured one and not taken from the action. The balance is the profile's
    // gold as it stands when the action is handled, so it depends on whether the reward has been
    // booked by then.
    give("facebook.login_success", Config::FB_LOGIN_GOLD_AMOUNT, EconomyConfig::CURRENCY_GOLD, profile().getGold());
}

// With the balances before the page has paid.
void fbLikePopupAccepted(const Value& data)
{
    // The data must be the liked page itself, as its reward, id and address all come from it.
    // Without one nothing is sent.
    const auto page = data.object<FBLikeItemData>();
    if (!page)
        return;
    // This is null for a type that is no known currency, and the lines below allow for that in
    // three places: the reward's key, the currency's name and the balance.
    const Currency* currency = Currency::find(page->mType);
    Record payload = {{"levelId", SessionData::getInstance().mLastLevelId},
                      {"goldBal", profile().getGold()},
                      {"foodBal", profile().getFoodUnits()}};
    // The key is named after the currency: a page that pays 5 of a currency called "gold" adds
    // goldReward = 5. With an unknown currency the key is left out altogether.
    if (currency)
        payload.emplace_back(std::string(currency->name) + "Reward", page->mAmount);
    payload.emplace_back("id", page->mId);
    payload.emplace_back("url", page->getPageUrl());
    // The event goes out even for an unknown currency, then with an empty name and -1 in place of
    // a balance. The amount is passed on in both cases.
    give("facebook.like_popup_accepted", page->mAmount, std::string(currency ? currency->name : ""),
         currency ? profile().getUnits(*currency) : -1, payload);
}

void doLeaderboardPost(const Value& data)
{
    // The level's id is a value of its own and also the start of two keys: a row for level "L12"
    // gives L12_petId and L12_score. Data that is no row of the leaderboard sends nothing.
    if (const auto row = data.object<LeaderboardData>())
        event("leaderboard.post_highscore",
              {{"levelId", row->mLevelId},
               {row->mLevelId + "_petId", row->mPetId},
               {row->mLevelId + "_score", row->mScore}});
}

void tellInvite(const std::string& name, const Value& friends)
{
    // Only numInvites belongs to this action; the other three describe the player at this moment.
    // The total therefore includes these invites only if the profile has counted them before the
    // action is sent.
    event(name,
          {{"numInvites", friends.integer()},
           {"numInvitesTotal", profile().getNumInvitesSent()},
           {"inviteScreenShownCount", profile().getInviteScreenShownCount()},
           {"highestLevelId", highestLevelId()}});
}
void doFriendInviteInit(const Value& friends) { tellInvite("social_n.friend_invite_init", friends); }
void doFriendInviteSuccess(const Value& friends) { tellInvite("social_n.friend_invite_success", friends); }
void doFriendInviteFail(const Value& friends) { tellInvite("social_n.friend_invite_fail", friends); }

void doShareScreenshot(const Value& screenId) { event("social_n.share_screenshot", {{"screenId", screenId}}); }

// Videos that players watch for lives or food.

void video(const std::string& name, const Value& type, std::string_view counter, const std::string& total)
{
    // The payload names the type of this one video, then adds a counter for each type in
    // OPT_IN_VIDEO_TYPES, not just for this one. With a type "food" and the total
    // "_VidsStartedTotal", the profile's STARTS count for food goes out as food_VidsStartedTotal.
    Record payload = {{"type", type}, {"highestLevelId", highestLevelId()}};
    for (const std::string& each : ShopItems::OPT_IN_VIDEO_TYPES)
        payload.emplace_back(each + total, profile().getOptInVideosKeyVal(each, counter));
    event(name, payload);
}
// In this function and its three siblings the counter and the ending of the key belong together.
// Mixing them up would send one count under another's name, and nothing would fail.
void doUnityVideoStarted(const Value& type) { video("shop.video_started", type, "STARTS", "_VidsStartedTotal"); }
void doUnityVideoCompleted(const Value& type)
{
    video("shop.video_completed", type, "COMPLETES", "_VidsCompletedTotal");
}
void doUnityVideoSkipped(const Value& type) { video("shop.video_skipped", type, "SKIPS", "_VidsSkippedTotal"); }
void doUnityVideoCouldntShow(const Value& type)
{
    video("shop.video_couldnt_show", type, "COULDNT_SHOW", "_VidsCouldntShowTotal");
}

// Events of documents.

std::vector<SwrveRewardObj> rewardsOf(const Value& rewards)
{
    // Data that is no list gives no rewards, and the purchase is still reported. The order of the
    // list is kept.
    std::vector<SwrveRewardObj> found;
    if (rewards.list())
        for (const Value& each : *rewards.list())
            found.push_back({each["name"].text(), each["type"].text(), each["amount"].integer()});
    return found;
}

void doSwrveConfigEvent(const Value& data)
{
    // The definition says by its type which call of the service to make, and its default
    // parameters fill in that call's arguments. Data that is no definition sends nothing.
    const auto definition = data.object<SwrveEventDefinition>();
    if (!definition)
        return;
    using Kind = SwrveEventDefinition;
    const Value& with = definition->mDefaultParams;
    const std::string &name = definition->mName, &type = definition->mType;
    // The service takes a function that yields the payload, not the payload itself. The copy is
    // made here and belongs to that function, so it can be called after the definition has gone.
    const SwrveService::Payload payload = [copy = definition->mPayload.copy()] { return copy; };
    // At most one branch runs, and a type that matches none sends nothing. mName serves the
    // custom, buy-in and currency events; a purchase goes by its itemId, an IAP by its product_id,
    // and a user event carries no name. Costs in local currency are read with number(), which
    // keeps fractions, those of a purchase with integer().
    if (type == Kind::SWRVE_EVENT_TYPE_CUSTOM)
        service().event(name, payload);
    else if (type == Kind::SWRVE_EVENT_TYPE_PURCHASE)
        service().purchaseEvent(
            with["itemId"].text(),
            {with["itemId"].text(), with["cost"].integer(), with["currency"].text(), with["quantity"].integer()},
            payload);
    else if (type == Kind::SWRVE_EVENT_TYPE_IAP)
        service().iapEvent(with["product_id"].text(),
                           {with["product_id"].text(), with["cost"].number(), with["local_currency"].text(),
                            with["quantity"].integer(), with["receipt"].text(), with["receipt_signature"].text(),
                            with["transaction_id"].text(), with["app_store"].text(), rewardsOf(with["rewards"])},
                           payload);
    else if (type == Kind::SWRVE_EVENT_TYPE_BUY_IN)
        service().buyInEvent(name,
                             {with["cost"].number(), with["local_currency"].text(), with["reward_amount"].integer(),
                              with["reward_currency"].text(), with["payment_provider"].text()},
                             payload);
    else if (type == Kind::SWRVE_EVENT_TYPE_CURRENCY_GIVEN)
        service().currencyGivenEvent(name, with["givenAmount"].integer(), with["givenCurrency"].text(), 0, payload);
    else if (type == Kind::SWRVE_EVENT_TYPE_USER)
        service().userEvent(with["user_initiated"].truth(), payload, with["extra_vars"]);
}

} // namespace

// The functions above are reached through this table alone, so a new one does nothing until it has
// a row. Handlers that need no data leave out the parameter, and events that consist of a name
// only are written as lambdas in their row.
const ActionTable ActionHandlerSwrve::SOCIAL = {
    {Actions::SWRVE_PET_FEED, feedPet},
    {Actions::SWRVE_PET_LEVEL_UP, levelUpPet},
    {Actions::SWRVE_PET_EVOLVE, evolvePet},
    {Actions::SWRVE_PET_UNLOCK, unlockPet},

    {Actions::SWRVE_GATE_NOTIFY, gateNotify},
    {Actions::SWRVE_GATE_UNLOCK, unlockGate},
    {Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_INIT, doAskFriendsForGateUnlockInit},
    {Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_FAIL, doAskFriendsForGateUnlockFail},
    {Actions::SWRVE_ASK_FRIENDS_FOR_GATE_UNLOCK_SUCCESS, doAskFriendsForGateUnlockSuccess},

    {Actions::SWRVE_LOGIN_TO_FB_INIT, [] { event("facebook.login_init"); }},
    {Actions::SWRVE_LOGIN_TO_FB_FAIL, [] { event("facebook.login_fail"); }},
    {Actions::SWRVE_LOGIN_TO_FB_CANCELLED, [] { event("facebook.login_cancelled"); }},
    {Actions::SWRVE_LOGIN_TO_FB_SUCCESS, loggedInToFBSuccess},
    {Actions::SWRVE_FB_LIKE_POPUP_SHOWN, [] { event("facebook.like_popup_shown"); }},
    {Actions::SWRVE_FB_LIKE_POPUP_ACCEPTED, fbLikePopupAccepted},
    {Actions::SWRVE_FB_LIKE_POPUP_DISMISSED, [] { event("facebook.like_popup_dismissed"); }},
    {Actions::SWRVE_POST_LEADERBOARD_HIGHSCORE, doLeaderboardPost},
    {Actions::SWRVE_INVITE_FRIENDS_INIT, doFriendInviteInit},
    {Actions::SWRVE_INVITE_FRIENDS_SUCCESS, doFriendInviteSuccess},
    {Actions::SWRVE_INVITE_FRIENDS_FAIL, doFriendInviteFail},
    {Actions::SWRVE_SCREENSHOT, doShareScreenshot},
    {Actions::SWRVE_RATE_GAME_SHOWN, [] { event("rate_game.shown"); }},
    {Actions::SWRVE_RATE_GAME_ACCEPTED, [] { event("rate_game.accepted"); }},
    {Actions::SWRVE_RATE_GAME_DISMISSED, [] { event("rate_game.dismissed"); }},

    {Actions::SWRVE_UNITY_ADS_VIDEO_START, doUnityVideoStarted},
    {Actions::SWRVE_UNITY_ADS_VIDEO_COMPLETE, doUnityVideoCompleted},
    {Actions::SWRVE_UNITY_ADS_VIDEO_SKIP, doUnityVideoSkipped},
    {Actions::SWRVE_UNITY_ADS_VIDEO_COULDNT_SHOW, doUnityVideoCouldntShow},

    {Actions::SWRVE_CONFIG_EVENT, doSwrveConfigEvent},
};
