// A record that the save keeps as plain data.
#pragma once

#include "base/Value.h"

class ISaveable {
public:
    virtual ~ISaveable() = default;
    virtual Value toObj() const = 0; // shares nothing with the record
    virtual void fromObj(const Value& obj) = 0;
};
