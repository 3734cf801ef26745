// A place for a friend who helps to open a gate. It is free as long as it isn't selected.
#pragma once

#include "framework/graphics/KSImageLoader.h"
#include "framework/services/FacebookUsers.h"

struct FriendRequestObj {
    std::string mUid, mFbid; // of the friend
    bool mSelected = false;

    // None while nobody knows how he looks.
    Ref<KSImageLoader> getImg() const
    {
        const auto user = mFbid.empty() ? std::nullopt : FacebookUsers::getInstance().getFBUser(mFbid);
        return user && !user->picture.empty() ? create<KSImageLoader>(user->picture) : nullptr;
    }
};
