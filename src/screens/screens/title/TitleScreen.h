// The first thing the player sees: a picture and a button that starts the game.
#pragma once

#include "framework/screens/screens/KSScreen.h"

class TitleScreen : public KSScreen {
public:
    static constexpr std::string_view BTN_ID_START = "BTN_ID_TITLE_START";

    void init() override;
    void startAnimating() override;
    void update() override;
    void handleViewInput(const std::string& buttonId) override;

private:
    Ref<AssetLoaderBulk> mNextAssets; // of the screens to come, while the player looks at this one
};

class TitleScreenView : public KSView {
public:
    using KSView::KSView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
};
