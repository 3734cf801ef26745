/*
 * Plays one sound on one channel at a time and keeps what a later resume needs. play() always goes
 * through stop() first, and the channel's COMPLETE event calls stop() as well, so a sound that
 * ends by itself also becomes STATE_STOPPED.
 */
#include "framework/audio/AudioObject.h"

#include "framework/assets/AssetManager.h"

FIELDS(AudioObject, Object, FIELD(mVolume))

AudioObject::AudioObject(SoundDevice* device, int soundId) : mDevice(device), mId(soundId) {}

Ref<SoundChannel> AudioObject::play(double startTime, int loops, double volume)
{
    stop();
    const Ref<const Sound> sound = AssetManager::getSoundFromID(mId); // may have been cleared and loaded anew since
    mChannel = mDevice && sound ? mDevice->play(sound, startTime, loops, mMuted ? 0 : volume) : nullptr;
    // The earlier sound has been stopped by now, so the state stays STATE_STOPPED and mVolume
    // keeps its old value.
    if (!mChannel)
        return nullptr;
    mState = STATE_PLAYING;
    mLoopInfinite = loops == SoundChannel::ENDLESS;
    mVolume = volume;
    mChannel->addEventListener(SoundChannel::COMPLETE, Listener(this, &AudioObject::stop));
    return mChannel;
}

void AudioObject::resume()
{
    if (mLoopInfinite)
        play(0, SoundChannel::ENDLESS, mVolume);
    else
        play(std::floor(mResumePosition), 0, mVolume);
}

void AudioObject::stop()
{
    if (mState == STATE_PLAYING) {
        mResumePosition = mChannel->position();
        // Taken off before the channel stops, so that a COMPLETE event from it can't lead back in
        // here.
        mChannel->removeEventListener(SoundChannel::COMPLETE, Listener(this, &AudioObject::stop));
        mChannel->stop();
    }
    mState = STATE_STOPPED;
}

void AudioObject::remove()
{
    stop();
    mChannel = nullptr;
    mId = -1;
    mResumePosition = 0;
    mState = STATE_NONE;
}

void AudioObject::setVolume(double volume)
{
    mVolume = volume;
    if (mChannel)
        mChannel->setVolume(mMuted ? 0 : volume);
}

void AudioObject::setMuted(bool muted)
{
    mMuted = muted;
    setVolume(mVolume);
}
