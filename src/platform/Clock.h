// Time, handed in from outside: nobody above asks the operating system, so tests can turn it by hand.
#pragma once

#include <cstdint>

class Clock {
public:
    virtual ~Clock() = default;

    virtual std::int64_t milliseconds() const = 0; // since the program's start; never steps back
    virtual std::int64_t deviceTime() const = 0;   // since 1970, in milliseconds; the player may change it
};

class SystemClock : public Clock {
public:
    SystemClock();
    std::int64_t milliseconds() const override;
    std::int64_t deviceTime() const override;

private:
    std::int64_t mStart;
};

// Stands still until it is told.
class ManualClock : public Clock {
public:
    std::int64_t milliseconds() const override { return mMilliseconds; }
    std::int64_t deviceTime() const override { return mDeviceTime; }

    void advance(std::int64_t milliseconds)
    {
        mMilliseconds += milliseconds;
        mDeviceTime += milliseconds;
    }
    void setDeviceTime(std::int64_t time) { mDeviceTime = time; }

private:
    std::int64_t mMilliseconds = 0;
    std::int64_t mDeviceTime = 1'700'000'000'000;
};
