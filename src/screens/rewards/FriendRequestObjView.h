// A friend's portrait with a tick, or a place that is still free.
#pragma once

#include "metagame/friends/FriendRequestObj.h"
#include "scene/controls/LayoutGroup.h"

class FriendRequestObjView : public LayoutGroup {
public:
    explicit FriendRequestObjView(FriendRequestObj slot)
        : LayoutGroup({.kind = Layout::Anchored}), mSlot(std::move(slot))
    {
    }
    void init() override;

private:
    void addCentred(const Ref<DisplayObject>& picture, double size);

    const FriendRequestObj mSlot;
};
