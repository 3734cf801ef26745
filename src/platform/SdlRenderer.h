// Draws through SDL, which runs on OpenGL, Metal or Direct3D.
#pragma once

#include "platform/Renderer.h"

struct SDL_Renderer;
struct SDL_Window;

class SdlRenderer : public Renderer {
public:
    // Throws when there is nothing to draw with.
    explicit SdlRenderer(SDL_Window* window);
    ~SdlRenderer() override;

    Ref<GpuTexture> createTexture(Pixels pixels, Source source = {}) override;
    PixelArea size() const override;
    void begin(std::uint32_t color) override;
    void draw(GpuTexture* texture, const std::optional<PixelArea>& clip, std::span<const Vertex> vertices,
              std::span<const int> indices) override;
    void end() override;
    Pixels capture() override;

    bool waitsForDisplay() const { return mWaitsForDisplay; }

    // Gives up the graphics device and everything on it; until it is restored, nothing is drawn.
    void drop();
    void restore();

private:
    class SdlTexture;

    void open();

    SDL_Window* mWindow;
    SDL_Renderer* mRenderer = nullptr;
    bool mWaitsForDisplay = false;
    std::optional<PixelArea> mClip;
    Ref<std::vector<SdlTexture*>> mTextures; // all that live; shared with them, as they may outlive the renderer
};
