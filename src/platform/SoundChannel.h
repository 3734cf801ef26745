// One playback of a sound.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/Sound.h"

#include <atomic>
#include <optional>

class SoundChannel : public EventDispatcher {
public:
    static constexpr std::string_view COMPLETE = "soundComplete"; // it has played to its end; stop() is no end
    static constexpr int ENDLESS = 2'147'483'647;

    SoundChannel(Ref<const Sound> sound, double milliseconds, int repeats, double volume, double share = 1);

    const Ref<const Sound>& sound() const { return mReader.sound(); }
    double position() const; // milliseconds into the sound; each repeat starts anew
    double volume() const { return mVolume; }
    void setVolume(double volume); // 0 to 1
    void stop() { mStopped = true; }
    bool isStopped() const { return mStopped; }

    // The device's side. The mixer's thread runs one of the first two, all else belongs to the frame.
    void fill(std::span<float> samples);
    void pass(std::int64_t frames);        // time passes, nothing is heard
    void hold(bool held) { mHeld = held; } // stands still, and goes on from there
    bool hasEnded() const { return mEnded; }

private:
    void read(std::span<float> samples);
    void skip(std::int64_t frames);

    SoundReader mReader;
    const float mShare;         // what volume 1 means, see SoundDevice::play()
    std::optional<float> mGain; // what the last sample was played at
    int mRepeats;
    std::atomic<std::int64_t> mFrame;
    std::atomic<float> mVolume;
    std::atomic<bool> mHeld = false;
    std::atomic<bool> mStopped = false;
    std::atomic<bool> mEnded = false;
};
