/*
 * Offers the friends to a player who is logged in and the Facebook login to others. invite() sends
 * the ticked ids in one request. InviteRewardsConfigManager turns a good answer into the rewards
 * earned, and onInvited() then clears search and ticks and refreshes the screen with them.
 */
#include "screens/friends/InviteScreen.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/friends/FriendSelectScreenView.h"

#include <algorithm>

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

// Facebook may answer when the player has long closed the dialog: it counts and pays all the same.
void InviteScreen::invite()
{
    const std::string friends = getFriendSelectedIds();
    if (friends.empty())
        return;
    // The lambda below captures these two callbacks and not this: counting needs no screen, only
    // showing the result does.
    const Callback<const std::vector<std::string>&> show(this, &InviteScreen::onInvited);
    const Callback<> showFailure(this, [] { openFailure(); });
    const auto onAnswer = [show, showFailure](bool success, const std::string&, const std::string& friendIds) {
        // The manager's onInvited() is the argument, so it has run before show touches the screen.
        if (success || Config::INVITES_ALWAYS_SUCCEED)
            return show(InviteRewardsConfigManager::getInstance().onInvited(friendIds));
        // The ids are joined by commas: "a,b,c" has two of them and counts as 3.
        send(Actions::SWRVE_INVITE_FRIENDS_FAIL, static_cast<int>(std::ranges::count(friendIds, ',')) + 1);
        showFailure();
    };
    send(Actions::INVITE_REQUEST,
         create<MessageRequest>(profile().getServerUid(), profile().mFBid, "", friends,
                                MessageRequest::TYPE_INVITE_FRIEND, MessageRequest::Sent(onAnswer)));
}

void InviteScreen::onInvited(const std::vector<std::string>& rewards)
{
    view().search(""); // those whom it has found are gone
    toggleSelectAll(false);
    // Set before the refresh, since the view fetches them from here when its transition has ended.
    mNewRewards = rewards;
    refreshScreen();
}
