// Threads for work that takes longer than a frame has. What they find out waits for the frame to fetch it.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

class Worker {
public:
    explicit Worker(int threads = 1);
    ~Worker(); // ends when everything asked for is done

    // One thread does the jobs one after another, in order.
    void run(std::function<void()> job);

private:
    void work();

    std::mutex mMutex;
    std::condition_variable mAsked;
    std::deque<std::function<void()>> mJobs;
    bool mEnding = false;
    std::vector<std::thread> mThreads;
};
