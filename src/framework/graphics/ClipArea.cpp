/*
 * Works out the clip rectangle in stage units and uses it for both drawing and touch, so that what
 * is cut off can't be touched either. Without a rectangle, both let everything through.
 */
#include "framework/graphics/ClipArea.h"

#include "scene/Container.h"

#include <algorithm>

Rectangle ClipArea::stageRect(const DisplayObject& owner) const
{
    Rectangle area = *rect;
    if (!onStage) {
        const Rectangle bounds = owner.bounds(nullptr);
        // Relative to the object: with its bounds at x 300, a rectangle at x 10 begins at 310.
        area.x += bounds.x;
        area.y += bounds.y;
        area.width = std::min(area.width, bounds.width);
        area.height = std::min(area.height, bounds.height);
    }
    if (const Container* parent = owner.parent()) {
        const Matrix matrix = parent->matrix();
        area.width *= matrix.a;
        area.height *= matrix.d;
    }
    return area;
}

bool ClipArea::narrow(Painter& painter, const DisplayObject& owner) const
{
    constexpr double LEAST = 2; // an empty rectangle, or a sliver of one, hides the object
    if (!rect)
        return true;
    if (rect->width < LEAST || rect->height < LEAST)
        return false;
    Matrix& matrix = painter.state().matrix;
    const Matrix own = matrix;
    // Undoes the owner's own way to the stage, so that the painter takes the rectangle in stage
    // units.
    matrix = own * owner.matrixTo(nullptr).inverted();
    const bool isSeen = painter.clipTo(stageRect(owner));
    matrix = own;
    return isSeen;
}

bool ClipArea::contains(Point ownPoint, const DisplayObject& owner) const
{
    return !rect || stageRect(owner).contains(owner.localToGlobal(ownPoint));
}
