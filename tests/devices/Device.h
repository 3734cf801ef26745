// One of the player's devices: the whole game in a process of its own. Put away, it stays as it is until the next
// visit.
#pragma once

#include "base/Value.h"

#include <sys/types.h>

class Device {
public:
    // Before anything else has begun a thread.
    explicit Device(int number);
    ~Device();
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    // See Visit.h. Returns when it is over.
    Value visit(const Value& plan) const;

private:
    int mSocket;
    pid_t mProcess;
};
