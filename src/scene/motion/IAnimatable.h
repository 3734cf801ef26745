// What a juggler moves on: tweens, delayed calls, frame clips, particles.
#pragma once

class IAnimatable {
public:
    virtual ~IAnimatable() = default;

    virtual void advanceTime(double seconds) = 0;
    // The juggler lets go of it after the step in which this becomes true.
    virtual bool isFinished() const { return false; }
};
