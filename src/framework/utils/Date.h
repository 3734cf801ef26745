// A moment of the device's clock, taken apart by the calendar.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <ctime>
#include <string>

class Date : public Object {
public:
    enum class Zone { Local, Utc };
    explicit Date(std::int64_t millisecondsSince1970, Zone zone = Zone::Local);

    int year() const { return mParts.tm_year + 1900; }
    int month() const { return mParts.tm_mon + 1; } // 1 is January
    int day() const { return mParts.tm_mday; }
    int hour() const { return mParts.tm_hour; }
    int minute() const { return mParts.tm_min; }
    int second() const { return mParts.tm_sec; }

    std::string text(const char* pattern = "%a %b %e %H:%M:%S GMT%z %Y") const; // as strftime takes it

private:
    std::tm mParts{};
};
