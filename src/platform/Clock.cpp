/*
 * Reads two clocks in whole milliseconds: a steady one, counted from the moment the object was
 * built, and the system's, which can be set.
 */
#include "platform/Clock.h"

#include <chrono>

namespace {

template <class Source>
std::int64_t read()
{
    return std::chrono::duration_cast<std::chrono::milliseconds>(Source::now().time_since_epoch()).count();
}

} // namespace

SystemClock::SystemClock() : mStart(read<std::chrono::steady_clock>()) {}

std::int64_t SystemClock::milliseconds() const { return read<std::chrono::steady_clock>() - mStart; }

std::int64_t SystemClock::deviceTime() const { return read<std::chrono::system_clock>(); }
