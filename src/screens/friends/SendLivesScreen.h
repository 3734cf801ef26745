// Sends a life to each friend who is ticked. All who play the game are, at first.
#pragma once

#include "screens/friends/FriendSelectScreen.h"

class SendLivesScreen : public FriendSelectScreen {
public:
    static constexpr std::string_view BTN_ID_SEND_LIVES_SELECT_ALL = "BTN_ID_SEND_LIVES_SELECT_ALL";
    static constexpr std::string_view BTN_ID_SEND_LIVES_SEND = "BTN_ID_SEND_LIVES_SEND";
    static constexpr std::string_view BTN_ID_SEND_LIVES_BACK = "BTN_ID_SEND_LIVES_BACK";

    SendLivesScreen() : FriendSelectScreen(true) {}

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;
    std::string_view getSelectAllId() const override { return BTN_ID_SEND_LIVES_SELECT_ALL; }

private:
    void sendLives();
    void onSendLivesComplete(bool success, const std::string& replyingToMsgId, const std::string& friendIds);
};
