// The first thing the player sees: a picture and a button that starts the game. Whoever presses it before the game has
// its pictures sees a bar fill up in its place.
#pragma once

#include "framework/graphics/KSButton.h"
#include "framework/graphics/ProgressBarWithImages.h"
#include "framework/stack/KSScreen.h"

class TitleScreenView;

class TitleScreen : public KSScreen {
public:
    static constexpr std::string_view BTN_ID_START = "BTN_ID_TITLE_START";

    void init() override;
    void startAnimating() override;
    void update() override;
    void handleViewInput(const std::string& buttonId) override;

private:
    TitleScreenView& view() const;

    Ref<AssetLoaderBulk> mNextAssets; // of the screens to come, while the player looks at this one
    bool mStarts = false;             // as soon as they are there
};

class TitleScreenView : public KSView {
public:
    using KSView::KSView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;

    void showProgress();
    void setProgress(double progress);

private:
    Ref<KSButton> mStart;
    Ref<ProgressBarWithImages> mBar;
};
