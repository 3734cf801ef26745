// Tells a guest what a log-in to Facebook would bring him. Then the game begins, either way.
#pragma once

#include "screens/dialogs/MBScreen.h"

class FBBonusScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_FB_BONUS_CONNECT = "BTN_ID_FB_BONUS_CONNECT";
    static constexpr std::string_view BTN_ID_FB_BONUS_NO = "BTN_ID_FB_BONUS_NO";

    int getMainImgId() const override;
    // One text in paragraphs: its first line is the title, the second paragraph a list.
    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::string getListText() const;
    std::string getFooterText() const override;
    std::vector<MenuButton> getButtons() const override;

    static bool havePrevLoggedInWithFB(); // else it pays

private:
    void logIn();
};
