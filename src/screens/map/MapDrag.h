// The finger that drags the map: one, whatever others do. Tell it of each touch that changes, and ask it once a frame.
#pragma once

#include "scene/TouchEvent.h"

class MapDrag {
public:
    void touch(int finger, TouchPhase phase, double y);
    void touch(const Touch& changed) { touch(changed.id, changed.phase, changed.global.y); }
    void letGo() { *this = {}; } // for a map that hears no touches for a while

    struct Step {
        bool isHeld = false; // by the finger: what moved the map before is over
        double distance = 0; // that the finger has gone since the last frame, in all its reports together
        double momentum = 0; // how far the map glides on, once the finger has left it
    };
    // While the map may not scroll, because a button is pressed or a hint is shown, the finger's way is forgotten. It
    // takes the map along from where it is afterwards.
    Step step(double seconds, bool allowScrolling = true);

private:
    static constexpr int NONE = -1;

    int mFinger = NONE;
    bool mHasLeft = false; // since the last frame
    double mY = 0, mLastY = 0;
    double mSpeed = 0;
};
