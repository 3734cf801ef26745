// Who called whom, for reports of errors.
#pragma once

#include <string>
#include <vector>

// The functions that were running at one moment: noted in a few microseconds, their names are found when somebody wants
// them. Nothing where the platform can't tell.
class CallPlace {
public:
    static CallPlace here();   // begins with the function that asks
    static CallPlace thrown(); // with the one that threw this thread's latest exception

    // The innermost first, as "Class::function(int)"; without so many of them.
    std::vector<std::string> names(std::size_t skip = 0) const;

private:
    std::vector<const void*> mAddresses;
};

// The name of a type or function as it stands in the source.
std::string readableName(const char* name);
