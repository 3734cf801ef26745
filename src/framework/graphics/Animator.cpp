/*
 * Turns a kind of animation into a tween with its end values, worked out from the object's present
 * position, size and scale. The scaling kinds share grow() and differ only in the axes and in the
 * edge or centre that stays put. At the end the tween gets its delay and callbacks and goes to a
 * juggler.
 */
#include "framework/graphics/Animator.h"

#include "scene/motion/KSJuggler.h"

#include <numbers>

namespace {

// Which part of its growth an object gives away on the left and above, so that the rest of it stays in place.
struct Growth {
    bool wide, high;
    double left, above;
};

void grow(Tween& tween, const DisplayObject& object, double by, Growth growth)
{
    // The factor applies to the present scale: an object at 0.5 that grows by 2 ends at 1.
    if (growth.wide)
        tween.animate("scaleX", by * object.scaleX);
    if (growth.high)
        tween.animate("scaleY", by * object.scaleY);
    // Growing by 2 with a left share of 0.5, an object 100 wide gains 100 and moves 50 to the
    // left, so its centre stays. With both shares 0 the tween leaves the position alone.
    if (growth.left > 0 || growth.above > 0)
        tween.moveTo(object.x - object.width() * growth.left * (by - 1),
                     object.y - object.height() * growth.above * (by - 1));
}

} // namespace

Ref<Tween> Animator::animate(Kind kind, const Ref<DisplayObject>& object, double x, double y, double value,
                             Callback<> onComplete, Callback<> onUpdate, std::string_view easing, double seconds,
                             double delay, const Ref<Juggler>& juggler)
{
    const auto tween = create<Tween>(object, seconds, easing);
    switch (kind) {
    case ANIMATE_NONE:
        break;
    case ANIMATE_MOVE_CENTER:
        tween->moveTo(x - object->width() / 2, y - object->height() / 2);
        break;
    case ANIMATE_MOVE_TOP_LEFT:
        tween->moveTo(x, y);
        break;
    case ANIMATE_MOVE_X_ONLY:
        tween->animate("x", x);
        break;
    case ANIMATE_MOVE_Y_ONLY:
        tween->animate("y", y);
        break;
    case ANIMATE_FADE:
        tween->fadeTo(value);
        break;
    case ANIMATE_COLOR:
        tween->animate("color", value);
        break;

    case ANIMATE_SCALE:
        grow(*tween, *object, value, {true, true, 0, 0});
        break;
    case ANIMATE_SCALE_CENTERED:
        grow(*tween, *object, value, {true, true, 0.5, 0.5});
        break;
    case ANIMATE_SCALE_X_CENTERED:
        grow(*tween, *object, value, {true, false, 0.5, 0});
        break;
    case ANIMATE_SCALE_Y:
        grow(*tween, *object, value, {false, true, 0, 0});
        break;
    case ANIMATE_SCALE_Y_CENTERED:
        grow(*tween, *object, value, {false, true, 0, 0.5});
        break;
    case ANIMATE_SCALE_Y_BOTTOM:
        grow(*tween, *object, value, {false, true, 0, 1});
        break;

    case ANIMATE_ROTATE_CENTERED:
        // Moving the pivot alone would make the object jump, so its position moves along:
        // unscaled, 100 wide and at x 20, it gets pivot 50 and x 70 and looks the same.
        object->pivotX = object->width() / 2;
        object->pivotY = object->height() / 2;
        object->x += object->pivotX;
        object->y += object->pivotY;
        [[fallthrough]];
    case ANIMATE_ROTATE:
        tween->animate("rotation", value * std::numbers::pi / 180);
        break;
    }
    tween->delay = delay;
    tween->onComplete = std::move(onComplete);
    tween->onUpdate = std::move(onUpdate);
    // When there is no current juggler either, the tween is returned without running, and the
    // caller has to add it to one.
    if (const Ref<Juggler> runner = juggler ? juggler : Ref<Juggler>(KSJuggler::getCurrent()))
        runner->add(tween);
    return tween;
}
