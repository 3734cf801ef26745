/*
 * Turns stored data into sounds and reads frames from them. Sound::read() decodes a short sound
 * whole and lets its data go; a longer one keeps the data, and each SoundReader decodes it for
 * itself. Empty mSamples tell the reader which of the two it has.
 */
#include "platform/Sound.h"

#include "platform/VorbisDecoder.h"

#include <algorithm>

namespace {

constexpr std::int64_t LONGEST_EFFECT = 10 * Sound::SAMPLE_RATE; // 3.5 MB when decoded

} // namespace

Ref<const Sound> Sound::silence()
{
    const auto sound = std::make_shared<Sound>();
    sound->mFrames = SAMPLE_RATE / 10;
    sound->mSamples.resize(static_cast<std::size_t>(sound->mFrames) * 2);
    return sound;
}

Ref<const Sound> Sound::read(std::string data)
{
    const auto sound = std::make_shared<Sound>();
    sound->mData = std::move(data);
    VorbisDecoder decoder(sound->mData);
    if (decoder.sampleRate() != SAMPLE_RATE || decoder.frames() <= 0)
        return nullptr;
    sound->mFrames = decoder.frames();
    if (sound->mFrames <= LONGEST_EFFECT) {
        sound->mSamples.resize(static_cast<std::size_t>(sound->mFrames) * 2);
        decoder.read(0, sound->mSamples);
        // Let go only now that the decoder has read it all.
        sound->mData = {};
    }
    return sound;
}

SoundReader::SoundReader(Ref<const Sound> sound) : mSound(std::move(sound))
{
    if (mSound->mSamples.empty())
        mDecoder = std::make_unique<VorbisDecoder>(mSound->mData);
}

SoundReader::~SoundReader() = default;

void SoundReader::read(std::int64_t frame, std::span<float> samples)
{
    if (mDecoder)
        return mDecoder->read(frame, samples);
    // Two samples a frame: frame 100 starts at sample 200. The frame may be the sound's end, which
    // gives silence, but not beyond it.
    const std::span<const float> rest = std::span(mSound->mSamples).subspan(static_cast<std::size_t>(frame) * 2);
    const std::size_t count = std::min(rest.size(), samples.size());
    std::ranges::copy(rest.first(count), samples.begin());
    std::ranges::fill(samples.subspan(count), 0.f);
}
