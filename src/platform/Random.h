// A source of chance. The same seed gives the same numbers on every device.
#pragma once

#include <cstdint>
#include <random>

class Random {
public:
    Random() : Random(std::random_device{}()) {}
    explicit Random(std::uint64_t seed) : mEngine(seed) {}
    void seed(std::uint64_t seed) { mEngine.seed(seed); }

    double next() { return static_cast<double>(mEngine() >> 11) * 0x1p-53; } // from 0 up to, but never, 1
    double between(double low, double high) { return low + next() * (high - low); }
    int below(int count)
    {
        return static_cast<int>(next() * count);
    } // 0 to count - 1; 0 when there is nothing to choose
    bool chance(double probability) { return next() < probability; }

private:
    std::mt19937_64 mEngine;
};

// Kept apart, so that a particle more or less never changes a game. The board's colours have a source of their own,
// seeded by the level.
struct RandomSources {
    Random rules; // spreading, power marks, bonus
    Random looks; // twitches, particles
};
