// One link of the chain that actions go along.
#pragma once

#include "base/Value.h"

class IActionHandler {
public:
    virtual ~IActionHandler() = default;

    // Returns whether the action ends here.
    virtual bool handleAction(std::string_view action, const Value& data) = 0;
};
