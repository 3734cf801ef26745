// Spaces the frames: sixty a second, whatever the display can show.
#pragma once

class FramePacer {
public:
    // The rate of a display that makes each frame wait for it; 0 when none does.
    explicit FramePacer(double displayRate = 0);

    // Seconds until the next frame may begin, by a clock in seconds.
    double wait(double now) const;
    void begin(double now);
    void end(double now); // the frame has been shown

    // Whether the program stood still since the last frame began: stopped, or held by a window that is being dragged.
    bool hasStalled(double now) const;

private:
    double mPeriod = 1 / 60.0;
    double mSkipped = 0; // of the display's time between two frames, when its rate is a multiple of ours
    double mDue = 0, mShown = 0;
    double mBegan = -1; // none yet
};
