// The standard dialog: a box in the middle of the canvas that holds what its screen has to say, over a darkened
// backdrop.
#pragma once

#include "framework/graphics/KSButton.h"
#include "framework/screens/screens/KSView.h"
#include "scene/controls/ScrollContainer.h"

class KSScreenView : public KSView {
public:
    using KSView::KSView;

    virtual void initBg() {}         // sets mBg
    virtual void setCloseBtnPos() {} // on the corner of the box

    Ref<ScrollContainer> mMainSpriteScrollContainer; // the box
    Ref<KSButton> mCloseBtn;                         // or none
    Ref<DisplayObject> mBg;                          // of the box, or none
};
