// One message in the player's inbox.
#pragma once

#include "metagame/friends/MessageRequest.h"

class MessageItem : public Object {
public:
    MessageItem(std::string id, std::string uid, std::string fbid, std::string type)
        : mId(std::move(id)), mUid(std::move(uid)), mFbid(std::move(fbid)), mType(std::move(type))
    {
    }

    const std::string& getId() const { return mId; }
    const std::string& getUid() const { return mUid; } // the sender's ids, in the game and at Facebook
    const std::string& getFbid() const { return mFbid; }
    const std::string& getType() const { return mType; } // one of MessageRequest's
    bool isGift() const
    {
        return mType == MessageRequest::TYPE_GIFT_LIVES || mType == MessageRequest::TYPE_GIFT_GATE_UNLOCK;
    }

    bool isSelected() const { return mSelected; }
    void setSelected(bool selected)
    {
        mSelected = selected;
        mOnSelected(selected);
    }
    // Whoever shows the message hears whether it is ticked.
    void setMessageItemView(Callback<bool> onSelected) { mOnSelected = std::move(onSelected); }

private:
    const std::string mId, mUid, mFbid, mType;
    bool mSelected = false;
    Callback<bool> mOnSelected;
};
