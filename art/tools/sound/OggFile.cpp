/*
 * Encodes stereo samples as Ogg Vorbis and puts the file in place only when it is complete.
 * Samples pass from the analysis into blocks, from blocks into packets, from packets into pages,
 * and each page goes straight to the stream. The headers are written on construction, before any
 * sound.
 */
#include "OggFile.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace {

constexpr float QUALITY = .4f; // about 128 kbit/s for music
constexpr int SERIAL = 1;      // always the same, so that equal sounds are equal files

class Encoder {
public:
    // Each step builds on the one before: the state keeps a pointer to mInfo, and the block one to
    // the state. The destructor clears them in reverse.
    explicit Encoder(std::ostream& out) : mOut(out)
    {
        vorbis_info_init(&mInfo);
        if (vorbis_encode_init_vbr(&mInfo, 2, SAMPLE_RATE, QUALITY))
            throw std::runtime_error("no Vorbis encoder for this kind of sound");
        vorbis_comment_init(&mComment);
        vorbis_analysis_init(&mState, &mInfo);
        vorbis_block_init(&mState, &mBlock);
        ogg_stream_init(&mStream, SERIAL);
        writeHeader();
    }
    // A copy would point into the first encoder's members, and both would free the same memory.
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;
    ~Encoder()
    {
        ogg_stream_clear(&mStream);
        vorbis_block_clear(&mBlock);
        vorbis_dsp_clear(&mState);
        vorbis_comment_clear(&mComment);
        vorbis_info_clear(&mInfo);
    }

    // To be called once for an encoder, as it ends the stream. 10000 samples go in as 4096, 4096
    // and 1808.
    void write(const Stereo& sound)
    {
        constexpr std::size_t PART = 4096;
        for (std::size_t at = 0; at < sound.size(); at += PART) {
            const std::size_t count = std::min(PART, sound.size() - at);
            // The library lends this memory only until the next vorbis_analysis_wrote, so it is
            // asked for anew with each part.
            float** buffers = vorbis_analysis_buffer(&mState, static_cast<int>(count));
            std::copy_n(sound.left.begin() + at, count, buffers[0]);
            std::copy_n(sound.right.begin() + at, count, buffers[1]);
            submit(count);
        }
        // A count of 0 tells the library that no more comes; it then gives out the samples it
        // still holds and marks the last packet.
        submit(0); // the end
    }

private:
    void writeHeader()
    {
        ogg_packet packets[3];
        vorbis_analysis_headerout(&mState, &mComment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets)
            ogg_stream_packetin(&mStream, &packet);
        // Flushed even though the page isn't full: Vorbis wants the sound to begin on a fresh page
        // after the headers.
        for (ogg_page page; ogg_stream_flush(&mStream, &page);)
            writePage(page);
    }

    // Takes out all that is ready. The library holds samples back until a block is full, so one
    // call may write several pages or none.
    void submit(std::size_t count)
    {
        vorbis_analysis_wrote(&mState, static_cast<int>(count));
        while (vorbis_analysis_blockout(&mState, &mBlock) == 1) {
            // No packet is taken here, because it comes from the bitrate management below.
            vorbis_analysis(&mBlock, nullptr);
            vorbis_bitrate_addblock(&mBlock);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&mState, &packet);) {
                ogg_stream_packetin(&mStream, &packet);
                // Gives a page once enough has gathered; the packet marked as last brings out the
                // rest.
                for (ogg_page page; ogg_stream_pageout(&mStream, &page);)
                    writePage(page);
            }
        }
    }

    void writePage(const ogg_page& page)
    {
        mOut.write(reinterpret_cast<const char*>(page.header), page.header_len);
        mOut.write(reinterpret_cast<const char*>(page.body), page.body_len);
    }

    std::ostream& mOut;
    vorbis_info mInfo;
    vorbis_comment mComment;
    vorbis_dsp_state mState;
    vorbis_block mBlock;
    ogg_stream_state mStream;
};

} // namespace

void writeOgg(const std::filesystem::path& path, const Stereo& sound)
{
    // Written beside its place first: a build that is stopped leaves no half file behind.
    std::filesystem::path unfinished = path;
    unfinished += ".part";
    std::filesystem::create_directories(path.parent_path());
    std::ofstream out(unfinished, std::ios::binary);
    // The encoder is a temporary and is gone after this line, before its stream is closed.
    Encoder(out).write(sound);
    // Closed before the check, since the last bytes may fail only when they are flushed. The check
    // also catches a file that couldn't be opened; whatever stood at the path is then still there.
    out.close();
    if (!out)
        throw std::runtime_error(path.string() + ": can't be written");
    std::filesystem::rename(unfinished, path);
}
