// How a shown number runs after the true one: by steps that get smaller the nearer it is.
#pragma once

#include <algorithm>
#include <cmath>

// One step on. Farther away than the scale it moves by half of that, and never beyond the target.
inline double runAfter(double shown, double target, double scale)
{
    struct {
        double beyond, step;
    } constexpr STEPS[] = {{1, 0.5}, {0.25, 0.125}, {0.125, 0.0625}, {0, 0.05}}; // of the scale
    const double gap = std::fabs(target - shown);
    for (const auto& [beyond, step] : STEPS)
        if (gap > beyond * scale)
            return shown + std::copysign(std::min(step * scale, gap), target - shown);
    return target;
}
