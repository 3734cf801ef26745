// Invites friends who don't play yet, and pays for it: each reward as soon as enough invitations have gone out.
#pragma once

#include "screens/friends/FriendSelectScreen.h"

class InviteScreen : public FriendSelectScreen {
public:
    static constexpr std::string_view BTN_ID_INVITE_SELECT_ALL = "BTN_ID_INVITE_SELECT_ALL";
    static constexpr std::string_view BTN_ID_INVITE_SEND = "BTN_ID_INVITE_SEND";
    static constexpr std::string_view BTN_ID_INVITE_CLOSE = "BTN_ID_INVITE_CLOSE";
    static constexpr std::string_view BTN_ID_INVITE_FACEBOOK_LOGIN = "BTN_ID_OPTIONS_FACEBOOK_LOGIN";

    InviteScreen() : FriendSelectScreen(false, false) {}
    void onNews() override { onFriendsChanged(); }

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;
    std::string_view getSelectAllId() const override { return BTN_ID_INVITE_SELECT_ALL; }

    std::vector<std::string> mNewRewards; // the next view celebrates them

private:
    void invite();
    void onInvited(const std::vector<std::string>& rewards); // that it has earned
};
