// Particle systems of one effect: so many at most, each made when it is first needed, and taken again when it is free.
#pragma once

#include "scene/Container.h"
#include "scene/motion/Juggler.h"
#include "scene/particles/ParticleSystem.h"

class ParticlePool {
public:
    enum Free { // besides a hidden one, which always is
        WhenHidden,
        WhenEmpty, // no particle flies, though the next ones may be about to come
        WhenOver   // nor does it emit
    };

    ParticlePool(int particleId, int imageId, std::size_t size, Free free)
        : mParticleId(particleId), mImageId(imageId), mFree(free), mSystems(size)
    {
    }

    // A visible one that waits to be placed and started. It stays where it was first added. None when all are busy, or
    // when the effect isn't loaded.
    Ref<ParticleSystem> take(Container& parent, Juggler& juggler, int childIndex = -1);
    void dispose();

private:
    bool isFree(const ParticleSystem& system) const;

    int mParticleId;
    int mImageId;
    Free mFree;
    std::vector<Ref<ParticleSystem>> mSystems;
};

// None when the effect isn't loaded.
Ref<ParticleSystem> addParticles(int particleId, int imageId, Container& parent, Juggler& juggler, int childIndex = -1);
