// How a group places what it holds.
#pragma once

#include "scene/BitmapFont.h"
#include "scene/controls/Control.h"

#include <span>

struct Layout {
    enum Kind {
        Free, // everything stays where it was put
        Row,
        Column,
        Anchored // each at its own distances from the edges
    };
    Kind kind = Free;
    double gap = 0;         // between neighbours in a row or column
    bool skipEmpty = false; // what is empty has no gap of its own
    Insets padding;
    HAlign horizontal = HAlign::Left;
    VAlign vertical = VAlign::Top;
};

// Where a size starts within a room that starts there.
template <class Align>
double aligned(Align align, double start, double room, double size)
{
    return start + (room - size) * static_cast<int>(align) / 2;
}

// Distances from the group's edges; below 0 reaches beyond them. Two opposite ones stretch the object. The middle
// ones tell how far its middle stands from the group's.
struct Anchors {
    std::optional<double> left, top, right, bottom, middleX, middleY;
};

// An object in a layout, with its bounds in the group's units.
struct LayoutItem {
    DisplayObject* object;
    Rectangle bounds;
    Anchors anchors;
};

// The room that the objects need, paddings included.
Point measure(const Layout& layout, std::span<const LayoutItem> items);
// Moves the objects to their places in a group of this size.
void arrange(const Layout& layout, std::span<LayoutItem> items, Point size);
