// How a finger presses a button: down at once, done when it leaves over the button or not far from it, and let go when
// it is dragged further away.
#pragma once

#include "scene/TouchEvent.h"

class ButtonPress {
public:
    static constexpr double DRAG_ROOM = 50; // so far from the button

    enum State { Up, Hover, Down };
    enum Outcome { Nothing, LetGo, Done };

    // What the event means for the button that hears it.
    Outcome follow(const TouchEvent& event, const DisplayObject& button);
    void forget() { mState = Up; } // when the button can't be pressed any more
    State state() const { return mState; }

private:
    State mState = Up;
    int mTouch = 0; // while it is down
};
