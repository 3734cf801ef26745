// A moment, as a value that stays a moment when it is stored.
#pragma once

#include "base/Object.h"

#include <cstdint>

class Date : public Object {
public:
    explicit Date(std::int64_t time) : mTime(time) { }
    std::int64_t time() const { return mTime; } // milliseconds since 1970

private:
    std::int64_t mTime;
};
