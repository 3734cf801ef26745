// Plays sounds that nobody hears. They last as long as others, by the clock.
#pragma once

#include "platform/SoundDevice.h"

class SilentSoundDevice : public SoundDevice {
public:
    explicit SilentSoundDevice(const Clock& clock) : mClock(clock), mNow(clock.milliseconds()) {}

private:
    void start(std::size_t, SoundChannel&) override {}
    void finish(std::size_t) override {}
    void advance() override;

    const Clock& mClock;
    std::int64_t mNow;
};
