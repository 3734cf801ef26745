// Spaces the frames: sixty a second, whatever the display can show.
#pragma once

#include <algorithm>

class FramePacer {
public:
    // The rate of a display that makes each frame wait for it; 0 when none does.
    explicit FramePacer(double displayRate = 0);

    // Seconds until the next frame may begin, by a clock in seconds.
    double wait(double now) const { return std::max(0.0, mDue - SLACK - now); }
    void begin(double now);

private:
    static constexpr double SLACK = 0.004; // the display's own beat may come a little early

    double mPeriod;
    double mDue = 0;
};
