// Slides and fades of whole screens and of their parts.
#pragma once

#include "scene/DisplayObject.h"
#include "scene/motion/Juggler.h"

namespace KSTransitionHelper {

// Runs a little past the goal and comes back, so a part needs some room beyond its final place.
constexpr std::string_view DEFAULT_TRANSITION_ON_TYPE = "easeOutBack";
constexpr double DEFAULT_TRANSITION_ON_DURATION = 0.5;
// Draws back a little against its direction before it leaves.
constexpr std::string_view DEFAULT_TRANSITION_OFF_TYPE = "easeInBack";
constexpr double DEFAULT_TRANSITION_OFF_DURATION = 0.4;
// Shorter than the slides, so a fade started together with one is over first.
constexpr double DEFAULT_TRANSITION_ON_ALPHA_DURATION = 0.3;
constexpr double DEFAULT_TRANSITION_OFF_ALPHA_DURATION = 0.3;
// These four equal the defaults above but are separate numbers: changing them leaves the slides
// and fades declared here as they are.
constexpr double TWEEN_ON_SPEED_SCREEN = 0.5;
constexpr double TWEEN_ON_SPEED_ALPHA = 0.3;
constexpr double TWEEN_OFF_SPEED_SCREEN = 0.4;
constexpr double TWEEN_OFF_SPEED_ALPHA = 0.3;

// The object jumps off the visible area and slides back to where it stood, in whole units.
Ref<Tween> slideOnComponantFromTop(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                   double seconds = DEFAULT_TRANSITION_ON_DURATION,
                                   std::string_view curve = DEFAULT_TRANSITION_ON_TYPE);
// Lay the object out before the call, as its present coordinate is the goal, and don't call again
// while it still slides.
Ref<Tween> slideOnComponantFromBottom(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                      double seconds = DEFAULT_TRANSITION_ON_DURATION,
                                      std::string_view curve = DEFAULT_TRANSITION_ON_TYPE);
// onComplete is stored in the returned tween; setting that tween's own onComplete later replaces
// it.
Ref<Tween> slideOnComponantFromLeft(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                    double seconds = DEFAULT_TRANSITION_ON_DURATION,
                                    std::string_view curve = DEFAULT_TRANSITION_ON_TYPE);
Ref<Tween> slideOnComponantFromRight(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                     double seconds = DEFAULT_TRANSITION_ON_DURATION,
                                     std::string_view curve = DEFAULT_TRANSITION_ON_TYPE);

// From where it stands until it is out of sight.
Ref<Tween> slideOffComponantToTop(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                  double seconds = DEFAULT_TRANSITION_OFF_DURATION,
                                  std::string_view curve = DEFAULT_TRANSITION_OFF_TYPE);
// At the end the object is neither hidden nor removed. Put it back in its place before sliding it
// on again, or the place out of sight becomes the goal.
Ref<Tween> slideOffComponantToBottom(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                     double seconds = DEFAULT_TRANSITION_OFF_DURATION,
                                     std::string_view curve = DEFAULT_TRANSITION_OFF_TYPE);
Ref<Tween> slideOffComponantToLeft(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                   double seconds = DEFAULT_TRANSITION_OFF_DURATION,
                                   std::string_view curve = DEFAULT_TRANSITION_OFF_TYPE);
Ref<Tween> slideOffComponantToRight(DisplayObject& object, Juggler& juggler, const Callback<>& onComplete = {},
                                    double seconds = DEFAULT_TRANSITION_OFF_DURATION,
                                    std::string_view curve = DEFAULT_TRANSITION_OFF_TYPE);

// After so many seconds; with none at once, within the call.
void makeInvisible(const Ref<DisplayObject>& object, Juggler& juggler, const Callback<>& onComplete = {},
                   double seconds = DEFAULT_TRANSITION_OFF_DURATION);
// By default this acts within the call, while makeInvisible waits 0.4 seconds, as long as a slide
// off takes by default.
void makeVisible(const Ref<DisplayObject>& object, Juggler& juggler, const Callback<>& onComplete = {},
                 double seconds = 0);

// Needs the alpha that the object shall end with to be set already.
void doAlphaTweenOn(const Ref<DisplayObject>& object, Juggler& juggler,
                    double seconds = DEFAULT_TRANSITION_ON_ALPHA_DURATION);
// Leaves alpha at 0, so set it anew before the next doAlphaTweenOn, which would otherwise fade
// from 0 to 0.
void doAlphaTweenOff(const Ref<DisplayObject>& object, Juggler& juggler,
                     double seconds = DEFAULT_TRANSITION_OFF_ALPHA_DURATION);

} // namespace KSTransitionHelper
