// Invites friends who don't play yet, and pays for it: each reward as soon as enough invitations have gone out.
#pragma once

#include "metagame/rewards/RewardItemData.h"
#include "screens/friends/FriendSelectScreen.h"

class InviteScreenView;

class InviteScreen : public FriendSelectScreen {
public:
    static constexpr std::string_view BTN_ID_INVITE_SELECT_ALL = "BTN_ID_INVITE_SELECT_ALL";
    static constexpr std::string_view BTN_ID_INVITE_SEND = "BTN_ID_INVITE_SEND";
    static constexpr std::string_view BTN_ID_INVITE_CLOSE = "BTN_ID_INVITE_CLOSE";
    static constexpr std::string_view BTN_ID_INVITE_FACEBOOK_LOGIN = "BTN_ID_OPTIONS_FACEBOOK_LOGIN";

    InviteScreen() : FriendSelectScreen(false, false) {}
    void onNews() override { refreshScreen(); }

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;
    std::string_view getSelectAllId() const override { return BTN_ID_INVITE_SELECT_ALL; }

    static int getRewardState(std::string_view rewardId); // one of the profile's

private:
    InviteScreenView& view() const;

    void invite();
    void onSendInvitesComplete(bool success, const std::string& replyingToMsgId, const std::string& friendIds);
    void updateRewards(int numInvited);
    void collectReward(const RewardItemData& reward);
};
