/*
 * Keeps an SDL renderer for a window, and a list of all living textures so that their pictures can
 * be made again after the graphics device was given up. A picture gets its texture at once but its
 * pixels in bands of rows: begin() spends a few milliseconds of each frame on them, and draw()
 * completes a texture that is needed now. drop() leaves the textures empty, and restore() opens a
 * new device and starts the uploads over.
 */
#include "platform/SdlRenderer.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

// draw() hands vertices to SDL by a cast, so the order and types of the fields have to match
// SDL_Vertex as well.
static_assert(sizeof(Vertex) == sizeof(SDL_Vertex));

namespace {

// Colours are multiplied by alpha already.
SDL_BlendMode blendMode()
{
    // What is drawn is added to the background times 1 - alpha: 128 at alpha 128 over 255 gives
    // 128 + 127 = 255.
    static const SDL_BlendMode mode =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    return mode;
}

// A large picture takes several frames to reach the graphics processor, unless it must be drawn earlier.
constexpr int UPLOAD_PIXELS = 256 * 1024;                   // at a time
// The clock is looked at between parts, so the last one may run over.
constexpr auto UPLOAD_SHARE = std::chrono::milliseconds(4); // of a frame

} // namespace

class SdlRenderer::SdlTexture : public GpuTexture {
public:
    SdlTexture(Ref<std::vector<SdlTexture*>> all, Pixels pixels, Source source)
        : mAll(std::move(all)), mPixels(std::move(pixels)), mSource(std::move(source))
    {
        width = mPixels.width;
        height = mPixels.height;
        mAll->push_back(this);
    }
    ~SdlTexture() override
    {
        drop();
        std::erase(*mAll, this);
    }
    SdlTexture(const SdlTexture&) = delete;
    SdlTexture& operator=(const SdlTexture&) = delete;

    bool upload(SDL_Renderer* renderer)
    {
        // Once uploaded, a picture with a source has no copy left and is read again. A halved one
        // has neither and fails here; half() draws it anew.
        if (mPixels.colors.empty() && mSource)
            mPixels = mSource().value_or(Pixels());
        if (mPixels.colors.empty() || mPixels.width != width || mPixels.height != height)
            return false; // the source may have another picture by now
        open(renderer, SDL_TEXTUREACCESS_STATIC);
        mRowsDone = 0;
        return texture != nullptr;
    }
    GpuTexture* half() override
    {
        if (!texture || (width == 1 && height == 1))
            return nullptr;
        // Rounded up, so that no side becomes 0: 5 by 1 gives 3 by 1.
        if (!mHalf)
            mHalf = std::make_shared<SdlTexture>(mAll, Pixels{(width + 1) / 2, (height + 1) / 2, {}}, Source());
        if (!mHalf->texture) // new, or lost with the graphics device
            mHalf->shrink(*this);
        return mHalf->texture ? mHalf.get() : nullptr;
    }
    // Without a texture there is nothing to upload, so begin() passes over it.
    bool isWhole() const { return !texture || mRowsDone == height; }
    void uploadPart()
    {
        // Needs a row still to do, or clamp() has no valid range. A picture of 1000 by 600 goes in
        // parts of 262, 262 and 76 rows.
        const int rows = std::clamp(UPLOAD_PIXELS / width, 1, height - mRowsDone);
        const SDL_Rect part{0, mRowsDone, width, rows};
        SDL_UpdateTexture(texture, &part,
                          &mPixels.colors[static_cast<std::size_t>(mRowsDone) * static_cast<std::size_t>(width)],
                          width * 4);
        mRowsDone += rows;
        // Without a source the copy stays, for restore() to upload again.
        if (isWhole() && mSource)
            mPixels = {};
    }
    void drop()
    {
        if (texture)
            SDL_DestroyTexture(std::exchange(texture, nullptr));
    }

    SDL_Texture* texture = nullptr;

private:
    void open(SDL_Renderer* renderer, SDL_TextureAccess access)
    {
        mRenderer = renderer;
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, access, width, height);
        if (texture) {
            SDL_SetTextureBlendMode(texture, blendMode());
            SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        }
    }
    // Drawn at half the size, every pixel is the middle of four.
    void shrink(SdlTexture& whole)
    {
        while (!whole.isWhole())
            whole.uploadPart();
        open(whole.mRenderer, SDL_TEXTUREACCESS_TARGET);
        // The rows are drawn here; were they still due, begin() would upload from pixels that this
        // texture doesn't have.
        mRowsDone = height;
        // Copies colours and alpha as they are; blending would mix in whatever the new target
        // holds.
        SDL_SetTextureBlendMode(whole.texture, SDL_BLENDMODE_NONE);
        if (texture && SDL_SetRenderTarget(mRenderer, texture) == 0)
            SDL_RenderCopy(mRenderer, whole.texture, nullptr, nullptr);
        SDL_SetRenderTarget(mRenderer, nullptr);
        SDL_SetTextureBlendMode(whole.texture, blendMode());
    }

    Ref<std::vector<SdlTexture*>> mAll;
    SDL_Renderer* mRenderer = nullptr;
    Ref<SdlTexture> mHalf;
    Pixels mPixels;
    int mRowsDone = 0;
    Source mSource;
};

SdlRenderer::SdlRenderer(SDL_Window* window) : mWindow(window), mTextures(std::make_shared<std::vector<SdlTexture*>>())
{
    open();
}

SdlRenderer::~SdlRenderer() { drop(); }

void SdlRenderer::open()
{
    mRenderer = SDL_CreateRenderer(mWindow, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!mRenderer)
        mRenderer = SDL_CreateRenderer(mWindow, -1, SDL_RENDERER_ACCELERATED);
    if (!mRenderer)
        throw std::runtime_error(std::string("nothing to draw with: ") + SDL_GetError());
    SDL_RendererInfo info;
    SDL_GetRendererInfo(mRenderer, &info);
    mWaitsForDisplay = (info.flags & SDL_RENDERER_PRESENTVSYNC) != 0;
    // For triangles without a texture, which have no texture's blend mode to go by.
    SDL_SetRenderDrawBlendMode(mRenderer, blendMode());
    mClip = {};
}

void SdlRenderer::drop()
{
    // Textures go first: SDL frees them with their renderer, and the pointers kept here would
    // dangle.
    for (SdlTexture* each : *mTextures)
        each->drop();
    if (mRenderer)
        SDL_DestroyRenderer(std::exchange(mRenderer, nullptr));
}

void SdlRenderer::restore()
{
    drop();
    open();
    // Goes over a copy, as a source that creates a texture while it is read would change the list.
    for (SdlTexture* each : std::vector(*mTextures))
        each->upload(mRenderer);
}

Ref<GpuTexture> SdlRenderer::createTexture(Pixels pixels, Source source)
{
    auto texture = std::make_shared<SdlTexture>(mTextures, std::move(pixels), std::move(source));
    // Without a device the texture is handed out empty, and restore() uploads it.
    return !mRenderer || texture->upload(mRenderer) ? texture : nullptr;
}

PixelArea SdlRenderer::size() const
{
    PixelArea size;
    if (!mRenderer || SDL_GetRendererOutputSize(mRenderer, &size.width, &size.height) != 0)
        SDL_GetWindowSize(mWindow, &size.width, &size.height);
    return size;
}

void SdlRenderer::begin(std::uint32_t color)
{
    if (!mRenderer)
        return;
    // Reset together with SDL's own clip, since draw() only passes on a clip that differs from
    // this one.
    mClip = {};
    SDL_RenderSetClipRect(mRenderer, nullptr);
    SDL_SetRenderDrawColor(mRenderer, color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF, 255);
    SDL_RenderClear(mRenderer);

    const auto begun = std::chrono::steady_clock::now();
    for (SdlTexture* each : *mTextures)
        while (!each->isWhole() && std::chrono::steady_clock::now() - begun < UPLOAD_SHARE)
            each->uploadPart();
}

void SdlRenderer::draw(GpuTexture* texture, const std::optional<PixelArea>& clip, std::span<const Vertex> vertices,
                       std::span<const int> indices)
{
    // No texture means plain colours, but one of another renderer, or without its SDL texture,
    // draws nothing.
    auto* picture = dynamic_cast<SdlTexture*>(texture);
    if (!mRenderer || (texture && (!picture || !picture->texture)))
        return;
    while (picture && !picture->isWhole())
        picture->uploadPart();
    if (clip != mClip) {
        mClip = clip;
        const SDL_Rect area = clip ? SDL_Rect{clip->x, clip->y, clip->width, clip->height} : SDL_Rect();
        SDL_RenderSetClipRect(mRenderer, clip ? &area : nullptr);
    }
    SDL_RenderGeometry(mRenderer, picture ? picture->texture : nullptr,
                       reinterpret_cast<const SDL_Vertex*>(vertices.data()), static_cast<int>(vertices.size()),
                       indices.data(), static_cast<int>(indices.size()));
}

void SdlRenderer::end()
{
    if (mRenderer)
        SDL_RenderPresent(mRenderer);
}

Pixels SdlRenderer::capture()
{
    Pixels pixels;
    if (!mRenderer)
        return pixels;
    const PixelArea whole = size();
    pixels.colors.resize(static_cast<std::size_t>(whole.width) * static_cast<std::size_t>(whole.height));
    if (SDL_RenderReadPixels(mRenderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.colors.data(), whole.width * 4) != 0)
        return {};
    pixels.width = whole.width;
    pixels.height = whole.height;
    return pixels;
}
