// What the logic of all menus and pop-ups of the game has in common.
#pragma once

#include "framework/stack/KSScreen.h"

class MBScreen;

// What a button does: sends an action, or calls an operation of its screen.
struct Press {
    Press(std::string_view action);
    template <class Screen>
    Press(void (Screen::*operation)())
        : run([operation](MBScreen& screen) { (static_cast<Screen&>(screen).*operation)(); })
    {
    }
    std::function<void(MBScreen&)> run;
};

struct MenuButton {
    std::string_view id;
    int text; // -1: none
    Press press;
    bool isThere = true;
    bool isActive = true; // else it is seen, but can't be pressed
};

class MBScreen : public KSScreen {
public:
    // The buttons as they are now, in their order. The next four follow from it.
    virtual std::vector<MenuButton> getButtons() const { return {}; }
    std::vector<std::string> getButtonIds() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    bool isButtonActive(const std::string& buttonId) const override;
    void handleViewInput(const std::string& buttonId) override;

    bool isFoodActive() const; // the player's progress has brought it into use

    void handleKeyUp(const KeyboardEvent& event) override;

    // For views to call when they have come in: offers help to a player who keeps failing the present level.
    virtual void onTransitionOnComplete();

    // All menus that are open show it then. The player hears of what goes wrong.
    void logInToFacebook();

    static void send(std::string_view action, const Value& data = {});
    // Opens another screen, with changes to the fields of its definition.
    static void open(std::string_view screenId, const Value::Record& changes = {});
};
