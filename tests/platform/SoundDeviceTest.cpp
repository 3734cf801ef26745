/*
 * Tests sounds, their channels and the device that mixes them, using sine waves encoded on the
 * spot. Channels are first heard directly, by asking them for samples as a mixer would, which
 * allows exact comparisons. The device tests then run the same steps with SDL's dummy driver and
 * with no device, moving a manual clock and calling update so that completion events arrive. The
 * last tests let SDL write the mix to a file and measure its peak.
 */
#include "platform/SoundDevice.h"
#include "OggFile.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <thread>
#include <unistd.h>

namespace {

// Tests run side by side.
std::filesystem::path getFile(const std::string& name)
{
    return std::filesystem::path(testing::TempDir()) / (std::to_string(getpid()) + name);
}

std::string readFile(const std::filesystem::path& path)
{
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

std::string makeOgg(std::size_t frames, double loudness = .5, double hz = 300)
{
    Stereo wave(frames);
    for (std::size_t i = 0; i < frames; ++i) {
        wave.left[i] = loudness * std::sin(2 * 3.14159265 * hz * static_cast<double>(i) / SAMPLE_RATE);
        // The right side mirrors the left, so the highest sample finds the loudness in either half
        // of a wave, without taking absolute values.
        wave.right[i] = -wave.left[i];
    }
    const auto path = getFile("wave.ogg");
    writeOgg(path, wave);
    std::string ogg = readFile(path);
    std::filesystem::remove(path);
    return ogg;
}

Ref<const Sound> makeSound(double seconds, double loudness = .5, double hz = 300)
{
    return Sound::read(makeOgg(static_cast<std::size_t>(seconds * SAMPLE_RATE), loudness, hz));
}

// What a mixer hears of a channel, in pieces as small as a device asks for.
std::vector<float> listen(SoundChannel& channel, std::size_t frames)
{
    std::vector<float> heard(2 * frames);
    // 1024 floats are 512 frames of two samples; the last piece may be shorter.
    for (std::size_t at = 0; at < heard.size(); at += 1024)
        channel.fill(std::span(heard).subspan(at, std::min<std::size_t>(1024, heard.size() - at)));
    return heard;
}

float findLargestStep(const std::vector<float>& samples)
{
    float step = 0;
    // Left and right alternate, so the previous sample of the same side lies two places back.
    for (std::size_t i = 2; i < samples.size(); ++i)
        step = std::max(step, std::abs(samples[i] - samples[i - 2]));
    return step;
}

} // namespace

TEST(Sound, ReadsEveryFrameAndRefusesWhatItCannotPlay)
{
    const std::string ogg = makeOgg(12'345);
    ASSERT_TRUE(Sound::read(ogg));
    // The count must be exact and not rounded up to whole blocks of the encoding.
    EXPECT_EQ(Sound::read(ogg)->frames(), 12'345);

    EXPECT_FALSE(Sound::read(""));
    EXPECT_FALSE(Sound::read("RIFF, or so it says"));
    EXPECT_FALSE(Sound::read(ogg.substr(0, 1000)));
    for (std::size_t i = 100; i < ogg.size(); i += 97) { // damage anywhere may cost the sound, never more
        std::string damaged = ogg;
        // Flipping four bits changes the byte whatever its value was. If the sound can still be
        // read, it is also played, beyond its 12,345 frames, because damage may only show while
        // decoding.
        damaged[i] = static_cast<char>(damaged[i] ^ 0x55);
        if (const auto sound = Sound::read(damaged))
            listen(*create<SoundChannel>(sound, 0., 0, 1.), 20'000);
    }
}

TEST(SoundChannel, RepeatsWithoutAGap)
{
    // Neither length need fit the pieces of 512 frames: 20,011 leaves 43 over, so the seam between
    // two passes falls inside a piece.
    for (const std::size_t frames : {20'011u, 12u * SAMPLE_RATE + 7}) { // an effect, and a tune decoded as it plays
        const auto sound = Sound::read(makeOgg(frames));
        const auto channel = create<SoundChannel>(sound, 0., 2, 1.);
        // Two repeats make three passes, and the 1000 frames after them must be silent.
        const std::vector<float> heard = listen(*channel, 3 * frames + 1000);
        // Iterators count floats, two to a frame: with 20,011 frames the second pass begins at
        // 40,022.
        const auto second = heard.begin() + static_cast<std::ptrdiff_t>(2 * frames);
        const auto third = second + static_cast<std::ptrdiff_t>(2 * frames);
        EXPECT_TRUE(std::equal(heard.begin(), second, second));
        EXPECT_TRUE(std::equal(heard.begin(), second, third));
        EXPECT_TRUE(std::all_of(third + static_cast<std::ptrdiff_t>(2 * frames), heard.end(),
                                [](float each) { return each == 0; }));
        EXPECT_TRUE(channel->hasEnded());
        // The position counts within one pass, so it ends at the length of the sound and not at
        // three times that.
        EXPECT_DOUBLE_EQ(channel->position(), sound->milliseconds());
    }
}

TEST(SoundChannel, NeverClicks)
{
    // At 300 Hz, 500.8 milliseconds are 150.24 waves, so the channel begins close to a crest and
    // not at zero.
    const auto channel = create<SoundChannel>(makeSound(2), 500.8, SoundChannel::ENDLESS, 1.); // starts within a wave
    // The steepest step of the undisturbed wave, with a tenth to spare, is the measure: a larger
    // one in the recording is a click.
    const float smooth = 1.1f * findLargestStep(listen(*create<SoundChannel>(makeSound(2), 0., 0, 1.), 20'000));
    std::vector<float> heard;
    // Appends the next 2048 frames to one recording, so that steps across two calls are measured
    // too, and returns the highest sample of the new part.
    const auto listenOn = [&] {
        const auto more = listen(*channel, 2048);
        heard.insert(heard.end(), more.begin(), more.end());
        return *std::ranges::max_element(more);
    };
    EXPECT_GT(listenOn(), .4f);
    channel->setVolume(.1);
    listenOn();
    channel->setVolume(1);
    listenOn();
    channel->hold(true);
    // This stretch contains the fade-out, so its peak isn't checked; silence and a fixed position
    // are expected only from the next one.
    listenOn();
    const double position = channel->position();
    EXPECT_EQ(listenOn(), 0);
    EXPECT_EQ(channel->position(), position);
    channel->hold(false);
    EXPECT_GT(listenOn(), .4f);
    channel->stop();
    listenOn();
    EXPECT_EQ(listenOn(), 0);
    EXPECT_TRUE(channel->hasEnded());
    EXPECT_LT(findLargestStep(heard), smooth);
}

// The same game on a device that plays (SDL's "dummy" takes its time like a real one) and without any.
class SoundDeviceTest : public testing::TestWithParam<const char*> {
protected:
    SoundDeviceTest()
    {
        // The driver must be chosen before the device is opened, as SDL looks at the variable when
        // it starts its audio.
        setenv("SDL_AUDIODRIVER", GetParam(), 1);
        device = SoundDevice::open(clock);
    }

    void run(int milliseconds)
    {
        for (; milliseconds > 0; milliseconds -= 10) {
            // The dummy driver plays in real time, so the test has to wait along with the clock.
            // Without a device the clock alone moves the sounds on, and the test needn't sleep.
            if (GetParam() == std::string_view("dummy"))
                std::this_thread::sleep_for(std::chrono::milliseconds(10));
            clock.advance(10);
            device->update();
        }
    }

    // Until so many sounds have told their end, and a little longer: none may tell it twice.
    void runUntilCompleted(std::size_t count)
    {
        // Gives up after 10 seconds of game time, so a missing event fails the comparison instead
        // of hanging the test.
        for (int left = 10'000; left > 0 && completed.size() < count; left -= 10)
            run(10);
        run(100);
    }

    Ref<SoundChannel> play(const Ref<const Sound>& sound, char name, int repeats = 0)
    {
        const auto channel = device->play(sound, 0, repeats);
        // There is no channel when all places are taken. The listener holds a plain pointer,
        // because a Ref to the channel kept inside the channel's own listener would keep it alive
        // for ever.
        if (channel)
            channel->addEventListener(SoundChannel::COMPLETE, [this, name, heard = channel.get()](Event&) {
                EXPECT_DOUBLE_EQ(heard->position(), heard->sound()->milliseconds());
                completed += name;
            });
        return channel;
    }

    // Declared before the device, so it is destroyed after it.
    ManualClock clock;
    std::unique_ptr<SoundDevice> device;
    std::string completed;
};
INSTANTIATE_TEST_SUITE_P(, SoundDeviceTest, testing::Values("dummy", "none"),
                         [](const auto& driver) { return std::string(driver.param); });

TEST_P(SoundDeviceTest, TellsOnceWhenASoundHasPlayedToItsEnd)
{
    const auto brief = makeSound(.25);
    const auto again = play(brief, 'a');
    // Starts a sound from within the event of another, while the device is busy telling it.
    again->addEventListener(SoundChannel::COMPLETE, [&](Event&) { play(brief, 'b'); });
    // Neither a stopped nor an endless sound may tell an end; an 'x' in the result would betray
    // it.
    play(brief, 'x')->stop();
    const auto endless = play(brief, 'x', SoundChannel::ENDLESS);
    play(brief, 'c', 3);

    runUntilCompleted(3);
    std::ranges::sort(completed); // a busy machine may tell of several at once
    EXPECT_EQ(completed, "abc");
    // At least four passes of 250 milliseconds have gone by for 'c', yet the endless sound still
    // counts within one pass.
    EXPECT_LE(endless->position(), 250);
    EXPECT_FALSE(endless->hasEnded());
}

TEST_P(SoundDeviceTest, HasSixtyFourChannels)
{
    const auto sound = makeSound(.5);
    EXPECT_FALSE(device->play(nullptr));
    std::vector<Ref<SoundChannel>> channels;
    for (std::size_t i = 0; i < SoundDevice::CHANNELS; ++i)
        ASSERT_TRUE(channels.emplace_back(play(sound, 'x')));
    EXPECT_FALSE(play(sound, 'x'));
    for (const auto& channel : channels)
        channel->stop();
    // No update lies between stopping and playing, so the places must be free at once, even if the
    // stopped sounds are still fading.
    for (std::size_t i = 0; i < SoundDevice::CHANNELS; ++i)
        EXPECT_TRUE(play(sound, 'a')) << "a stopped sound keeps its place";
    EXPECT_FALSE(play(sound, 'x'));
    runUntilCompleted(SoundDevice::CHANNELS);
    EXPECT_EQ(completed, std::string(SoundDevice::CHANNELS, 'a'));
}

TEST_P(SoundDeviceTest, StandsStillWhilePaused)
{
    const auto sound = makeSound(1);
    const auto before = play(sound, 'a');
    run(50);
    device->pause();
    // A sound started during the pause gets its channel but stays at position 0 until the device
    // resumes.
    const auto meanwhile = play(sound, 'b');
    run(150); // what already plays fades out first
    const double position = before->position();
    run(200);
    EXPECT_NEAR(before->position(), position, 30);
    EXPECT_EQ(meanwhile->position(), 0);
    EXPECT_EQ(completed, "");
    device->resume();
    runUntilCompleted(2);
    // The order is fixed here without sorting: 'a' had a lead of some 50 milliseconds when the
    // pause began.
    EXPECT_EQ(completed, "ab");
}

// Plays the sounds in one frame and returns the highest sample that the device was given.
static float findPeakOfMix(const std::vector<Ref<const Sound>>& sounds)
{
    const auto path = getFile("mix.raw");
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", path.c_str(), 1);
    // This clock is never advanced and update is never called: the channels reach their end only
    // because the device's own playing asks them for samples.
    const ManualClock clock;
    auto device = SoundDevice::open(clock);
    std::vector<Ref<SoundChannel>> channels;
    device->pause(); // so that all start in the same moment
    for (const auto& sound : sounds)
        channels.push_back(device->play(sound));
    device->resume();
    while (!std::ranges::all_of(channels, &SoundChannel::hasEnded))
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    // Closes the device first, so that the file is complete when it is read.
    device = nullptr;

    const std::string bytes = readFile(path);
    std::filesystem::remove(path);
    std::vector<float> mix(bytes.size() / sizeof(float));
    std::memcpy(mix.data(), bytes.data(), mix.size() * sizeof(float));
    return *std::ranges::max_element(mix);
}

TEST(SoundDeviceMix, GetsDenseNotHarsh)
{
    const std::string ogg = makeOgg(5000, .19);
    const auto sound = Sound::read(ogg);
    // A lone quiet sound comes out louder than its .19.
    EXPECT_NEAR(findPeakOfMix({sound}), .3, .02);
    EXPECT_NEAR(findPeakOfMix(std::vector(20, sound)), .58, .05); // equal ones together: less than two

    std::vector<Ref<const Sound>> different;
    // Reading the same bytes again gives separate sounds whose crests still coincide. Added up
    // plainly, twenty of .3 would reach 6, where 1 is full scale; the mix must stay below that
    // without cutting the crests off flat at 1.
    for (int i = 0; i < 20; ++i)
        different.push_back(Sound::read(ogg));
    EXPECT_NEAR(findPeakOfMix(different), .88, .02); // six times too loud
}
