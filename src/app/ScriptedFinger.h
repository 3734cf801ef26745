// Presses one button after the other, each by its id and as soon as a finger could, through the same window as the
// player's: for makers who want to start further on, and for a first look at a new build.
#pragma once

#include "platform/Window.h"
#include "scene/DisplayObject.h"

#include <deque>

class ScriptedFinger : public Object {
public:
    ScriptedFinger(Ref<Window> window, std::deque<std::string> buttons)
        : mWindow(std::move(window)), mButtons(std::move(buttons))
    {
    }
    void init() override;

private:
    void onFrame();
    void aim();
    void hold();
    void touch(PointerEvent::Phase phase);

    const Ref<Window> mWindow;
    std::deque<std::string> mButtons; // still to be pressed
    std::optional<Point> mPlace;      // of the button: none until it can be pressed
    int mFramesDown = 0;              // 0: the finger is up
};
