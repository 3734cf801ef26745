/*
 * Fills a table of 55 numbers from a seed and draws from it by subtracting one entry from another
 * and storing the result back. Whole numbers, fractions, ranges and bytes all come from
 * internalSample and share one sequence, so one call more or less changes every draw after it.
 */
#include "framework/utils/Rand.h"

#include <cmath>
#include <stdexcept>

namespace {

constexpr std::int32_t MBIG = 2147483647;
constexpr std::int32_t MSEED = 161803398;

std::int32_t wrappedDifference(std::int32_t a, std::int32_t b)
{
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

std::int32_t difference(std::int32_t a, std::int32_t b)
{
    const std::int32_t result = wrappedDifference(a, b);
    return result < 0 ? result + MBIG : result;
}

} // namespace

void Rand::resetSeed(std::int32_t seed)
{
    mSeed = seed;
    // Negating as unsigned keeps the lowest int32 from overflowing. The sign is lost here: 5 and
    // -5 start the same sequence.
    const auto size = static_cast<std::int32_t>(seed < 0 ? 0u - static_cast<std::uint32_t>(seed) : seed);
    std::int32_t previous = wrappedDifference(MSEED, size);
    std::int32_t next = 1;
    mSeedArray[55] = previous;
    for (std::size_t i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the steps reach places 1 to 54 once each: 21, 42, 8, 29
        // and so on. Place 55 is filled before the loop.
        const std::size_t place = 21 * i % 55;
        mSeedArray[place] = next;
        next = difference(previous, next);
        previous = mSeedArray[place];
    }
    for (int round = 0; round < 4; ++round)
        for (std::size_t i = 1; i < 56; ++i)
            mSeedArray[i] = difference(mSeedArray[i], mSeedArray[1 + (i + 30) % 55]);
    mNext = 0;
    mNextSubtracted = 21;
}

std::int32_t Rand::internalSample()
{
    // Both places run in a ring from 1 to 55 and keep their distance; the first draw after seeding
    // takes entries 1 and 22.
    mNext = mNext == 55 ? 1 : mNext + 1;
    mNextSubtracted = mNextSubtracted == 55 ? 1 : mNextSubtracted + 1;
    std::int32_t& entry = mSeedArray[static_cast<std::size_t>(mNext)];
    return entry = difference(entry, mSeedArray[static_cast<std::size_t>(mNextSubtracted)]);
}

double Rand::sample() { return internalSample() * (1.0 / MBIG); }

double Rand::getSampleForLargeRange()
{
    // One draw gives the size and a second the sign, so a wide range uses up two numbers of the
    // sequence where others use one.
    const double first = internalSample();
    const bool isNegative = internalSample() % 2 == 0;
    return ((isNegative ? -first : first) + 2147483646.0) / 4294967293.0;
}

double Rand::sampleForRange(double range) { return range <= MBIG ? sample() : getSampleForLargeRange(); }

std::int32_t Rand::nextMax(std::int32_t maxValue)
{
    if (maxValue < 0)
        throw std::invalid_argument("Argument \"maxValue\" must be positive.");
    return static_cast<std::int32_t>(sample() * maxValue);
}

std::int32_t Rand::nextMinMax(std::int32_t minValue, std::int32_t maxValue)
{
    if (minValue > maxValue)
        throw std::invalid_argument("Argument \"minValue\" must be less than or equal to \"maxValue\".");
    // As a double the width can't overflow: from -2000000000 to 2000000000 it is 4000000000.
    const double range = static_cast<double>(maxValue) - minValue;
    // The offset is cut before the least is added: from -5, an offset of 0.5 gives -5, while
    // cutting -4.5 would give -4.
    return static_cast<std::int32_t>(minValue + std::trunc(sampleForRange(range) * range));
}

double Rand::nextMinMaxNumber(double minValue, double maxValue)
{
    if (minValue > maxValue)
        throw std::invalid_argument("Argument \"minValue\" must be less than or equal to \"maxValue\".");
    const double range = maxValue - minValue;
    return minValue + sampleForRange(range) * range;
}

void Rand::nextBytes(std::vector<std::uint8_t>& buffer, std::size_t length)
{
    for (std::size_t i = 0; i < length; ++i)
        buffer.push_back(static_cast<std::uint8_t>(internalSample()));
}
