/*
 * Gathers triangles, already in pixels of the target, and hands them to the renderer when the
 * picture or the clip changes. The drawing methods call use() first, which flushes what was
 * gathered under another picture or clip, and then append vertices with matrix, alpha and colours
 * multiplied in. The blend is carried by the vertices too, so changing it splits no batch. end()
 * has to follow the last drawing, or the rest stays unsent.
 */
#include "scene/Painter.h"

#include <algorithm>
#include <array>

namespace {

// Clamped before the cast, then rounded: 0.5 gives 128.
std::uint8_t channel(double value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0, 1.0) * 255 + 0.5); }

// Between two pixels of the target lie no more than this many of the picture. Of a speck nobody sees any: what shrinks
// to nothing would be halved without end.
GpuTexture* fitting(GpuTexture* picture, const Rectangle& uv, const Rectangle& where, const Matrix& matrix)
{
    constexpr double MOST = 2.4, SPECK = 4;
    // The length of a matrix column is the scale along that side, however it is turned: 100 units
    // at scale 0.5 cover 50 pixels and allow 120 of the picture.
    const double across = std::sqrt(matrix.a * matrix.a + matrix.b * matrix.b) * where.width * MOST;
    const double down = std::sqrt(matrix.c * matrix.c + matrix.d * matrix.d) * where.height * MOST;
    if (std::max(across, down) < SPECK * MOST)
        return picture;
    // Goes on only while both sides have too many pixels, so a picture squeezed one way stays
    // sharp the other way. The uv are fractions of the picture and fit the smaller one unchanged.
    while (picture && uv.width * picture->width > across && uv.height * picture->height > down) {
        GpuTexture* half = picture->half();
        if (!half)
            break;
        picture = half;
    }
    return picture;
}

bool meets(const Rectangle& area, const PixelArea& clip)
{
    return area.x < clip.x + clip.width && area.right() > clip.x && area.y < clip.y + clip.height
        && area.bottom() > clip.y;
}

} // namespace

void Painter::begin(const State& start)
{
    mState = start;
    mDrawCalls = 0;
}

bool Painter::clipTo(const Rectangle& area)
{
    const Rectangle pixels = mState.matrix.apply(area);
    // The edges are rounded, not the size, so areas that share an edge still share it in pixels:
    // 10.4 to 20.6 becomes 10 to 21, 11 wide.
    const int left = static_cast<int>(std::lround(pixels.x)), top = static_cast<int>(std::lround(pixels.y));
    PixelArea clip{left, top, static_cast<int>(std::lround(pixels.right())) - left,
                   static_cast<int>(std::lround(pixels.bottom())) - top};
    // A clip inside another can only shrink it. Where they don't meet, width or height comes out
    // at 0 or below.
    if (mState.clip) {
        const int right = std::min(clip.x + clip.width, mState.clip->x + mState.clip->width);
        const int bottom = std::min(clip.y + clip.height, mState.clip->y + mState.clip->height);
        clip.x = std::max(clip.x, mState.clip->x);
        clip.y = std::max(clip.y, mState.clip->y);
        clip.width = right - clip.x;
        clip.height = bottom - clip.y;
    }
    // Set even when false is returned; the caller has to put the old clip back.
    mState.clip = clip;
    return clip.width > 0 && clip.height > 0;
}

Vertex Painter::vertex(Point where, Point uv, std::uint32_t color, double alpha) const
{
    const Point place = mState.matrix.apply(where);
    // Colours go out multiplied by alpha: full red at strength 0.5 is 128. With such colours an
    // alpha of 0 covers nothing behind and only adds light, hence the 0 for Add.
    const double strength = alpha * mState.alpha, part = strength / 255;
    return {static_cast<float>(place.x),
            static_cast<float>(place.y),
            channel((color >> 16 & 0xFF) * part * mState.red),
            channel((color >> 8 & 0xFF) * part * mState.green),
            channel((color & 0xFF) * part * mState.blue),
            mState.blend == Blend::Add ? std::uint8_t{0} : channel(strength),
            static_cast<float>(uv.x),
            static_cast<float>(uv.y)};
}

void Painter::drawRectangle(const Rectangle& where, GpuTexture* picture, const Rectangle& uv, std::uint32_t color)
{
    // Comes before fitting(), so no smaller picture is asked for when nothing would show.
    if (mState.clip && !meets(mState.matrix.apply(where), *mState.clip))
        return;
    use(fitting(picture, uv, where, mState.matrix));
    // Counted after use(), which may have emptied the list; the indices would point too far
    // otherwise.
    const int first = static_cast<int>(mVertices.size());
    const Vertex corner = vertex({where.x, where.y}, {uv.x, uv.y}, color, 1);
    mVertices.resize(mVertices.size() + 4, corner);

    // The other corners differ only by the sides.
    const auto& m = mState.matrix;
    const auto acrossX = static_cast<float>(m.a * where.width), acrossY = static_cast<float>(m.b * where.width);
    const auto downX = static_cast<float>(m.c * where.height), downY = static_cast<float>(m.d * where.height);
    const auto right = static_cast<float>(uv.right()), bottom = static_cast<float>(uv.bottom());
    Vertex* corners = mVertices.data() + first;
    corners[1].x += acrossX, corners[1].y += acrossY, corners[1].u = right;
    corners[2].x += downX, corners[2].y += downY, corners[2].v = bottom;
    corners[3].x += acrossX + downX, corners[3].y += acrossY + downY, corners[3].u = right, corners[3].v = bottom;

    // Corners run top left, top right, bottom left, bottom right; the two triangles share the edge
    // from 1 to 2.
    const std::array<int, 6> indices = {first, first + 1, first + 2, first + 1, first + 3, first + 2};
    mIndices.insert(mIndices.end(), indices.begin(), indices.end());
}

void Painter::drawTexture(const Texture& texture, const Rectangle& frame, std::uint32_t color)
{
    if (texture.width() <= 0 || texture.height() <= 0)
        return;
    // The content may be smaller than the texture's full size, and its margins stretch along: 80
    // wide at 10 in a texture of 100, drawn into a frame of 200, stands 160 wide at 20.
    const double stretchX = frame.width / texture.width(), stretchY = frame.height / texture.height();
    const Rectangle& content = texture.content();
    drawRectangle({frame.x + content.x * stretchX, frame.y + content.y * stretchY, content.width * stretchX,
                   content.height * stretchY},
                  texture.picture(), texture.uv(), color);
}

void Painter::drawTriangles(std::span<const Corner> corners, std::span<const int> indices, GpuTexture* picture)
{
    use(picture);
    const int first = static_cast<int>(mVertices.size());
    for (const Corner& each : corners)
        mVertices.push_back(vertex(each.where, each.uv, each.color, each.alpha));
    for (const int index : indices)
        mIndices.push_back(first + index);
}

void Painter::draw(const Drawing& drawing)
{
    // Each piece narrows this clip afresh, not that of the piece before it.
    const std::optional<PixelArea> clip = mState.clip;
    // Full strength is 256, so that the shift by 8 leaves a value as it is: 255 * 256 >> 8 is 255,
    // while a factor of 255 would give 254.
    const auto share = [](double part) { return static_cast<unsigned>(std::clamp(part, 0.0, 1.0) * 256 + 0.5); };
    const auto times = [](std::uint8_t value, unsigned by) { return static_cast<std::uint8_t>(value * by >> 8); };
    // The colours take the alpha as well, since the vertices hold them already multiplied by it.
    const unsigned red = share(mState.alpha * mState.red), green = share(mState.alpha * mState.green),
                   blue = share(mState.alpha * mState.blue),
                   alpha = mState.blend == Blend::Add ? 0 : share(mState.alpha);
    for (const Drawing::Piece& piece : drawing.pieces) {
        mState.clip = clip;
        if (piece.clip
            && !clipTo({static_cast<double>(piece.clip->x), static_cast<double>(piece.clip->y),
                        static_cast<double>(piece.clip->width), static_cast<double>(piece.clip->height)}))
            continue;
        use(piece.picture.get());
        const int first = static_cast<int>(mVertices.size());
        // Each vertex is a copy, so the drawing stays as it was for the next time.
        for (Vertex vertex : piece.vertices) {
            const Point place = mState.matrix.apply(Point{vertex.x, vertex.y});
            vertex.x = static_cast<float>(place.x);
            vertex.y = static_cast<float>(place.y);
            vertex.red = times(vertex.red, red);
            vertex.green = times(vertex.green, green);
            vertex.blue = times(vertex.blue, blue);
            vertex.alpha = times(vertex.alpha, alpha);
            mVertices.push_back(vertex);
        }
        for (const int index : piece.indices)
            mIndices.push_back(first + index);
    }
    mState.clip = clip;
}

void Painter::use(GpuTexture* picture)
{
    if (picture != mPicture || mState.clip != mClip) {
        // Flushed before the new picture and clip are noted, as the waiting triangles belong to
        // the old ones.
        flush();
        mPicture = picture;
        mClip = mState.clip;
    }
}

void Painter::flush()
{
    // Without triangles no draw call is made or counted.
    if (!mIndices.empty()) {
        mRenderer.draw(mPicture, mClip, mVertices, mIndices);
        ++mDrawCalls;
    }
    mVertices.clear();
    mIndices.clear();
}
