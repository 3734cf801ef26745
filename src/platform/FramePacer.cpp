#include "platform/FramePacer.h"

#include <cmath>

FramePacer::FramePacer(double displayRate)
{
    // A display that runs at 60.1 or 120.2 sets the beat itself: to hold it back to 60 would drop a frame every few
    // seconds.
    const double beats = displayRate / 60, whole = std::round(beats);
    const bool inStep = whole >= 1 && std::fabs(beats / whole - 1) < 0.03;
    mPeriod = 1 / (inStep ? 62.0 : 60.0);
}

void FramePacer::begin(double now)
{
    // A late frame moves all that follow: nothing is made up for.
    mDue = std::max(mDue, now - SLACK) + mPeriod;
}
