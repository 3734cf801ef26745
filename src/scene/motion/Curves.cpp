/*
 * Finds easing curves by their exact names in a fixed table. Apart from linear, each shape is
 * written out only in its "in" form; the templates derive the other two from it as plain
 * functions, so that the table can hold simple pointers.
 */
#include "scene/motion/Curves.h"

#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string>

namespace {

double linear(double t) { return t; }
double quadratic(double t) { return t * t; }
double cubic(double t) { return t * t * t; }

double back(double t)
{
    constexpr double OVERSHOOT = 1.70158; // a tenth of the way
    // Negative until t passes 1.70158 / 2.70158, about 0.63; the lowest point is about -0.1, near
    // t = 0.42.
    return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
}

double elastic(double t)
{
    constexpr double PERIOD = 0.3;
    // The formula gives about -0.0005 at 0, so the ends are returned exactly.
    if (t <= 0 || t >= 1)
        return t;
    return -std::pow(2, 10 * (t - 1)) * std::sin((t - 1 - PERIOD / 4) * 2 * std::numbers::pi / PERIOD);
}

// The same curve turned round, and both halves together.
template <Curve in>
double out(double t)
{
    return 1 - in(1 - t);
}
template <Curve in>
double inOut(double t)
{
    // With cubic, 0.25 gives 0.5 cubed / 2 = 0.0625, and 0.75 gives the mirrored 0.9375.
    return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

struct Row {
    std::string_view name;
    Curve curve;
};
constexpr Row CURVES[] = {
    {"linear", linear},
    {"easeIn", cubic},
    {"easeOut", out<cubic>},
    {"easeInOut", inOut<cubic>},
    {"easeInQuad", quadratic},
    {"easeOutQuad", out<quadratic>},
    {"easeInOutQuad", inOut<quadratic>},
    {"easeInBack", back},
    {"easeOutBack", out<back>},
    {"easeInOutBack", inOut<back>},
    {"easeInElastic", elastic},
    {"easeOutElastic", out<elastic>},
    {"easeInOutElastic", inOut<elastic>},
};

} // namespace

Curve curveNamed(std::string_view name)
{
    for (const Row& row : CURVES)
        if (row.name == name)
            return row.curve;
    throw std::invalid_argument("no curve is called " + std::string(name));
}
