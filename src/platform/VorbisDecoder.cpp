/*
 * Decodes Ogg Vorbis from memory by giving libvorbisfile callbacks that read, seek and tell within
 * mData. read() seeks only when the wanted frame isn't the next one, then calls decode() until the
 * span is full or nothing more comes. Its spans hold two floats for a frame.
 */
#include "platform/VorbisDecoder.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

VorbisDecoder::VorbisDecoder(std::string_view data) : mData(data)
{
    // There is no close callback, since the data belongs to the caller. On failure rate and length
    // stay 0.
    if (ov_open_callbacks(this, &mFile, nullptr, 0, {readData, seekData, nullptr, tellData}) != 0)
        return;
    const vorbis_info* info = ov_info(&mFile, -1);
    // One stream means one rate and channel count throughout, and decode() can't fold more than
    // two channels into stereo.
    if (ov_streams(&mFile) == 1 && info->channels <= 2) {
        mSampleRate = static_cast<int>(info->rate);
        mFrames = std::max<std::int64_t>(ov_pcm_total(&mFile, -1), 0);
    }
}

VorbisDecoder::~VorbisDecoder() { ov_clear(&mFile); }

void VorbisDecoder::read(std::int64_t frame, std::span<float> samples)
{
    std::size_t done = 0;
    if (frame == mNext || ov_pcm_seek(&mFile, frame) == 0) {
        mNext = frame;
        // One call may give fewer frames than asked for, so this goes on behind what is done; got
        // starts at 1 only to enter the loop.
        for (std::size_t got = 1; got > 0 && done < samples.size(); done += got)
            got = decode(samples.subspan(done));
    }
    std::ranges::fill(samples.subspan(done), 0.f);
}

std::size_t VorbisDecoder::decode(std::span<float> samples)
{
    float** sides = nullptr;
    long frames = OV_HOLE;
    while (frames == OV_HOLE) // a damaged spot: go on behind it
        frames = ov_read_float(&mFile, &sides, static_cast<int>(samples.size() / 2), nullptr);
    if (frames <= 0)
        return 0;
    const float* left = sides[0];
    // With one channel the index is 0, so mono sounds on both sides.
    const float* right = sides[ov_info(&mFile, -1)->channels - 1];
    for (long i = 0; i < frames; ++i) {
        samples[static_cast<std::size_t>(2 * i)] = left[i];
        samples[static_cast<std::size_t>(2 * i + 1)] = right[i];
    }
    mNext += frames;
    return static_cast<std::size_t>(frames) * 2;
}

std::size_t VorbisDecoder::readData(void* target, std::size_t size, std::size_t count, void* decoder)
{
    auto& self = *static_cast<VorbisDecoder*>(decoder);
    const std::size_t bytes = std::min(size * count, self.mData.size() - self.mDataAt);
    std::memcpy(target, self.mData.data() + self.mDataAt, bytes);
    self.mDataAt += bytes;
    // Like fread, this counts whole items, not bytes; 0 means the end.
    return size > 0 ? bytes / size : 0;
}

int VorbisDecoder::seekData(void* decoder, ogg_int64_t offset, int from)
{
    auto& self = *static_cast<VorbisDecoder*>(decoder);
    const std::size_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.mDataAt : self.mData.size();
    const ogg_int64_t target = static_cast<ogg_int64_t>(base) + offset;
    if (target < 0 || target > static_cast<ogg_int64_t>(self.mData.size()))
        return -1;
    self.mDataAt = static_cast<std::size_t>(target);
    return 0;
}

long VorbisDecoder::tellData(void* decoder) { return static_cast<long>(static_cast<VorbisDecoder*>(decoder)->mDataAt); }
