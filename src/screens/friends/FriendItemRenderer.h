// A row of two friends to choose from, or of the last one. A tap means the one under the finger.
#pragma once

#include "scene/controls/ItemRenderer.h"
#include "screens/friends/FriendItemView.h"

class FriendItemRenderer : public ItemRenderer {
public:
    static constexpr double GAP = 20;
    static constexpr double WIDTH = 2 * FriendItemView::BG_WIDTH + GAP;

protected:
    Ref<DisplayObject> createView(const Value& friends) override;
    Value tapData(Point where) const override; // nothing between them

private:
    std::vector<Ref<FriendItemView>> mCells;
};
