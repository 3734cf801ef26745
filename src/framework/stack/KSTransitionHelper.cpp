/*
 * Moves objects across the edges of what the player sees, or changes their visibility or alpha,
 * with tweens and delayed calls given to the caller's juggler. Each slide works out one coordinate
 * and ends in slide; those that bring an object on go through slideOn, which first puts it out of
 * sight. The edges are worked out from GameSettings at the moment of the call and set against the
 * object's own x or y, so its parent is taken to share the canvas's origin.
 */
#include "framework/stack/KSTransitionHelper.h"

#include "framework/settings/GameSettings.h"

#include <cmath>

namespace {

// The edges of what the player sees, in units of the canvas.
double left() { return -GameSettings::sStageOffsetX; }
double top() { return -GameSettings::sStageOffsetY; }
double right() { return GameSettings::sGameWidthScreen - GameSettings::sStageOffsetX; }
// With an offset of 100 and a screen 1000 high, y is visible from -100 to 900.
double bottom() { return GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY; }

// Where it ends in its parent, which may be further than its size from where it stands.
Point farEdge(const DisplayObject& object)
{
    // Measured through the object's own matrix, so that scale and pivot count and the result is in
    // the parent's units, as x and y are.
    const Rectangle seen = object.area(object.matrix());
    return {seen.right(), seen.bottom()};
}

Ref<Tween> slide(DisplayObject& object, Juggler& juggler, std::string_view property, double end,
                 const Callback<>& onComplete, double seconds, std::string_view curve)
{
    // Only the end is given here; a starting place has to be set on the object beforehand.
    const Ref<Tween> tween = juggler.tween(&object, seconds, {{property, end}}, curve);
    tween->onComplete = onComplete;
    return tween;
}

Ref<Tween> slideOn(DisplayObject& object, double DisplayObject::*coordinate, std::string_view property, double start,
                   Juggler& juggler, const Callback<>& onComplete, double seconds, std::string_view curve)
{
    // The goal is read before the jump overwrites it, so the object must stand at its final place
    // by now. In the middle of a slide the place reached so far would become the goal. Fractions
    // are cut towards zero: 12.7 gives 12, -12.7 gives -12.
    const double end = std::trunc(object.*coordinate);
    object.*coordinate = start;
    return slide(object, juggler, property, end, onComplete, seconds, curve);
}

void show(bool visible, const Ref<DisplayObject>& object, Juggler& juggler, const Callback<>& onComplete,
          double seconds)
{
    // Holds its own reference to the object and a copy of the callback, since both are needed
    // after the caller has returned. The object has already changed when onComplete runs.
    const auto change = [object, visible, onComplete] {
        object->visible = visible;
        onComplete();
    };
    if (seconds > 0)
        juggler.delayCall(change, seconds);
    else
        change();
}

void fade(const Ref<DisplayObject>& object, Juggler& juggler, double alpha, double seconds)
{
    // Changes alpha alone: an object faded to 0 still has visible set.
    juggler.tween(object, seconds, {{"alpha", alpha}}, "easeIn");
}

} // namespace

Ref<Tween> KSTransitionHelper::slideOnComponantFromTop(DisplayObject& object, Juggler& juggler,
                                                       const Callback<>& onComplete, double seconds,
                                                       std::string_view curve)
{
    // A full screen height above the upper edge: with an offset of 100 and a height of 1000 the
    // edge is at -100 and the start at -1100.
    const double start = -(GameSettings::sStageOffsetY + GameSettings::sGameHeightScreen);
    return slideOn(object, &DisplayObject::y, "y", start, juggler, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOnComponantFromBottom(DisplayObject& object, Juggler& juggler,
                                                          const Callback<>& onComplete, double seconds,
                                                          std::string_view curve)
{
    // With the same numbers this is 1100, twice the offset below the lower edge at 900. Without an
    // offset it is the edge itself.
    const double start = GameSettings::sStageOffsetY + GameSettings::sGameHeightScreen;
    return slideOn(object, &DisplayObject::y, "y", start, juggler, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOnComponantFromLeft(DisplayObject& object, Juggler& juggler,
                                                        const Callback<>& onComplete, double seconds,
                                                        std::string_view curve)
{
    const double start = -(GameSettings::sStageOffsetX + GameSettings::sGameWidthScreen);
    return slideOn(object, &DisplayObject::x, "x", start, juggler, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOnComponantFromRight(DisplayObject& object, Juggler& juggler,
                                                         const Callback<>& onComplete, double seconds,
                                                         std::string_view curve)
{
    const double start = GameSettings::sStageOffsetX + GameSettings::sGameWidthScreen;
    return slideOn(object, &DisplayObject::x, "x", start, juggler, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOffComponantToTop(DisplayObject& object, Juggler& juggler,
                                                      const Callback<>& onComplete, double seconds,
                                                      std::string_view curve)
{
    // Shifts y by what lies between the object's far edge and the upper edge. From 200, with the
    // far edge at 350 and the upper edge at -100, it goes to 200 - 100 - 350 = -250, which brings
    // the far edge to -100.
    return slide(object, juggler, "y", object.y + top() - farEdge(object).y, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOffComponantToBottom(DisplayObject& object, Juggler& juggler,
                                                         const Callback<>& onComplete, double seconds,
                                                         std::string_view curve)
{
    // The object's origin ends on the edge itself, so its height needn't be measured.
    return slide(object, juggler, "y", bottom(), onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOffComponantToLeft(DisplayObject& object, Juggler& juggler,
                                                       const Callback<>& onComplete, double seconds,
                                                       std::string_view curve)
{
    return slide(object, juggler, "x", object.x + left() - farEdge(object).x, onComplete, seconds, curve);
}

Ref<Tween> KSTransitionHelper::slideOffComponantToRight(DisplayObject& object, Juggler& juggler,
                                                        const Callback<>& onComplete, double seconds,
                                                        std::string_view curve)
{
    return slide(object, juggler, "x", right(), onComplete, seconds, curve);
}

void KSTransitionHelper::makeInvisible(const Ref<DisplayObject>& object, Juggler& juggler, const Callback<>& onComplete,
                                       double seconds)
{
    show(false, object, juggler, onComplete, seconds);
}

void KSTransitionHelper::makeVisible(const Ref<DisplayObject>& object, Juggler& juggler, const Callback<>& onComplete,
                                     double seconds)
{
    show(true, object, juggler, onComplete, seconds);
}

void KSTransitionHelper::doAlphaTweenOn(const Ref<DisplayObject>& object, Juggler& juggler, double seconds)
{
    // The present alpha becomes the goal and 0 takes its place before the tween is made: an object
    // at 0.8 drops to 0 at once and climbs back to 0.8.
    fade(object, juggler, std::exchange(object->alpha, 0), seconds);
}

void KSTransitionHelper::doAlphaTweenOff(const Ref<DisplayObject>& object, Juggler& juggler, double seconds)
{
    fade(object, juggler, 0, seconds);
}
