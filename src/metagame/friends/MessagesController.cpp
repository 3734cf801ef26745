/*
 * Builds the inbox from the requests kept in the save. Facebook's new requests are first merged
 * into the save, then judge decides for each one whether it is shown, left for later or deleted.
 * The same path serves a full load and a refresh, which brings no new requests. Items that were
 * there before are used again, and listeners hear once the list is complete.
 */
#include "metagame/friends/MessagesController.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/AppManager.h"
#include "metagame/friends/MessageReplies.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

void MessagesController::init()
{
    // Requests from senders who weren't known as friends are judged again when the list of friends
    // arrives.
    AppManager::getInstance().addEventListener(Events::FRIENDS_LIST_LOADED,
                                               Listener(this, &MessagesController::refresh));
}

bool MessagesController::isLoggedIn() { return FacebookUsers::getInstance().isLoggedIn(); }

void MessagesController::loadMessageItems(Callback<> onLoaded)
{
    mItems.clear();
    mLoaded = false;
    if (!isLoggedIn())
        return;
    mOnLoaded = std::move(onLoaded);
    IFBInteraction::getInstance().processAllOutstandingRequests(
        IFBInteraction::Answer(this, &MessagesController::onMessageItemsLoaded));
}

void MessagesController::refresh()
{
    if (isLoaded())
        onMessageItemsLoaded({});
}

void MessagesController::onMessageItemsLoaded(const Value& requests)
{
    const auto before = std::exchange(mItems, {}); // an open inbox shows them until its view is made anew
    profile().processFBRequestsData(requests);
    std::vector<std::string> bad;
    for (const auto& [id, request] : profile().getLocalFBRequestsData()) {
        const Value payload = readJson(request["data"].text()).value_or(Value());
        const Verdict verdict = judge(request, payload);
        // The old item is kept because it holds the player's tick and the view's callback; a new
        // one would lose both.
        const auto known = std::ranges::find(before, id, &MessageItem::getId);
        if (verdict == Verdict::Show && known != before.end())
            mItems.push_back(*known);
        else if (verdict == Verdict::Show)
            mItems.push_back(create<MessageItem>(id, payload[MessageRequest::UID_KEY].text(),
                                                 payload[MessageRequest::FBID_KEY].text(),
                                                 payload[MessageRequest::TYPE_KEY].text()));
        else if (verdict == Verdict::Delete)
            bad.push_back(id);
    }
    // Deleted only now, so that the save's requests don't change while the loop walks through
    // them.
    for (const std::string& id : bad)
        profile().deleteLocalFBRequest(id);
    mLoaded = true;
    dispatchEventWith(Events::MESSAGES_LOADED);
    // Taken out before the call, so that it runs once and may itself start another load with a new
    // callback.
    std::exchange(mOnLoaded, {})();
}

// The payload is what the sender's game wrote; who he is, Facebook knows better.
MessagesController::Verdict MessagesController::judge(const Value& request, const Value& payload) const
{
    const FacebookUsers& users = FacebookUsers::getInstance();
    const std::string type = payload[MessageRequest::TYPE_KEY].text();
    // Skipped requests stay in the save without being shown.
    if (request["id"].text().empty() || !std::ranges::count(MessageRequest::REQUEST_TYPES, type))
        return Verdict::Skip;
    const std::string sender = payload[MessageRequest::FBID_KEY].text();
    const std::string real = request["from"]["id"].text();
    const auto me = users.me();
    // A sender that Facebook doesn't name is no reason to delete; one that differs from the
    // payload's is.
    if (sender.empty() || !payload.has(MessageRequest::UID_KEY) || sender == "-1" || (me && me->id == sender)
        || (!real.empty() && real != sender))
        return Verdict::Delete;
    // Until all friends are known, a stranger may still turn out to be one, so his request waits.
    if (!users.isValidFriend(sender))
        return users.areAllFriendsKnown() ? Verdict::Delete : Verdict::Skip;
    // mItems holds what this pass has accepted so far, so the first of two equal pleas stays. A
    // plea and a gift from the same friend differ in type and both remain.
    const bool isRepeated = std::ranges::any_of(
        mItems, [&](const Ref<MessageItem>& each) { return each->getType() == type && each->getFbid() == sender; });
    return isRepeated && Config::REMOVE_DUPLICATE_MESSAGES ? Verdict::Delete : Verdict::Show;
}

std::vector<Ref<MessageItem>> MessagesController::getListedItems() const
{
    const auto isListed = [](const Ref<MessageItem>& each) {
        const bool isPlea = each->getType() == MessageRequest::TYPE_ASK_LIVES
            || each->getType() == MessageRequest::TYPE_ASK_GATE_UNLOCK;
        // Pleas need an answer that can be sent from this device; other messages are listed
        // anywhere.
        return !isPlea || (MessageRequest::canSend() && !MessageReplies::getInstance().isAnswering(each->getId()));
    };
    std::vector<Ref<MessageItem>> listed;
    std::ranges::copy_if(mItems, std::back_inserter(listed), isListed);
    return listed;
}

void MessagesController::deleteMessageItem(std::string_view id)
{
    std::erase_if(mItems, [&](const Ref<MessageItem>& each) { return each->getId() == id; });
}
