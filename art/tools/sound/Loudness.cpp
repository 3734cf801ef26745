/*
 * Filters each side, adds the squares of both into hops of 10 ms and slides a window of 40 hops
 * over them, one hop at a time. From these powers come both results: the greatest one, and an
 * average that leaves out quiet windows.
 */
#include "Loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

constexpr std::size_t HOP = SAMPLE_RATE / 100;
constexpr std::size_t WINDOW = 40; // hops

struct Filter {
    double b0, b1, b2, a1, a2;

    // Works in place and starts from silence, so it must get a whole side in one call.
    void apply(Samples& samples) const
    {
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (double& sample : samples) {
            const double y = b0 * sample + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = std::exchange(x1, sample);
            y2 = std::exchange(y1, y);
            sample = y;
        }
    }
};

// The two filters of the standard, for our sample rate: the head's treble, and no deep bass.
Filter headFilter()
{
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / SAMPLE_RATE);
    const double q = .7071752369554196, high = std::pow(10, 3.999843853973347 / 20),
                 band = std::pow(high, .4996667741545416);
    const double a0 = 1 + k / q + k * k;
    // All is divided by a0, so that the factor of y itself is 1 and needs no field.
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Filter bassFilter()
{
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / SAMPLE_RATE);
    const double q = .5003270373238773;
    const double a0 = 1 + k / q + k * k;
    // 1 - 2 + 1 is 0, so a constant offset is filtered out.
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The power of every 400 ms, with silence before and after the sound.
std::vector<double> measurePowers(const Stereo& sound)
{
    // The last hop may be partly filled, hence the + 1. Even an empty sound has 81 hops and so 42
    // windows: the maximum below always exists.
    std::vector<double> hops(2 * WINDOW + sound.size() / HOP + 1);
    // Copies on purpose, as the filters overwrite their samples.
    for (Samples side : {sound.left, sound.right}) {
        headFilter().apply(side);
        bassFilter().apply(side);
        for (std::size_t i = 0; i < side.size(); ++i)
            hops[WINDOW + i / HOP] += side[i] * side[i];
    }
    std::vector<double> powers;
    for (std::size_t i = 0; i + WINDOW <= hops.size(); ++i) {
        // Not 0, so that the logarithm of pure silence stays finite.
        double sum = 1e-9;
        for (std::size_t k = 0; k < WINDOW; ++k)
            sum += hops[i + k];
        powers.push_back(sum / (WINDOW * HOP));
    }
    return powers;
}

double toLufs(double power) { return -.691 + 10 * std::log10(power); }

double averageAbove(const std::vector<double>& powers, double lufs)
{
    double sum = 0, count = 0;
    for (const double power : powers)
        if (toLufs(power) > lufs) {
            sum += power;
            ++count;
        }
    // If no window is loud enough, this gives about -120.7 instead of a division by 0.
    return toLufs(count > 0 ? sum / count : 1e-12);
}

} // namespace

Loudness measureLoudness(const Stereo& sound)
{
    const std::vector<double> powers = measurePowers(sound);
    // The inner average skips what is at or below -70. If it comes to -20, the outer one counts
    // only windows above -30, so that pauses don't pull the result down.
    return {toLufs(*std::ranges::max_element(powers)), averageAbove(powers, averageAbove(powers, -70) - 10)};
}
