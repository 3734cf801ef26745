/*
 * Finds, copies and corrects pixels in memory, writes them to disk in two formats, and lets Cairo
 * draw on them. Both writers send their bytes to a temporary file that gets its final name only
 * after everything has been written and closed. A canvas works directly on a picture's own pixels,
 * so what it draws needs no copying back.
 */
#include "Picture.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <utility>

#include <jpeglib.h>
#include <zstd.h>

namespace {

// The surface borrows the pixels, so the picture must outlive it and its vector must not be
// reallocated meanwhile.
cairo_surface_t* surfaceOn(Picture& picture)
{
    return cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                               CAIRO_FORMAT_ARGB32, picture.width, picture.height, picture.width * 4);
}

// Writes under another name first, so that a finished name always stands for a whole file.
class NewFile {
public:
    explicit NewFile(std::filesystem::path file) : mFile(std::move(file)), mTemporary(mFile.string() + ".new")
    {
        std::filesystem::create_directories(mFile.parent_path());
        mStream = std::fopen(mTemporary.c_str(), "wb");
        if (!mStream)
            throw std::runtime_error("cannot write " + mFile.string());
    }
    // Closes the stream only if finish() was not reached; the final name is then left as it was.
    ~NewFile()
    {
        if (mStream)
            std::fclose(mStream);
    }
    NewFile(const NewFile&) = delete;
    NewFile& operator=(const NewFile&) = delete;

    FILE* stream() const { return mStream; }
    void finish()
    {
        const bool isWritten = std::ferror(mStream) == 0;
        // Closing flushes what is still buffered and may fail too, so its result counts. The
        // exchange keeps the destructor from closing the stream again.
        const bool whole = std::fclose(std::exchange(mStream, nullptr)) == 0 && isWritten;
        if (!whole)
            throw std::runtime_error("cannot write " + mFile.string());
        std::filesystem::rename(mTemporary, mFile);
    }

private:
    std::filesystem::path mFile, mTemporary;
    FILE* mStream;
};

// libjpeg expects this handler not to return, and its default one ends the process; an exception
// lets the caller report the fault.
[[noreturn]] void jpegFault(j_common_ptr) { throw std::runtime_error("JPEG: cannot write"); }

} // namespace

PixelBox Picture::inked() const
{
    int left = width, right = -1, top = height, bottom = -1;
    for (int y = 0; y < height; ++y) {
        const auto* line = row(y);
        const auto seen = [](uint32_t pixel) { return pixel != 0; };
        const auto* first = std::find_if(line, line + width, seen);
        if (first == line + width)
            continue;
        const auto* last = line + width - 1;
        // Needs no check for the start of the line, since a visible pixel is known to exist.
        while (!seen(*last))
            --last;
        left = std::min(left, static_cast<int>(first - line));
        right = std::max(right, static_cast<int>(last - line));
        top = std::min(top, y);
        bottom = y;
    }
    // Both edges are inclusive: columns 2 to 5 give a width of 4.
    return right < 0 ? PixelBox() : PixelBox{left, top, right - left + 1, bottom - top + 1};
}

// The box must lie within the picture, as nothing is clipped.
Picture Picture::cut(const PixelBox& box) const
{
    Picture piece(box.width, box.height);
    for (int y = 0; y < box.height; ++y)
        std::copy_n(row(box.y + y) + box.x, box.width, piece.row(y));
    return piece;
}

void Picture::limitColourToAlpha()
{
    for (auto& pixel : pixels) {
        const uint32_t alpha = pixel >> 24;
        // With an alpha of 64, a red of 80 becomes 64 and a red of 50 stays.
        const auto limited = [&](int shift) { return std::min(pixel >> shift & 255, alpha) << shift; };
        pixel = alpha << 24 | limited(16) | limited(8) | limited(0);
    }
}

void Picture::lay(const Picture& picture, int x, int y, int seam)
{
    for (int line = -seam; line < picture.height + seam; ++line) {
        const auto* from = picture.row(std::clamp(line, 0, picture.height - 1));
        auto* to = row(y + line) + x;
        std::copy_n(from, picture.width, to);
        std::fill_n(to - seam, seam, from[0]);
        std::fill_n(to + picture.width, seam, from[picture.width - 1]);
    }
}

// See readPicture() in src/platform/Picture.cpp.
void Picture::writePacked(const std::filesystem::path& path) const
{
    constexpr int THOROUGHLY = 15;
    std::vector<unsigned char> colours(pixels.size() * 4);
    for (size_t i = 0; i < pixels.size(); ++i)
        for (int part = 0; part < 4; ++part) // red, green, blue, alpha
            colours[i * 4 + static_cast<size_t>(part)] =
                static_cast<unsigned char>(pixels[i] >> (part < 3 ? 16 - 8 * part : 24));
    std::vector<char> packed(ZSTD_compressBound(colours.size()));
    const size_t size = ZSTD_compress(packed.data(), packed.size(), colours.data(), colours.size(), THOROUGHLY);
    const uint32_t sides[] = {static_cast<uint32_t>(width), static_cast<uint32_t>(height)};
    NewFile file(path);
    // The file holds a mark of four bytes, width and height with 32 bits each, then the compressed
    // pixels.
    std::fwrite("PIX1", 1, 4, file.stream());
    std::fwrite(sides, sizeof sides, 1, file.stream());
    std::fwrite(packed.data(), 1, size, file.stream());
    file.finish();
}

// Alpha is dropped; as colours are premultiplied, transparent parts appear as if laid on black.
void Picture::writeJpeg(const std::filesystem::path& path, int quality) const
{
    NewFile file(path);
    jpeg_error_mgr errors;
    jpeg_compress_struct jpeg;
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = jpegFault;
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file.stream());
    jpeg.image_width = static_cast<JDIMENSION>(width);
    jpeg.image_height = static_cast<JDIMENSION>(height);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    // Has to follow jpeg_set_defaults(), which would set the factors back to halved colour
    // resolution.
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor =
        1; // full colour: thin coloured edges stay crisp
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    std::vector<unsigned char> line(static_cast<size_t>(width) * 3);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            for (int colour = 0; colour < 3; ++colour)
                line[static_cast<size_t>(x * 3 + colour)] = static_cast<unsigned char>(row(y)[x] >> (16 - 8 * colour));
        unsigned char* lines[] = {line.data()};
        jpeg_write_scanlines(&jpeg, lines, 1);
    }
    // Sends the last bytes to the stream, so it must come before the file is finished.
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    file.finish();
}

Canvas::Canvas(Picture& picture) : mSurface(surfaceOn(picture)), mContext(cairo_create(mSurface)) {}

Canvas::~Canvas()
{
    cairo_destroy(mContext);
    cairo_surface_destroy(mSurface);
}

void Canvas::lay(Picture& picture, double x, double y)
{
    cairo_surface_t* surface = surfaceOn(picture);
    cairo_set_source_surface(mContext, surface, x, y);
    cairo_paint(mContext);
    // Replaces the source so that the context lets go of the surface, whose pixels belong to a
    // picture that may vanish before this canvas does.
    cairo_set_source_rgba(mContext, 0, 0, 0, 0);
    cairo_surface_destroy(surface);
}
