/*
 * Moves one piece along by a small chain of states: delayed, popped, speeding up, slowing down,
 * recycled. In a frame, update() runs down the countdown, lets pop() or home() settle speed and
 * state, and moves the container last, so that a new speed already counts in the same frame.
 * setState() keeps visibility in step with the state; the countdown serves both the wait and the
 * pop.
 */
#include "screens/components/RewardParticle.h"

#include "framework/assets/AssetManager.h"
#include "framework/settings/GameSettings.h"
#include "framework/utils/KSUtils.h"

#include <numbers>

namespace {

constexpr double PARTICLE_POP_MAX_SPEED = 500.0 / 60;
constexpr double PARTICLE_DEST_MIN_SPEED = 2;
constexpr double PARTICLE_DEST_MAX_SPEED = 1000.0 / 60;
constexpr double PARTICLE_DIST_THRESHOLD = 150; // from there on it slows down
constexpr double PARTICLE_DIST_RECYCLE = 20;
constexpr double STATE_COUNTDOWN_POPPED = 0.15; // seconds
constexpr double DELAY_STEP = 0.1;
constexpr double LAUNCH_SPREAD = std::numbers::pi / 20;
constexpr double START_ALPHA = 0.1;

} // namespace

RewardParticle::RewardParticle(int index, int imageId)
    : mImg(AssetManager::getImageByID(imageId)), mCountdown(DELAY_STEP * index), mSpeed(PARTICLE_POP_MAX_SPEED)
{
    // An angle of -pi/2 points straight up, as y grows downwards, and the spread tilts it by at
    // most 9 degrees to either side.
    const double angle = -std::numbers::pi / 2 + KSUtils::randRangeNumber(-LAUNCH_SPREAD, LAUNCH_SPREAD);
    mVel = {std::cos(angle), std::sin(angle)};
    alpha = START_ALPHA;
    touchable = false;
    // The first piece pops at once. The piece with index 3 stays hidden for 3 * 0.1 = 0.3 seconds
    // before that.
    setState(index > 0 ? STATE_DELAYED : STATE_POPPED);
}

void RewardParticle::setState(State state)
{
    mState = state;
    visible = state != STATE_DELAYED && state != STATE_RECYCLE;
    if (state == STATE_POPPED)
        mCountdown = STATE_COUNTDOWN_POPPED;
    else if (state == STATE_DEST_SPEED_UP)
        alpha = 1;
}

void RewardParticle::update(double seconds, Point destination)
{
    if (mState == STATE_RECYCLE)
        return;
    // Held at zero, so that the comparisons with 0 here and in pop() are exact.
    mCountdown = std::max(0.0, mCountdown - seconds);
    if (mState == STATE_DELAYED) {
        if (mCountdown == 0)
            setState(STATE_POPPED);
        return;
    }

    const Point way = destination - Point{x + mImg->width() / 2, y + mImg->height() / 2};
    const double distance = way.length();
    // A frame of twice the ideal length gives 2: the speed factor is then squared and the step
    // doubled.
    const double frames = seconds / GameSettings::ELAPSED_TIME_FRAME_SECS_IDEAL;
    if (mState == STATE_POPPED)
        pop(frames);
    else
        home(frames, distance, way);
    const double step = std::min(mSpeed * frames, distance); // never past the destination
    x += mVel.x * step;
    y += mVel.y * step;
}

// Speeds grow and fall by a share for each sixtieth of a second, so that a slower display changes nothing.
void RewardParticle::pop(double frames)
{
    mSpeed = std::max(1.0, mSpeed * std::pow(0.93, frames));
    // Fades in as the countdown falls: 0.1 at 0.15 seconds, 0.55 at 0.075 and 1 at the end.
    alpha = START_ALPHA + (1 - START_ALPHA) * (1 - mCountdown / STATE_COUNTDOWN_POPPED);
    if (mCountdown == 0)
        setState(STATE_DEST_SPEED_UP);
}

void RewardParticle::home(double frames, double distance, Point direction)
{
    // On the spot there is no direction to work out, so the old one stays and nothing is divided
    // by zero.
    if (distance > 0)
        mVel = direction * (1 / distance);
    const double change = mState == STATE_DEST_SPEED_UP ? 1.2 : 0.9;
    // The lower bound matters while slowing down: a speed that shrinks by a tenth each time could
    // otherwise come to rest short of the destination.
    mSpeed = KSUtils::clamp(mSpeed * std::pow(change, frames), PARTICLE_DEST_MIN_SPEED, PARTICLE_DEST_MAX_SPEED);
    // The smaller distance is tested first, because such a piece would also pass the test for
    // slowing down.
    if (distance < PARTICLE_DIST_RECYCLE)
        setState(STATE_RECYCLE);
    else if (distance <= PARTICLE_DIST_THRESHOLD)
        setState(STATE_DEST_SLOW_DOWN);
}
