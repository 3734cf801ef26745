/*
 * Shows what the shared MessagesController holds and carries out what is ticked. Ticks live in the
 * messages, so the rows, the buttons and acceptSelected() go by the same state. accept() hands
 * requests to MessageReplies and settles gifts at once; afterwards the screen leaves and has the
 * messages loaded again.
 */
#include "screens/friends/MessagesScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/shell/Events.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/MessageReplies.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

namespace {

MessagesController& inbox() { return MessagesController::getInstance(); }

} // namespace

void MessagesScreen::onLoadingComplete()
{
    // Registered before the base's part, so that messages which arrive during it aren't missed.
    inbox().addEventListener(Events::MESSAGES_LOADED, Listener(this, &MessagesScreen::onMessagesLoaded));
    MBScreen::onLoadingComplete();
}

// New ones aren't ticked.
void MessagesScreen::onMessagesLoaded()
{
    // A load can only take the box's tick away, not set it. all_of() is true for an empty list, so
    // an empty inbox leaves it as it was.
    mSelectedAll = mSelectedAll && std::ranges::all_of(getMessageItems(), &MessageItem::isSelected);
    refreshScreen();
}

std::string MessagesScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_MESSAGES_TITLE); }

std::string MessagesScreen::getBodyText() const
{
    if (haveMessages())
        return "";
    // The login is asked about first: who isn't logged in should read that, and not that something
    // is loading.
    return AssetManager::getTextFromId(!inbox().isLoggedIn()     ? TextIds::MB_MESSAGES_NO_FACEBOOK_LOGIN
                                           : !inbox().isLoaded() ? TextIds::ALL_LOADING
                                                                 : TextIds::MB_MESSAGES_NO_MESSAGES);
}

std::vector<MenuButton> MessagesScreen::getButtons() const
{
    return {
        {BTN_ID_MESSAGES_LOGIN_TO_FACEBOOK, TextIds::MB_MESSAGES_FACEBOOK_LOGIN, &MessagesScreen::logInToFacebook,
         !inbox().isLoggedIn()},
        {BTN_ID_MESSAGES_SELECT_ALL, TextIds::ALL_SELECT_ALL, &MessagesScreen::toggleSelectAll, haveMessages()},
        {BTN_ID_MESSAGES_ACCEPT, TextIds::MB_MESSAGES_ACCEPT, &MessagesScreen::acceptSelected, haveMessages(),
         haveSelected()},
        {BTN_ID_MESSAGES_BACK, -1, &MessagesScreen::leave},
    };
}

std::vector<Ref<MessageItem>> MessagesScreen::getMessageItems() const
{
    // Empty until the inbox has loaded, so the buttons for messages treat loading like an empty
    // inbox; only getBodyText() tells the two apart.
    return inbox().isLoaded() ? inbox().getListedItems() : std::vector<Ref<MessageItem>>();
}

bool MessagesScreen::haveSelected() const { return std::ranges::any_of(getMessageItems(), &MessageItem::isSelected); }

void MessagesScreen::toggleSelectAll() { setSelectAll(!mSelectedAll); }

void MessagesScreen::setSelectAll(bool selected)
{
    mSelectedAll = selected;
    for (const Ref<MessageItem>& each : getMessageItems())
        each->setSelected(selected);
    // The rows hear of the change from their messages; the box and the accept button have to be
    // refreshed from here.
    mView->refreshButtons();
}

// Accepting. What a message gives and its end are one save. Its end comes first: the server may get a copy of the save
// as soon as it has given something.

void MessagesScreen::acceptSelected()
{
    // The loop runs over a vector of its own, so accept() may delete messages from the inbox
    // meanwhile.
    for (const Ref<MessageItem>& each : getMessageItems())
        if (each->isSelected())
            accept(each);
    // leave() counts the messages, so it comes after accept() has deleted some.
    leave();
    inbox().loadMessageItems();
}

void MessagesScreen::accept(const Ref<MessageItem>& message)
{
    const std::string& type = message->getType();
    // Requests end here: they aren't deleted below, as MessageReplies takes them over.
    if (type == MessageRequest::TYPE_ASK_LIVES || type == MessageRequest::TYPE_ASK_GATE_UNLOCK)
        return MessageReplies::getInstance().add(message);
    // Reached by every type but the two requests; one that is no gift of lives or gate is deleted
    // and gives nothing.
    profile().deleteLocalFBRequest(message->getId());
    inbox().deleteMessageItem(message->getId());
    if (type == MessageRequest::TYPE_GIFT_LIVES) {
        LivesController& lives = LivesController::getInstance();
        // Sent before buyLives(), so it reports the lives missing without the gift: with 3 of 5
        // left that is 2.
        send(Actions::SWRVE_ACCEPT_GIFTED_LIVES, lives.getMaxLives() - lives.getLivesRemaining());
        lives.buyLives(1);
    } else if (type == MessageRequest::TYPE_GIFT_GATE_UNLOCK)
        profile().addCurGateFriendReqFbid(message->getFbid());
}

// The map marks its button when there are more than these.
void MessagesScreen::leave()
{
    // Stored before the map is told to refresh, or its button would go by the old number.
    profile().setNumMessagesSeen(static_cast<int>(getMessageItems().size()));
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
    send(Actions::REFRESH_MAP_POST_MESSAGES_SCREEN);
}
