// The player's inbox: what friends have asked of him and given him. Messages are kept in his save until he has handled
// them; Facebook only brings new ones.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Replaceable.h"
#include "metagame/friends/MessageItem.h"

class MessagesController : public EventDispatcher, public Replaceable<MessagesController> {
public:
    void init() override;

    static bool isLoggedIn();
    // Fetches them. The callback hears when they are there, and never for a player who isn't logged in to Facebook. Also
    // MESSAGES_LOADED, here, whenever there may be others than before.
    virtual void loadMessageItems(Callback<> onLoaded = {});
    virtual bool isLoaded() const { return mLoaded && isLoggedIn(); }
    void refresh(); // when they are there: the save has changed, or who was a stranger may be a friend now

    const std::vector<Ref<MessageItem>>& getMessageItems() const { return mItems; }
    // Those that the player can do something about: no plea that is being answered, or can't be from here.
    std::vector<Ref<MessageItem>> getListedItems() const;
    void deleteMessageItem(std::string_view id); // from the list, not from the save
    // Builds the list anew, also with these requests from Facebook if there are any.
    void onMessageItemsLoaded(const Value& requests);

private:
    enum class Verdict { Show, Skip, Delete };
    Verdict judge(const Value& request, const Value& payload) const;

    std::vector<Ref<MessageItem>> mItems;
    Callback<> mOnLoaded;
    bool mLoaded = false;
};
