// A reproducible source of chance: one seed always gives the same numbers, on every device. Levels are seeded with it.
// The method is Knuth's subtractive generator.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

class Rand {
public:
    explicit Rand(std::int32_t seed) { resetSeed(seed); }

    void resetSeed(std::int32_t seed); // starts the seed's sequence from its first number
    std::int32_t seed() const { return mSeed; }

    std::int32_t nextInt() { return internalSample(); } // 0 to 2147483646
    double nextNumber() { return sample(); }            // from 0 up to, but never, 1

    // From the least up to, but never, the most; the least when both are equal. Reversed limits throw.
    std::int32_t nextMax(std::int32_t maxValue);
    std::int32_t nextMinMax(std::int32_t minValue, std::int32_t maxValue);
    double nextMinMaxNumber(double minValue, double maxValue);

    void nextBytes(std::vector<std::uint8_t>& buffer, std::size_t length); // adds so many

private:
    std::int32_t internalSample();
    double sample();
    double getSampleForLargeRange(); // for ranges wider than 2147483647
    double sampleForRange(double range);

    std::int32_t mSeed = 0;
    std::array<std::int32_t, 56> mSeedArray{}; // the first entry is never used
    int mNext = 0;
    int mNextSubtracted = 0;
};
