// A rectangle outside of which an object is neither drawn nor touched.
#pragma once

#include "scene/DisplayObject.h"

struct ClipArea {
    std::optional<Rectangle> rect; // none: all is shown
    bool onStage = false;          // in stage units; else from the object's own top left corner on the stage

    // Narrows what the owner draws next; false when nothing of it is to be seen.
    bool narrow(Painter& painter, const DisplayObject& owner) const;
    bool contains(Point ownPoint, const DisplayObject& owner) const;

private:
    Rectangle stageRect(const DisplayObject& owner) const;
};
