/*
 * Makes particle systems on demand and hands out those that are free. take() goes through the
 * slots in order, so a free system before the first empty slot is used before another is made. If
 * the effect isn't loaded the slot stays empty, and the next call tries again.
 */
#include "game/effects/ParticlePool.h"

#include "framework/assets/AssetManager.h"

Ref<ParticleSystem> addParticles(int particleId, int imageId, Container& parent, Juggler& juggler, int childIndex)
{
    const Ref<const ParticleDef> definition = AssetManager::getParticleData(particleId);
    if (!definition)
        return nullptr;
    const auto system = create<ParticleSystem>(*definition, AssetManager::getTextureByID(imageId));
    system->touchable = false;
    parent.addChildAt(system, childIndex < 0 ? parent.numChildren() : childIndex);
    juggler.add(system);
    return system;
}

Ref<ParticleSystem> ParticlePool::take(Container& parent, Juggler& juggler, int childIndex)
{
    for (Ref<ParticleSystem>& system : mSystems) {
        if (!system)
            return system = addParticles(mParticleId, mImageId, parent, juggler, childIndex);
        if (isFree(*system)) {
            // The last user may have faded or hidden it, as MatchParticle does with its trail.
            system->alpha = 1;
            system->visible = true;
            return system;
        }
    }
    return nullptr;
}

bool ParticlePool::isFree(const ParticleSystem& system) const
{
    // A hidden system is free even while it has particles, so hiding one gives it back.
    return !system.visible
        || (mFree != WhenHidden && system.numParticles() == 0 && (mFree == WhenEmpty || !system.isEmitting()));
}

void ParticlePool::dispose()
{
    for (Ref<ParticleSystem>& system : mSystems)
        if (const Ref<ParticleSystem> ended = std::exchange(system, nullptr))
            ended->removeFromParent(true);
}
