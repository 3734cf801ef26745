#include "game/effects/BoardParticles.h"

#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/assets/Ids.h"

#include <algorithm>
#include <numbers>

using B = BoardConstants;

namespace {

constexpr std::uint32_t OPAQUE = 0xFF000000;
constexpr double BETWEEN_FIREWORKS = 0.1; // seconds
constexpr double PET_BORDER = 50;         // charge flies into the pet's middle, and as much higher
constexpr double LONGEST_STEP = 1.0 / 30; // seconds; with a longer one charge would fly past the pet

struct ShellPiece {
    int image;
    double angle; // in degrees
    Point offset;
};
constexpr ShellPiece EGG_SHELL[] = {
    {Ids::IMG_CORE_EGG_PARTICLE_1_ID, -135, {-10, -16}},
    {Ids::IMG_CORE_EGG_PARTICLE_2_ID, -45, {10, -22}},
    {Ids::IMG_CORE_EGG_PARTICLE_4_ID, -225, {-15, 12}},
    {Ids::IMG_CORE_EGG_PARTICLE_3_ID, 45, {12, 14}},
};
constexpr std::size_t SHELLS_OF_EACH_PIECE = 5;

double radians(double degrees) { return degrees * std::numbers::pi / 180; }

} // namespace

BoardParticles::BoardParticles(Ref<Container> layer, Ref<Juggler> juggler)
    : mFireworkController(create<FireworkController>(juggler)), mLayer(std::move(layer)), mJuggler(std::move(juggler)),
      mPops(Ids::PARTICLE_BLOCK_BURST_ID, Ids::IMG_CORE_PARTICLE_MATCH_ID, 20, ParticlePool::WhenEmpty),
      mPollutions(Ids::PARTICLE_BAD_BLOCK_BURST_ID, Ids::IMG_CORE_PARTICLE_BAD_BLOCK_ID, 10, ParticlePool::WhenEmpty),
      mDestructables(Ids::PARTICLE_DESTRUCTABLE_BLOCK_BURST_ID, Ids::IMG_CORE_PARTICLE_BAD_BLOCK2_ID, 10,
                     ParticlePool::WhenEmpty),
      mTrapped(Ids::PARTICLE_TRAPPED_BURST_ID, Ids::IMG_CORE_PARTICLE_TRAPPED_ID, 10, ParticlePool::WhenEmpty),
      mPuffs(Ids::PARTICLE_BAD_BLOCK_PUFF_ID, Ids::IMG_CORE_PARTICLE_SMOKE_001_ID, 20, ParticlePool::WhenEmpty),
      mBoltParticles(Ids::PARTICLE_POWER_ACTIVATE_ID, Ids::IMG_CORE_PARTICLE_MATCH_ID, 64, ParticlePool::WhenEmpty),
      mMatches(Ids::PARTICLE_SMALL_TRAIL_ID, Ids::IMG_CORE_PARTICLE_ROUND_ID, 20, ParticlePool::WhenHidden)
{
    for (const ShellPiece& piece : EGG_SHELL)
        mEggShellParticles.emplace_back(Ids::PARTICLE_EGG_TL_ID, piece.image, SHELLS_OF_EACH_PIECE,
                                        ParticlePool::WhenOver);
}

void BoardParticles::update(double seconds)
{
    if (Config::NO_PARTICLES)
        return;
    for (double left = seconds; left > 0; left -= LONGEST_STEP)
        updateMatchParticles(std::min(left, LONGEST_STEP));
    mFireworkController->update(seconds);
}

Ref<ParticleSystem> BoardParticles::burst(ParticlePool& pool, Point where, double seconds)
{
    const auto system = Config::NO_PARTICLES ? nullptr : pool.take(*mLayer, *mJuggler);
    if (!system)
        return nullptr;
    system->setPosition(where.x, where.y);
    system->start(seconds);
    return system;
}

void BoardParticles::addPopParticle(int color, Point centre, bool reduced)
{
    if (const auto system = burst(mPops, centre, reduced ? 0.03 : 0.1))
        system->def.startColor = system->def.endColor =
            ParticleColor::argb(OPAQUE | (reduced ? B::blockColorVal(color) : 0xFFFFFF));
}

void BoardParticles::addPuffParticle(Point centre) // shown on slow devices too
{
    if (const auto system = mPuffs.take(*mLayer, *mJuggler)) {
        system->setPosition(centre.x, centre.y);
        system->start(0.05);
        system->advanceTime(0.01);
    }
}

void BoardParticles::addEggShell(Point centre)
{
    for (std::size_t i = 0; i < std::size(EGG_SHELL); ++i) {
        const ShellPiece& piece = EGG_SHELL[i];
        if (const auto system = burst(mEggShellParticles[i], centre + piece.offset, 1)) {
            system->def.emitAngle = {radians(piece.angle), radians(30)};
            system->def.emissionRate = 60;
        }
    }
}

void BoardParticles::addBoltParticleFromPoint(Point where)
{
    if (const auto system = burst(mBoltParticles, where, 0.1)) {
        system->def.maxNumParticles = 15;
        system->advanceTime(0.05);
    }
}

void BoardParticles::addMatchParticle(Point centre, double delay)
{
    if (Config::NO_PARTICLES)
        return;
    auto free = std::ranges::find(mMatchParticles, MatchParticle::STATE_RECYCLE, &MatchParticle::mState);
    const auto trail = mMatches.take(*mLayer, *mJuggler);
    if (free == mMatchParticles.end())
        free = mMatchParticles.insert(free, mLayer->addChild(create<MatchParticle>()));
    if (trail)
        trail->start();
    (*free)->reset(trail, delay, centre);
}

void BoardParticles::updateMatchParticles(double seconds)
{
    const Rectangle target{mPetBounds.x + PET_BORDER, mPetBounds.y, mPetBounds.width - 2 * PET_BORDER,
                           mPetBounds.height - 2 * PET_BORDER};
    const Point centre{std::trunc(target.x + target.width / 2), std::trunc(target.y + target.height / 2)};
    for (std::size_t i = 0; i < mMatchParticles.size(); ++i) { // a full pet may start effects
        const Ref<MatchParticle> particle = mMatchParticles[i];
        if (particle->mState == MatchParticle::STATE_RECYCLE)
            continue;
        particle->update(seconds, centre);
        if (particle->hasArrived(target)) {
            particle->recycle();
            onCharge();
        }
    }
}

void BoardParticles::doFireWorks(int numFireworks)
{
    for (int i = 0; i < numFireworks && !Config::NO_PARTICLES; ++i)
        mFireworkController->addFirework(i * BETWEEN_FIREWORKS, *mLayer);
}

void BoardParticles::doExplosisons(int number, double delay)
{
    for (int i = 0; i < number && !Config::NO_PARTICLES; ++i)
        mFireworkController->addExplosion(delay + i * BETWEEN_FIREWORKS, mLayer);
}

void BoardParticles::onDispose()
{
    for (const Ref<MatchParticle>& particle : std::exchange(mMatchParticles, {}))
        particle->removeFromParent(true);
    for (ParticlePool* pool : {&mPops, &mPollutions, &mDestructables, &mTrapped, &mPuffs, &mBoltParticles, &mMatches})
        pool->dispose();
    for (ParticlePool& pool : mEggShellParticles)
        pool.dispose();
    mFireworkController->dispose();
}
