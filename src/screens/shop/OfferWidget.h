// One of the goods of an offer: its picture, and what it is.
#pragma once

#include "metagame/shop/OfferSubItem.h"
#include "scene/controls/Label.h"
#include "scene/controls/LayoutGroup.h"

class OfferWidget : public LayoutGroup {
public:
    static constexpr double IMG_SIZE = 145;

    // Neither picture nor text gets wider than the room.
    OfferWidget(const OfferSubItem& item, double room);
    void init() override;

    const Ref<KSImageLoader>& picture() const { return mPicture; }
    bool hasRays() const { return mHasRays; }

private:
    const Ref<KSImageLoader> mPicture;
    const Ref<Label> mText;
    const bool mHasRays;
};
