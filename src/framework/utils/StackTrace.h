// Where an error came from, taken apart so that reports can print it, send it and sum it up.
#pragma once

#include "base/Value.h"

#include <exception>

struct StackTraceLine {
    std::string func; // with its parentheses
    std::string file = "unknown";
    int line = 1;

    // Reads a frame like "game.core::Board/update()[Board:120]"; the part in brackets may be missing.
    static StackTraceLine FromLine(std::string_view text);

    Value toValue() const; // a record: method, filepath, line
    std::string toString() const;
};

struct StackTrace {
    std::string title;                 // name and message of the error
    std::vector<StackTraceLine> lines; // the innermost call first
    int errorId = 0;
    std::string errorName;

    // An error that was never thrown: the lines tell who asks.
    static StackTrace FromError(const std::exception& error, int errorId = 0);
    // The latest exception that was thrown, with the lines of that place.
    static StackTrace FromThrown(const std::exception& error);
    // Reads a title and its frames, each on a line that begins with a tab and "at ".
    static StackTrace FromStackTraceString(std::string_view text, int errorId = 0, std::string errorName = {});
    // The calls that led to the function that asks, without that function.
    static StackTrace GenerateNew();
    // The same of functions whose names were found before.
    static StackTrace FromFunctions(std::string title, std::vector<std::string> functions);

    // Of the first frame; "unknown" and 0 when there is none.
    std::string getFile() const { return lines.empty() ? "unknown" : lines[0].file; }
    std::string getFunction() const { return lines.empty() ? "unknown" : lines[0].func; }
    int getLine() const { return lines.empty() ? 0 : lines[0].line; }

    std::string toString() const;
};
