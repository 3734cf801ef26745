// A rocket: shoots up from below, slows down while it bends over, and bursts.
#pragma once

#include "scene/Container.h"
#include "scene/Image.h"
#include "scene/motion/Juggler.h"
#include "scene/particles/ParticleSystem.h"

class Firework : public Container {
public:
    static constexpr double HALF_W = 20, HALF_H = 20;
    enum State { STATE_POPPED, STATE_DEST_SLOW_DOWN = 2, STATE_RECYCLE, STATE_DELAY, STATE_EXPLODE };

    // Its trail flies in the container that the rocket is added to.
    Firework(Container& parent, Ref<Juggler> juggler) : mTrailParent(parent), mJuggler(std::move(juggler)) {}
    void init() override;

    void reset(double delay, Point start); // once more
    void update(double seconds);
    bool isOver() const { return mState == STATE_RECYCLE; }

protected:
    void onDispose() override;

private:
    void setState(State state);
    void doExplosion();
    void moveTrail();

    Container& mTrailParent;
    const Ref<Juggler> mJuggler;
    State mState = STATE_RECYCLE;
    double mCountdown = 0; // seconds in the state
    double mSpeed = 0;     // pixels in a sixtieth of a second
    Point mVel;            // its direction
    Ref<Image> mImg;
    Ref<ParticleSystem> mParticleTrail, mParticleExplode;
};
