// Two lists for the game's makers, each a dialog with a button for every entry: tests for the automatic player, and
// levels that only documents know.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/dialogs/MBScreenView.h"

class MakersList : public MBScreen {
public:
    void handleViewInput(const std::string& id) override;

    virtual std::vector<std::string> getEntries() const = 0; // in their order
    virtual void choose(const std::string& entry) = 0;
};

class AutoTestScreen : public MakersList {
public:
    static constexpr std::string_view BTN_ID_AUTO_TEST_CLOSE = "BTN_ID_AUTO_TEST_CLOSE";

    std::string getTitleText() const override { return "AUTOTEST SELECT"; }
    std::vector<MenuButton> getButtons() const override;
    std::vector<std::string> getEntries() const override;
    void choose(const std::string& entry) override;
};

class LevelSelectScreen : public MakersList {
public:
    static constexpr std::string_view BTN_ID_LEVEL_SELECT_CLOSE = "BTN_ID_LEVEL_SELECT_CLOSE";

    std::string getTitleText() const override { return "LEVEL SELECT"; }
    std::vector<MenuButton> getButtons() const override;
    std::vector<std::string> getEntries() const override;
    void choose(const std::string& entry) override;
};

class MakersListView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    void createMainImg() override;
};
