#include "game/effects/Firework.h"

#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/utils/KSUtils.h"
#include "game/effects/FireworkController.h"

using B = BoardConstants;

namespace {

constexpr double SECONDS_STRAIGHT = 0.5;
constexpr double LAUNCH_ALPHA = 0.1;
constexpr double SLOW_DOWN = 0.02; // the share of its speed that it loses in a sixtieth of a second
constexpr int MOST_IN_TRAIL_OF_SLOW_DEVICES = 10;

Point unit(Point vector)
{
    const double length = vector.length();
    return length > 0 ? vector * (1 / length) : Point{0, -1};
}

} // namespace

void Firework::init()
{
    touchable = false;
    mParticleTrail =
        addParticles(Ids::PARTICLE_LARGE_TRAIL_ID, Ids::IMG_CORE_PARTICLE_ROUND_ID, mTrailParent, *mJuggler);
    mImg = addChild(create<Image>(AssetManager::getTextureByID(Ids::IMG_CORE_PARTICLE_ROUND_ID)));
    mImg->setWidth(2 * HALF_W);
    mImg->setHeight(2 * HALF_H);
}

void Firework::reset(double delay, Point start)
{
    setPosition(start.x, start.y + 2 * HALF_H);
    mImg->visible = true;
    const Point target{KSUtils::randRangeNumber(0.1, 0.9) * Config::sGameWidthScreen - Config::sStageOffsetX,
                       KSUtils::randNumber(0.1) * Config::sGameHeightScreen - Config::sStageOffsetY};
    mVel = unit(target - start);
    mSpeed = B::FIREWORK_POP_MAX_SPEED;
    alpha = LAUNCH_ALPHA;
    setState(delay > 0 ? STATE_DELAY : STATE_POPPED);
    if (delay > 0)
        mCountdown = delay;

    if (!mParticleTrail)
        return;
    ParticleColor color = FireworkController::getRandARGBColor();
    color.alpha = 1;
    mParticleTrail->def.startColor = color;
    if (Config::NO_PARTICLES)
        mParticleTrail->def.maxNumParticles = MOST_IN_TRAIL_OF_SLOW_DEVICES;
    moveTrail();
    mParticleTrail->start();
}

void Firework::setState(State state)
{
    mState = state;
    switch (state) {
    case STATE_POPPED:
        visible = true;
        mCountdown = SECONDS_STRAIGHT;
        break;
    case STATE_DEST_SLOW_DOWN:
        mCountdown = KSUtils::randRangeNumber(B::FIREWORK_MIN_TIME, B::FIREWORK_MAX_TIME);
        break;
    case STATE_EXPLODE:
        mImg->visible = false;
        doExplosion();
        break;
    case STATE_DELAY:
    case STATE_RECYCLE:
        visible = false;
        break;
    }
    if (mParticleTrail && (state == STATE_EXPLODE || state == STATE_RECYCLE))
        mParticleTrail->stop();
}

void Firework::update(double seconds)
{
    if (mState == STATE_EXPLODE) {
        if (!mParticleExplode || (mParticleExplode->numParticles() == 0 && !mParticleExplode->isEmitting()))
            setState(STATE_RECYCLE);
        return;
    }
    mCountdown = std::max(0.0, mCountdown - seconds);
    if (mState == STATE_DELAY) {
        if (mCountdown == 0)
            setState(STATE_POPPED);
        return;
    }

    const double frames = seconds / Config::ELAPSED_TIME_FRAME_SECS_IDEAL;
    mVel = unit(mVel);
    if (mState == STATE_POPPED) {
        mSpeed = B::FIREWORK_POP_MAX_SPEED;
        if (mCountdown == 0)
            setState(STATE_DEST_SLOW_DOWN);
    } else {
        mSpeed =
            KSUtils::clamp(mSpeed * (1 - SLOW_DOWN * frames), B::FIREWORK_DEST_MIN_SPEED, B::FIREWORK_DEST_MAX_SPEED);
        mVel.y += B::FIREWORK_GRAVITY * frames;
        if (mCountdown == 0)
            return setState(STATE_EXPLODE);
    }
    x += mVel.x * mSpeed * frames;
    y += mVel.y * mSpeed * frames;
    alpha = 1;
    moveTrail();
}

void Firework::moveTrail()
{
    if (!mParticleTrail)
        return;
    mParticleTrail->emitterX = x + HALF_W;
    mParticleTrail->emitterY = y + HALF_H;
}

void Firework::doExplosion()
{
    if (!mParticleExplode)
        mParticleExplode =
            addParticles(Ids::PARTICLE_FIREWORK_EXPLOSION_ID, Ids::IMG_CORE_PARTICLE_MATCH_ID, *this, *mJuggler);
    if (!mParticleExplode)
        return;
    mParticleExplode->setPosition(HALF_W, HALF_H);
    FireworkController::setupParticleExplosion(*mParticleExplode);
}

void Firework::onDispose()
{
    if (mParticleTrail)
        mParticleTrail->removeFromParent(true);
    Container::onDispose();
}
