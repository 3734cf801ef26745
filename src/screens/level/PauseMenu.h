// A rest in the middle of a level. Its definition's data is the record of the game, as it stands.
#pragma once

#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/progression/EndGameData.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/dialogs/MBScreenView.h"

// Declares the pause dialog in two halves: a screen that gives the title, the body text and the
// list of buttons through overrides of MBScreen, and a view that turns each button into a display
// object. What joins them is the button's id, a plain string.
class PauseMenu : public MBScreen {
public:
    // The ids are string_views while makeButton takes a std::string: they compare directly, but
    // passing one on as a std::string needs an explicit conversion.
    static constexpr std::string_view BTN_ID_PAUSE_RESUME = "BTN_ID_PAUSE_RESUME";
    static constexpr std::string_view BTN_ID_PAUSE_SHARE_SCREENSHOT = "BTN_ID_SHARE_SCREENSHOT";
    static constexpr std::string_view BTN_ID_PAUSE_SOUND_TOGGLE = "BTN_ID_PAUSE_SOUND_TOGGLE";
    static constexpr std::string_view BTN_ID_PAUSE_RESTART = "BTN_ID_PAUSE_RESTART";
    static constexpr std::string_view BTN_ID_PAUSE_QUICK_RESTART = "BTN_ID_PAUSE_QUICK_RESTART";
    static constexpr std::string_view BTN_ID_PAUSE_QUIT = "BTN_ID_PAUSE_QUIT";

    void setDefinition(const Ref<KSScreenDef>& definition) override;

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

private:
    void toggleSound();
    void restart();
    void quit();
    void shareScreenshot();

    Ref<EndGameData> mEndGameData;
    Ref<ObjectivesDef> mLevel;
};

// Holds no fields of its own: what its buttons look like comes from the arguments and the base.
class PauseMenuView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    void addGroup() override;
    double getButtonWidth(const std::string&) const override { return 320; } // whatever they say

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
};
