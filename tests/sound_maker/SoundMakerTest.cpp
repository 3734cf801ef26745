/*
 * Feeds small scores, written as text, through the reader, the renderer and the loudness meter.
 * The score tests check the parsed notes and the line named in an error. The sequencer test
 * renders the same late note as a loop and as an effect that ends, and compares their edges. The
 * loudness test needs no score and measures a computed tone.
 */
#include "Loudness.h"
#include "Sequencer.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <gtest/gtest.h>
#include <numbers>
#include <unistd.h>

namespace {

// Each call overwrites the same score.txt. The stream is a temporary that closes at the end of its
// statement, so the text is on disk before it is read. The error test relies on the file's name.
Score read(const std::string& text)
{
    const auto folder = std::filesystem::path(testing::TempDir()) / std::to_string(getpid()); // tests run side by side
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "score.txt") << text;
    return readScore(folder / "score.txt");
}

// Looks at the samples from first up to, but not including, first + count; all of them must exist.
double findPeak(const Samples& samples, std::size_t first, std::size_t count)
{
    double peak = 0;
    for (std::size_t i = first; i < first + count; ++i)
        peak = std::max(peak, std::abs(samples[i]));
    return peak;
}

const std::string BELL = "inst bell\n  sine a=.001 d=.1\n";

} // namespace

TEST(Score, ReadsNotes)
{
    const Score score = read(BELL + R"(loop 8
track bell vol=.5
  # length and velocity hold until changed, also into the repeat
  A4:.5!60 [C5 . | F#4+A5:1]2
  x!100
)");
    ASSERT_EQ(score.tracks.size(), 1u);
    EXPECT_EQ(score.tracks[0].volume, .5);
    std::string notes;
    for (const Note& note : score.tracks[0].notes) {
        for (const double pitch : note.pitches)
            notes += std::to_string(std::lround(pitch)) + " ";
        notes += "at " + std::to_string(note.at).substr(0, 3) + ", ";
    }
    // C5 still has the length .5 in the first round, and the rest after it moves the chord to 1.5.
    // The chord's length 1 then holds in the repeat: C5 at 2.5, a rest at 3.5, the chord at 4.5.
    EXPECT_EQ(notes, "440 at 0.0, 523 at 0.5, 370 880 at 1.5, 523 at 2.5, 370 880 at 4.5, 440 at 5.5, ");
    EXPECT_EQ(score.tracks[0].notes.front().velocity, .6);
    EXPECT_EQ(score.tracks[0].notes.back().velocity, 1);
}

TEST(Score, NamesThePlaceOfAMistake)
{
    // A bracket left open, or a score without an end, is reported at the last line read.
    const struct {
        std::string text;
        int line;
    } cases[] = {
        {"tempo fast", 1},
        {"tempo", 1},
        {"tempo 0", 1},
        {"louder 3", 1},
        {"use nothing.txt", 1},
        {"use score.txt", 1},
        {"end 1\ntrack bell", 2},
        {"inst bell\n  square vol=1", 2},
        {"inst bell\n  sine vol", 2},
        {"inst bell\n  sine vol=1,2", 2},
        {"  C4", 1},
        {BELL + "end 1\ntrack bell\n  C4\n  H4 D4", 6},
        {BELL + "end 1\ntrack bell\n  C4:0", 5},
        {BELL + "end 1\ntrack bell\n  C4 D4]2", 5},
        {BELL + "end 1\ntrack bell\n  [C4 D4\n\n", 6},
        {BELL + "track bell\n  C4", 4},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.text);
        try {
            read(each.text);
            ADD_FAILURE() << "read without a word";
        } catch (const ScoreError& error) {
            const std::string place = "score.txt:" + std::to_string(each.line) + ": ";
            EXPECT_NE(std::string(error.what()).find(place), std::string::npos) << error.what();
        }
    }
}

TEST(Sequencer, LetsALoopRingIntoItsOwnStart)
{
    // The note starts at .9 of a second, near sample 39,690, and rings on past the end.
    const std::string late = "room 1\ntrack bell room=.3\n  .:.9 A4:.1\n";
    const Stereo loop = render(read(BELL + "tempo 60\nloop 1\n" + late));
    ASSERT_EQ(loop.size(), 44'100u);
    EXPECT_GT(findPeak(loop.left, 0, 1000), .1);
    EXPECT_LT(std::abs(loop.left.front() - loop.left.back()), .05);

    const Stereo effect = render(read(BELL + "end 1\n" + late));
    ASSERT_EQ(effect.size(), 44'100u);
    EXPECT_EQ(findPeak(effect.left, 0, 1000), 0);
    EXPECT_GT(findPeak(effect.left, 40'000, 2000), .1);
    // These are the last 100 samples: an effect has to be silent by its end, as nothing carries
    // its tail on.
    EXPECT_LT(findPeak(effect.left, 44'000, 100), .001);
}

TEST(Loudness, FollowsTheStandard)
{
    // By definition a sine of 997 Hz that peaks at -23 dB on both sides has -23 LUFS.
    Stereo tone(8 * SAMPLE_RATE);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone.left[i] = tone.right[i] =
            std::pow(10, -23 / 20.) * std::sin(2 * std::numbers::pi * 997 * static_cast<double>(i) / SAMPLE_RATE);
    EXPECT_NEAR(measureLoudness(tone).loudest, -23, .05);
    EXPECT_NEAR(measureLoudness(tone).overall, -23, .2); // it starts and ends in silence
}
