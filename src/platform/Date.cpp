/*
 * Splits a moment into calendar parts when it is built; text() formats those, and gives nothing
 * beyond 127 letters.
 */
#include "platform/Date.h"

Date::Date(std::int64_t time, Zone zone) : mTime(time)
{
    const auto seconds = static_cast<std::time_t>(time / 1000);
    if (zone == Zone::Utc)
        gmtime_r(&seconds, &mParts);
    else
        localtime_r(&seconds, &mParts);
}

std::string Date::text(const char* pattern) const
{
    char text[128];
    return {text, std::strftime(text, sizeof text, pattern, &mParts)};
}
