/*
 * Launches rockets and starts particle bursts over a screen, out of limited stocks that are used
 * again. Rockets come from a list that grows on demand, bursts from two particle pools. A burst
 * with a delay is only noted; update() counts the delays down and sends those that are due through
 * addExplosion() once more, so nothing delayed appears unless it runs. When a stock is used up the
 * request is dropped, and the methods that return something return null.
 */
#include "game/effects/FireworkController.h"

#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/assets/Ids.h"
#include "framework/utils/KSUtils.h"

using B = BoardConstants;

namespace {

constexpr double BURST_SECONDS = 0.1;
constexpr int MOST_ON_SLOW_DEVICES = 50, MOST_SMALL_ON_SLOW_DEVICES = 40;
constexpr double SPEED_ON_SLOW_DEVICES = 250;

// Somewhere on the screen, in shares of its size; it may begin above and to the left of the canvas.
Point somewhere(double left, double right, double top, double bottom)
{
    // With a screen 1000 wide, a stage offset of 100 and a share of 0.1, x is 100 - 100 = 0.
    return {KSUtils::randRangeNumber(left, right) * Config::sGameWidthScreen - Config::sStageOffsetX,
            KSUtils::randRangeNumber(top, bottom) * Config::sGameHeightScreen - Config::sStageOffsetY};
}

} // namespace

// WhenOver frees a visible system once it has no particles and doesn't emit. One that was taken
// but not started can look just like that, so start it before taking the next.
FireworkController::FireworkController(Ref<Juggler> juggler)
    : mJuggler(std::move(juggler)), mExplosions(Ids::PARTICLE_FIREWORK_EXPLOSION_ID, Ids::IMG_CORE_PARTICLE_MATCH_ID,
                                                NUM_EXPLOSIONS, ParticlePool::WhenOver),
      mExplosionsLarge(Ids::PARTICLE_DAILY_REWARD_ID, Ids::IMG_CORE_PARTICLE_MATCH_ID, NUM_LARGE,
                       ParticlePool::WhenOver)
{
}

Ref<Firework> FireworkController::addFirework(double delay, Container& parent, int childIndex,
                                              std::optional<Point> start)
{
    auto free = std::ranges::find_if(mFireworks, [](const Ref<Firework>& rocket) { return rocket->isOver(); });
    if (free == mFireworks.end()) {
        if (mFireworks.size() == NUM_FIREWORKS)
            return nullptr;
        // Parent and index count only for a new rocket. One that is used again stays in the
        // container it was first added to, whatever the caller passes.
        const auto rocket = create<Firework>(parent, mJuggler);
        parent.addChildAt(rocket, childIndex < 0 ? parent.numChildren() : childIndex);
        free = mFireworks.insert(mFireworks.end(), rocket);
    }
    (*free)->reset(delay, start.value_or(somewhere(0.1, 0.9, 1, 1)));
    return *free;
}

void FireworkController::addExplosion(double delay, const Ref<Container>& parent, int childIndex)
{
    if (delay > 0) {
        mExplosionDelays.push_back(delay);
        mExplosionDisplayObject = parent;
        mExplosionDisplayChildIndex = childIndex;
    } else if (const auto burst = getFreeExplosion(*parent, childIndex)) {
        const Point place = somewhere(0.05, 0.95, 0.05, 0.35);
        burst->setPosition(place.x, place.y);
        setupParticleExplosion(*burst);
    }
}

Ref<ParticleSystem> FireworkController::addSmallExplosion(Point where, Container& parent, int childIndex,
                                                          int numParticles)
{
    const auto burst = getFreeExplosion(parent, childIndex);
    if (!burst)
        return nullptr;
    burst->setPosition(where.x, where.y);
    burst->def.endColor = getRandARGBColor();
    burst->def.speed.value = Config::NO_PARTICLES ? SPEED_ON_SLOW_DEVICES : 300 + KSUtils::randNumber(3) * 30;
    // A negative count leaves the definition's number as it is, and zero or more replaces it. Slow
    // devices get their fixed number in either case.
    if (Config::NO_PARTICLES || numParticles >= 0)
        burst->def.maxNumParticles = Config::NO_PARTICLES ? MOST_SMALL_ON_SLOW_DEVICES : numParticles;
    burst->start(BURST_SECONDS);
    burst->advanceTime(0.01); // it shows in this frame
    return burst;
}

void FireworkController::update(double seconds)
{
    for (double& delay : mExplosionDelays)
        delay -= seconds;
    // With frames of a sixtieth of a second, a delay of 0.03 falls to about 0.013 and then to
    // -0.003, so its burst comes in the second frame. The bursts start with a delay of 0, which
    // keeps them from being queued again.
    const auto due = std::erase_if(mExplosionDelays, [](double delay) { return delay <= 0; });
    for (std::size_t i = 0; i < due; ++i)
        addExplosion(0, mExplosionDisplayObject, mExplosionDisplayChildIndex);
    for (const Ref<Firework>& rocket : mFireworks)
        if (!rocket->isOver())
            rocket->update(seconds);
}

void FireworkController::setupParticleExplosion(ParticleSystem& burst)
{
    burst.def.endColor = getRandARGBColor();
    burst.def.speed.value = 200 + KSUtils::randNumber(3) * 50;
    // Has to follow the random speed, which it replaces.
    if (Config::NO_PARTICLES) {
        burst.def.maxNumParticles = MOST_ON_SLOW_DEVICES;
        burst.def.speed.value = SPEED_ON_SLOW_DEVICES;
    }
    burst.start(BURST_SECONDS);
}

ParticleColor FireworkController::getRandARGBColor()
{
    return ParticleColor::argb(B::blockColorVal(KSUtils::randInt(B::NUM_STANDARD_COLORS)));
}

void FireworkController::onDispose()
{
    // The list is emptied before the first rocket goes. As the delays are cleared too, a later
    // update() finds nothing to run.
    for (const Ref<Firework>& rocket : std::exchange(mFireworks, {}))
        rocket->removeFromParent(true);
    mExplosions.dispose();
    mExplosionsLarge.dispose();
    mExplosionDelays.clear();
    mExplosionDisplayObject = nullptr;
}
