// Collects what the objects draw and hands it on in as few pieces as their order allows.
#pragma once

#include "scene/Texture.h"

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

    Painter(Renderer& renderer, const State& start) : mRenderer(renderer), mState(start) {}
    ~Painter() { flush(); }
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    State& state() { return mState; }
    // Narrows the clip to an area in the current object's units; false when nothing would be left to see.
    bool clipTo(const Rectangle& area);

    // A rectangle in the current object's units, filled with a part of a picture (none: with plain colour).
    void drawRectangle(const Rectangle& where, GpuTexture* picture, const Rectangle& uv, std::uint32_t color);
    void drawTexture(const Texture& texture, const Rectangle& frame, std::uint32_t color); // stretched into the frame
    // Any shape: points in the current object's units with their own colours, corners counted from 0.
    struct Corner {
        Point where, uv;
        std::uint32_t color = 0xFFFFFF;
        double alpha = 1;
    };
    void drawTriangles(std::span<const Corner> corners, std::span<const int> indices, GpuTexture* picture);

    void flush();
    int drawCalls() const { return mDrawCalls; }

private:
    void use(GpuTexture* picture);
    Vertex vertex(Point where, Point uv, std::uint32_t color, double alpha) const;

    Renderer& mRenderer;
    State mState;
    GpuTexture* mPicture = nullptr;
    Blend mBlend = Blend::Normal;
    std::optional<PixelArea> mClip;
    std::vector<Vertex> mVertices;
    std::vector<int> mIndices;
    int mDrawCalls = 0;
};
