/*
 * Feeds a group's children to the layout functions: measure() collects them with their bounds and
 * anchors, and arrange() places those same items, so it relies on the measuring before it.
 */
#include "scene/controls/LayoutGroup.h"

#include <algorithm>

void LayoutGroup::setLayout(const Layout& layout)
{
    mLayout = layout;
    invalidate();
}

void LayoutGroup::anchor(const DisplayObject* child, const Anchors& anchors)
{
    // A child has one entry at most; new anchors replace the old ones.
    std::erase_if(mAnchors, [&](const Anchored& each) { return each.child == child; });
    mAnchors.push_back({child, anchors});
    invalidate();
}

Point LayoutGroup::measure()
{
    mItems.clear();
    for (const Ref<DisplayObject>& child : children()) {
        // Bounds are right only after the child's own layout.
        validateAll(*child);
        const auto anchored = std::ranges::find(mAnchors, child.get(), &Anchored::child);
        mItems.push_back(
            {child.get(), child->area(child->matrix()), anchored == mAnchors.end() ? Anchors() : anchored->anchors});
    }
    return ::measure(mLayout, mItems);
}

void LayoutGroup::arrange() { ::arrange(mLayout, mItems, contentSize()); }

void LayoutGroup::onChildrenChange()
{
    // Entries hold plain pointers; one left behind could pass its anchors to a later object at the
    // same address.
    std::erase_if(mAnchors, [&](const Anchored& each) { return childIndex(each.child) < 0; });
    invalidate();
}
