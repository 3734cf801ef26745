// Prints what a benchmark measured: a line for each figure with its name, value, unit, goal, and "ok" or "short".
#pragma once

#include <cstdio>

inline void printFigure(const char* name, double value, const char* unit, const char* goal, bool reached)
{
    std::printf("%-58s %10.3f %-8s %-12s %s\n", name, value, unit, goal, reached ? "ok" : "short");
}

inline void atMost(const char* name, double value, const char* unit, double goal)
{
    char text[32];
    std::snprintf(text, sizeof text, "<= %g", goal);
    printFigure(name, value, unit, text, value <= goal);
}

inline void atLeast(const char* name, double value, const char* unit, double goal)
{
    char text[32];
    std::snprintf(text, sizeof text, ">= %g", goal);
    printFigure(name, value, unit, text, value >= goal);
}

// For information only.
inline void noGoal(const char* name, double value, const char* unit) { printFigure(name, value, unit, "-", true); }
