// One of the goods that an offer bundles.
#pragma once

#include "framework/graphics/KSImageLoader.h"
#include "metagame/profile/Goods.h"

struct OfferSubItem {
    explicit OfferSubItem(const Value& entry);

    Ref<KSImageLoader> getImg() const { return create<KSImageLoader>(mImgURL, mFallbackImgKey); }

    Good mGood;
    std::string mDesc; // under its picture
    std::string mImgURL;
    std::string mFallbackImgKey;
    double mScale = 1;   // of the picture
    bool mBling = false; // rays turn behind it
};
