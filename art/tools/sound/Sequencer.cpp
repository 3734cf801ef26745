/*
 * Renders a score into a stereo buffer of exactly its final length. Each layer of each note is
 * computed, or taken from a cache, and added to the dry mix and to two mono sends, one for the
 * echo and one for the room. Then the effects are added, the level is limited, and an effect sound
 * is faded out. In a loop, whatever reaches past the end is wrapped round to the start, so that it
 * repeats without a seam.
 */
#include "Sequencer.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <tuple>

namespace {

class Sequencer {
public:
    // Members are set up in the order of their declaration: mLength needs mBeat, and the buffers
    // need mLength. A loop of 16 beats at tempo 120 has beats of .5 s, so 8 s or 352800 samples.
    explicit Sequencer(const Score& score)
        : mScore(score), mBeat(60 / score.tempo), mLength(toSample(score.isLoop() ? score.loop * mBeat : score.end)),
          mMix(mLength), mToEcho(mLength), mToRoom(mLength)
    {
    }

    Stereo render()
    {
        for (std::size_t i = 0; i < mScore.tracks.size(); ++i)
            playTrack(mScore.tracks[i], static_cast<std::uint32_t>(i));
        // The echo also feeds the room, so it has to come first. The limiter must see the sum of
        // everything.
        if (mScore.echoBeats > 0)
            addEcho();
        if (mScore.roomTime > 0)
            addRoom();
        limit();
        if (!mScore.isLoop())
            fadeOut();
        return std::move(mMix);
    }

private:
    static std::size_t toSample(double seconds) { return static_cast<std::size_t>(seconds * SAMPLE_RATE + .5); }

    // Swing lets the off-beat eighths come late.
    double toSeconds(double at) const
    {
        // Stretches the first half of each beat and squeezes the second, while whole beats stay
        // put. With swing .1, beat 2.5 moves to 2.6, 2.25 to 2.3 and 2.75 to 2.8.
        const double whole = std::floor(at), part = at - whole, swing = 2 * mScore.swing;
        return mBeat * (whole + (part < .5 ? part * (1 + swing) : part + swing * (1 - part)));
    }

    void playTrack(const Track& track, std::uint32_t number)
    {
        mWaves.clear();
        std::uint32_t count = 0;
        for (const Note& note : track.notes) {
            // The delay is 0 to `loose` seconds and shared by a whole chord. It depends only on
            // the note's and the track's number, so every run gives the same.
            const double late = mScore.loose * std::abs(hashNoise(count++ + 977 * number)); // hands, not a clock
            const double start = toSeconds(note.at) + late;
            for (std::size_t i = 0; i < note.pitches.size(); ++i)
                for (const Layer& layer : track.instrument)
                    playLayer(track, note, layer, note.pitches[i],
                              toSample(start + static_cast<double>(i) * track.strum + layer.delay));
        }
    }

    void playLayer(const Track& track, const Note& note, const Layer& layer, double pitch, std::size_t start)
    {
        // An effect has no start to wrap to, so what begins after its end is dropped.
        if (start >= mLength && !mScore.isLoop())
            return;
        start %= mLength;
        const Samples& wave = getWave(layer, pitch, note, start);
        const double pan = std::clamp(track.pan + layer.pan, -1.0, 1.0);
        // The angle runs from 0 at the left to a quarter turn at the right, which keeps the power
        // equal. In the middle both sides get 1.414 * .707, about 1; at the far left they get
        // 1.414 and 0.
        const double angle = (1 + pan) * std::numbers::pi / 4;
        add(mMix.left, start, wave, track.volume * 1.414 * std::cos(angle));
        add(mMix.right, start, wave, track.volume * 1.414 * std::sin(angle));
        add(mToRoom, start, wave, track.volume * track.room);
        add(mToEcho, start, wave, track.volume * track.echo);
    }

    // Tunes repeat their notes, so each is computed once. Noise never repeats.
    const Samples& getWave(const Layer& layer, double pitch, const Note& note, std::size_t start)
    {
        const double seconds = note.beats * mBeat;
        // The start serves as seed, so two hits differ but each render repeats them. The "::" is
        // needed, since the member playLayer() hides the free function.
        if (layer.kind == Layer::Kind::Noise)
            return mNoise = ::playLayer(layer, pitch, seconds, note.velocity, static_cast<std::uint32_t>(start));
        Samples& wave = mWaves[{&layer, pitch, seconds, note.velocity}];
        if (wave.empty())
            wave = ::playLayer(layer, pitch, seconds, note.velocity, 0);
        return wave;
    }

    // What rings past the end of a loop is heard at its start.
    void add(Samples& target, std::size_t at, const Samples& wave, double gain) const
    {
        if (gain == 0)
            return;
        // Each round fills up to the end of the buffer and goes on at 0. In a loop of 100 samples,
        // a wave of 250 that starts at 90 is added in pieces of 10, 100, 100 and 40. For an effect
        // the first round is the last.
        for (std::size_t done = 0; done < wave.size(); at = 0) {
            const std::size_t count = std::min(wave.size() - done, mLength - at);
            for (std::size_t i = 0; i < count; ++i)
                target[at + i] += wave[done + i] * gain;
            done = mScore.isLoop() ? done + count : wave.size();
        }
    }

    void addEcho()
    {
        const Stereo wet = surround(
            mToEcho, [&](const Samples& input) { return echo(input, mScore.echoBeats * mBeat, mScore.echoFeedback); });
        for (std::size_t i = 0; i < mLength; ++i)
            mToRoom[i] += .3 * (wet.left[i] + wet.right[i]);
    }

    void addRoom()
    {
        surround(mToRoom, [&](const Samples& input) { return room(input, mScore.roomTime); });
    }

    // Adds an effect to the mix and returns what it added. A loop runs through it twice: the second time its own
    // tail is there from the start.
    template <class Effect>
    Stereo surround(Samples input, Effect effect)
    {
        if (mScore.isLoop()) {
            input.resize(2 * mLength);
            std::copy_n(input.begin(), mLength, input.begin() + mLength);
        }
        Stereo wet = effect(input);
        // Keeps the last mLength samples, for a loop those of its second round. This needs an
        // effect that returns as many samples as it was given.
        wet.left.erase(wet.left.begin(), wet.left.end() - mLength);
        wet.right.erase(wet.right.begin(), wet.right.end() - mLength);
        for (std::size_t i = 0; i < mLength; ++i) {
            mMix.left[i] += wet.left[i];
            mMix.right[i] += wet.right[i];
        }
        return wet;
    }

    // Straight below the knee, then ever flatter towards the ceiling.
    void limit()
    {
        const double gain = std::pow(10, mScore.gain / 20);
        const double ceiling = std::pow(10, -3.6 / 20);
        // The ceiling is about .661, the knee .396 and the rest .264. A value of 1 comes out as
        // .396 + .264 * tanh(2.28), about .655. The curve leaves the knee with slope 1, so there
        // is no corner.
        const double knee = .6 * ceiling, rest = ceiling - knee;
        for (Samples* side : {&mMix.left, &mMix.right})
            for (double& value : *side) {
                value *= gain;
                if (const double size = std::abs(value); size > knee)
                    value = std::copysign(knee + rest * std::tanh((size - knee) / rest), value);
            }
    }

    void fadeOut()
    {
        // An eighth of a second, or a quarter of a shorter sound. i + 1 makes the last sample
        // exactly 0.
        const std::size_t length = std::min<std::size_t>(mLength / 4, SAMPLE_RATE / 8);
        for (std::size_t i = 0; i < length; ++i) {
            const double level =
                .5 + .5 * std::cos(std::numbers::pi * static_cast<double>(i + 1) / static_cast<double>(length));
            mMix.left[mLength - length + i] *= level;
            mMix.right[mLength - length + i] *= level;
        }
    }

    const Score& mScore;
    const double mBeat; // seconds
    const std::size_t mLength;
    Stereo mMix;
    Samples mToEcho, mToRoom;
    // Holds the latest noise, so that getWave() can return a reference; the next noise overwrites
    // it.
    Samples mNoise;
    std::map<std::tuple<const Layer*, double, double, double>, Samples> mWaves; // of the track that plays
};

} // namespace

Stereo render(const Score& score) { return Sequencer(score).render(); }
