#include "screens/friends/InviteScreen.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/SwrveService.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "screens/friends/InviteScreenView.h"

#include <algorithm>

using Rewards = InviteRewardsConfigManager;

InviteScreenView& InviteScreen::view() const { return static_cast<InviteScreenView&>(*mView); }

std::string InviteScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_INVITE_FRIENDS); }

std::string InviteScreen::getBodyText() const
{
    return isLoggedIn() ? "" : AssetManager::getTextFromId(TextIds::MB_MESSAGES_INVITE_NO_FACEBOOK_LOGIN);
}

std::vector<MenuButton> InviteScreen::getButtons() const
{
    return {
        {BTN_ID_INVITE_SELECT_ALL, TextIds::ALL_SELECT_ALL, &InviteScreen::invertSelectAll, isLoggedIn()},
        {BTN_ID_INVITE_SEND, TextIds::MB_INVITE, &InviteScreen::invite, isLoggedIn(), haveFriendsSelected()},
        {BTN_ID_INVITE_FACEBOOK_LOGIN, TextIds::MB_OPTIONS_FACEBOOK_LOGIN, &InviteScreen::logInToFacebook,
         !isLoggedIn()},
        {BTN_ID_INVITE_CLOSE, -1, Actions::GOTO_PREVIOUS_POP_CURRENT},
    };
}

// Inviting

void InviteScreen::invite()
{
    const std::string friends = getFriendSelectedIds();
    if (!friends.empty())
        send(Actions::INVITE_REQUEST,
             create<MessageRequest>(profile().getServerUid(), profile().mFBid, "", friends,
                                    MessageRequest::TYPE_INVITE_FRIEND,
                                    MessageRequest::Sent(this, &InviteScreen::onSendInvitesComplete)));
}

void InviteScreen::onSendInvitesComplete(bool success, const std::string&, const std::string& friendIds)
{
    const int numInvited = static_cast<int>(std::ranges::count(friendIds, ',')) + 1;
    if (!success && !Config::INVITES_ALWAYS_SUCCEED) {
        send(Actions::SWRVE_INVITE_FRIENDS_FAIL, numInvited);
        return openFailure();
    }
    FacebookUsers::getInstance().markFriendsStringInvited(friendIds);
    removeFriendItems(friendIds);
    updateRewards(numInvited);
    view().resetSearchBar();
    toggleSelectAll(false);
}

// Rewards. All of it is one save, so nothing is paid twice or lost whenever the game ends.

int InviteScreen::getRewardState(std::string_view rewardId)
{
    const auto& states = profile().getInvitesRewardData();
    return states.has(rewardId) ? states.get(rewardId) : ProfileMossbud::INVITE_REWARD_UPCOMING;
}

void InviteScreen::updateRewards(int numInvited)
{
    profile().incNumInvitesSent(numInvited);
    send(Actions::SWRVE_INVITE_FRIENDS_SUCCESS, numInvited);
    bool isNextDue = false;
    for (const Ref<RewardItemData>& reward : Rewards::getInstance().getItems()) {
        const int state = getRewardState(reward->mId);
        if (state == ProfileMossbud::INVITE_REWARD_COLLECTED)
            continue;
        if (profile().getNumInvitesSent() >= reward->mReq) {
            collectReward(*reward);
            isNextDue = true;
        } else if (isNextDue || state == ProfileMossbud::INVITE_REWARD_ACTIVE) {
            profile().setInviteRewardsData(reward->mId, ProfileMossbud::INVITE_REWARD_ACTIVE);
            view().setRewardState(reward->mId, ProfileMossbud::INVITE_REWARD_ACTIVE);
            break;
        }
    }
    profile().writeClientData(false);
}

void InviteScreen::collectReward(const RewardItemData& reward)
{
    profile().setInviteRewardsData(reward.mId, ProfileMossbud::INVITE_REWARD_COLLECTED);
    if (const Currency* currency = CurrencyController::pay(reward.mType, reward.mAmount))
        SwrveService::getInstance().currencyGivenEvent("social_n.reward_" + reward.mId, reward.mAmount,
                                                       std::string(currency->name), profile().getUnits(*currency));
    else if (reward.mType == Rewards::ITEM_TYPE_PET)
        PetController::getInstance().unlockPetFamily(reward.mAwardId);
    view().setRewardState(reward.mId, ProfileMossbud::INVITE_REWARD_COLLECTED);
}
