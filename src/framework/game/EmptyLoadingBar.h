// Covers a screen while its assets load.
#pragma once

#include "framework/configs/GameSettings.h"
#include "scene/Container.h"
#include "scene/Quad.h"

#include <algorithm>

// init() builds a background over the whole screen and a bar on it that grows from its left edge.
// Progress is shown by scaling the bar, so at 0.5 it is 112 of its 224 wide.
class EmptyLoadingBar : public Container {
public:
    static constexpr double LOADING_BAR_WIDTH = 224, LOADING_BAR_HEIGHT = 57, LOADING_BAR_X = 208,
                            LOADING_BAR_Y = 586.56;

    void init() override
    {
        const auto background = addChild(create<Quad>(GameSettings::sGameWidthScreen, GameSettings::sGameHeightScreen));
        background->setPosition(-GameSettings::sStageOffsetX, -GameSettings::sStageOffsetY);
        mBar = addChild(create<Quad>(LOADING_BAR_WIDTH, LOADING_BAR_HEIGHT, 0x311644));
        mBar->setPosition(LOADING_BAR_X, LOADING_BAR_Y);
        setProgress(0);
    }

    void setProgress(double amount) // 0 to 1
    {
        mAmountLoaded = amount;
        // Only the drawing is limited: 1.2 shows a full bar, while mAmountLoaded keeps 1.2.
        mBar->scaleX = std::clamp(amount, 0.0, 1.0);
        // Derived bars hook in here; the first call comes from init().
        updateLoadingBar();
    }
    virtual void updateLoadingBar() {}

protected:
    double mAmountLoaded = 0;

private:
    Ref<Quad> mBar;
};
