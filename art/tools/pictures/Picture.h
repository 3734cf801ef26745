#pragma once

#include <cairo.h>

#include <cstdint>
#include <filesystem>
#include <vector>

struct PixelBox {
    int x = 0, y = 0, width = 0, height = 0;
};

// Pixels with premultiplied alpha, laid out as Cairo has them.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    Picture() = default;
    Picture(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h)) {}

    uint32_t* row(int y) { return pixels.data() + static_cast<size_t>(y) * static_cast<size_t>(width); }
    const uint32_t* row(int y) const { return pixels.data() + static_cast<size_t>(y) * static_cast<size_t>(width); }

    // The smallest box around all that can be seen; empty if nothing can.
    PixelBox inked() const;
    Picture cut(const PixelBox& box) const;

    // Filters may leave colour brighter than its alpha, which shows as sparks and fringes once pictures are blended.
    void limitColourToAlpha();

    // Copies a picture to a place on this one. Its border is repeated for `seam` pixels all around, so that smoothing
    // at the edge of a region finds the region's own colour.
    void lay(const Picture& picture, int x, int y, int seam);

    void writePacked(const std::filesystem::path& file) const; // without loss, as the game reads it fastest
    void writeJpeg(const std::filesystem::path& file, int quality) const;
};

// Draws on a picture with Cairo as long as it lives.
class Canvas {
public:
    explicit Canvas(Picture& picture);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    operator cairo_t*() const { return mContext; }
    void lay(Picture& picture, double x, double y);

private:
    cairo_surface_t* mSurface;
    cairo_t* mContext;
};
