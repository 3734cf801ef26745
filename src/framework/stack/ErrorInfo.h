// An error that the game's makers shall hear of, and the player too when it names a pop-up.
#pragma once

#include "framework/utils/StackTrace.h"

struct ErrorInfo {
    std::optional<StackTrace> mStackTrace;
    std::string mExtra;   // what a failed request had sent and got, for instance
    Value mScreenDefOrId; // the pop-up: its definition, or its id in the screen table
    bool mIsOfAnalytics = false; // and isn't told to them: each would only make the next
};
