// The inbox: what friends ask for and what they give. The player ticks what he accepts.
#pragma once

#include "metagame/friends/MessageItem.h"
#include "screens/dialogs/MBScreen.h"

// Holds no messages itself: it asks the MessagesController each time, so nothing here goes stale
// when a load replaces them.
class MessagesScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_MESSAGES_LOGIN_TO_FACEBOOK = "BTN_ID_MESSAGES_LOGIN_TO_FACEBOOK";
    static constexpr std::string_view BTN_ID_MESSAGES_SELECT_ALL = "BTN_ID_MESSAGES_SELECT_ALL";
    static constexpr std::string_view BTN_ID_MESSAGES_ACCEPT = "BTN_ID_MESSAGES_ACCEPT";
    static constexpr std::string_view BTN_ID_MESSAGES_BACK = "BTN_ID_MESSAGES_BACK";

    void onLoadingComplete() override;
    void onNews() override { refreshScreen(); }

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

    bool haveMessages() const { return !getMessageItems().empty(); }
    // The vector is the caller's own but the messages are shared: a tick set through it is a tick
    // in the inbox.
    std::vector<Ref<MessageItem>> getMessageItems() const;
    bool haveSelectedAll() const { return mSelectedAll; }

private:
    void onMessagesLoaded();
    bool haveSelected() const;
    void toggleSelectAll();
    void setSelectAll(bool selected);
    void acceptSelected();
    void accept(const Ref<MessageItem>& message);
    void leave();

    // State of the box that ticks all. setSelectAll() and a finished load change it, taps on
    // single rows don't.
    bool mSelectedAll = false;
};
