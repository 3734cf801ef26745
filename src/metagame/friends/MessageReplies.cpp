/*
 * Sends gifts in answer to pleas, one at a time. add starts the queue, and onSent removes the
 * finished plea and starts the next. A plea stays in front while its answer is under way, so
 * isAnswering covers it and the inbox can hide it.
 */
#include "metagame/friends/MessageReplies.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

namespace {

void forget(const std::string& id)
{
    // Both places must lose it: left in the save, it would come back when the inbox list is next
    // built.
    profile().deleteLocalFBRequest(id);
    MessagesController::getInstance().deleteMessageItem(id);
}

} // namespace

bool MessageReplies::isAnswering(std::string_view id) const
{
    return std::ranges::any_of(mPleas, [&](const Ref<MessageItem>& each) { return each->getId() == id; });
}

void MessageReplies::add(const Ref<MessageItem>& plea)
{
    mPleas.push_back(plea);
    // With more than one in the queue a reply is already under way, and onSent will get to this
    // one.
    if (mPleas.size() == 1)
        sendNext();
}

void MessageReplies::sendNext()
{
    const Ref<MessageItem> plea = mPleas.front();
    const bool isForLives = plea->getType() == MessageRequest::TYPE_ASK_LIVES;
    sendAction(
        isForLives ? Actions::GIFT_LIVES : Actions::GIFT_GATE_UNLOCK,
        create<MessageRequest>(profile().getServerUid(), profile().mFBid, plea->getUid(), plea->getFbid(),
                               isForLives ? MessageRequest::TYPE_GIFT_LIVES : MessageRequest::TYPE_GIFT_GATE_UNLOCK,
                               MessageRequest::Sent(this, &MessageReplies::onSent), plea->getId()),
        true); // also while an error is shown
}

void MessageReplies::onSent(bool success, const std::string& id, const std::string&)
{
    if (success)
        forget(id);
    mPleas.pop_front();
    mHaveFailed = mHaveFailed || !success;
    // A failure doesn't hold up the rest. If the second of three fails, the third still goes, and
    // the player is told once at the end.
    if (!mPleas.empty())
        return sendNext();
    if (!std::exchange(mHaveFailed, false))
        return;
    ActionsManager::getInstance().whenHandled([] {
        sendAction(Actions::REFRESH_MAP_POST_MESSAGES_SCREEN);
        sendAction(Actions::GOTO_SCREEN_DEFINITION, AppStateManager::getNotice(ScreenData::ID_FB_REQUEST_FAIL));
    });
}
