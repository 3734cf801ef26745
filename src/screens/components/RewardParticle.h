// A small piece of food or gold on its way from where it was won to its counter in the top bar: it waits for its turn,
// pops up, turns towards the counter, and vanishes there. Whoever shows it moves it once a frame.
#pragma once

#include "scene/Container.h"
#include "scene/Image.h"

class RewardParticle : public Container {
public:
    enum State { STATE_POPPED, STATE_DEST_SPEED_UP, STATE_DEST_SLOW_DOWN, STATE_RECYCLE, STATE_DELAYED };

    // Each piece of a burst starts a little after the one before.
    RewardParticle(int index, int imageId);
    void init() override { addChild(mImg); }

    // The destination in the parent's units. Nothing moves any more once it has arrived.
    void update(double seconds, Point destination);
    void setState(State state);

    State mState = STATE_DELAYED;

private:
    void pop(double frames);
    void home(double frames, double distance, Point direction);

    const Ref<Image> mImg;
    double mCountdown; // seconds in the state
    double mSpeed;     // pixels in a sixtieth of a second
    Point mVel;        // its direction
};
