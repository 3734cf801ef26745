/*
 * Draws a dark box out of coloured triangles and lays a light quad in it, whose horizontal scale
 * is the ratio itself. The quad is made in init, so ratio and setRatio may only be called after
 * that.
 */
#include "framework/graphics/ProgressBar.h"

#include <numbers>

namespace {

// Its edge fades out over one unit, so that it looks smooth at any scale.
class RoundedBox : public Quad {
public:
    RoundedBox(double width, double height, double radius, std::uint32_t rgb) : Quad(width, height, rgb)
    {
        constexpr int STEPS = 8; // of a quarter turn
        const Point centers[] = {
            {width - radius, height - radius}, {radius, height - radius}, {radius, radius}, {width - radius, radius}};
        mCorners.push_back({{width / 2, height / 2}, {}, rgb, 1});
        for (int quarter = 0; quarter < 4; ++quarter)
            for (int step = 0; step <= STEPS; ++step) {
                const double angle = std::numbers::pi / 2 * (quarter + static_cast<double>(step) / STEPS);
                const Point out{std::cos(angle), std::sin(angle)};
                // Corners come in pairs: an opaque one half a unit inside the edge, and a
                // transparent one half a unit outside.
                mCorners.push_back({centers[quarter] + out * (radius - 0.5), {}, rgb, 1});
                mCorners.push_back({centers[quarter] + out * (radius + 0.5), {}, rgb, 0});
            }
        const int around = static_cast<int>(mCorners.size()) - 1;
        // Corner 0 is the centre, and 36 pairs make 72 around it. The last pair, at i = 70, has
        // next = 1 + 72 % 72 = 1, which closes the ring.
        for (int i = 0; i < around; i += 2) {
            const int inner = 1 + i, next = 1 + (i + 2) % around;
            mIndices.insert(mIndices.end(), {0, inner, next, inner, inner + 1, next, inner + 1, next + 1, next});
        }
    }

protected:
    void render(Painter& painter) override { painter.drawTriangles(mCorners, mIndices, nullptr); }

private:
    std::vector<Painter::Corner> mCorners;
    std::vector<int> mIndices;
};

} // namespace

void ProgressBar::init()
{
    // Also the corner radius. A bar of 200 by 20 has a padding of 4 and a fill of 192 by 12.
    const double padding = 0.2 * mHeight;
    addChild(create<RoundedBox>(mWidth, mHeight, padding, COL_DARK));
    mBar = addChild(create<Quad>(mWidth - 2 * padding, mHeight - 2 * padding, COL_LIGHT));
    mBar->setPosition(padding, padding);
    setRatio(0);
}
