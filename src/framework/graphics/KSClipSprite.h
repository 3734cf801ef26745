// A container of which only a rectangle is shown, given in stage units.
#pragma once

#include "framework/graphics/ClipArea.h"
#include "scene/Container.h"

class KSClipSprite : public Container {
public:
    void setClipRect(const std::optional<Rectangle>& rect) { mClip.rect = rect; } // none shows all
    const std::optional<Rectangle>& clipRect() const { return mClip.rect; }

    DisplayObject* hitTest(Point point) override;

protected:
    void render(Painter& painter) override;

private:
    ClipArea mClip{std::nullopt, true};
};
