// Who has made the game, the player's id and the game's version. For people who help him there is more, see
// DiagnosticsPanel: a hidden button under the text shows another one for a second, and that one opens it.
#pragma once

#include "screens/dialogs/MBScreen.h"

class CreditsScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_CREDITS_BACK = "BTN_ID_CREDITS_BACK";
    static constexpr std::string_view BTN_ID_CREDITS_INFO_BTN = "BTN_ID_CREDITS_INFO_BTN";
    static constexpr std::string_view BTN_ID_CREDITS_INFO_SHOW = "BTN_ID_CREDITS_INFO_SHOW";

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

private:
    void showButton();
    void checkConfig();
};
