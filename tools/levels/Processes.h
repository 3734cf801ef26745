// Jobs on all cores. The board draws its chance from sources that a whole process shares, so every worker is a process
// of its own, and its results are plain data in memory that all of them see.
#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <new>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <type_traits>
#include <unistd.h>
#include <vector>

// The results of work(0), work(1) and so on.
template <class Result, class Work>
std::vector<Result> runInProcesses(std::size_t numJobs, Work work)
{
    static_assert(std::is_trivially_copyable_v<Result>);
    struct Shared {
        std::atomic<std::size_t> next, done;
    };
    const std::size_t size = sizeof(Shared) + alignof(Result) + numJobs * sizeof(Result);
    void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED)
        throw std::bad_alloc();
    Shared& shared = *new (memory) Shared{};
    void* rest = &shared + 1;
    std::size_t space = size - sizeof(Shared);
    auto* results = static_cast<Result*>(std::align(alignof(Result), numJobs * sizeof(Result), rest, space));

    std::vector<pid_t> workers(std::max(std::thread::hardware_concurrency(), 1u));
    for (pid_t& worker : workers)
        if (worker = fork(); worker == 0) {
            for (std::size_t job = shared.next++; job < numJobs; job = shared.next++, ++shared.done)
                results[job] = work(job);
            _exit(0);
        }
    for (const pid_t worker : workers)
        waitpid(worker, nullptr, 0);
    const std::vector<Result> all(results, results + numJobs);
    const bool isWhole = shared.done == numJobs;
    munmap(memory, size);
    if (!isWhole)
        throw std::runtime_error("a worker has ended before its time");
    return all;
}
