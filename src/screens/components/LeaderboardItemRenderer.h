// One place in the row of friends' scores.
#pragma once

#include "scene/controls/ItemRenderer.h"
#include "screens/components/LeaderboardEntryView.h"

class LeaderboardItemRenderer : public ItemRenderer {
    Ref<DisplayObject> createView(const Value& entry) override
    {
        return create<LeaderboardEntryView>(entry.object<LeaderboardEntry>());
    }
};
