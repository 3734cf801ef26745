// Plays sounds through SDL2_mixer. Each of its channels asks a SoundChannel for its samples: the mixer's own music
// player knows one tune at a time and ours fade into each other, and its 128 volumes are steps that can be heard.
#pragma once

#include "platform/SoundDevice.h"

#include <SDL_mixer.h>

class MixerSoundDevice : public SoundDevice {
public:
    MixerSoundDevice();
    ~MixerSoundDevice() override;

    bool isOpen() const { return mOpen; }

private:
    static constexpr int BUFFER = 512; // frames, 12 ms: a touch must be heard at once

    void start(std::size_t place, SoundChannel& channel) override;
    void finish(std::size_t place) override;

    bool mOpen;
    std::array<float, 2 * BUFFER> mSilence{};
    Mix_Chunk mNothing; // what the mixer believes to play
};
