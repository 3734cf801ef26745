// A spark of charge: bursts out of a popped block, turns round, and flies into the pet with a trail behind it.
#pragma once

#include "scene/Container.h"
#include "scene/Image.h"
#include "scene/particles/ParticleSystem.h"

class MatchParticle : public Container {
public:
    static constexpr double HALF_W = 28, HALF_H = 28;
    static constexpr double STATE_COUNTDOWN_POPPED = 0.5; // seconds
    enum State { STATE_POPPED, STATE_DEST_SPEED_UP, STATE_DEST_SLOW_DOWN, STATE_RECYCLE, STATE_DELAY };

    void init() override;
    void reset(Ref<ParticleSystem> trail, double delay, Point centre); // the trail may be missing
    void update(double seconds, Point destination);
    bool hasArrived(const Rectangle& destination) const;
    void recycle(); // its trail is free again

    State mState = STATE_RECYCLE;

private:
    void setState(State state);
    void moveTrail();

    Ref<Image> mImg;
    Ref<ParticleSystem> mParticleSystem;
    double mCountdown = 0; // seconds in the state
    double mSpeed = 0;     // pixels a second
    Point mVel;            // its direction
};
