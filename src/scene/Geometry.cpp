/*
 * Intersects and unites rectangles, and applies, inverts and chains the matrices that place the
 * scene.
 */
#include "scene/Geometry.h"

#include <algorithm>

Rectangle Rectangle::intersection(const Rectangle& other) const
{
    const double left = std::max(x, other.x), top = std::max(y, other.y);
    const double farRight = std::min(right(), other.right()), low = std::min(bottom(), other.bottom());
    // Rectangles that only share an edge don't meet, and give the empty one at 0, 0.
    return farRight > left && low > top ? Rectangle{left, top, farRight - left, low - top} : Rectangle{};
}

Rectangle Rectangle::united(const Rectangle& other) const
{
    const double left = std::min(x, other.x), top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Rectangle Matrix::apply(const Rectangle& area) const
{
    // Sides that run to the left or upwards pull the edge along: 10 by 4 after a quarter turn (b =
    // 1, c = -1) has left -4, width 4, top 0 and height 10.
    const auto [left, width] = std::pair(std::min(0.0, a * area.width) + std::min(0.0, c * area.height),
                                         std::fabs(a * area.width) + std::fabs(c * area.height));
    const auto [top, height] = std::pair(std::min(0.0, b * area.width) + std::min(0.0, d * area.height),
                                         std::fabs(b * area.width) + std::fabs(d * area.height));
    const Point corner = apply(Point{area.x, area.y});
    return {corner.x + left, corner.y + top, width, height};
}

Matrix Matrix::inverted() const
{
    const double area = a * d - b * c;
    // A scale of 0 flattens the plane and can't be undone; the zero matrix avoids the division and
    // sends each point to 0, 0.
    if (area == 0)
        return {0, 0, 0, 0, 0, 0};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Matrix operator*(const Matrix& outer, const Matrix& inner)
{
    return {outer.a * inner.a + outer.c * inner.b,
            outer.b * inner.a + outer.d * inner.b,
            outer.a * inner.c + outer.c * inner.d,
            outer.b * inner.c + outer.d * inner.d,
            outer.a * inner.tx + outer.c * inner.ty + outer.tx,
            outer.b * inner.tx + outer.d * inner.ty + outer.ty};
}
