/*
 * Plays sounds through a list of AudioObjects, which stay in it when stopped so that they can be
 * resumed or reused. playSound() gets its entry from makeRoomFor(); the other calls look one up by
 * id and do nothing if there is none. A fade is a tween of an entry's mVolume, which showFade()
 * passes on to the sound at each step. Suspending stops what is playing and remembers it, so that
 * resuming brings back just those sounds.
 */
#include "framework/audio/AudioManager.h"

#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"

#include <algorithm>

namespace {

// Needed before an entry is reused or dropped, as its tween would go on changing mVolume and
// calling showFade().
void stopFades(const Ref<AudioObject>& entry)
{
    if (const auto juggler = KSJuggler::getCurrent())
        juggler->removeTweens(entry.get());
}

} // namespace

void AudioManager::init()
{
    mMasterVolume = GameSettings::DEFAULT_VOLUME;
    // Without a device there is nothing to update or suspend, but the master volume has been set
    // all the same.
    if (!mDevice)
        return;
    AppManager& application = AppManager::getInstance();
    application.addEventListener(Events::SUSPEND, Listener(this, &AudioManager::onSuspend));
    application.addEventListener(Events::RESUME, Listener(this, &AudioManager::onResume));
    if (application.getStage())
        application.getStage()->addEventListener(Window::ENTER_FRAME,
                                                 Listener(this, [this](Event&) { mDevice->update(); }));
}

Ref<AudioObject> AudioManager::find(int audioId) const
{
    // Gives the first entry with this id. A sound started again while it plays gets a second
    // entry, which calls by id don't reach as long as the first is there.
    const auto found = std::ranges::find(mAudioObjects, audioId, &AudioObject::id);
    return found == mAudioObjects.end() ? nullptr : *found;
}

// Tries three things in turn: a stopped entry of the same sound, a new entry while there are fewer
// than MAX_AUDIO_CHANNELS, and the place of the first stopped entry of another sound. If all
// channels are in use and none is stopped, it gives null and the new sound isn't played.
Ref<AudioObject> AudioManager::makeRoomFor(int audioId)
{
    const auto isStopped = [](const Ref<AudioObject>& entry) { return entry->getState() == STATE_STOPPED; };
    const auto same = std::ranges::find_if(
        mAudioObjects, [&](const auto& entry) { return entry->id() == audioId && isStopped(entry); });
    if (same != mAudioObjects.end())
        return *same;
    if (mAudioObjects.size() >= MAX_AUDIO_CHANNELS) {
        const auto other = std::ranges::find_if(mAudioObjects, isStopped);
        if (other == mAudioObjects.end())
            return nullptr;
        stopFades(*other);
        (*other)->remove();
        mAudioObjects.erase(other);
    }
    const Ref<AudioObject> entry = mAudioObjects.emplace_back(create<AudioObject>(mDevice, audioId));
    // setMuted() reaches only the entries that exist when it is called, so a new one has to be
    // told.
    entry->setMuted(mMuted);
    return entry;
}

Ref<SoundChannel> AudioManager::playSound(int audioId, double startTime, int loops, double volume,
                                          double fadeInDuration)
{
    const Ref<AudioObject> entry = makeRoomFor(audioId);
    if (!entry)
        return nullptr;
    stopFades(entry); // an old one would silence the new sound
    // With a master volume of 0.8 and a volume of 0.5 the sound ends up at 0.4. If it fades in, it
    // starts at 0 and the fade brings it there.
    const double finalVolume = mMasterVolume * volume;
    const bool fadesIn = fadeInDuration > 0;
    const Ref<SoundChannel> channel = entry->play(startTime, loops, fadesIn ? 0 : finalVolume);
    if (channel && fadesIn)
        fade(entry, finalVolume, fadeInDuration);
    return channel;
}

int AudioManager::getAudioState(int audioId) const
{
    const Ref<AudioObject> entry = find(audioId);
    return entry ? entry->getState() : STATE_NONE;
}

void AudioManager::stopSound(int audioId)
{
    // The entry stays in the list for resumeSound(). A fade under way has no effect while the
    // sound is stopped, because showFade() looks at the state first.
    if (const Ref<AudioObject> entry = find(audioId))
        entry->stop();
}

bool AudioManager::resumeSound(int audioId)
{
    const Ref<AudioObject> entry = find(audioId);
    if (entry)
        entry->resume();
    // Tells that there was an entry to resume, not that the sound can be heard.
    return entry != nullptr;
}

void AudioManager::removeSound(int audioId)
{
    if (const Ref<AudioObject> entry = find(audioId)) {
        stopFades(entry);
        entry->remove();
        std::erase(mAudioObjects, entry);
    }
}

void AudioManager::stopAll()
{
    for (const Ref<AudioObject>& entry : mAudioObjects) {
        // Ends the fades too, so that resumeAll() doesn't carry on with them.
        stopFades(entry);
        entry->stop();
    }
}

void AudioManager::resumeAll()
{
    for (const Ref<AudioObject>& entry : mAudioObjects)
        entry->resume();
}

void AudioManager::removeAllSounds()
{
    // The list is emptied before the first remove(), so the loop runs over a list that no other
    // method can change.
    for (const Ref<AudioObject>& entry : std::exchange(mAudioObjects, {})) {
        stopFades(entry);
        entry->remove();
    }
}

double AudioManager::getAudioVolume(int audioId) const
{
    const Ref<AudioObject> entry = find(audioId);
    return entry ? entry->getVolume() : 0;
}

void AudioManager::setAudioVolume(int audioId, double volume)
{
    if (const Ref<AudioObject> entry = find(audioId); entry && entry->getVolume() != volume)
        entry->setVolume(volume);
}

void AudioManager::fade(const Ref<AudioObject>& entry, double volume, double seconds)
{
    // Whether this is a fade to silence is settled here and handed to showFade() at each step.
    // Without a juggler the volume is set at once.
    if (const auto juggler = KSJuggler::getCurrent())
        juggler->tween(entry, seconds, {{"mVolume", volume}})->onUpdate =
            Callback<>(this, &AudioManager::showFade, entry, volume <= 0);
    else
        entry->setVolume(volume);
}

void AudioManager::showFade(const Ref<AudioObject>& entry, bool fadesOut)
{
    if (entry->getState() != STATE_PLAYING) // it has ended, or could not go on after a pause
        return;
    entry->setVolume(entry->mVolume);
    // The volume alone wouldn't do as a test: a fade-in also begins at 0 and would be stopped at
    // its first step.
    if (fadesOut && entry->mVolume <= 0)
        entry->stop();
}

void AudioManager::fadeSound(int audioId, double volume, double tweenDuration)
{
    if (const Ref<AudioObject> entry = find(audioId); entry && entry->getState() == STATE_PLAYING)
        fade(entry, volume, tweenDuration);
}

void AudioManager::fadeAllSounds(double volume, double tweenDuration)
{
    for (const Ref<AudioObject>& entry : mAudioObjects)
        if (entry->getState() == STATE_PLAYING)
            fade(entry, volume, tweenDuration);
}

void AudioManager::crossFade(int fadeOutId, int fadeInId, double fadeInVolume, double tweenDuration, int fadeInLoops)
{
    // The new sound has to be started before the fades, because fadeSound() passes over whatever
    // isn't playing. If it plays already, it goes on from where it is.
    if (!isPlaying(fadeInId))
        playSound(fadeInId, 0, fadeInLoops);
    fadeSound(fadeOutId, 0, tweenDuration);
    fadeSound(fadeInId, fadeInVolume, tweenDuration);
}

void AudioManager::queueSound(const Ref<SoundChannel>& channel, int audioId)
{
    // There is room for one waiting sound, so a later call replaces an earlier one. The channel
    // must not be null, which playSound() can return.
    mQueuedAudioId = audioId;
    channel->addEventListener(SoundChannel::COMPLETE, Listener(this, &AudioManager::playQueued));
}

void AudioManager::playQueued(Event&)
{
    // Resetting to -1 first means that a further COMPLETE event, as from a second channel, doesn't
    // play the sound again.
    if (const int queued = std::exchange(mQueuedAudioId, -1); queued >= 0)
        playSound(queued);
}

void AudioManager::setMuted(bool muted)
{
    mMuted = muted;
    setMasterVolume(GameSettings::DEFAULT_VOLUME); // a document may have changed it
    for (const Ref<AudioObject>& entry : mAudioObjects)
        entry->setMuted(muted);
}

void AudioManager::onSuspend()
{
    // Sounds that were stopped before are not remembered, so they stay silent when the application
    // returns.
    for (const Ref<AudioObject>& entry : mAudioObjects)
        if (entry->getState() == STATE_PLAYING) {
            mSuspendedAudioObjects.push_back(entry);
            entry->stop();
        }
}

void AudioManager::onResume()
{
    for (const Ref<AudioObject>& entry : std::exchange(mSuspendedAudioObjects, {}))
        if (entry->getState() == STATE_STOPPED) // else removed or started anew meanwhile
            entry->resume();
}
