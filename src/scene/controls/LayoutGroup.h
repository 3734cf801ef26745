// Holds objects in a layout and is as large as they need. Plain objects count with their bounds; when one of them
// changes its size by itself, the group has to be told by invalidate().
#pragma once

#include "scene/controls/Layout.h"

class LayoutGroup : public Control {
public:
    explicit LayoutGroup(const Layout& layout = {}) : mLayout(layout) {}

    const Layout& layout() const { return mLayout; }
    void setLayout(const Layout& layout);
    // Where a child stands in an anchored layout.
    void anchor(const DisplayObject* child, const Anchors& anchors);

protected:
    Point measure() override;
    void arrange() override;
    void onChildrenChange() override;

    // The room that the children are placed in.
    virtual Point contentSize() const { return size(); }

private:
    struct Anchored {
        const DisplayObject* child;
        Anchors anchors;
    };

    Layout mLayout;
    std::vector<Anchored> mAnchors;
    std::vector<LayoutItem> mItems; // as measured last
};
