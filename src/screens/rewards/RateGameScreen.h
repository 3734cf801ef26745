// Asks whether the player wants to rate the game. However he leaves, that is an answer.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/dialogs/MBScreenView.h"

class RateGameScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_RATE_BACK = "BTN_ID_RATE_BACK";
    static constexpr std::string_view BTN_ID_RATE_YES = "BTN_ID_RATE_YES";
    static constexpr std::string_view BTN_ID_RATE_NO = "BTN_ID_RATE_NO";

    void onLoadingComplete() override;

    int getMainImgId() const override;
    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

private:
    void accept();
};

class RateGameScreenView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    void initPreLoading(AssetLoaderBulk& loader) override;
};
