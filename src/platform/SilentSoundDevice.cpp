/*
 * Moves the channels on by the time the clock has gone since the last call.
 */
#include "platform/SilentSoundDevice.h"

void SilentSoundDevice::advance()
{
    const auto frameAt = [](std::int64_t milliseconds) { return milliseconds * Sound::SAMPLE_RATE / 1000; };
    const std::int64_t now = mClock.milliseconds();
    // Both times are converted before subtracting, so that rounding doesn't add up.
    for (const auto& channel : mChannels)
        if (channel)
            channel->pass(frameAt(now) - frameAt(mNow));
    mNow = now;
}
