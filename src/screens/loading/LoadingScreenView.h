// A picture of the whole company, and a bar that gives way to two buttons.
#pragma once

#include "framework/graphics/KSButton.h"
#include "framework/graphics/ProgressBarWithImages.h"
#include "framework/stack/KSView.h"

class LoadingScreenView : public KSView {
public:
    using KSView::KSView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void update() override;
    void fitWindow() override;

    void onLoadingComplete(bool isLoggedIn); // to Facebook: then the game begins by itself

private:
    void initBar();
    Ref<KSButton> createButton(std::string_view id, int imageUp, int imageDown);
    void showButtons();

    Ref<ProgressBarWithImages> mBar;
    Ref<KSButton> mPlayFacebookButton, mPlayGuestButton;
    Ref<Image> mBrandLogo, mStudioLogo;
};
