// Tweens in one call: what an object shall do, and the tween is made, running and handed back.
#pragma once

#include "scene/DisplayObject.h"
#include "scene/motion/Juggler.h"

namespace Animator {

enum Kind {
    ANIMATE_NONE,        // only lets the time pass
    ANIMATE_MOVE_CENTER, // its centre comes to x, y
    ANIMATE_MOVE_TOP_LEFT,
    ANIMATE_FADE,
    ANIMATE_SCALE_CENTERED, // by the value, as all scalings
    ANIMATE_SCALE,
    ANIMATE_COLOR,
    ANIMATE_ROTATE,          // to the value, in degrees
    ANIMATE_ROTATE_CENTERED, // the pivot moves to the centre at once
    ANIMATE_SCALE_Y,
    ANIMATE_SCALE_Y_CENTERED,
    ANIMATE_SCALE_Y_BOTTOM, // the bottom edge stays
    ANIMATE_MOVE_Y_ONLY,
    ANIMATE_MOVE_X_ONLY,
    ANIMATE_SCALE_X_CENTERED
};

// Ends are reckoned from the object as it stands now. Each kind reads x and y or the value, not both. Without a
// juggler the application's runs it.
Ref<Tween> animate(Kind kind, const Ref<DisplayObject>& object, double x, double y, double value,
                   Callback<> onComplete = {}, Callback<> onUpdate = {}, std::string_view easing = "linear",
                   double seconds = 1, double delay = 0, const Ref<Juggler>& juggler = nullptr);

} // namespace Animator
