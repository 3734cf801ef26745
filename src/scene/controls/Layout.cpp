/*
 * Computes the room that a set of items needs and moves them to their places, in a row, in a
 * column, by anchors or not at all. Callers fill the items with current bounds, call measure() for
 * the size and then arrange() with the size really given. arrange() changes the objects and the
 * items' bounds together, so the two stay in step.
 */
#include "scene/controls/Layout.h"

#include <algorithm>

namespace {

// The room along one axis that an anchored object asks for, and its place there.
double anchoredRoom(std::optional<double> first, std::optional<double> last, std::optional<double> middle, double size)
{
    // An object moved off the middle needs that distance on both sides to stay inside: size 40
    // with middle 10 asks for 60. With edges 5 and 10 it asks for 55.
    return size + (middle ? 2 * std::fabs(*middle) : first.value_or(0) + last.value_or(0));
}

double anchoredPlace(std::optional<double> first, std::optional<double> last, std::optional<double> middle, double room,
                     double size, double now)
{
    // The middle goes before the edges, and the first edge before the last. In a room of 100, size
    // 40 with only last 10 lands at 50. Without any anchor the object stays where it is.
    if (middle)
        return (room - size) / 2 + *middle;
    return first ? *first : last ? room - *last - size : now;
}

// Stretched objects take their new size at once.
void stretch(LayoutItem& item, Point size)
{
    const Anchors& anchors = item.anchors;
    // Two opposite anchors set the size; a group narrower than both distances together gives 0,
    // not a negative width.
    if (anchors.left && anchors.right)
        item.object->setWidth(std::max(0.0, size.x - *anchors.left - *anchors.right));
    if (anchors.top && anchors.bottom)
        item.object->setHeight(std::max(0.0, size.y - *anchors.top - *anchors.bottom));
    // The new size has to be worked out before the bounds are read, since the placing relies on
    // them.
    Control::validateAll(*item.object);
    item.bounds = item.object->area(item.object->matrix());
}

void moveTo(LayoutItem& item, double x, double y)
{
    // Moved by the difference, because an object's own x and y needn't be the top left corner of
    // its bounds.
    item.object->x += x - item.bounds.x;
    item.object->y += y - item.bounds.y;
    item.bounds.x = x;
    item.bounds.y = y;
}

// Whether a gap keeps its neighbours away.
bool isSpaced(const Layout& layout, const LayoutItem& item)
{
    return !layout.skipEmpty || (layout.kind == Layout::Row ? item.bounds.width : item.bounds.height) > 0;
}

} // namespace

Point measure(const Layout& layout, std::span<const LayoutItem> items)
{
    Point room;
    for (const LayoutItem& item : items) {
        const Rectangle& bounds = item.bounds;
        const Anchors& anchors = item.anchors;
        switch (layout.kind) {
        case Layout::Free:
            // Reckoned from the group's origin to the farthest edge, so free space before the
            // objects counts as well.
            room = {std::max(room.x, bounds.right()), std::max(room.y, bounds.bottom())};
            break;
        case Layout::Row:
            room = {room.x + bounds.width, std::max(room.y, bounds.height)};
            break;
        case Layout::Column:
            room = {std::max(room.x, bounds.width), room.y + bounds.height};
            break;
        case Layout::Anchored:
            room = {std::max(room.x, anchoredRoom(anchors.left, anchors.right, anchors.middleX, bounds.width)),
                    std::max(room.y, anchoredRoom(anchors.top, anchors.bottom, anchors.middleY, bounds.height))};
            break;
        }
    }
    // Gaps stand between spaced items only, one fewer than there are, and never below 0 when there
    // are none.
    const auto spaced = std::ranges::count_if(items, [&](const LayoutItem& item) { return isSpaced(layout, item); });
    const double gaps = layout.gap * static_cast<double>(std::max<std::ptrdiff_t>(spaced - 1, 0));
    if (layout.kind == Layout::Row)
        room.x += gaps;
    if (layout.kind == Layout::Column)
        room.y += gaps;
    return {room.x + layout.padding.across(), room.y + layout.padding.down()};
}

void arrange(const Layout& layout, std::span<LayoutItem> items, Point size)
{
    if (layout.kind == Layout::Free)
        return;
    if (layout.kind == Layout::Anchored) {
        for (LayoutItem& item : items) {
            const Anchors& anchors = item.anchors;
            stretch(item, size);
            const Rectangle bounds = item.bounds;
            moveTo(item, anchoredPlace(anchors.left, anchors.right, anchors.middleX, size.x, bounds.width, bounds.x),
                   anchoredPlace(anchors.top, anchors.bottom, anchors.middleY, size.y, bounds.height, bounds.y));
        }
        return;
    }

    const Insets& padding = layout.padding;
    const Point room = {size.x - padding.across(), size.y - padding.down()};
    // measure() includes the paddings, which are taken off again to align the bare content.
    const Point content = measure(layout, items) - Point{padding.across(), padding.down()};
    // Along its own axis the content is aligned as one block; across it the loop aligns each item
    // separately. So a row uses only this x and a column only the y below.
    double x = aligned(layout.horizontal, padding.left, room.x, content.x);
    double y = aligned(layout.vertical, padding.top, room.y, content.y);
    for (LayoutItem& item : items) {
        // Widths 30, 0 and 20 with a gap of 10 and skipEmpty start at 0, 40 and 40, ending at 60,
        // just as measure() reckons. The gap added after the last item moves nothing.
        const double gap = isSpaced(layout, item) ? layout.gap : 0;
        if (layout.kind == Layout::Row) {
            moveTo(item, x, aligned(layout.vertical, padding.top, room.y, item.bounds.height));
            x += item.bounds.width + gap;
        } else {
            moveTo(item, aligned(layout.horizontal, padding.left, room.x, item.bounds.width), y);
            y += item.bounds.height + gap;
        }
    }
}
