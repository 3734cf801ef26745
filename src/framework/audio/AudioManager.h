// Plays the game's sounds by their ids, all under one volume and one switch. Volumes go from 0 to 1.
//
// A sound that overlaps itself has several entries; what names an id acts on the first.
#pragma once

#include "base/Singleton.h"
#include "framework/audio/AudioObject.h"

class AudioManager : public EventDispatcher, public Singleton<AudioManager> {
public:
    static constexpr int STATE_NONE = AudioObject::STATE_NONE;
    static constexpr int STATE_PLAYING = AudioObject::STATE_PLAYING;
    static constexpr int STATE_STOPPED = AudioObject::STATE_STOPPED;
    static constexpr std::size_t MAX_AUDIO_CHANNELS = 64;
    static constexpr int ENDLESS = SoundChannel::ENDLESS;

    // Without a device it is silent. With one, the application must run already: use() it then.
    explicit AudioManager(SoundDevice* device = nullptr) : mDevice(device) {}
    void init() override;

    // Starts at so many milliseconds, plays as often again as it has loops, and comes up over so many seconds. None
    // when it can't be heard.
    Ref<SoundChannel> playSound(int audioId, double startTime = 0, int loops = 0, double volume = 1,
                                double fadeInDuration = 0);
    int getAudioState(int audioId) const; // STATE_NONE when it was never played
    bool isPlaying(int audioId) const { return getAudioState(audioId) == STATE_PLAYING; }
    void stopSound(int audioId);
    bool resumeSound(int audioId); // from where it was stopped; false when it was never played
    void removeSound(int audioId);
    void stopAll();
    void resumeAll();
    void removeAllSounds();

    double getAudioVolume(int audioId) const; // 0 unless it plays
    void setAudioVolume(int audioId, double volume);
    void fadeSound(int audioId, double volume = 0, double tweenDuration = 1); // at 0 it stops
    void fadeAllSounds(double volume, double tweenDuration = 1);
    void crossFade(int fadeOutId, int fadeInId, double fadeInVolume = 1, double tweenDuration = 2, int fadeInLoops = 1);
    void queueSound(const Ref<SoundChannel>& channel, int audioId); // plays it when the channel has ended

    void setMuted(bool muted); // sounds go on, unheard
    void toggleMute() { setMuted(!mMuted); }
    bool isMuted() const { return mMuted; }
    double getMasterVolume() const { return mMasterVolume; }
    void setMasterVolume(double volume) { mMasterVolume = std::max(0., volume); } // for sounds to come

    // What plays stops, and goes on when the player comes back.
    void onSuspend();
    void onResume();

private:
    Ref<AudioObject> find(int audioId) const;  // the first entry, or none
    Ref<AudioObject> makeRoomFor(int audioId); // an entry to play from, or none
    void fade(const Ref<AudioObject>& entry, double volume, double seconds);
    void showFade(const Ref<AudioObject>& entry, bool fadesOut);
    void playQueued(Event& event);

    SoundDevice* mDevice;
    std::vector<Ref<AudioObject>> mAudioObjects; // in the order in which they were made
    std::vector<Ref<AudioObject>> mSuspendedAudioObjects;
    bool mMuted = false;
    double mMasterVolume = 0;
    int mQueuedAudioId = -1;
};
