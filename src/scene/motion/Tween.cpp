/*
 * Moves numbers by time: advanceTime waits for the delay, reads the starting values, then shows a
 * share of the way for each run and carries the rest of the step into the next. Values go through
 * a field's getter and setter for an object, or by name for a record. Callbacks may restart, reset
 * or dispose the tween, so advanceTime goes on after one only when call returns true.
 */
#include "scene/motion/Tween.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace {

// Mixes byte by byte, since mixing the whole number would spill one channel into the next. Half
// way from 0xFF0000 to 0x0000FF each end channel is 127.5, rounded to 128: 0x800080. The clamp
// catches shares outside 0 to 1.
double mixColors(double start, double end, double share)
{
    const auto from = static_cast<std::uint32_t>(start), to = static_cast<std::uint32_t>(end);
    std::uint32_t mixed = 0;
    for (int shift = 0; shift < 24; shift += 8) {
        const double channel = std::lerp(from >> shift & 0xFF, to >> shift & 0xFF, share);
        mixed |= static_cast<std::uint32_t>(std::clamp(channel, 0.0, 255.0) + 0.5) << shift;
    }
    return mixed;
}

} // namespace

Tween::Tween(TweenTarget target, double seconds, std::string_view curve)
    : mTarget(std::move(target)), mSeconds(std::max(0.0, seconds)), mCurve(curveNamed(curve))
{
}

void Tween::reset(TweenTarget target, double seconds, std::string_view curve)
{
    mTarget = std::move(target);
    mSeconds = std::max(0.0, seconds);
    mCurve = curveNamed(curve);
    mProperties.clear();
    delay = repeatDelay = 0;
    repeatCount = 1;
    reverse = false;
    onStart = onUpdate = onRepeat = onComplete = nullptr;
    restart();
}

void Tween::restart()
{
    mTime = mProgress = 0;
    mRun = 0;
    mWaiting = true;
    mStarted = mFinished = false;
    // Tells a call() still under way that its callback has begun the tween anew, so that
    // advanceTime leaves the fresh state alone.
    ++mResets;
}

double Tween::totalTime() const
{
    if (repeatCount <= 0)
        return std::numeric_limits<double>::infinity();
    // Three runs of 2 seconds with a delay of 1 and 0.5 between them: 1 + 6 + 1 = 8.
    return delay + repeatCount * mSeconds + (repeatCount - 1) * repeatDelay;
}

void Tween::animate(std::string_view property, double end)
{
    const Ref<Object> object = mTarget.object();
    const Field* field = object ? object->classInfo().find(property) : nullptr;
    const Value now = field ? field->get(object.get()) : mTarget.record()[property];
    if ((!now.get<double>() && !now.get<std::int32_t>()) || (field && field->isFixed()))
        throw std::invalid_argument("there is no number " + std::string(property) + " to move");
    // The start stays 0 here; readStarts fills it in when the delay is over.
    mProperties.push_back({std::string(property), field, field && property == "color", 0, end});
}

void Tween::moveTo(double x, double y)
{
    animate("x", x);
    animate("y", y);
}

void Tween::scaleTo(double scale)
{
    animate("scaleX", scale);
    animate("scaleY", scale);
}

double Tween::read(const Property& property)
{
    const Ref<Object> object = mTarget.object();
    return (property.field ? property.field->get(object.get()) : mTarget.record()[property.name]).number();
}

void Tween::write(const Property& property, double value)
{
    if (property.field)
        property.field->set(mTarget.object().get(), value, Convert::Lenient);
    else
        mTarget.record().set(property.name, value);
}

void Tween::readStarts()
{
    for (Property& property : mProperties)
        property.start = read(property);
}

void Tween::show(double share)
{
    // Runs count from 0, so the odd ones go back. The share is turned round before the curve,
    // which makes the way back an exact mirror.
    mProgress = mCurve(reverse && mRun % 2 == 1 ? 1 - share : share);
    for (const Property& property : mProperties)
        write(property,
              property.isColor ? mixColors(property.start, property.end, mProgress)
                               : std::lerp(property.start, property.end, mProgress));
}

bool Tween::call(const Callback<>& callback)
{
    const unsigned resets = mResets;
    callback();
    return resets == mResets && !isDisposed();
}

void Tween::advanceTime(double seconds)
{
    if (mFinished || seconds <= 0)
        return;
    // The delay is read with the first step, so it can still be set after the tween was made.
    if (mWaiting)
        mTime = -delay;
    mWaiting = false;
    mTime += seconds;
    if (mTime < 0)
        return;

    if (!mStarted) {
        mStarted = true;
        if (mTarget.isThere())
            readStarts();
        if (!call(onStart))
            return;
    }
    do {
        const double share = mSeconds > 0 ? std::min(mTime / mSeconds, 1.0) : 1;
        if (mTarget.isThere())
            show(share);
        if (!call(onUpdate) || share < 1)
            return;

        const bool isEndless = repeatCount <= 0;
        if (mRun + 1 >= repeatCount && !isEndless) {
            // Set before the callback: a restart inside onComplete clears it again, and that must
            // last.
            mFinished = true;
            call(onComplete);
            return;
        }
        // An endless tween leaves out the whole rounds that a long step has missed, and never runs for ever at once.
        const double round = 2 * (mSeconds + repeatDelay);
        double over = mTime - mSeconds;
        // A round is two runs, so the direction stays right: with runs of 1 second and no pause,
        // 5.5 leaves 4.5 and then 0.5, half way through an odd run.
        if (isEndless)
            over = round > 0 ? std::fmod(over, round) : 0;
        mRun = isEndless ? 1 - mRun : mRun + 1;
        // Below 0 while the pause between two runs lasts; the loop then ends and later steps fill
        // it up. onRepeat is called before that pause.
        mTime = over - repeatDelay;
        // Without a target an endless tween would never finish, so it ends here, without
        // onComplete. One with a count runs on to its end.
        if (isEndless && !mTarget.isThere())
            mFinished = true;
        if (mFinished || !call(onRepeat))
            return;
    } while (mTime > 0);
}
