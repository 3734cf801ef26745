// Lines for the makers of the game, never for the player. Each begins with the area that it comes from.
#pragma once

#include "base/Value.h"

// Writes one line: the parts, parted by blanks.
//     trace("LOGIN: ", "time-out after", seconds)
void traceLine(std::string_view line);
template <class... Parts>
void trace(const Parts&... parts)
{
    std::string line;
    ((line += line.empty() ? "" : " ", line += Value(parts).text()), ...);
    traceLine(line);
}

// While it lives, lines are kept here instead of being written. The latest one catches them.
class CaughtLog {
public:
    CaughtLog();
    ~CaughtLog();
    CaughtLog(const CaughtLog&) = delete;
    CaughtLog& operator=(const CaughtLog&) = delete;

    std::vector<std::string> lines;

private:
    CaughtLog* mOuter;
};
