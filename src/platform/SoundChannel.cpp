/*
 * Plays one sound, either heard through fill() or silently through pass(). Both move on by skip(),
 * which counts the repeats and notes the end. stop() and hold() only set flags that the next of
 * these calls obeys: fill() first fades out over one buffer, and only the call after that ends a
 * stopped channel.
 */
#include "platform/SoundChannel.h"

#include <algorithm>

SoundChannel::SoundChannel(Ref<const Sound> sound, double milliseconds, int repeats, double volume, double share)
    : mReader(std::move(sound)), mShare(static_cast<float>(share)), mRepeats(std::max(repeats, 0))
{
    const double end = mReader.sound()->milliseconds();
    skip(static_cast<std::int64_t>(std::clamp(milliseconds, 0., end) * Sound::SAMPLE_RATE / 1000));
    if (mFrame > 0)
        mGain = 0.f; // from within a sound it starts without a click
    setVolume(volume);
}

double SoundChannel::position() const { return static_cast<double>(mFrame) * 1000 / Sound::SAMPLE_RATE; }

void SoundChannel::setVolume(double volume) { mVolume = static_cast<float>(std::clamp(volume, 0., 1.)); }

// The gain glides to its new value: a jump would click.
void SoundChannel::fill(std::span<float> samples)
{
    const bool silenced = mStopped || mHeld;
    const float target = silenced ? 0.f : mVolume * mShare;
    float gain = mGain.value_or(target);
    // Reached once the fade is over; a held channel stays at its frame and doesn't end.
    if (silenced && gain == 0) {
        std::ranges::fill(samples, 0.f);
        mEnded = mEnded || mStopped;
        return;
    }
    read(samples);
    const float step = (target - gain) / static_cast<float>(samples.size() / 2);
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2) {
        gain += step;
        samples[i] *= gain;
        samples[i + 1] *= gain;
    }
    // Set to the target itself, so that rounding in the steps isn't carried on.
    mGain = target;
}

void SoundChannel::pass(std::int64_t frames)
{
    if (mStopped)
        mEnded = true;
    else if (!mHeld)
        skip(frames);
}

void SoundChannel::read(std::span<float> samples)
{
    while (!mEnded && !samples.empty()) {
        const std::int64_t left = mReader.sound()->frames() - mFrame;
        // Stops at the sound's end, so that a repeat continues within the same buffer.
        const std::size_t count = std::min(samples.size(), static_cast<std::size_t>(left) * 2);
        mReader.read(mFrame, samples.first(count));
        skip(static_cast<std::int64_t>(count / 2));
        samples = samples.subspan(count);
    }
    std::ranges::fill(samples, 0.f);
}

void SoundChannel::skip(std::int64_t frames)
{
    const std::int64_t length = mReader.sound()->frames();
    std::int64_t frame = mFrame + frames;
    // With 100 frames, 250 to go and 3 repeats, it lands on 50 with 1 repeat left; with 1 repeat
    // it ends at 100.
    for (; frame >= length && mRepeats > 0; frame -= length)
        if (mRepeats != ENDLESS)
            --mRepeats;
    mFrame = std::min(frame, length);
    if (frame >= length)
        mEnded = true;
}
