/*
 * Lays the friends of one list entry side by side as cells, and answers a tap with the friend
 * whose cell holds the point.
 */
#include "screens/friends/FriendItemRenderer.h"

#include "scene/controls/LayoutGroup.h"

Ref<DisplayObject> FriendItemRenderer::createView(const Value& friends)
{
    const auto row = create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = GAP});
    row->setWidth(WIDTH);
    // Cells of an earlier row must go, or tapData() would still search them.
    mCells.clear();
    for (const Value& entry : *friends.list())
        mCells.push_back(row->addChild(create<FriendItemView>(entry.object<FriendItem>())));
    return row;
}

Value FriendItemRenderer::tapData(Point where) const
{
    for (const Ref<FriendItemView>& cell : mCells)
        if (cell->bounds(this).contains(where))
            return cell->entry();
    return {};
}
