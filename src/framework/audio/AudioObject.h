// One place to play a sound from; it remembers where it stopped.
#pragma once

#include "base/Field.h"
#include "platform/SoundDevice.h"

class AudioObject : public Object {
public:
    static constexpr int STATE_NONE = -1, STATE_PLAYING = 0, STATE_STOPPED = 1;

    AudioObject(SoundDevice* device, int soundId);

    // None when nothing can be heard: no such sound, or no free channel.
    Ref<SoundChannel> play(double startTime = 0, int loops = 0, double volume = 1);
    void resume(); // as loud as it was, from where it stopped; endless sounds from their beginning
    void stop();
    void remove();

    int id() const { return mId; }
    int getState() const { return mState; }
    const Ref<SoundChannel>& channel() const { return mChannel; }
    void setVolume(double volume);
    double getVolume() const { return mState == STATE_PLAYING ? mVolume : 0; }
    void setMuted(bool muted); // unheard, it keeps its volume

    double mVolume = 1; // fades move it

    HAS_FIELDS(AudioObject)

private:
    SoundDevice* mDevice;
    int mId;
    Ref<SoundChannel> mChannel;
    int mState = STATE_NONE;
    bool mMuted = false;
    bool mLoopInfinite = false;
    double mResumePosition = 0; // milliseconds
};
