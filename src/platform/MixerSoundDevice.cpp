#include "platform/MixerSoundDevice.h"

#include "platform/SilentSoundDevice.h"

#include <SDL.h>
#include <cmath>

namespace {

constexpr int FOR_EVER = -1;

std::span<float> toSamples(void* stream, int bytes)
{
    return {static_cast<float*>(stream), static_cast<std::size_t>(bytes) / sizeof(float)};
}

void fillChannel(int, void* stream, int bytes, void* channel)
{
    static_cast<SoundChannel*>(channel)->fill(toSamples(stream, bytes));
}

// The game plays its sounds at half their volume; here they get as loud as those of other games. Many at once add up to
// more than the device can play. Straight below the knee, then ever flatter towards the ceiling: it gets dense, not
// harsh.
void masterMix(void*, Uint8* stream, int bytes)
{
    constexpr float GAIN = 1.6f;
    constexpr float CEILING = .88f; // -1.1 dB: what plays it may overshoot
    constexpr float KNEE = .6f * CEILING;
    for (float& sample : toSamples(stream, bytes)) {
        sample *= GAIN;
        if (const float size = std::abs(sample); size > KNEE)
            sample = std::copysign(KNEE + (CEILING - KNEE) * std::tanh((size - KNEE) / (CEILING - KNEE)), sample);
    }
}

} // namespace

std::unique_ptr<SoundDevice> SoundDevice::open(const Clock& clock)
{
    auto device = std::make_unique<MixerSoundDevice>();
    if (device->isOpen())
        return device;
    return std::make_unique<SilentSoundDevice>(clock);
}

MixerSoundDevice::MixerSoundDevice()
    : mOpen(SDL_InitSubSystem(SDL_INIT_AUDIO) == 0
            && Mix_OpenAudioDevice(Sound::SAMPLE_RATE, AUDIO_F32SYS, 2, BUFFER, nullptr, 0) == 0),
      mNothing{0, reinterpret_cast<Uint8*>(mSilence.data()), sizeof(mSilence), MIX_MAX_VOLUME}
{
    if (!mOpen)
        return;
    Mix_AllocateChannels(static_cast<int>(mChannels.size()));
    Mix_SetPostMix(masterMix, nullptr);
}

MixerSoundDevice::~MixerSoundDevice()
{
    if (mOpen)
        Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void MixerSoundDevice::start(std::size_t place, SoundChannel& channel)
{
    Mix_PlayChannel(static_cast<int>(place), &mNothing, FOR_EVER);
    Mix_RegisterEffect(static_cast<int>(place), fillChannel, nullptr, &channel);
}

void MixerSoundDevice::finish(std::size_t place) { Mix_HaltChannel(static_cast<int>(place)); }
