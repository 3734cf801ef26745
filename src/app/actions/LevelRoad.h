// Leads the player from level to level while there is no preloader, no map, no menu and no gate screen. It hears last
// of all handlers: what the table of screens or another handler takes no longer comes here. When nothing does, it goes.
#pragma once

#include "framework/shell/IActionHandler.h"

#include <string>

class LevelRoad : public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;

    // The first level that hasn't been won; in front of a closed gate the earliest that still has stars to give.
    static std::string chooseLevel();

private:
    static void startNextLevel(); // instead of the map, and of the menus before and after a level
    static void startLevel(const std::string& level);
    static void openGate();       // instead of its screen
    static void feedEgg();        // instead of the feed screen
    static void askForRestart();  // instead of the pause menu
};
