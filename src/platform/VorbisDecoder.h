// Turns Ogg Vorbis into stereo samples, exact to the frame at both ends and after a jump.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include <vorbis/codec.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

class VorbisDecoder {
public:
    explicit VorbisDecoder(std::string_view data); // which must stay where it is
    ~VorbisDecoder();
    VorbisDecoder(const VorbisDecoder&) = delete;
    VorbisDecoder& operator=(const VorbisDecoder&) = delete;

    // Both are 0 when the data is nothing that can be played.
    int sampleRate() const { return mSampleRate; }
    std::int64_t frames() const { return mFrames; }

    // Fills the samples, left, right, left ..., from this frame on; silence where nothing can be decoded.
    void read(std::int64_t frame, std::span<float> samples);

private:
    static std::size_t readData(void* target, std::size_t size, std::size_t count, void* decoder);
    static int seekData(void* decoder, ogg_int64_t offset, int from);
    static long tellData(void* decoder);

    std::size_t decode(std::span<float> samples);

    std::string_view mData;
    std::size_t mDataAt = 0;
    OggVorbis_File mFile{};
    int mSampleRate = 0;
    std::int64_t mFrames = 0;
    std::int64_t mNext = 0; // the frame that the file gives next
};
