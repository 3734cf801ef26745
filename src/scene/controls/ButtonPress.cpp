/*
 * Follows one finger by its id from the moment it comes down on the button, and reports once how
 * the press ended.
 */
#include "scene/controls/ButtonPress.h"

ButtonPress::Outcome ButtonPress::follow(const TouchEvent& event, const DisplayObject& button)
{
    if (mState != Down) {
        if (const Touch* began = event.touch(&button, TouchPhase::Began)) {
            mTouch = began->id;
            mState = Down;
        } else
            mState = event.touch(&button, TouchPhase::Hover) ? Hover : Up;
        return Nothing;
    }
    for (const Touch& touch : event.touches(&button)) {
        if (touch.id != mTouch)
            continue;
        // Taken in stage units, like touch.global. A button from x 100 to 200 keeps the press for
        // fingers from about 50 to 250.
        const Rectangle area = button.bounds(nullptr);
        const bool isNear =
            Rectangle{area.x - DRAG_ROOM, area.y - DRAG_ROOM, area.width + 2 * DRAG_ROOM, area.height + 2 * DRAG_ROOM}
                .contains(touch.global);
        if (isNear && touch.phase != TouchPhase::Ended)
            return Nothing;
        // Straying too far ends the press while the finger is still down; coming back needs a new
        // Began.
        mState = Up;
        return isNear && !touch.cancelled ? Done : LetGo;
    }
    return Nothing;
}
