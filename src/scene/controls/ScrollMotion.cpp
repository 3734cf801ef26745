#include "scene/controls/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double ELASTICITY = 0.6;      // how readily it follows the finger beyond an edge
constexpr double GLIDE = 0.325;         // seconds in which a glide loses two thirds of its speed
constexpr double PULL = 14;             // strength of the spring at edges and pages; it settles in about half a second
constexpr double MEMORY = 0.03;         // seconds over which the finger's speed is averaged
constexpr double FLICK = 250;           // from this speed on a page is left even when its neighbour is still far
constexpr double NEAR = 0.25, SLOW = 8; // where motion ends

// How far beyond an edge the content stands when the finger has gone further and further, and the way back.
double stretched(double finger, double view)
{
    return view > 0 ? view * (1 - 1 / (finger * ELASTICITY / view + 1)) : 0;
}
double unstretched(double stretch, double view)
{
    return stretch < view ? stretch / (1 - stretch / view) / ELASTICITY : 0;
}

} // namespace

double ScrollMotion::speed() const { return isResting() ? 0 : std::fabs(mVelocity); }

double ScrollMotion::clamped(double place) const { return std::clamp(place, 0.0, mRoom); }

void ScrollMotion::fit(double view, double room)
{
    room = std::max(room, 0.0);
    if (mPosition <= mRoom)
        mPosition = std::min(mPosition, room);
    mView = view;
    mRoom = room;
    if (mState == Pulled || mState == Travelling)
        mTarget = clamped(mTarget);
}

void ScrollMotion::hold()
{
    mState = Held;
    mVelocity = mDragged = 0;
}

void ScrollMotion::drag(double distance)
{
    const double edge = clamped(mPosition), beyond = mPosition - edge;
    const double finger = edge + std::copysign(unstretched(std::fabs(beyond), mView), beyond) + distance;
    const double nearest = clamped(finger), further = finger - nearest;
    const double before = mPosition;
    mPosition = nearest + std::copysign(stretched(std::fabs(further), mView), further);
    mDragged += mPosition - before;
}

void ScrollMotion::release()
{
    if (mState != Held)
        return;
    const double goal = mPosition + mVelocity * GLIDE;
    if (mPosition != clamped(mPosition))
        pullTo(clamped(mPosition));
    else if (page > 0) {
        double number = std::round(goal / page);
        if (mVelocity > FLICK)
            number = std::max(number, std::ceil(mPosition / page));
        if (mVelocity < -FLICK)
            number = std::min(number, std::floor(mPosition / page));
        pullTo(clamped(number * page));
    } else {
        mState = Gliding;
        mTarget = std::round(goal); // comes to rest on a whole unit, where texts are sharp
    }
}

void ScrollMotion::pullTo(double place)
{
    mState = Pulled;
    mTarget = place;
}

void ScrollMotion::scrollTo(double place, double seconds)
{
    mStart = mPosition;
    mTarget = clamped(place);
    mElapsed = 0;
    mDuration = seconds;
    mState = Travelling;
    if (seconds <= 0)
        advance(0);
}

void ScrollMotion::advance(double seconds)
{
    switch (mState) {
    case Resting:
        return;
    case Held:
        if (seconds > 0)
            mVelocity += (mDragged / seconds - mVelocity) * (1 - std::exp(-seconds / MEMORY));
        mDragged = 0;
        return;
    case Gliding:
        mPosition = mTarget + (mPosition - mTarget) * std::exp(-seconds / GLIDE);
        mVelocity = (mTarget - mPosition) / GLIDE;
        if (mPosition != clamped(mPosition))
            pullTo(clamped(mPosition));
        break;
    case Pulled: { // a spring that doesn't swing, whatever the frames' lengths
        const double away = mPosition - mTarget, change = (mVelocity + PULL * away) * seconds;
        const double fade = std::exp(-PULL * seconds);
        mPosition = mTarget + (away + change) * fade;
        mVelocity = (mVelocity - PULL * change) * fade;
        break;
    }
    case Travelling: {
        mElapsed += seconds;
        const double left = mElapsed < mDuration ? 1 - mElapsed / mDuration : 0;
        const double before = mPosition;
        mPosition = mTarget + (mStart - mTarget) * left * left * left;
        mVelocity = seconds > 0 ? (mPosition - before) / seconds : 0;
        if (left > 0)
            return;
        mVelocity = 0;
        break;
    }
    }
    if (std::fabs(mPosition - mTarget) < NEAR && std::fabs(mVelocity) < SLOW) {
        mPosition = mTarget;
        mVelocity = 0;
        mState = Resting;
    }
}
