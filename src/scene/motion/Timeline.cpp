/*
 * Plays tweens in order, and finds points along a path by the share of its length. A timeline
 * gives the present tween all the time it has; what is left when that one finishes goes to the
 * next within the same call. In tweenAlong the tween animates no property; its progress picks the
 * point.
 */
#include "scene/motion/Timeline.h"

#include <algorithm>

const Ref<Tween>& Timeline::add(const Ref<Tween>& step)
{
    mSteps.push_back(step);
    return step;
}

Ref<Tween> Timeline::pause(double seconds) { return add(create<Tween>(Value(), seconds)); }

void Timeline::advanceTime(double seconds)
{
    std::size_t started = 0; // a round of steps that take no time comes once a step
    while (!mStopped && !isDisposed() && seconds > 0 && started <= mSteps.size()) {
        if (mCurrent == mSteps.size()) {
            mStopped = !repeats || mSteps.empty();
            mCurrent = 0;
            continue;
        }
        // A copy, since a callback of the step may add to mSteps and so move its elements.
        const Ref<Tween> step = mSteps[mCurrent];
        if (!std::exchange(mRunning, true)) {
            step->restart();
            ++started;
        }
        mTime += seconds;
        step->advanceTime(seconds);
        if (!step->isFinished())
            return;
        // A step of 0.5 seconds that stands at 0.7 leaves 0.2 for the next one.
        seconds = mTime - step->totalTime();
        mTime = 0;
        mRunning = false;
        ++mCurrent;
    }
}

Path::Path(std::vector<Point> points)
{
    double way = 0;
    for (const Point& point : points) {
        if (!mPoints.empty())
            way += (point - mPoints.back().point).length();
        mPoints.push_back({point, way});
    }
}

Point Path::at(double share) const
{
    if (mPoints.empty())
        return {};
    const double way = share * length();
    // The first station strictly beyond, so the division below is never by zero, even where two
    // points are the same. Stations at 0, 100 and 300 and a share of 0.5 give 150, a quarter of
    // the way from the second to the third.
    const auto next = std::ranges::upper_bound(mPoints, way, {}, &Station::way);
    if (next == mPoints.begin() || next == mPoints.end())
        return next == mPoints.end() ? mPoints.back().point : next->point;
    const Station& last = *std::prev(next);
    return last.point + (next->point - last.point) * ((way - last.way) / (next->way - last.way));
}

Ref<Tween> tweenAlong(const Ref<DisplayObject>& object, const Path& path, double seconds, std::string_view curve)
{
    const auto tween = create<Tween>(object, seconds, curve);
    // The tween is a plain pointer here: a Ref in its own callback would keep it alive for ever.
    tween->onUpdate = Callback<>(object.get(), [object = object.get(), tween = tween.get(), path] {
        const Point point = path.at(tween->progress());
        object->setPosition(point.x, point.y);
    });
    return tween;
}
