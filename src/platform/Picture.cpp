#include "platform/Picture.h"

#include <SDL_image.h>
#include <png.h>
#include <zstd.h>

#include <cstring>
#include <memory>

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Multiplies or divides the colours by alpha.
template <class Change>
std::uint32_t changeColors(std::uint32_t color, Change change)
{
    const std::uint32_t alpha = color >> 24;
    const auto channel = [&](int shift) { return change(color >> shift & 0xFF, alpha) << shift; };
    return alpha << 24 | channel(0) | channel(8) | channel(16);
}

// The picture as files hold it, its colours not multiplied.
std::vector<std::uint32_t> plainColors(const Pixels& pixels)
{
    std::vector<std::uint32_t> colors = pixels.colors;
    for (std::uint32_t& color : colors)
        color = changeColors(color, [](std::uint32_t part, std::uint32_t alpha) {
            return alpha ? std::min(255u, (part * 255 + alpha / 2) / alpha) : 0u;
        });
    return colors;
}

template <class Save>
std::string write(const Pixels& pixels, std::uint32_t format, Save save)
{
    if (pixels.colors.empty()) // some encoders crash on it
        return {};
    std::vector<std::uint32_t> colors = plainColors(pixels);
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(colors.data(), pixels.width, pixels.height, 32, pixels.width * 4, format),
        SDL_FreeSurface);
    // SDL writes to memory that doesn't grow: room for the picture as it is, and for a header.
    std::string file(colors.size() * 4 + colors.size() / 8 + 65536, '\0');
    SDL_RWops* stream = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    if (!surface || !stream || save(surface.get(), stream) != 0)
        file.clear();
    else
        file.resize(static_cast<std::size_t>(SDL_RWtell(stream)));
    if (stream)
        SDL_RWclose(stream);
    return file;
}

// Large pictures are most of what the game loads, and fresh memory is what costs time: all decode into the pixels
// themselves.
constexpr std::string_view PNG_BEGIN = "\x89PNG";
constexpr std::string_view JPEG_BEGIN = "\xFF\xD8", JPEG_END = "\xFF\xD9";
constexpr std::uint64_t MOST_PIXELS = 4096 * 4096; // as the largest page of an atlas

std::optional<Pixels> emptyPixels(std::uint64_t width, std::uint64_t height)
{
    if (width * height > MOST_PIXELS)
        return {};
    return Pixels{static_cast<int>(width), static_cast<int>(height), std::vector<std::uint32_t>(width * height)};
}

std::optional<Pixels> readPng(std::string_view file)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
        return {};
    image.format = PNG_FORMAT_RGBA;
    std::optional<Pixels> pixels = emptyPixels(image.width, image.height);
    const bool isWhole = pixels && png_image_finish_read(&image, nullptr, pixels->colors.data(), 0, nullptr);
    png_image_free(&image);
    return isWhole ? std::move(pixels) : std::nullopt;
}

// The game's own pictures: their pixels as they are drawn, packed by Zstandard. Ten times as fast as PNG, and smaller.
constexpr std::string_view PACKED_BEGIN = "PIX1";

std::optional<Pixels> readPacked(std::string_view file)
{
    struct Size {
        std::uint32_t width, height;
    } size{};
    file.remove_prefix(PACKED_BEGIN.size());
    if (file.size() < sizeof size)
        return {};
    std::memcpy(&size, file.data(), sizeof size);
    file.remove_prefix(sizeof size);
    std::optional<Pixels> pixels = emptyPixels(size.width, size.height);
    const std::size_t bytes = pixels ? pixels->colors.size() * 4 : 0;
    const bool isWhole = pixels && ZSTD_decompress(pixels->colors.data(), bytes, file.data(), file.size()) == bytes;
    return isWhole ? std::move(pixels) : std::nullopt;
}

// How much the decoder would take, before it takes it; 0 when the file doesn't tell.
std::uint64_t jpegPixels(std::string_view file)
{
    const auto number = [&](std::size_t at) { // two bytes
        return at + 1 < file.size()
            ? static_cast<std::uint8_t>(file[at]) * 256u + static_cast<std::uint8_t>(file[at + 1])
            : 0u;
    };
    for (std::size_t at = JPEG_BEGIN.size(); at < file.size(); at += 2 + number(at + 2)) {
        while (number(at) == 0xFFFF)
            ++at; // markers may be padded
        const unsigned marker = number(at);
        const bool isTable = marker == 0xFFC4 || marker == 0xFFC8 || marker == 0xFFCC;
        if (marker >= 0xFFC0 && marker <= 0xFFCF && !isTable) // a frame's header
            return std::uint64_t{number(at + 5)} * number(at + 7);
        if (marker < 0xFFC0 || marker == 0xFFDA) // the picture itself
            return 0;
    }
    return 0;
}

std::optional<Pixels> readJpeg(std::string_view file)
{
    if (file.find(JPEG_END) == file.npos)
        return {}; // cut off: it would be read with a grey rest
    if (const std::uint64_t size = jpegPixels(file); size == 0 || size > MOST_PIXELS)
        return {};
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface surface(stream ? IMG_Load_RW(stream, 1) : nullptr, SDL_FreeSurface);
    if (!surface)
        return {};
    std::optional<Pixels> pixels =
        emptyPixels(static_cast<std::uint64_t>(surface->w), static_cast<std::uint64_t>(surface->h));
    const bool isWhole = pixels
        && SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                             SDL_PIXELFORMAT_RGBA32, pixels->colors.data(), surface->w * 4)
            == 0;
    return isWhole ? std::move(pixels) : std::nullopt;
}

} // namespace

std::optional<Pixels> readPicture(std::string_view file)
{
    if (file.starts_with(PACKED_BEGIN))
        return readPacked(file);
    std::optional<Pixels> pixels = file.starts_with(PNG_BEGIN) ? readPng(file)
        : file.starts_with(JPEG_BEGIN)                         ? readJpeg(file)
                                                               : std::nullopt;
    if (pixels)
        for (std::uint32_t& color : pixels->colors)
            if (color >> 24 != 255)
                color = changeColors(
                    color, [](std::uint32_t part, std::uint32_t alpha) { return (part * alpha + 127) / 255; });
    return pixels;
}

std::string writePng(const Pixels& pixels)
{
    return write(pixels, SDL_PIXELFORMAT_RGBA32,
                 [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
}

std::string writeJpeg(const Pixels& pixels, int quality)
{
    return write(pixels, SDL_PIXELFORMAT_RGBA32, [quality](SDL_Surface* surface, SDL_RWops* stream) {
        return IMG_SaveJPG_RW(surface, stream, 0, quality);
    });
}
