// A moment, as a value that stays a moment when it is stored, and its parts by the calendar.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <ctime>
#include <string>

class Date : public Object {
public:
    enum class Zone { Local, Utc };
    explicit Date(std::int64_t time, Zone zone = Zone::Local);

    std::int64_t time() const { return mTime; } // milliseconds since 1970

    int year() const { return mParts.tm_year + 1900; }
    int month() const { return mParts.tm_mon + 1; } // 1 is January
    int day() const { return mParts.tm_mday; }
    int hour() const { return mParts.tm_hour; }
    int minute() const { return mParts.tm_min; }
    int second() const { return mParts.tm_sec; }
    int minutesEastOfGreenwich() const { return static_cast<int>(mParts.tm_gmtoff / 60); }

    std::string text(const char* pattern = "%a %b %e %H:%M:%S GMT%z %Y") const; // as strftime takes it

private:
    std::int64_t mTime;
    std::tm mParts{};
};
