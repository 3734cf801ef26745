// The HUD on the screen: a panel with the components at the top left, the pet at the top right, and the pause button.
#pragma once

#include "framework/graphics/KSButton.h"
#include "game/hud/HudView.h"
#include "scene/NineSliceImage.h"

class MossbudHudView : public HudView {
public:
    using HudView::HudView;
    void init() override;

    void setPauseCallback(const Callback<>& onPause);
    void positionHudComponents() override;
    void showCounters(bool shown); // the pet stays

private:
    Ref<NineSliceImage> mBgImg;
    Ref<KSButton> mPauseBtn;
};
