/*
 * Turns one signal into two, sample by sample, with rings of past samples. In each step a line is
 * read before it is written, as the write replaces the oldest value and moves on. The output is as
 * long as the input, so an echo or reverberation that should fade out needs silence at the input's
 * end.
 */
#include "Effects.h"

#include <array>
#include <cmath>

namespace {

// Gives back what was written `length` samples ago.
class DelayLine {
public:
    // At least one sample, so that a length of 0 still has a place to read.
    explicit DelayLine(std::size_t length) : mSamples(std::max<std::size_t>(length, 1)) {}

    double read() const { return mSamples[mAt]; }
    void write(double value)
    {
        mSamples[mAt] = value;
        mAt = mAt + 1 == mSamples.size() ? 0 : mAt + 1;
    }

private:
    Samples mSamples;
    std::size_t mAt = 0;
};

// Blurs a signal in time and leaves its colour.
class Diffuser {
public:
    explicit Diffuser(std::size_t length) : mInput(length), mOutput(length) {}

    double pass(double value)
    {
        // The same .6 with opposite signs makes an all-pass filter. A single 1 comes out as -.6,
        // then .64 after one length, .384 after two.
        const double output = -.6 * value + mInput.read() + .6 * mOutput.read();
        mInput.write(value);
        mOutput.write(output);
        return output;
    }

private:
    DelayLine mInput, mOutput;
};

} // namespace

Stereo echo(const Samples& input, double seconds, double feedback)
{
    const auto delay = static_cast<std::size_t>(seconds * SAMPLE_RATE);
    DelayLine dry(delay), left(delay), right(delay);
    Stereo output(input.size());
    for (std::size_t i = 0; i < input.size(); ++i) {
        // The sides feed each other crosswise. With feedback .5 a single 1 is heard left after one
        // delay, right at .5 after two, left at .25 after three.
        output.left[i] = dry.read() + feedback * right.read();
        output.right[i] = feedback * left.read();
        dry.write(input[i]);
        left.write(output.left[i]);
        right.write(output.right[i]);
    }
    return output;
}

// Three diffusers, then eight delay lines that feed each other. Even lines are heard left, odd ones right.
Stereo room(const Samples& input, double seconds)
{
    constexpr std::size_t LINES = 8;
    constexpr std::array<int, LINES> LENGTHS = {1423, 1637, 1811, 1987, 2207, 2423, 2617, 2851}; // no common divisor
    constexpr std::array<int, LINES> SIGNS = {1, 1, -1, -1, 1, -1, 1, -1};
    constexpr double AS_LOUD_AS_THE_INPUT = .65;

    std::array<Diffuser, 3> diffusers = {Diffuser(142), Diffuser(379), Diffuser(563)};
    std::vector<DelayLine> lines(LENGTHS.begin(), LENGTHS.end());
    std::array<double, LINES> gains{}, last{}, taps{};
    // A longer line is passed less often, so it loses more each time. After the given seconds all
    // have fallen to 10^-3, which is -60 dB.
    for (std::size_t k = 0; k < LINES; ++k)
        gains[k] = std::pow(10, -3 * LENGTHS[k] / (seconds * SAMPLE_RATE));

    Stereo output(input.size());
    for (std::size_t i = 0; i < input.size(); ++i) {
        double value = input[i];
        for (Diffuser& diffuser : diffusers)
            value = diffuser.pass(value);
        double sum = 0;
        for (std::size_t k = 0; k < LINES; ++k) {
            const double now = lines[k].read();
            // The weights add up to 1, so slow changes pass whole, while a signal that flips its
            // sign with each sample keeps only .2.
            taps[k] = (.6 * now + .4 * last[k]) * gains[k]; // treble dies first
            last[k] = now;
            sum += taps[k];
        }
        // Taking a quarter of the sum from each of eight lines mixes them and keeps their energy:
        // a lone 1 becomes .75 and seven times -.25, whose squares again add up to 1.
        for (std::size_t k = 0; k < LINES; ++k)
            lines[k].write(taps[k] - sum / 4 + SIGNS[k] * value);
        output.left[i] = AS_LOUD_AS_THE_INPUT * (taps[0] + taps[2] + taps[4] + taps[6]);
        output.right[i] = AS_LOUD_AS_THE_INPUT * (taps[1] + taps[3] + taps[5] + taps[7]);
    }
    return output;
}
