/*
 * Plays sounds through an AudioManager on a silent device and checks states, volumes, fades and
 * breaks. The constructor makes one sound and registers it under many ids, then starts the
 * application and puts the audio manager in place. The window and the device share a clock, so
 * pass() moves playback and fades together.
 */
#include "OggFile.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "platform/Files.h"
#include "platform/SilentSoundDevice.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// UNKNOWN is the one id from 0 to 70 that gets no sound.
constexpr int TUNE = 49, EFFECT = 2, UNKNOWN = 7;

// Sounds of a second each, on a clock turned by hand.
class Audio : public testing::Test {
protected:
    Audio()
    {
        const auto path = std::filesystem::path(testing::TempDir()) / (std::to_string(getpid()) + "second.ogg");
        writeOgg(path, Stereo(Sound::SAMPLE_RATE));
        const auto sound = Sound::read(readFile(path).value());
        // The sound has been read into memory, so the file can go at once.
        std::filesystem::remove(path);
        for (int id = 0; id <= 70; ++id)
            if (id != UNKNOWN)
                AssetManager::addSound(id, sound);
        AppManager::getInstance().init(window);
        AudioManager::use(std::make_shared<AudioManager>(&device));
    }
    ~Audio() override
    {
        // The audio manager holds a pointer to the device, a member, so it has to go before the
        // members do.
        Singletons::clear();
        AssetManager::deinit();
    }
    void pass(int milliseconds)
    {
        // Steps of 50 let a fade pass through its middle values; a time that is no multiple of 50
        // is rounded up.
        for (int i = 0; i < milliseconds; i += 50) {
            clock.advance(50);
            window->step();
        }
    }
    static AudioManager& audio() { return AudioManager::getInstance(); }

    ManualClock clock;
    SilentSoundDevice device{clock};
    Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
};

} // namespace

TEST_F(Audio, PlaysToTheEndAndUsesEntriesAgain)
{
    // The master volume is 0.5, so 0.6 comes out as 0.3.
    const auto channel = audio().playSound(EFFECT, 0, 0, 0.6);
    EXPECT_FLOAT_EQ(static_cast<float>(channel->volume()), 0.3f); // of the master volume
    EXPECT_TRUE(audio().isPlaying(EFFECT));
    pass(1100);
    EXPECT_EQ(audio().getAudioState(EFFECT), AudioManager::STATE_STOPPED);

    // What can't be heard doesn't count as playing.
    EXPECT_FALSE(audio().playSound(UNKNOWN));
    EXPECT_FALSE(audio().isPlaying(UNKNOWN));

    for (int id = 0; id < 64; ++id)
        EXPECT_EQ(audio().playSound(id) != nullptr, id != UNKNOWN) << id;
    pass(1100);
    EXPECT_TRUE(audio().playSound(65)) << "stopped entries of other sounds make room";
    audio().removeAllSounds();
    // Stopping keeps the entry and its state, whereas removing leaves none.
    EXPECT_EQ(audio().getAudioState(EFFECT), AudioManager::STATE_NONE);
}

TEST_F(Audio, FadesInAndOut)
{
    const auto channel = audio().playSound(TUNE, 0, AudioManager::ENDLESS, 1, 1);
    pass(50);
    // A twentieth of the fade is over, which makes about 0.025.
    EXPECT_LT(channel->volume(), 0.1);
    pass(1000);
    EXPECT_FLOAT_EQ(static_cast<float>(channel->volume()), 0.5f);

    audio().crossFade(TUNE, EFFECT, 0.8, 1, 5);
    pass(500);
    // Half of the second has passed, so half of 0.5 is left.
    EXPECT_NEAR(channel->volume(), 0.25, 0.05);
    pass(600);
    EXPECT_FALSE(audio().isPlaying(TUNE));
    // crossFade reaches the given volume as it stands; the one given to playSound is multiplied by
    // the master volume.
    EXPECT_NEAR(audio().getAudioVolume(EFFECT), 0.8, 0.01);

    // A sound that starts anew isn't silenced by the fade of the one before.
    audio().fadeSound(EFFECT, 0, 2);
    // A quarter of the fade is done. Its end would fall 1.5 seconds into the new sound, within the
    // 2 seconds passed below, and the repeats keep that sound going long enough to tell.
    pass(500);
    audio().stopSound(EFFECT);
    audio().playSound(EFFECT, 0, 5);
    pass(2000);
    EXPECT_TRUE(audio().isPlaying(EFFECT));
    EXPECT_EQ(audio().getAudioVolume(EFFECT), 0.5);
}

TEST_F(Audio, IsMutedAndStopsWhileThePlayerIsAway)
{
    constexpr double SOFTLY = 0.4;
    audio().playSound(TUNE, 0, AudioManager::ENDLESS, SOFTLY);
    const auto effect = audio().playSound(EFFECT);
    audio().setMuted(true);
    EXPECT_EQ(effect->volume(), 0);
    // Muting takes the volume away, not the playing.
    EXPECT_TRUE(audio().isPlaying(TUNE));
    // A break while muted must lose neither the mute nor the volumes behind it, which toggleMute()
    // then brings back.
    audio().onSuspend();
    audio().onResume();
    audio().toggleMute();
    EXPECT_EQ(audio().getAudioVolume(TUNE), SOFTLY * GameSettings::DEFAULT_VOLUME);

    pass(500);
    audio().onSuspend();
    EXPECT_FALSE(audio().isPlaying(TUNE) || audio().isPlaying(EFFECT));
    pass(5000);
    audio().onResume();
    EXPECT_TRUE(audio().isPlaying(TUNE) && audio().isPlaying(EFFECT));
    // 500 before the break and 600 after it make 1100, more than the sound's second. Had it begun
    // again, it would still be playing here.
    pass(600); // the effect went on from its middle
    EXPECT_TRUE(audio().isPlaying(TUNE));
    EXPECT_FALSE(audio().isPlaying(EFFECT));
}

TEST_F(Audio, AFadeOutlivesItsSound)
{
    audio().playSound(TUNE, 0, AudioManager::ENDLESS);
    audio().fadeSound(TUNE, 0, 1);
    pass(200);
    AssetManager::clearAssets(); // as the next screen does
    // The fade is a fifth done, its asset is gone and a break comes on top; it still has to run
    // out and stop the tune.
    audio().onSuspend();
    audio().onResume();
    pass(1000);
    EXPECT_FALSE(audio().isPlaying(TUNE));
}
