/*
 * Keeps the playing channels in fixed places and tells the derived device by place when one starts
 * or finishes. play() takes a free place, and only update() gives it back, so a device that isn't
 * updated runs out of places.
 */
#include "platform/SoundDevice.h"

#include <algorithm>
#include <cmath>

Ref<SoundChannel> SoundDevice::play(Ref<const Sound> sound, double milliseconds, int repeats, double volume)
{
    const auto busy = std::ranges::count_if(mChannels, [](const auto& each) { return each && !each->isStopped(); });
    const auto place = std::ranges::find(mChannels, nullptr);
    if (!sound || busy >= static_cast<std::ptrdiff_t>(CHANNELS) || place == mChannels.end())
        return nullptr;
    advance();
    // Counts the equal sounds since the last update(): none gives 2^0 = 1, one gives 0.5, two give
    // 0.25. So the sound is added to the list only afterwards.
    const double share = std::exp2(-std::ranges::count(mStartedNow, sound));
    mStartedNow.push_back(sound);
    *place = create<SoundChannel>(std::move(sound), milliseconds, repeats, volume, share);
    (*place)->hold(mHeld);
    start(static_cast<std::size_t>(place - mChannels.begin()), **place);
    return *place;
}

void SoundDevice::hold(bool held)
{
    advance();
    mHeld = held;
    for (const auto& channel : mChannels)
        if (channel)
            channel->hold(held);
}

void SoundDevice::update()
{
    advance();
    mStartedNow.clear();
    // Listeners are told after the loop, when the places are free again; they may call play()
    // without changing mChannels under it.
    std::vector<Ref<SoundChannel>> ended;
    for (std::size_t place = 0; place < mChannels.size(); ++place)
        if (mChannels[place] && mChannels[place]->hasEnded()) {
            finish(place);
            ended.push_back(std::move(mChannels[place]));
        }
    for (const auto& channel : ended)
        if (!channel->isStopped()) // by a listener of another one
            channel->dispatchEventWith(SoundChannel::COMPLETE);
}
