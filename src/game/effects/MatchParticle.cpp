/*
 * Flies a spark from a block to a moving destination by steering a unit direction and a separate
 * speed. reset() sends it off at a random angle, and update() takes it from an optional delay
 * through a slowing, brightening start to a fast approach and a fading end. The trail's emitter
 * follows each move. The spark never ends by itself: the caller asks hasArrived() and then calls
 * recycle(), after which reset() may use it again.
 */
#include "game/effects/MatchParticle.h"

#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSUtilsDisplay.h"

#include <numbers>

using B = BoardConstants;

namespace {

constexpr double START_ALPHA = 0.1;
constexpr double TURN = 0.1; // the share of the way round that it turns in a sixtieth of a second

Point whole(Point point) { return {std::trunc(point.x), std::trunc(point.y)}; }

} // namespace

void MatchParticle::init()
{
    touchable = visible = false;
    mImg = addChild(create<Image>(AssetManager::getTextureByID(Ids::IMG_CORE_PARTICLE_ROUND_ID)));
    mImg->setWidth(2 * HALF_W);
    mImg->setHeight(2 * HALF_H);
}

void MatchParticle::reset(Ref<ParticleSystem> trail, double delay, Point centre)
{
    const double angle = KSUtils::randNumber(2 * std::numbers::pi);
    mVel = {std::cos(angle), std::sin(angle)};
    mSpeed = B::PARTICLE_POP_MAX_SPEED;
    alpha = START_ALPHA;
    // The position is the upper left corner, so the centre is moved by half the size.
    setPosition(centre.x - HALF_W, centre.y - HALF_H);
    mParticleSystem = std::move(trail);
    moveTrail();
    setState(delay > 0 ? STATE_DELAY : STATE_POPPED);
    // Set after the state, because setState() gives a countdown only to STATE_POPPED.
    if (delay > 0)
        mCountdown = delay;
}

void MatchParticle::setState(State state)
{
    mState = state;
    if (state == STATE_POPPED)
        mCountdown = STATE_COUNTDOWN_POPPED;
    visible = state != STATE_DELAY && state != STATE_RECYCLE;
}

void MatchParticle::recycle()
{
    setState(STATE_RECYCLE);
    // Letting go of the trail makes a second call harmless to whoever has it by then. Hiding it
    // frees it in a ParticlePool at once, even with particles still in flight.
    if (const Ref<ParticleSystem> trail = std::exchange(mParticleSystem, nullptr)) {
        trail->stop();
        trail->visible = false;
    }
}

void MatchParticle::update(double seconds, Point destination)
{
    const double before = mCountdown;
    mCountdown = std::max(0.0, mCountdown - seconds);
    // True only in the frame that reaches zero, as the countdown then stays there.
    const bool isTimeUp = before > 0 && mCountdown == 0;
    if (mState == STATE_DELAY) {
        if (isTimeUp)
            setState(STATE_POPPED);
        return;
    }

    const double frames = seconds / Config::ELAPSED_TIME_FRAME_SECS_IDEAL;
    const Point way = destination - whole({x + HALF_W, y + HALF_H});
    const double turn = std::atan2(way.y, way.x) - std::atan2(mVel.y, mVel.x);
    // Scaled back to length 1 before it turns, so that rounding doesn't add up in the speed. If
    // the destination lies 90 degrees off, one ideal frame turns it by 9.
    mVel = KSUtils::rotatePoint(mVel * (1 / mVel.length()), turn * TURN * frames);

    switch (mState) {
    case STATE_POPPED:
        mSpeed = KSUtils::clamp(mSpeed * (1 - 0.07 * frames), B::PARTICLE_DEST_MIN_SPEED, B::PARTICLE_POP_MAX_SPEED);
        // Rises from 0.1 to 1: with 0.25 of the 0.5 seconds left it is 0.1 + 0.9 * 0.5 = 0.55.
        alpha = START_ALPHA + (1 - START_ALPHA) * (1 - mCountdown / STATE_COUNTDOWN_POPPED);
        if (isTimeUp)
            setState(STATE_DEST_SPEED_UP);
        break;
    case STATE_DEST_SPEED_UP:
        mSpeed = KSUtils::clamp(mSpeed * 1.3 * frames, B::PARTICLE_DEST_MIN_SPEED, B::PARTICLE_DEST_MAX_SPEED);
        if (way.x * way.x + way.y * way.y <= B::PARTICLE_DIST_SQ_THRESHOLD)
            setState(STATE_DEST_SLOW_DOWN);
        break;
    default:
        mSpeed = KSUtils::clamp(mSpeed * 0.8, B::PARTICLE_DEST_MIN_SPEED, B::PARTICLE_DEST_MAX_SPEED);
        alpha *= 1 - 0.05 * frames;
    }
    x += mVel.x * mSpeed * seconds;
    y += mVel.y * mSpeed * seconds;
    moveTrail();
}

void MatchParticle::moveTrail()
{
    if (!mParticleSystem)
        return;
    // These are coordinates of the spark's parent, so the trail must lie in a space with the same
    // origin.
    mParticleSystem->emitterX = x + HALF_W;
    mParticleSystem->emitterY = y + HALF_H;
    mParticleSystem->alpha = alpha;
}

bool MatchParticle::hasArrived(const Rectangle& destination) const
{
    return !Rectangle{x, y, 2 * HALF_W, 2 * HALF_H}.intersection(destination).isEmpty();
}
