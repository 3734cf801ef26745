// The stretchable background of the game's menus. What is added to it lies on the paper, beneath the dialog's content:
// glow, rays, a banner over the title's band. Places count from the dialog's upper left corner.
#pragma once

#include "scene/Container.h"
#include "scene/NineSliceImage.h"

class BasicMenuBg : public Container {
public:
    void init() override;

    // Only the picture's middle stretches, and it alone is measured.
    void setWidth(double width) override { mBgImg->setWidth(width); }
    void setHeight(double height) override { mBgImg->setHeight(height); }
    Rectangle area(const Matrix& matrix) const override;

private:
    Ref<NineSliceImage> mBgImg;
};
