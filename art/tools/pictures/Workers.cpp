/*
 * Runs the queued jobs, sorted by falling cost, on one thread per core; each thread takes its next
 * index from a shared counter.
 */
#include "Workers.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

void Workers::run()
{
    std::ranges::stable_sort(mJobs, std::greater(), &Job::cost);
    std::atomic<size_t> next = 0;
    std::exception_ptr fault;
    std::mutex lock;
    const auto work = [&] {
        for (size_t i = next++; i < mJobs.size(); i = next++)
            try {
                mJobs[i].work();
            } catch (...) {
                const std::lock_guard guard(lock);
                if (!fault)
                    fault = std::current_exception();
                // Jobs already begun still run to their end; the others find no index left.
                next = mJobs.size();
            }
    };
    {
        // Leaving this block joins the threads, so the lines below need no lock.
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::max(1U, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back(work);
    }
    mJobs.clear();
    if (fault)
        std::rethrow_exception(fault);
}
