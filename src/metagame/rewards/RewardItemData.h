// An item of a table of rewards: of the daily ones, or of those for invitations.
#pragma once

#include "framework/graphics/KSImageLoader.h"

struct RewardItemData : Object {
    RewardItemData(std::string id, const Value& entry);

    // A new one each time. The atlas of its own picture has to be loaded.
    Ref<KSImageLoader> getImg() const { return create<KSImageLoader>(mImgURL, mFallbackImgKey); }

    std::string mId;
    std::string mType; // "food", "gold" or "pet"
    int mAmount;
    std::string mImgURL;
    std::string mFallbackImgKey;
    std::string mDayText; // of its row
    std::string mDesc;
    int mReq;             // how many invitations it takes
    std::string mAwardId; // the family of a pet
    double mScale;
};
