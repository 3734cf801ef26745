/*
 * Runs jobs on its own threads from one queue that mMutex guards. run() adds a job and wakes one
 * thread; the destructor sets mEnding, wakes all and waits for them.
 */
#include "platform/Worker.h"

#include <SDL_thread.h>

Worker::Worker(int threads)
{
    for (int i = 0; i < threads; ++i)
        mThreads.emplace_back([this] { work(); });
}

Worker::~Worker()
{
    {
        const std::lock_guard lock(mMutex);
        mEnding = true;
    }
    mAsked.notify_all();
    for (std::thread& thread : mThreads)
        thread.join();
}

void Worker::run(std::function<void()> job)
{
    {
        const std::lock_guard lock(mMutex);
        mJobs.push_back(std::move(job));
    }
    mAsked.notify_one();
}

void Worker::work()
{
    for (;;) {
        std::function<void()> job;
        {
            std::unique_lock lock(mMutex);
            mAsked.wait(lock, [this] { return mEnding || !mJobs.empty(); });
            // Only an empty queue ends the thread, so jobs still waiting when mEnding is set are
            // done first.
            if (mJobs.empty())
                break;
            job = std::move(mJobs.front());
            mJobs.pop_front();
        }
        // The lock is released by now, so other threads can add and fetch jobs meanwhile.
        job();
    }
    SDL_TLSCleanup(); // what SDL keeps for a thread that it didn't make
}
