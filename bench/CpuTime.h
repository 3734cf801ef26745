// This thread's own work, in milliseconds: what others do meanwhile, or software drawing on other threads, isn't in it.
#pragma once

#include <ctime>

inline double cpuTime()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}
