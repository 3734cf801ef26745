// Collects what the objects draw and hands it on in as few pieces as their order allows.
#pragma once

#include "scene/Texture.h"

enum class Blend : std::uint8_t { Normal, Add }; // covers what lies behind, or adds its light to it

// Something drawn once, to be drawn again at other places.
struct Drawing {
    struct Piece {
        Ref<GpuTexture> picture;
        std::optional<PixelArea> clip;
        std::vector<Vertex> vertices;
        std::vector<int> indices;
    };
    std::vector<Piece> pieces;
};

class Painter {
public:
    // What an object inherits from those that hold it.
    struct State {
        Matrix matrix; // the object's units to pixels of the target
        double alpha = 1;
        double red = 1, green = 1, blue = 1; // multiplied into every colour below
        Blend blend = Blend::Normal;
        std::optional<PixelArea> clip;
    };

    explicit Painter(Renderer& renderer) : mRenderer(renderer) {}
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    void begin(const State& start); // it may begin again and again, and keeps its memory
    void end() { flush(); }

    State& state() { return mState; }
    // Narrows the clip to an area in the current object's units; false when nothing would be left to see.
    bool clipTo(const Rectangle& area);

    // A rectangle in the current object's units, filled with a part of a picture (none: with plain colour). Outside the
    // clip it costs next to nothing, and its picture needn't have reached the graphics processor.
    void drawRectangle(const Rectangle& where, GpuTexture* picture, const Rectangle& uv, std::uint32_t color);
    void drawTexture(const Texture& texture, const Rectangle& frame, std::uint32_t color); // stretched into the frame
    // Any shape: points in the current object's units with their own colours, corners counted from 0.
    struct Corner {
        Point where, uv;
        std::uint32_t color = 0xFFFFFF;
        double alpha = 1;
    };
    void drawTriangles(std::span<const Corner> corners, std::span<const int> indices, GpuTexture* picture);

    // In the current object's units, with the alpha and colours that it inherits.
    void draw(const Drawing& drawing);

    int drawCalls() const { return mDrawCalls; } // since it began
    const Renderer& renderer() const { return mRenderer; }

private:
    void flush();
    void use(GpuTexture* picture);
    Vertex vertex(Point where, Point uv, std::uint32_t color, double alpha) const;

    Renderer& mRenderer;
    State mState;
    GpuTexture* mPicture = nullptr;
    std::optional<PixelArea> mClip;
    std::vector<Vertex> mVertices;
    std::vector<int> mIndices;
    int mDrawCalls = 0;
};
