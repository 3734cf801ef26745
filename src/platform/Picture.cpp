#include "platform/Picture.h"

#include <SDL_image.h>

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

} // namespace

std::optional<Pixels> readPicture(std::string_view file)
{
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface read(stream ? IMG_Load_RW(stream, 1) : nullptr, SDL_FreeSurface);
    const Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                          SDL_FreeSurface);
    if (!surface)
        return {};
    Pixels pixels{surface->w, surface->h, {}};
    pixels.colors.reserve(static_cast<std::size_t>(surface->w) * static_cast<std::size_t>(surface->h));
    for (int y = 0; y < surface->h; ++y) {
        const auto* row =
            reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface->pixels) + y * surface->pitch);
        for (int x = 0; x < surface->w; ++x)
            pixels.colors.push_back(changeColors(
                row[x], [](std::uint32_t part, std::uint32_t alpha) { return (part * alpha + 127) / 255; }));
    }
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
