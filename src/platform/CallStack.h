// Who called whom, for reports of errors.
#pragma once

#include <string>
#include <vector>

// The functions that are running, the innermost first, as "Class::function(int)"; without this one and so many others.
// Empty where the platform can't tell.
std::vector<std::string> callStack(int skip = 0);

// Where the program is, noted in a few microseconds: the names are found when somebody wants them.
class CallPlace {
public:
    static CallPlace here();
    std::vector<std::string> names() const; // as callStack() gives them

private:
    std::vector<void*> mAddresses;
};

// The same for the place where this thread threw its latest exception.
std::vector<std::string> thrownFrom();

// The name of a type or function as it stands in the source.
std::string readableName(const char* name);
