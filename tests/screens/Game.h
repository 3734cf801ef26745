// The game's screens in a window that draws nothing or into memory, with a clock that tests turn by hand.
#pragma once

#include "framework/shell/IActionHandler.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "platform/LocalStorage.h"
#include "platform/Window.h"

#include <filesystem>

class Game {
public:
    struct Options {
        int width = 640, height = 960;
        bool finished = false; // with its pictures and fonts; drawn when PICTURES is set
    };
    explicit Game(const Options& options);
    Game() : Game(Options()) {}
    ~Game();

    // Where the finished assets are, or nothing when they haven't been made.
    static std::filesystem::path assets();

    void pass(int frames = 1, int milliseconds = 17);
    void rest();                        // until everything has come to its place
    void resize(int width, int height); // of a window that draws nothing
    void open(const Ref<KSScreenDef>& definition);
    void open(std::string_view id) { open(ScreenData::getDef(id)); }
    static Ref<KSScreen> top() { return AppStateManager::getInstance().getCurrentScreen(); }

    // A finger, in units of the canvas.
    void touch(PointerEvent::Phase phase, Point where);
    void tap(const DisplayObject& object); // in its middle
    bool back();                           // the phone's back key; whether it was taken

    // What is seen, saved as $PICTURES/name.png when PICTURES is set.
    void look(const std::string& name);

    ManualClock clock;
    Ref<Window> window;
    LocalStorage storage;
    std::vector<std::string> actions; // all that reached the handlers
};

// A screen without a dialog, green all over. It notes its buttons.
class Meadow : public KSScreen {
public:
    static Ref<KSScreenDef> definition(const std::string& id = "MEADOW");
    void handleViewInput(const std::string& buttonId) override { pressed.push_back(buttonId); }

    std::vector<std::string> pressed;
};
