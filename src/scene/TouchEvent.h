// Fingers on the stage, and the mouse as one of them.
#pragma once

#include "scene/DisplayObject.h"

enum class TouchPhase { Hover, Began, Moved, Stationary, Ended };

struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    Ref<DisplayObject> target;    // what it met when it began; it stays the target until it ends
    Point global, previousGlobal; // stage units
    bool cancelled = false;       // ended by the system, not by the finger

    Point location(const DisplayObject* space) const { return space->globalToLocal(global); }
    Point previousLocation(const DisplayObject* space) const { return space->globalToLocal(previousGlobal); }
};

// Sent to the target of each touch that changed and to all that hold it. An object that the pointer has left
// gets one without a touch on it.
class TouchEvent : public Event {
public:
    static constexpr auto TOUCH = "touch";

    explicit TouchEvent(std::vector<Touch> touches) : Event(TOUCH, true), mTouches(std::move(touches)) {}

    const std::vector<Touch>& touches() const { return mTouches; }
    // The first touch on the object or on what it holds, of one phase if one is given; else none.
    const Touch* touch(const DisplayObject* object, std::optional<TouchPhase> phase = {}) const;
    std::vector<Touch> touches(const DisplayObject* object, std::optional<TouchPhase> phase = {}) const;

private:
    std::vector<Touch> mTouches;
};
