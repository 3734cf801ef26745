// A sound, ready to be played any number of times at once. Effects are kept decoded; tunes stay as they were
// stored and are decoded while they play.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

class VorbisDecoder;

class Sound {
public:
    static constexpr int SAMPLE_RATE = 44'100;

    // None unless the data is Ogg Vorbis of this sample rate, mono or stereo. May run on any thread.
    static Ref<const Sound> read(std::string data);
    static Ref<const Sound> silence(); // a moment of it

    std::int64_t frames() const { return mFrames; } // one sample left, one right
    double milliseconds() const { return static_cast<double>(mFrames) * 1000 / SAMPLE_RATE; }

private:
    friend class SoundReader;

    std::int64_t mFrames = 0;
    std::vector<float> mSamples; // left, right, left ...; empty for a tune
    std::string mData;           // empty for an effect
};

// Reads a sound from any place on. Each playback has its own.
class SoundReader {
public:
    explicit SoundReader(Ref<const Sound> sound);
    ~SoundReader();

    const Ref<const Sound>& sound() const { return mSound; }

    // Fills the samples with those from this frame on; silence where the sound has none.
    void read(std::int64_t frame, std::span<float> samples);

private:
    Ref<const Sound> mSound;
    std::unique_ptr<VorbisDecoder> mDecoder;
};
