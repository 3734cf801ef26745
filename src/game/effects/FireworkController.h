// Rockets and bursts over a screen. It keeps a number of each and uses them again; when all fly, no more come.
#pragma once

#include "game/effects/Firework.h"
#include "game/effects/ParticlePool.h"

class FireworkController : public Object {
public:
    explicit FireworkController(Ref<Juggler> juggler);

    // From a point, or from anywhere along the lower edge. Give the whole screen's layer as the parent.
    Ref<Firework> addFirework(double delay, Container& parent, int childIndex = -1, std::optional<Point> start = {});
    // Somewhere in the upper part. Those that wait all come into the latest parent.
    void addExplosion(double delay, const Ref<Container>& parent, int childIndex = -1);
    Ref<ParticleSystem> addSmallExplosion(Point where, Container& parent, int childIndex = -1, int numParticles = -1);
    // To be placed and started by the caller.
    Ref<ParticleSystem> getFreeExplosion(Container& parent, int childIndex = -1)
    {
        return mExplosions.take(parent, *mJuggler, childIndex);
    }
    Ref<ParticleSystem> getFreeExplosionLarge(Container& parent, int childIndex = -1)
    {
        return mExplosionsLarge.take(parent, *mJuggler, childIndex);
    }

    void update(double seconds); // once a frame

    static void setupParticleExplosion(ParticleSystem& burst); // starts it, in some colour
    static ParticleColor getRandARGBColor();                   // of a berry, and gone at its end

protected:
    void onDispose() override;

private:
    static constexpr std::size_t NUM_FIREWORKS = 30, NUM_EXPLOSIONS = 30, NUM_LARGE = 3;

    const Ref<Juggler> mJuggler;
    std::vector<Ref<Firework>> mFireworks;
    ParticlePool mExplosions, mExplosionsLarge;
    std::vector<double> mExplosionDelays; // seconds
    Ref<Container> mExplosionDisplayObject;
    int mExplosionDisplayChildIndex = -1;
};
