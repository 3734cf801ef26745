/*
 * Computes one layer of one note as mono samples. A single buffer passes through three steps:
 * turnWave() fills it with the angle of the base wave, one of the make functions replaces each
 * angle by a sample of sound, and shape() multiplies in the envelope and the volume. The steps
 * can't change places, as each reads what the one before left in the buffer.
 */
#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

constexpr double TURN = 2 * std::numbers::pi;
constexpr double HIGHEST_HARMONIC = 9000; // Hz; above it only the harshness grows
constexpr double VIBRATO_DELAY = .4;      // a held note starts straight

double secondsAt(std::size_t sample) { return static_cast<double>(sample) / SAMPLE_RATE; }

// The angle of the base wave at each sample, with its glide and vibrato.
Samples turnWave(const Layer& layer, double hz, std::size_t length)
{
    const bool steady = layer.bend == 0 && layer.vibratoCents == 0;
    Samples angles(length);
    // Turns are summed up sample by sample, since with a changing pitch, speed times time would
    // make the wave jump. A bend of 12 with a bendTime of .1 starts an octave high and is 4.4
    // semitones high after .1 s.
    double turns = 0;
    for (std::size_t i = 0; i < length; ++i) {
        double speed = hz;
        if (!steady) {
            const double t = secondsAt(i);
            const double vibrato = std::sin(TURN * layer.vibratoRate * t) * std::min(t / VIBRATO_DELAY, 1.0);
            const double semitones = layer.bend * std::exp(-t / layer.bendTime) + layer.vibratoCents / 100 * vibrato;
            speed *= std::exp2(semitones / 12);
        }
        turns += speed / SAMPLE_RATE;
        angles[i] = TURN * turns;
    }
    return angles;
}

void makeSine(Samples& wave, const Layer& layer, double velocity)
{
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double angle = wave[i];
        // Velocity scales the modulation, so a harder stroke is brighter as well as louder. The
        // modulator runs on the same angle and thus follows glide and vibrato.
        const double index = layer.fmIndex * velocity;
        const double shift =
            index == 0 ? 0 : index * std::exp(-secondsAt(i) / layer.fmTime) * std::sin(layer.fmRatio * angle);
        wave[i] = std::sin(angle + shift);
    }
}

// Like a string: the higher a harmonic, the weaker it starts and the sooner it dies.
void makeHarmonics(Samples& wave, const Layer& layer, double hz)
{
    Samples strengths;
    // A base of 2000 Hz gets at most 4 harmonics, as the fifth would be at 10000 Hz. A tilt of 1
    // gives strengths of 1, 1/2, 1/3 and so on.
    for (int k = 1; k <= layer.harmonics && k * hz <= HIGHEST_HARMONIC; ++k)
        strengths.push_back(std::pow(k, -layer.tilt));
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // sin((k + 1) a) = 2 cos(a) sin(k a) - sin((k - 1) a)
        const double twiceCosine = 2 * std::cos(wave[i]);
        // The k-th harmonic is multiplied by loss k - 1 times, so damp leaves the base wave alone.
        // With damp 2, after .5 s the second is down to .37 and the third to .14.
        const double loss = std::exp(-layer.damp * secondsAt(i));
        double before = 0, harmonic = std::sin(wave[i]), fade = 1, sum = 0;
        for (const double strength : strengths) {
            sum += strength * fade * harmonic;
            before = std::exchange(harmonic, twiceCosine * harmonic - before);
            fade *= loss;
        }
        wave[i] = sum;
    }
}

// Slow noise times a sine: a band of noise around the sine's pitch.
void makeNoise(Samples& wave, const Layer& layer, std::uint32_t seed)
{
    constexpr std::uint32_t STRONG_START = 1550; // makes a burst on the first sample start with force
    constexpr double AS_LOUD_AS_A_SINE = 1.7;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // `width` is how many random values come per second, with straight lines between them. The
        // end value of one step is the start value of the next, so the noise has no jumps.
        const double step = secondsAt(i) * layer.width;
        const std::uint32_t number = static_cast<std::uint32_t>(step) + seed + STRONG_START;
        const double from = hashNoise(number), to = hashNoise(number + 1);
        wave[i] = AS_LOUD_AS_A_SINE * std::lerp(from, to, step - std::floor(step)) * std::cos(wave[i]);
    }
}

void shape(Samples& wave, const Layer& layer, double decay, double seconds, double volume)
{
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double t = secondsAt(i);
        // An attack of 0 never gets to the division, as t is never below 0.
        double level = volume * (t < layer.attack ? t / layer.attack : 1);
        level *= layer.sustain + (1 - layer.sustain) * std::exp(-std::max(t - layer.attack, 0.0) / decay);
        // Without sustain there is no release: the note's length then has no influence.
        if (layer.sustain > 0 && t > seconds)
            level *= std::exp(-(t - seconds) / layer.release);
        wave[i] *= level;
    }
}

} // namespace

double hashNoise(std::uint32_t number)
{
    // Unsigned arithmetic wraps by definition, so the result is the same everywhere. The shift
    // below is 4 to 19, always less than the width of the number.
    number = number * 747796405u + 2891336453u;
    number = ((number >> ((number >> 28) + 4)) ^ number) * 277803737u;
    return ((number >> 22) ^ number) / 2147483648.0 - 1;
}

Samples playLayer(const Layer& layer, double noteHz, double seconds, double velocity, std::uint32_t seed)
{
    const double hz = layer.hz > 0 ? layer.hz : noteHz * layer.times;
    // With lowRingsLonger at 1, a note of 220 Hz decays twice as slowly as one of 440. The note's
    // pitch counts here even if the layer has a fixed hz.
    const double decay = layer.decay * std::pow(440 / noteHz, layer.lowRingsLonger);
    const bool struck = layer.sustain == 0; // rings out whatever the note's length
    // After 8 time constants the level is e^-8, about .0003, so the cut can't be heard. The
    // default layer lasts .002 + 8 * .2 = 1.602 s.
    const double ends = struck ? layer.attack + 8 * decay : seconds + 8 * layer.release;

    Samples wave = turnWave(layer, hz, static_cast<std::size_t>(ends * SAMPLE_RATE));
    switch (layer.kind) {
    case Layer::Kind::Sine:
        makeSine(wave, layer, velocity);
        break;
    case Layer::Kind::Harmonics:
        makeHarmonics(wave, layer, hz);
        break;
    case Layer::Kind::Noise:
        makeNoise(wave, layer, seed);
        break;
    }
    shape(wave, layer, decay, seconds, layer.volume * std::pow(velocity, layer.velocityPower));
    return wave;
}
