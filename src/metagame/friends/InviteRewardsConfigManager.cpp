/*
 * Pays the player for the number of invitations he has sent and decides when to remind him of
 * them. readItems fills mItems in order of requirement, and payEarned walks it in that order,
 * comparing each item with the profile's count. The state of each reward is kept in the profile,
 * not in the items, so a new table doesn't undo what was collected. onInvited runs the whole
 * sequence of counting, paying, marking and saving.
 */
#include "metagame/friends/InviteRewardsConfigManager.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/SwrveService.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/InviteRewards.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"

#include <algorithm>

// MIN_LEVEL_INDEX belongs to InviteRewards, so it is bound by name and pointer; canShowInvitesBtn
// reads it there.
FIELDS(InviteRewardsConfigManager, Object, FIELD(ITEM_TYPE_PET), FIELD(MIN_TIME_DELAY, Within{0, 1e12}),
       Field("MIN_LEVEL_INDEX", &InviteRewards::MIN_LEVEL_INDEX, Within{0, 1000}))

namespace {

// Asks the manager anew on each call, so the ids are those of the table read last.
class RewardsForTheSave : public InviteRewards {
public:
    std::vector<std::string> getItemIds() const override
    {
        std::vector<std::string> ids;
        for (const Ref<RewardItemData>& each : InviteRewardsConfigManager::getInstance().getItems())
            ids.push_back(each->mId);
        return ids;
    }
};

} // namespace

InviteRewardsConfigManager::InviteRewardsConfigManager()
    : TableConfigManager(Config::INVITE_REWARDS_CONFIG_NAME, Config::INVITE_REWARDS_CONFIG_SAVE_NAME,
                         Config::INVITE_REWARDS_URL)
{
}

void InviteRewardsConfigManager::init() { InviteRewards::use(create<RewardsForTheSave>()); }

void InviteRewardsConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::INVITE_REWARDS_URL = url;
}

void InviteRewardsConfigManager::initFromJsonFile()
{
    setOwnTable(AssetManager::getDataFromID(Ids::DATA_INVITE_REWARDS_JSON_ID));
}

void InviteRewardsConfigManager::readItems(const Value& table)
{
    // The table given here replaces the list completely. It has to be a record, since the pointer
    // is used without a test.
    mItems.clear();
    for (const auto& [id, entry] : *table.record())
        mItems.push_back(create<RewardItemData>(id, entry));
    // payEarned stops at the first reward out of reach, which is right only while requirements
    // ascend. Items with equal requirements keep the order of the table.
    std::ranges::stable_sort(mItems, {}, [](const auto& item) { return item->mReq; });
    // Comes after the list is filled, because RewardsForTheSave takes its ids from there. States
    // that are already saved are left alone.
    if (profile().getInvitesRewardData().empty())
        profile().initInviteRewards();
}

Ref<RewardItemData> InviteRewardsConfigManager::getItemById(std::string_view id) const
{
    const auto found = std::ranges::find(mItems, id, [](const auto& item) -> std::string_view { return item->mId; });
    return found == mItems.end() ? nullptr : *found;
}

int InviteRewardsConfigManager::getRewardState(std::string_view id) const
{
    const auto& states = profile().getInvitesRewardData();
    // A reward that the save doesn't know yet, such as one new in the table, counts as upcoming.
    return states.has(id) ? states.get(id) : ProfileMossbud::INVITE_REWARD_UPCOMING;
}

// All of it is one save, so nothing is paid twice or lost whenever the game ends.
std::vector<std::string> InviteRewardsConfigManager::onInvited(const std::string& friendIds)
{
    // Counts commas, so "7,9,12" gives 3. The text has to name at least one friend, as an empty
    // one would also count as 1.
    const int number = static_cast<int>(std::ranges::count(friendIds, ',')) + 1;
    profile().incNumInvitesSent(number);
    sendAction(Actions::SWRVE_INVITE_FRIENDS_SUCCESS, number);
    // Has to follow the count above, which payEarned compares with the requirements.
    const std::vector<std::string> paid = payEarned();
    FacebookUsers::getInstance().markFriendsStringInvited(friendIds); // an open list of friends is built anew
    profile().writeClientData(false);
    return paid;
}

// With requirements of 5, 10 and 20 and 12 invitations sent, the first two are paid, the third
// becomes active and the walk ends. A second call skips what is collected and pays nothing. It
// doesn't write the save itself, as onInvited does afterwards.
std::vector<std::string> InviteRewardsConfigManager::payEarned()
{
    std::vector<std::string> paid;
    for (const Ref<RewardItemData>& each : mItems) {
        const int state = getRewardState(each->mId);
        if (state == ProfileMossbud::INVITE_REWARD_COLLECTED)
            continue;
        if (profile().getNumInvitesSent() >= each->mReq) {
            pay(*each);
            paid.push_back(each->mId);
        } else {
            profile().setInviteRewardsData(each->mId, ProfileMossbud::INVITE_REWARD_ACTIVE);
            break;
        }
    }
    return paid;
}

void InviteRewardsConfigManager::pay(const RewardItemData& reward)
{
    // The state is what keeps payEarned from paying this reward again.
    profile().setInviteRewardsData(reward.mId, ProfileMossbud::INVITE_REWARD_COLLECTED);
    if (const Currency* currency = CurrencyController::payReward(reward.mType, reward.mAmount, reward.mId))
        SwrveService::getInstance().currencyGivenEvent("social_n.reward_" + reward.mId, reward.mAmount,
                                                       std::string(currency->name), profile().getUnits(*currency));
    else if (reward.mType == ITEM_TYPE_PET) {
        // A pet is counted once whatever mAmount says, and mAwardId tells which family is
        // unlocked.
        profile().countReward(reward.mAwardId, 1, reward.mId);
        PetController::getInstance().unlockPetFamily(reward.mAwardId);
    }
}

bool InviteRewardsConfigManager::canShowInvitesBtn() const
{
    // The comparison is strict: with a minimum of 10 the button appears from level index 11.
    return profile().getHighestLevelIndex() > InviteRewards::MIN_LEVEL_INDEX;
}

bool InviteRewardsConfigManager::canShowPopup() const
{
    const FacebookUsers& friends = FacebookUsers::getInstance();
    // The reminder needs all of these at once. At 49 invitations he can still be reminded, at 50
    // no more.
    return MessageRequest::canSend() && friends.isLoggedIn() && friends.haveFriends() && !mPopupShown
        && canShowInvitesBtn() && profile().getNumInvitesSent() < MOST_INVITES
        && KSUtils::hasPassed(MIN_TIME_DELAY, profile().getInviteScreenLastShownTimestamp(), profile().now());
}

void InviteRewardsConfigManager::showPopup()
{
    // Both the flag for this run and the time in the profile are set before the screen is
    // requested, so canShowPopup already says no by then.
    mPopupShown = true;
    profile().incInviteScreenShownCount(profile().now());
    sendAction(ScreenData::ID_INVITE);
}
