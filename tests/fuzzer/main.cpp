// Starts the game again and again on hostile saves, settings and documents, and plays.
//     fuzzer [SECONDS [FIRST_SEED [PROCESSES]]]
// Every round is a process of its own. One that crashes, hangs or strands its player is told with its seed, and
//     fuzzer 0 SEED
// plays it alone, here, and shows what it was given.
#include "Round.h"

#include "base/Log.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr rlim_t LONGEST_ROUND = 120; // seconds of a processor

// The last lines that tell of a fault, and how the round ended.
int playRound(std::uint64_t seed, bool showsDocuments = false)
{
    const CaughtLog log;
    const auto tell = [&](const char* what) {
        std::printf("%llu: %s", static_cast<unsigned long long>(seed), what);
        const auto isError = [](const std::string& line) { return line.starts_with("ERROR:"); };
        if (const auto error = std::ranges::find_if(log.lines, isError); error != log.lines.end())
            std::printf(": %s", error->substr(0, 300).c_str());
        std::printf("\n");
        std::fflush(stdout);
        return 1;
    };
    try {
        Round round(seed);
        if (showsDocuments)
            std::printf("%s\n", round.documents().c_str());
        round.play();
        return 0;
    } catch (const std::exception& error) {
        return tell(error.what());
    }
}

bool isSound(int status, std::uint64_t seed)
{
    if (WIFSIGNALED(status))
        std::printf("%llu: %s\n", static_cast<unsigned long long>(seed),
                    WTERMSIG(status) == SIGXCPU ? "it hangs" : strsignal(WTERMSIG(status)));
    else if (WEXITSTATUS(status) > 1)
        std::printf("%llu: a fault in memory or arithmetic, see above\n", static_cast<unsigned long long>(seed));
    return status == 0;
}

} // namespace

int main(int argc, char** argv)
{
    const auto argument = [&](int index, int otherwise) {
        return static_cast<std::uint64_t>(argc > index ? std::atoll(argv[index]) : otherwise);
    };
    const auto seconds = argument(1, 60);
    std::uint64_t seed = argument(2, 1);
    if (seconds == 0)
        return playRound(seed, true);

    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    std::map<pid_t, std::uint64_t> running;
    int rounds = 0, faults = 0;
    while (std::chrono::steady_clock::now() < end || !running.empty()) {
        if (std::chrono::steady_clock::now() < end && running.size() < argument(3, 1)) {
            std::fflush(stdout);
            const pid_t round = fork();
            if (round == 0) {
                const rlimit limit{LONGEST_ROUND, LONGEST_ROUND + 5};
                setrlimit(RLIMIT_CPU, &limit);
                _exit(playRound(seed));
            }
            running[round] = seed++;
            continue;
        }
        int status = 0;
        const pid_t over = wait(&status);
        faults += !isSound(status, running[over]);
        running.erase(over);
        ++rounds;
    }
    std::printf("%d rounds, %d faults\n", rounds, faults);
    return faults > 0;
}
