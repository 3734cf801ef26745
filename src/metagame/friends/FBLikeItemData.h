// A page at Facebook that pays the player for a visit.
#pragma once

#include "framework/graphics/KSImageLoader.h"

struct FBLikeItemData : Object {
    FBLikeItemData(std::string id, const Value& entry);

    // The one of the phone's app when it is there. Empty: the page can't be opened.
    std::string getPageUrl() const;
    // A new one each time. The atlas of its own picture has to be loaded.
    Ref<KSImageLoader> getImg() const { return create<KSImageLoader>(mImgURL, mFallbackImgKey); }

    const std::string mId;
    const std::string mButtonId; // of its row
    std::string mUrl, mIosUrl, mAndroidUrl;
    std::string mImgURL, mFallbackImgKey;
    std::string mDesc;
    std::string mType; // "gold" or "food"
    int mAmount;
};
