#pragma once

#include <cstdint>
#include <functional>
#include <vector>

// Runs jobs on all cores, the costliest first.
class Workers {
public:
    void add(uintmax_t cost, std::function<void()> job) { mJobs.push_back({cost, std::move(job)}); }

    // Returns when all is done. The first fault stops the rest and is thrown on.
    void run();

private:
    struct Job {
        uintmax_t cost;
        std::function<void()> work;
    };

    std::vector<Job> mJobs;
};
