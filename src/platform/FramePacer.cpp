#include "platform/FramePacer.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double SLACK = 0.004; // the display may be a little early
constexpr double LONGEST_FRAME = 2;

} // namespace

FramePacer::FramePacer(double displayRate)
{
    const double beats = std::round(displayRate / 60);
    if (beats < 1 || std::fabs(displayRate / 60 / beats - 1) > 0.03)
        return;
    // The display sets the pace itself: holding one that runs at 60.1 back to 60 would drop a frame every few seconds.
    // The period only guards against displays that don't wait, as for a covered window.
    mPeriod = 1 / 62.0;
    constexpr double MARGIN = 0.0005;
    if (beats > 1)
        mSkipped = (beats - 1) / displayRate + MARGIN;
}

double FramePacer::wait(double now) const { return std::max({0.0, mDue - SLACK - now, mShown + mSkipped - now}); }

// A late frame moves all that follow: nothing is made up for.
void FramePacer::begin(double now)
{
    mDue = std::max(mDue, now - SLACK) + mPeriod;
    mBegan = now;
}

void FramePacer::end(double now) { mShown = now; }

bool FramePacer::hasStalled(double now) const { return mBegan >= 0 && now - mBegan > LONGEST_FRAME; }
