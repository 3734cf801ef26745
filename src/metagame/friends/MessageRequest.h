// What the player asks of friends, or gives them: sent by an action, through Facebook, which only phones can.
#pragma once

#include "base/Callback.h"
#include "framework/settings/ConfigFramework.h"

#include <string>

class MessageRequest : public Object {
public:
    static constexpr std::string_view TYPE_ASK_LIVES = "ASK_LIVES";
    static constexpr std::string_view TYPE_GIFT_LIVES = "GIFT_LIVES";
    static constexpr std::string_view TYPE_ASK_GATE_UNLOCK = "ASK_GATE_UNLOCK";
    static constexpr std::string_view TYPE_GIFT_GATE_UNLOCK = "GIFT_GATE_UNLOCK";
    static constexpr std::string_view TYPE_INVITE_FRIEND = "INVITE_FRIEND";
    static constexpr std::string_view REQUEST_TYPES[] = {TYPE_ASK_LIVES, TYPE_GIFT_LIVES, TYPE_ASK_GATE_UNLOCK,
                                                         TYPE_GIFT_GATE_UNLOCK, TYPE_INVITE_FRIEND};
    static bool canSend() { return !ConfigFramework::isDesktop() && !ConfigFramework::isEmulator(); }

    // What travels with a request.
    static constexpr std::string_view UID_KEY = "UID"; // the sender's ids, in the game and at Facebook
    static constexpr std::string_view FBID_KEY = "FBID";
    static constexpr std::string_view TYPE_KEY = "TYPE";

    // Whether it was sent, the message that it answers, and whom it went to.
    using Sent = Callback<bool, const std::string&, const std::string&>;

    MessageRequest(std::string senderUid, std::string senderFbid, std::string receiverUid, std::string receiverFbid,
                   std::string_view type, Sent callback = {}, std::string replyingToMsgId = {})
        : mSenderUid(std::move(senderUid)), mSenderFbid(std::move(senderFbid)), mReceiverUid(std::move(receiverUid)),
          mReceiverFbid(std::move(receiverFbid)), mType(type), mCallback(std::move(callback)),
          mReplyingToMsgId(std::move(replyingToMsgId))
    {
    }

    const std::string& getSenderUid() const { return mSenderUid; }
    const std::string& getSenderFbid() const { return mSenderFbid; }
    const std::string& getReceiverUid() const { return mReceiverUid; }   // empty when it goes to several
    const std::string& getReceiverFbid() const { return mReceiverFbid; } // ids, with commas between them
    const std::string& getType() const { return mType; }
    const Sent& getCallback() const { return mCallback; }
    const std::string& getReplyingToMsgId() const { return mReplyingToMsgId; } // may be empty

private:
    const std::string mSenderUid, mSenderFbid, mReceiverUid, mReceiverFbid, mType;
    const Sent mCallback;
    const std::string mReplyingToMsgId;
};
