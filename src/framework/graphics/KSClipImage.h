// An image of which only a rectangle is shown.
#pragma once

#include "framework/graphics/ClipArea.h"
#include "scene/Image.h"

class KSClipImage : public Image {
public:
    using Image::Image;

    // In stage units, or from the image's own top left corner on the stage; none shows all.
    void setClipRect(const std::optional<Rectangle>& rect, bool basedOnWorldCoords = false);
    const std::optional<Rectangle>& clipRect() const { return mClip.rect; }

    DisplayObject* hitTest(Point point) override;

protected:
    void render(Painter& painter) override;

private:
    ClipArea mClip;
};
