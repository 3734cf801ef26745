// The cell of a friend in the list of those to choose.
#pragma once

#include "framework/graphics/KSControlButton.h"
#include "scene/controls/LayoutGroup.h"
#include "screens/friends/FriendItem.h"

class FriendItemView : public LayoutGroup {
public:
    static constexpr double BG_WIDTH = 240, BG_HEIGHT = 70;

    explicit FriendItemView(Ref<FriendItem> entry) : LayoutGroup({.kind = Layout::Anchored}), mEntry(std::move(entry))
    {
    }
    void init() override;

    const Ref<FriendItem>& entry() const { return mEntry; }
    void setSelected(bool selected) { mCheckbox->setSelected(selected); }

private:
    const Ref<FriendItem> mEntry;
    Ref<KSCheckbox> mCheckbox;
};
