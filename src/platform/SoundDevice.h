// Plays sounds.
#pragma once

#include "platform/Clock.h"
#include "platform/SoundChannel.h"

#include <array>

class SoundDevice {
public:
    static constexpr std::size_t CHANNELS = 64;

    // The one that is heard, or a silent one where nothing can be heard.
    static std::unique_ptr<SoundDevice> open(const Clock& clock);

    virtual ~SoundDevice() = default;

    // The sound plays once and then as often again as it has repeats. None when all channels are busy.
    // Of equal sounds that start in the same frame, each adds half as much as the one before: twenty stones that
    // appear together are a little louder than one, not twenty times.
    Ref<SoundChannel> play(Ref<const Sound> sound, double milliseconds = 0, int repeats = 0, double volume = 1);

    // Everything stands still, what is started meanwhile too.
    void pause() { hold(true); }
    void resume() { hold(false); }

    // Tells the channels that have played to their end; once a frame.
    void update();

protected:
    virtual void start(std::size_t place, SoundChannel& channel) = 0;
    virtual void finish(std::size_t place) = 0;
    virtual void advance() {} // brings the channels up to now, if nobody else does

    // Stopped sounds need a moment to fade and must not keep a new one from its place.
    std::array<Ref<SoundChannel>, 2 * CHANNELS> mChannels;

private:
    void hold(bool held);

    bool mHeld = false;
    std::vector<Ref<const Sound>> mStartedNow; // since the last update
};
