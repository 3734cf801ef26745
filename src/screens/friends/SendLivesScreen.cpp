/*
 * Fills the friend selection screen for the giving of lives: its texts, its buttons and the
 * request behind them. Sending packs the ids of all ticked friends into one message request, and
 * the answer comes back to onSendLivesComplete, which shows the failure or leaves the screen.
 */
#include "screens/friends/SendLivesScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/profile/ProfileMossbud.h"

std::string SendLivesScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_SEND_LIVES); }
std::string SendLivesScreen::getBodyText() const { return AssetManager::getTextFromId(TextIds::MB_FRIEND_SELECT_BODY); }

std::vector<MenuButton> SendLivesScreen::getButtons() const
{
    // Whether anybody is ticked is asked while this list is built, so an older list doesn't follow
    // later ticks.
    return {
        {BTN_ID_SEND_LIVES_SELECT_ALL, TextIds::ALL_SELECT_ALL, &SendLivesScreen::invertSelectAll},
        {BTN_ID_SEND_LIVES_SEND, TextIds::MB_SEND, &SendLivesScreen::sendLives, true, haveFriendsSelected()},
        {BTN_ID_SEND_LIVES_BACK, -1, Actions::GOTO_PREVIOUS_POP_CURRENT},
    };
}

void SendLivesScreen::sendLives()
{
    const std::string friends = getFriendSelectedIds();
    if (friends.empty())
        return;
    send(Actions::GIFT_LIVES,
         create<MessageRequest>(profile().getServerUid(), profile().mFBid, "", friends, MessageRequest::TYPE_GIFT_LIVES,
                                MessageRequest::Sent(this, &SendLivesScreen::onSendLivesComplete)));
}

void SendLivesScreen::onSendLivesComplete(bool success, const std::string&, const std::string&)
{
    if (!success)
        return openFailure();
    // The function captures nothing, so it doesn't depend on this screen when it runs.
    ActionsManager::getInstance().whenHandled(
        [] { send(Actions::GOTO_PREVIOUS_POP_CURRENT, ScreenData::ID_SEND_LIVES); });
}
