// A container that is seen through a window in the stage: the window stays where it is when the container moves.
#pragma once

#include "scene/Container.h"

class KSClipSprite : public Container {
public:
    void setClipRect(const std::optional<Rectangle>& rect) { mClipRect = rect; } // in stage units; none shows all
    const std::optional<Rectangle>& clipRect() const { return mClipRect; }

protected:
    void prepare() override;

private:
    std::optional<Rectangle> mClipRect;
};
