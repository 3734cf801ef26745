/*
 * Sizes a picture and its text to the same room in the constructor, and hands them to the column
 * only in init(), picture first.
 */
#include "screens/shop/OfferWidget.h"

#include "screens/components/ControlLabelFactory.h"

#include <algorithm>

OfferWidget::OfferWidget(const OfferSubItem& item, double room)
    : LayoutGroup({.kind = Layout::Column, .horizontal = HAlign::Center}), mPicture(item.getImg()),
      mText(ControlLabelFactory::createPaperLabel(item.mDesc, HAlign::Center)), mHasRays(item.mBling)
{
    // With a scale of 1.5 the picture asks for 217.5, but a room of 160 keeps it at 160.
    mPicture->setWidth(std::min(IMG_SIZE * item.mScale, room));
    mText->setLimits({.maxWidth = room});
    mText->setFit(1);
}

void OfferWidget::init()
{
    addChild(mPicture);
    addChild(mText);
}
