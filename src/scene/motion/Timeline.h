// Tweens one after the other, and movements along a path.
#pragma once

#include "scene/DisplayObject.h"
#include "scene/motion/Tween.h"

class Timeline : public Object, public IAnimatable {
public:
    bool repeats = false; // from the first step again, until it is stopped

    const Ref<Tween>& add(const Ref<Tween>& step);
    Ref<Tween> pause(double seconds); // a step that moves nothing; it too can tell its start and its end
    void stop() { mStopped = true; }

    void advanceTime(double seconds) override;
    bool isFinished() const override { return mStopped; }

private:
    std::vector<Ref<Tween>> mSteps;
    std::size_t mCurrent = 0;
    double mTime = 0;      // in the current step
    bool mRunning = false; // the current step has begun
    bool mStopped = false;
};

// Straight from point to point, at an even speed over the whole length.
class Path {
public:
    explicit Path(std::vector<Point> points);
    double length() const { return mPoints.empty() ? 0 : mPoints.back().way; }
    Point at(double share) const; // 0 to 1; beyond them the ends

private:
    struct Station {
        Point point;
        double way; // from the path's start
    };
    std::vector<Station> mPoints;
};

Ref<Tween> tweenAlong(const Ref<DisplayObject>& object, const Path& path, double seconds,
                      std::string_view curve = "linear");
