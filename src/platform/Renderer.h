// Draws triangles with a texture: into a window, into a picture, or nowhere.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <vector>

// A decoded picture: red, green, blue and alpha bytes, colours multiplied by alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint32_t> colors;
};

// What it shows covers as much of the background as its alpha says; with an alpha of 0 it only adds its light.
struct Vertex {
    float x, y;                           // pixels of the target
    std::uint8_t red, green, blue, alpha; // multiplied by alpha
    float u, v;                           // 0 to 1 across the texture
};

struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const PixelArea&, const PixelArea&) = default;
};

// A picture on the graphics processor. It may outlive the renderer, and then draws nothing.
class GpuTexture : public std::enable_shared_from_this<GpuTexture> {
public:
    virtual ~GpuTexture() = default;
    int width = 0, height = 0; // pixels

    // The same at half its size, made when it is first wanted: what is drawn far below its own size loses pixels, and
    // its outlines get jagged. None where it can't be made.
    virtual GpuTexture* half() { return nullptr; }
};

class Renderer {
public:
    virtual ~Renderer() = default;

    // Reads a picture again after the graphics processor has lost it. Without one the renderer keeps a copy.
    using Source = std::function<std::optional<Pixels>()>;
    // Too large a picture, or no memory for it: none.
    virtual Ref<GpuTexture> createTexture(Pixels pixels, Source source = {}) = 0;

    virtual PixelArea size() const = 0;          // the whole target
    virtual void begin(std::uint32_t color) = 0; // a new frame on a background of 0xRRGGBB
    virtual void draw(GpuTexture* texture, const std::optional<PixelArea>& clip, std::span<const Vertex> vertices,
                      std::span<const int> indices) = 0;
    virtual void end() = 0;       // shows the frame
    virtual Pixels capture() = 0; // what the frame shows so far; empty where nothing is drawn
};

// Draws nothing; its textures have a size. Rules and tests run on it.
class SilentRenderer : public Renderer {
public:
    explicit SilentRenderer(int width = 640, int height = 960) : mSize{0, 0, width, height} {}

    Ref<GpuTexture> createTexture(Pixels pixels, Source = {}) override
    {
        auto texture = std::make_shared<GpuTexture>();
        texture->width = pixels.width;
        texture->height = pixels.height;
        return texture;
    }
    PixelArea size() const override { return mSize; }
    void resize(int width, int height) { mSize = {0, 0, width, height}; }
    void begin(std::uint32_t) override {}
    void draw(GpuTexture*, const std::optional<PixelArea>&, std::span<const Vertex>, std::span<const int>) override {}
    void end() override {}
    Pixels capture() override { return {}; }

private:
    PixelArea mSize;
};
