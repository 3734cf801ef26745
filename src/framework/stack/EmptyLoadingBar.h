// Covers a screen while its assets load.
#pragma once

#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/graphics/ProgressBar.h"

// The bar is made in init, so setProgress must not be called before it.
class EmptyLoadingBar : public Container {
public:
    static constexpr int LOADING_BAR_WIDTH = 224, LOADING_BAR_HEIGHT = 57;
    static constexpr double LOADING_BAR_X = 208, LOADING_BAR_Y = 586.56;

    void init() override
    {
        // The veil goes in first and so lies beneath the bar.
        addChild(KSUtils::createVeil());
        mProgressBar = addChild(create<ProgressBar>(LOADING_BAR_WIDTH, LOADING_BAR_HEIGHT));
        mProgressBar->setPosition(LOADING_BAR_X, LOADING_BAR_Y);
    }

    void setProgress(double amount) // 0 to 1
    {
        // Stored before updateLoadingBar is called, so that a subclass overriding it reads the new
        // amount there.
        mAmountLoaded = amount;
        mProgressBar->setRatio(amount);
        updateLoadingBar();
    }
    virtual void updateLoadingBar() {}

protected:
    double mAmountLoaded = 0;

private:
    Ref<ProgressBar> mProgressBar;
};
