// A gate on the map: stone that fills with the player's stars, and breaks open when there are enough.
#pragma once

#include "framework/graphics/SkeletonAnim.h"
#include "scene/controls/Label.h"
#include "screens/map/MapScreenButton.h"

class MapGateButton : public MapScreenButton {
public:
    static constexpr std::string_view BTN_ID_MAP_GATE_UNLOCK = "BTN_ID_MAP_GATE_UNLOCK";

    using MapScreenButton::MapScreenButton;
    void init() override;

    const std::string& getButtonId() const { return mLevelOrGateObjDef->mId; }
    Point getCenterPos() const override { return {x, y}; }

    void setUnlockPercent(double percent); // of a gate that is closed, 0 to 1
    void unlockGate(const Callback<>& onComplete);

private:
    void addStarLabel();
    void addUnlockButton();
    void onUnlockPressed();

    Ref<SkeletonAnim> mAnim;
    Ref<Label> mStarLabel;
    bool mIsReached = false;
};
