// Answers to friends who have asked for something. They go out one after another, and a plea is only forgotten when its
// answer has gone: if that fails, it is back in the inbox.
#pragma once

#include "base/Singleton.h"
#include "metagame/friends/MessageItem.h"

#include <deque>

class MessageReplies : public Object, public Singleton<MessageReplies> {
public:
    void add(const Ref<MessageItem>& plea);
    bool isAnswering(std::string_view id) const;

private:
    void sendNext();
    void onSent(bool success, const std::string& id, const std::string& to);

    std::deque<Ref<MessageItem>> mPleas; // the first is being answered
    bool mHaveFailed = false;            // any, since the player was told last
};
