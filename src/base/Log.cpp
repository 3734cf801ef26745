#include "base/Log.h"

#include <cstdio>

namespace {

CaughtLog* sCatcher = nullptr;

} // namespace

void traceLine(std::string_view line)
{
    if (sCatcher)
        sCatcher->lines.emplace_back(line);
    else
        std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

CaughtLog::CaughtLog() : mOuter(std::exchange(sCatcher, this)) {}

CaughtLog::~CaughtLog() { sCatcher = mOuter; }
