// make_sounds SCORES OUT_DIR
// Turns every score below the folder SCORES into OUT_DIR/same/name.ogg, if it changed since. A score with a
// mistake, or a sound that is louder than it may be, is named and makes the program fail.
#include "Loudness.h"
#include "OggFile.h"
#include "Sequencer.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <iomanip>
#include <iostream>
#include <mutex>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

namespace {

constexpr double TOLERANCE = .5; // dB above the wanted level

struct Job {
    Score score;
    fs::path target;
};

// Works in two phases: all scores are read on one thread, then the outdated ones are rendered on
// all cores. A mistake in any score keeps the second phase from starting, but only after every
// score was read.
class SoundMaker {
public:
    SoundMaker(fs::path program, fs::path scores, fs::path target)
        : mProgram(std::move(program)), mScores(std::move(scores)), mTarget(std::move(target))
    {
    }

    bool run()
    {
        readScores();
        if (mFaults == 0)
            makeAll();
        // The count includes sounds that were up to date, so "0 of 12" is a normal result.
        std::cout << mMade << " of " << mCount << " sounds made\n";
        return mFaults == 0;
    }

private:
    void readScores()
    {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(mScores))
            if (entry.path().extension() == ".txt")
                attempt([&] { addJob(entry.path()); });
        // The longest first, or the last core works alone.
        std::ranges::sort(mJobs, std::greater(), [](const Job& job) { return fs::file_size(job.score.files[0]); });
    }

    void addJob(const fs::path& path)
    {
        // Keeps the subfolders: SCORES/ui/tap.txt becomes OUT_DIR/ui/tap.ogg.
        Job job{readScore(path), mTarget / fs::relative(path, mScores).replace_extension(".ogg")};
        if (job.score.tracks.empty())
            return; // a bank of instruments
        ++mCount;
        if (!isUpToDate(job))
            mJobs.push_back(std::move(job));
    }

    bool isUpToDate(const Job& job) const
    {
        if (!fs::exists(job.target))
            return false;
        const auto isOlder = [made = fs::last_write_time(job.target)](const fs::path& source) {
            // A path that doesn't exist counts as older: the program's comes from argv[0], which
            // may be a bare command name. The files include the banks, so a changed bank remakes
            // each sound that uses it.
            return !fs::exists(source) || fs::last_write_time(source) <= made;
        };
        return isOlder(mProgram) && std::ranges::all_of(job.score.files, isOlder);
    }

    void makeAll()
    {
        std::atomic<std::size_t> next = 0;
        // Declared after `next`, so it is destroyed first: the threads are joined before the
        // counter they share goes away.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back([&] {
                // next++ is atomic, so each job goes to exactly one worker.
                for (std::size_t job; (job = next++) < mJobs.size();)
                    attempt([&] { make(mJobs[job]); });
            });
    }

    void make(const Job& job)
    {
        const Stereo sound = render(job.score);
        // Must come before writing: a sound that is too loud leaves its target untouched, so the
        // next run tries it again.
        checkLevel(job.score, sound);
        writeOgg(job.target, sound);
        ++mMade;
    }

    static void checkLevel(const Score& score, const Stereo& sound)
    {
        const Loudness loudness = measureLoudness(sound);
        const double excess = (score.isLoop() ? loudness.overall : loudness.loudest) - score.loudness;
        // Has to be checked first: a NaN would be reported as too loud, and minus infinity would
        // pass as quiet enough.
        if (!std::isfinite(excess))
            throw ScoreError(score.files[0].string() + ": a time of 0 leaves nothing to hear");
        if (excess <= TOLERANCE)
            return;
        std::ostringstream message;
        // With a gain of 2 and an excess of 3.2, the message proposes "gain -1.2".
        message << std::fixed << std::setprecision(1) << score.files[0].string() << ": " << excess
                << " dB too loud; \"gain " << score.gain - excess << "\" would be right";
        throw ScoreError(message.str());
    }

    // A fault stops its own sound only, so that one run names them all.
    template <class Step>
    void attempt(Step step)
    {
        try {
            step();
        } catch (const std::exception& fault) {
            // Workers fail at the same time; the lock keeps their messages from mixing.
            const std::scoped_lock lock(mOutput);
            std::cerr << fault.what() << '\n';
            ++mFaults;
        }
    }

    const fs::path mProgram, mScores, mTarget;
    std::vector<Job> mJobs;
    std::mutex mOutput;
    // Atomic because the workers change them. mCount is only changed while scores are read, before
    // any worker starts.
    std::atomic<int> mFaults = 0, mMade = 0;
    int mCount = 0;
};

} // namespace

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: make_sounds SCORES OUT_DIR\n";
        return 2;
    }
    return SoundMaker(argv[0], argv[1], argv[2]).run() ? 0 : 1;
}
